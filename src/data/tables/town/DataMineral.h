// What the mine is made of: how hard each kind of ore is, from which depth on it lies there, how often, and what is in
// it.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/IdleRewardRows.h"

namespace kelvrax {

struct MineralKind : DRMineral {
    struct Find {
        int material = 0, count = 0, weight = 0;
    };
    std::vector<Find> finds;  // one of them, by their weights
    int weights = 0;          // of all

    explicit MineralKind(const DRMineral& row);
};

class DataMineral : public DataBase {
public:
    const std::vector<MineralKind>& All() const { return kinds_.All(); }
    const MineralKind* GetDRMineral(int ore) const {  // none: there is no such
        const DRMineral* row = byOre_.Find(ore);
        return row ? kinds_.Find(row->Id) : nullptr;
    }
    int GetOreMaxHP(int ore) const {
        const DRMineral* row = byOre_.Find(ore);
        return row ? row->MineralHp : 1;
    }

private:
    Table<DRMineral> rows_{*this};
    Views<DRMineral, MineralKind> kinds_{rows_};
    Index<&DRMineral::OreEnumValue> byOre_{rows_};
};
REGISTER_DATA(DataMineral);

}  // namespace kelvrax
