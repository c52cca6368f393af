// The waves of each world.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/WorldRows.h"

namespace kelvrax {

class DataWorldLevel : public DataBase {
public:
    const std::vector<const DRWorldLevel*>& getWorldLevelByWorldId(int worldId) const { return byWorld_[worldId]; }
    // Filters a copy, so the world's group stays whole. Of the levels 1, 2 and 3, a maxLevel of 2
    // leaves the first two.
    std::vector<const DRWorldLevel*> getWorldLevelByCondition(int worldId, int maxLevel) const {
        std::vector<const DRWorldLevel*> waves = byWorld_[worldId];
        std::erase_if(waves, [&](const DRWorldLevel* wave) { return wave->Level > maxLevel; });
        return waves;
    }
    // The highest Level, not the number of rows: levels 1, 2 and 5 give 5, in whatever order they
    // stand.
    int GetMaxWave(int worldId) const {  // 0 without waves
        int last = 0;
        for (const DRWorldLevel* wave : byWorld_[worldId]) last = std::max(last, wave->Level);
        return last;
    }

private:
    Table<DRWorldLevel> waves_{*this};
    Groups<&DRWorldLevel::WorldId> byWorld_{waves_};
};
REGISTER_DATA(DataWorldLevel);

}  // namespace kelvrax
