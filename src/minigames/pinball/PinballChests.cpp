/*
 * Keeps how far the two pinball chests have been hit in the current run and draws what an opened
 * chest gives. Get and Set work on one stored record that is tied to a cycle id, so progress from
 * another cycle counts as none. Hits needed and reward pools come from the game's settings, with
 * fallbacks where these are missing.
 */
#include "minigames/pinball/PinballChests.h"

#include "data/player/GameInfo.h"
#include "data/player/Value.h"
#include "data/player/rewards/RewardUtil.h"
#include "framework/RandomUtils.h"
#include "minigames/hall/MiniGame.h"
#include "minigames/pinball/PinballRewards.h"

namespace kelvrax::PinballChests {
namespace {

struct PinballChestProgressData {
    std::int32_t cycleId = 0, hitsTier1 = 0, hitsTier2 = 0;
    std::int32_t completedLaunchSeqTier1 = 0, completedLaunchSeqTier2 = 0;
    FIELDS(cycleId, hitsTier1, hitsTier2, completedLaunchSeqTier1, completedLaunchSeqTier2)
};
constexpr Value<PinballChestProgressData> Stored{"pinball.chest.progress"};

// With cycle 7 stored and 8 running, both chests start from zero. Nothing is written here; the old
// record stays until the next Set.
PinballChestProgressData OfThisRun() {
    const PinballChestProgressData stored = Stored.Get();
    const int cycle = PinballRewards::CycleId();
    return stored.cycleId == cycle ? stored : PinballChestProgressData{.cycleId = cycle};
}

const PinballChestSettingDto* SettingOf(Tier chest) {
    const auto& all = MiniGame::DragonNest::Get().pinballChests;
    // Searches from the back, so the last of several settings for one tier wins.
    const auto found = std::ranges::find(all.rbegin(), all.rend(), int{chest}, &PinballChestSettingDto::chestTier);
    return found == all.rend() ? nullptr : &*found;
}

}  // namespace

Progress Get(Tier chest) {
    const PinballChestProgressData run = OfThisRun();
    if (chest == Yellow) return {run.hitsTier1, run.completedLaunchSeqTier1};
    return {run.hitsTier2, run.completedLaunchSeqTier2};
}

// Both chests share the record, so it is read whole and written whole; the other chest's progress
// is kept.
void Set(Tier chest, Progress progress) {
    PinballChestProgressData run = OfThisRun();
    (chest == Yellow ? run.hitsTier1 : run.hitsTier2) = progress.hits;
    (chest == Yellow ? run.completedLaunchSeqTier1 : run.completedLaunchSeqTier2) = progress.completedLaunchSeq;
    Stored.Set(run);
}

int GetHitCount(Tier chest) {
    const PinballChestSettingDto* setting = SettingOf(chest);
    if (setting && setting->hitCount > 0) return setting->hitCount;
    return chest == Yellow ? 50 : 30;
}

std::vector<RewardsDto> RollChestRewards(Tier chest) {
    const PinballChestSettingDto* setting = SettingOf(chest);
    if (!setting) return {};
    // Works on a copy, because entries are removed from it. Without shard ids the random shard
    // can't be drawn, and its weight drops out of the sum.
    std::vector<PinballChestRewardEntryDto> pool = setting->rewardPool;
    const bool hasShards = !GameInfo::Get().SlimeShardIds.empty();
    std::erase_if(pool, [hasShards](const PinballChestRewardEntryDto& entry) {
        return entry.materialId == EnumMaterial::RandomSlimeSSFragment && !hasShards;
    });
    if (pool.empty()) return {};
    int sum = 0;
    for (const PinballChestRewardEntryDto& entry : pool) sum += std::max(entry.weight, 0);
    int left = RandomUtils::Range(0, sum);
    // Takes weights off until the number falls below zero: with weights 10, 0, 30 and 15 drawn, 5
    // is left after the first, the second is skipped, and the third is drawn.
    const auto isDrawn = [&left](const PinballChestRewardEntryDto& entry) {
        return entry.weight > 0 && (left -= entry.weight) < 0;
    };
    const auto drawn = std::ranges::find_if(pool, isDrawn);
    // If no entry has a positive weight, the first one is taken.
    const PinballChestRewardEntryDto& prize = drawn == pool.end() ? pool.front() : *drawn;
    if (prize.materialId < 1 || prize.materialCount < 1) return {};
    return {RewardUtil::GetMaterialReward(prize.materialId, prize.materialCount)};
}

}  // namespace kelvrax::PinballChests
