// The items that each difficulty promises.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/WorldRows.h"

namespace kelvrax {

class DataDifficultyModesReward : public DataBase {
public:
    const auto& GetDifficultyModeDictionary() const { return byMode_.All(); }  // rows by the mode's name

private:
    Table<DRDifficultyModesReward> rewards_{*this};
    Groups<&DRDifficultyModesReward::DifficultyMode> byMode_{rewards_};
};
REGISTER_DATA(DataDifficultyModesReward);

}  // namespace kelvrax
