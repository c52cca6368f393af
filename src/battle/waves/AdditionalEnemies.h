// Enemies that come to a wave besides those of its table, while an event runs. A source registers itself:
//   const bool known = engine::Registry<AdditionalEnemies>::Add("gala", {Gala});
#pragma once

#include <vector>

#include "data/tables/enemies/EnemyData.h"
#include "engine/app/Registry.h"
#include "framework/GameMode.h"

namespace kelvrax {

struct AdditionalEnemies {
    using Rows = std::vector<EnemySpawnTimeData>;
    Rows (*calc)(GameMode mode, int worldId, int waveIndex, const Rows& fromSetting);

    static Rows Of(GameMode mode, int worldId, int waveIndex, const Rows& fromSetting);
};

}  // namespace kelvrax
