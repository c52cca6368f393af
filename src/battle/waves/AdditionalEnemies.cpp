/*
 * Gathers the extra enemies of a wave from all registered sources and joins them into one list.
 * Each source sees the rows of the wave's table, not what other sources add. The one registered
 * here, for the gala, picks a long-range enemy of the wave as a pattern and returns either a
 * single changed copy of it or nothing.
 */
#include "battle/waves/AdditionalEnemies.h"

#include <algorithm>
#include <array>

#include "battle/LevelControl.h"
#include "data/tables/enemies/DataEnemy.h"
#include "engine/base/Log.h"
#include "framework/RandomUtils.h"

namespace kelvrax {
namespace {

using Rows = AdditionalEnemies::Rows;

constexpr int GalaEnemy = 110001, GalaCoin = 50121;

bool MayHaveGala(GameMode mode, int worldId) {
    const bool chapters = mode == GameMode::Normal || mode == GameMode::Hard || mode == GameMode::Hell;
    // 9 and 11 are left out in each of the three hundreds, 1 just in the first.
    static constexpr std::array without = {1, 9, 11, 109, 111, 209, 211};
    return chapters && std::ranges::find(without, worldId) == without.end();
}
bool IsNormalLongRange(const EnemySpawnTimeData& row) {
    const EnemyData* enemy = GetData<DataEnemy>().GetEnemyData(row.Level.DrEnemyLevel.EnemyId);
    return enemy && enemy->EnemyType == "Ordinary" && enemy->EnemyRangeType == "LongRange";
}
float SpawnTime(const EnemySpawnTimeData& row) {
    // A row that has no table row behind it counts as coming at 0.
    return row.Row ? static_cast<float>(row.Row->SpawnTime) : 0;
}

// As strong as an archer of the same wave, and it drops nothing but a coin of the gala.
EnemySpawnTimeData MakeGalaEnemy(const EnemySpawnTimeData& sample, float spawnTime) {
    // Static, because the enemy keeps a pointer to it after this function has returned.
    static const EnemyDataDropItem coin{.MaterialsList = {{GalaCoin, 1, 10000, 10000}}};
    EnemySpawnTimeData gala = sample;
    gala.Level.DrEnemyLevel.EnemyId = GalaEnemy;
    gala.Level.Drops = &coin;
    gala.ShowSpawnTime = spawnTime;
    if (gala.Row) gala.Row->SpawnTime = static_cast<int>(spawnTime);
    return gala;
}

// In some tenth waves, while the gala runs
Rows Gala(LevelControl& level, int waveIndex, const Rows& fromSetting) {
    // The index starts at 0, so 9 is the tenth wave and 19 the twentieth.
    if ((waveIndex + 1) % 10 != 0 || !MayHaveGala(level.GetGameMode(), level.CurrentWorldId)) return {};
    if (!level.Owner().Expects(GalaEnemy) || RandomUtils::NextDouble() <= 0.5) return {};
    const auto sample = std::ranges::find_if(fromSetting, IsNormalLongRange);
    if (sample == fromSetting.end()) {
        engine::Log::Error("No archer tells how strong the gala's enemy is: {}, wave {}", level.CurrentWorldId,
                           waveIndex);
        return {};
    }
    // Since a sample was found, there is at least one row, which minmax needs. With rows from 2000
    // to 9000 the enemy comes somewhere between these times.
    const auto [first, last] = std::ranges::minmax(fromSetting, {}, SpawnTime);
    return {MakeGalaEnemy(*sample, RandomUtils::Range(SpawnTime(first), SpawnTime(last)))};
}
const bool gala = engine::Registry<AdditionalEnemies>::Add("gala", {Gala});

}  // namespace

Rows AdditionalEnemies::Of(LevelControl& level, int waveIndex, const Rows& fromSetting) {
    Rows rows;
    for (const auto& [name, source] : engine::Registry<AdditionalEnemies>::All())
        for (EnemySpawnTimeData& row : source.calc(level, waveIndex, fromSetting)) rows.push_back(std::move(row));
    return rows;
}

}  // namespace kelvrax
