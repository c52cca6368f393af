// The equipment chests: their prices and the chances of what is drawn.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/StoreRows.h"

namespace kelvrax {

// One group of what a chest can hold.
struct ProbData {
    std::string equipQuality;  // "LEGEND"
    int equipSuperEnum = 0;    // 0 none, 1 S, 2 SS
    float probability = 0;     // percent
    FIELDS(equipQuality, equipSuperEnum, probability)
};

struct ChestData {
    explicit ChestData(const DRChest& row);
    int Id;
    int Gems, GemsTen;  // for one draw, for ten
    int KeyNum, KeyTenNum;
    std::vector<ProbData> Probabilities;
};

class DataChest : public DataBase {
public:
    const ChestData* GetData(int id) const { return chests_.Find(id); }

private:
    Table<DRChest> rows_{*this};
    Views<DRChest, ChestData> chests_{rows_};
};
REGISTER_DATA(DataChest);

}  // namespace kelvrax
