// Enemies that come to a wave besides those of its table, while an event runs. A source registers itself:
//   const bool known = engine::Registry<AdditionalEnemies>::Add("gala", {Gala});
#pragma once

#include <vector>

#include "data/tables/enemies/EnemyData.h"
#include "engine/app/Registry.h"

namespace kelvrax {

class LevelControl;

struct AdditionalEnemies {
    using Rows = std::vector<EnemySpawnTimeData>;
    Rows (*calc)(LevelControl& level, int waveIndex, const Rows& fromSetting);

    static Rows Of(LevelControl& level, int waveIndex, const Rows& fromSetting);
};

}  // namespace kelvrax
