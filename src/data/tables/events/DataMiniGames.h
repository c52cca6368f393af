// What the mini-games have in tables: here the steps that points lead to.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/GalaRows.h"

namespace kelvrax {

class DataIslandPointsReward : public DataBase {
public:
    const auto& FindAll(const std::string& game) const { return games_[game]; }  // lowest first

private:
    Table<DRIslandPointsReward> rows_{*this};
    Groups<&DRIslandPointsReward::MiniGameEnum, &DRIslandPointsReward::TotalCondition> games_{rows_};
};
REGISTER_DATA(DataIslandPointsReward);

}  // namespace kelvrax
