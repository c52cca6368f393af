/*
 * Estimates income from the drop tables. CoinsOfWave gives the average coins of one wave,
 * CoinsByWaves adds them up per world and remembers the sums, and BaseCoinCount picks the sum for
 * the furthest wave reached in a difficulty. The best unlocked difficulty wins. The remembered
 * sums last as long as the program runs, so tables that change later have no effect on them.
 */
#include "data/player/BaseCoinCount.h"

#include <cmath>

#include "data/EnumMaterial.h"
#include "data/player/Worlds.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/enemies/DataEnemySpawnTime.h"
#include "data/tables/worlds/DataWorldLevel.h"
#include "engine/base/Log.h"

namespace kelvrax::MemberDataManager {
namespace {

// Both the lower bound of a result and the answer when there is no world or the tables fail.
constexpr int Least = 3000;

double WorldFactor(int worldId) {
    static const std::map<int, float> factors = {
        {12, 1.33f},  {18, 1.3f},   {19, 1.35f},  {20, 1.3f},   {101, 2.0f},  {102, 2.0f},  {103, 2.4f},  {104, 2.1f},
        {105, 2.0f},  {106, 1.3f},  {107, 1.2f},  {108, 1.1f},  {109, 1.05f}, {118, 1.32f}, {119, 1.26f}, {120, 1.25f},
        {201, 16.0f}, {202, 16.0f}, {203, 4.4f},  {204, 2.98f}, {205, 1.45f}, {206, 1.25f}, {207, 1.15f}, {208, 1.45f},
        {209, 1.15f}, {210, 1.15f}, {211, 1.15f}, {212, 1.15f}, {213, 1.15f}, {214, 1.15f}, {215, 1.15f}, {216, 1.15f},
        {217, 1.15f}, {218, 1.15f}, {219, 1.15f}, {220, 1.15f}};
    const auto found = factors.find(worldId);
    // A world that is not listed gets 1.5; world 101 gets 1.5 * 2 = 3.
    return 1.5 * (found == factors.end() ? 1 : found->second);
}

double CoinsOfWave(int levelId) {
    double coins = 0;
    for (const EnemySpawnTimeData& spawn : GetData<DataEnemySpawnTime>().getEnemySpawnTimeDataByLevelId(levelId)) {
        if (!spawn.Level.Drops) continue;
        for (const DropItem& drop : spawn.Level.Drops->CoinList) {
            // Adds the average yield: a chance of 30 in 100 for 10 coins counts as 3. The cast
            // prevents integer division, which would make that chance 0, and a base of 0 is left
            // out as it cannot divide.
            if (drop.Id == EnumMaterial::gold && drop.ProbabilityBase > 0)
                coins += static_cast<float>(drop.Probability) / drop.ProbabilityBase * drop.Count;
        }
    }
    return coins;
}

// At n: of its first n waves. Going through all enemies takes a while, and screens ask often.
const std::vector<double>& CoinsByWaves(int worldId) {
    static std::map<int, std::vector<double>> known;
    if (const auto found = known.find(worldId); found != known.end()) return found->second;
    // The leading 0 stands for no wave, so the list is never empty. Waves of 10 and 20 coins at a
    // factor of 1.5 give 0, 15, 45.
    std::vector<double> coins{0};
    for (const DRWorldLevel* wave : GetData<DataWorldLevel>().getWorldLevelByWorldId(worldId))
        coins.push_back(coins.back() + CoinsOfWave(wave->Id) * WorldFactor(worldId));
    // References into a std::map survive later insertions, so a caller can keep one world's sums
    // while asking for another's.
    return known[worldId] = std::move(coins);
}

int BaseCoinCount(const std::string& difficulty, int firstWorld) {
    try {
        const GameWorldDto* furthest = GetUnlockMaxWorldByDifficultyMode(difficulty);
        if (!furthest) return Least;
        const std::vector<double>& waves = CoinsByWaves(furthest->WorldId);
        // A negative wave counts as 0, and one beyond the table as the last.
        double coins = waves[std::clamp<std::size_t>(std::max(furthest->MaxWave, 0), 0, waves.size() - 1)];
        // The first world of a difficulty has none before it to compare with. In world 102 the
        // player gets at least the full sum of 101, however few waves are done.
        if (furthest->WorldId > firstWorld)  // who moves on loses nothing
            coins = std::max(coins, CoinsByWaves(furthest->WorldId - 1).back());
        // The bounds come before the cast, because converting a double that does not fit into an
        // int is undefined.
        return static_cast<int>(std::clamp<double>(std::nearbyint(coins), Least, INT32_MAX));
    } catch (const std::exception& problem) {
        engine::Log::Error("getBaseCoinCount GameMode:{}  Message:{}", difficulty, problem.what());
        return Least;
    }
}

}  // namespace

int getBaseCoinCount() {
    int count = BaseCoinCount("Normal", 1);
    if (IsUnlocked("SlimeHard")) count = std::max(count, BaseCoinCount("Hard", 101));
    if (IsUnlocked("HellMode")) count = std::max(count, BaseCoinCount("Hell", 201));
    return count;
}

}  // namespace kelvrax::MemberDataManager
