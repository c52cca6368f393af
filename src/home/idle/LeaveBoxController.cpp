/*
 * Works out what the idle box holds and pays it out. FindRewards lets each source that Comes book
 * its finished intervals through Fill, which stores the amounts in a record per material; then it
 * gathers, merges and perhaps doubles them. ReviceLeaveBox pays that list and, with the same
 * grant, empties the records and starts the time anew. GrantTime in a record is the minute up to
 * which its material has been booked, and it may be negative after a claim.
 */
#include "home/idle/LeaveBoxController.h"

#include "data/EnumMaterial.h"
#include "data/player/FixedRandom.h"
#include "data/player/GameInfo.h"
#include "data/player/GuideSpines.h"
#include "data/player/Worlds.h"
#include "data/player/boosts/Boosts.h"
#include "data/player/boosts/Privileges.h"
#include "data/player/materials/MaterialDropDailyLimitHelper.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/LeaveRewards.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/worlds/DataWorldLevel.h"
#include "engine/base/Log.h"
#include "framework/ServerTimeComponent.h"
#include "framework/storage/StoreNowOrLater.h"
#include "home/idle/DataIdleRewards.h"

namespace kelvrax {
namespace {

using Source = DRSettingIdelRewardRatio;
using Boxes = Records<&MemberLeaveBox::MaterialId>;

// All waves of the worlds before the furthest one, and those won there.
int WavesWon(const char* mode) {
    const GameWorldDto* furthest = MemberDataManager::GetUnlockMaxWorldByDifficultyMode(mode);
    // A mode with no unlocked world adds nothing to the progress.
    if (!furthest) return 0;
    int waves = furthest->MaxWave;
    for (const auto& [id, world] : Collection<GameWorldDto>::All()) {
        // Earlier worlds count with all the waves in the table, whatever the player's own record
        // there says; only the furthest counts by its MaxWave.
        if (world.DifficultyMode == mode && world.RealWorldId < furthest->RealWorldId)
            waves += GetData<DataWorldLevel>().GetMaxWave(world.WorldId);
    }
    return waves;
}

// Gives the amount for one interval, rounded up. With 10 waves in Normal, 5 in Hard and a divisor
// of 3, progress is 4 + 3 = 7, and 2.33 becomes 3. Adding slightly less than 1 keeps an exact 2 at
// 2, and no waves at all give 0.
std::int64_t CountByWaves(const Source& source) {
    if (source.Divisor < 1) {
        engine::Log::Warning("Divisor is not set from SettingIdelRewardRatio table id {0}", source.Id);
        return 0;
    }
    const double progress = 0.4 * WavesWon("Normal") + 0.6 * WavesWon("Hard") + 0.8 * WavesWon("Hell");
    return static_cast<std::int64_t>(progress / source.Divisor + 0.999999);
}

// Stones and equipment come by chance.
std::int64_t CountByChance(const Source& source, int times) {
    FixedRandom random = FixedRandom::Take("leaveBox." + std::to_string(source.Id), times);
    std::int64_t count = 0;
    // GrantRate is in percent and may pass 100, as the whole-number division shows: at 130, a draw
    // of 75 gives 205 / 100 = 2 times GrantNum, and a draw of 20 gives it once.
    for (int i = 0; i < times; ++i) count += source.GrantNum * ((source.GrantRate + random.Next(100)) / 100);
    return count;
}

// Gives the amount for all the intervals together: a fixed number for each, a separate draw for
// each, or one wave-based amount multiplied.
std::int64_t Draw(const Source& source, int times) {
    using namespace EnumMaterial;
    switch (source.MaterialId) {
        case gem:
        case 50303:
            return std::int64_t{source.GrantNum} * times;
        case RandomStone:
        case 6001:
        case 6002:
        case 6003:
            return CountByChance(source, times);
        default:
            return CountByWaves(source) * times;
    }
}

bool Comes(const Source& source) {
    // Fill divides by IntervalTime, so a source without one must be kept out here.
    if (source.IntervalTime < 1 || source.MaterialId == 4010) return false;
    if (!MaterialDropDailyLimitHelper::ShouldShowRewardPreviewByAcquireLimit(std::to_string(source.MaterialId)))
        return false;
    // The wave condition holds only if both a mode and a world are set; otherwise the source comes
    // from the start.
    return source.GameMode.empty() || source.WorldId == 0 ||
           WorldWaveUtil::IsAfterWorldWave(source.WorldId, source.Wave, source.GameMode) != WorldWaveUtil::NotYet;
}

// Books whole intervals only. With an interval of 30, GrantTime 60 and 130 minutes away, 70 / 30
// gives 2, and GrantTime moves to 120. The other 10 minutes count next time, and a second call in
// the same minute adds nothing.
void Fill(const Source& source, int minutes) {
    const int times = (minutes - Boxes::Find(source.MaterialId).GrantTime) / source.IntervalTime;
    if (times < 1) return;
    const std::int64_t count = Draw(source, times);
    Boxes::Change(source.MaterialId, [&](MemberLeaveBox& box) {
        // The time moves on even if the draw gave nothing, so looking again can't repeat an
        // unlucky draw.
        box.GrantTime += times * source.IntervalTime;
        if (count > 0) box.DetermineLeaveBoxRewards.push_back(RewardUtil::GetMaterialReward(source.MaterialId, count));
    });
}

}  // namespace

int LeaveBoxController::MaxMinutes() {
    const int more = PrivilegeControl::GetEffectivePrivilegeValueByType(PrivilegeType::OfflineChestTime);
    // Each part is cut to full hours before they are added: 500 minutes from the table and 90 from
    // the privilege make 8 + 1 hours, or 540 minutes.
    return (GetData<DataIdleRewards>().MaxMinutes() / 60 + more / 60) * 60;
}

int LeaveBoxController::MinutesAway() {
    return static_cast<int>(std::min<std::int64_t>(MemberDataManager::SecondsAway() / 60, MaxMinutes()));
}

std::vector<RewardsDto> LeaveBoxController::FindRewards() {
    std::vector<RewardsDto> rewards;
    StoreToShow([&] {
        const int minutes = MinutesAway();
        for (const Source& source : GetData<DataIdleRewards>().Sources())
            if (Comes(source)) Fill(source, minutes);
    });
    // This goes through the stored records and not the sources, so what was booked earlier stays
    // in the box even if its source no longer Comes.
    for (const auto& [id, box] : Collection<MemberLeaveBox>::All())
        rewards.insert(rewards.end(), box.DetermineLeaveBoxRewards.begin(), box.DetermineLeaveBoxRewards.end());
    rewards = RewardUtil::MergeRewards(rewards);
    if (MemberDataManager::HaveLeaveBoxGain100()) {
        // Only the returned copy is doubled. The records keep the plain amounts, so calling again
        // doesn't double them twice.
        for (RewardsDto& reward : rewards) {
            reward.SetCount(2 * reward.GetCount());
            reward.BonusReward = true;
        }
    }
    return rewards;
}

// What takes longer than the box needs to fill goes on from where it was.
std::vector<RewardsDto> LeaveBoxController::ReviceLeaveBox() {
    std::vector<RewardsDto> rewards = FindRewards(), given;
    if (rewards.empty()) return {};
    DBComponent::Together([&] {
        MaterialDropDailyLimitHelper::ApplyDailyMaterialLimitsToRewards(rewards, MaterialDailyLimitSource::LeaveBox);
        Grant grant({"claim", "home_window", "idle", "idle", "material"});
        grant.Add(std::move(rewards));
        // The minutes are taken while the grant is put together, before LeaveTimes is set to now
        // below.
        grant.With([minutes = MinutesAway()] {
            for (const Source& source : GetData<DataIdleRewards>().Sources()) {
                Boxes::Change(source.MaterialId, [&](MemberLeaveBox& box) {
                    // GrantTime is moved to the new start of the clock. With an interval of 720
                    // and a claim after 480 minutes, 0 becomes -480, so 240 more minutes complete
                    // the interval. No more than one interval is carried over, and none is counted
                    // as booked ahead.
                    box.GrantTime = std::clamp(box.GrantTime - minutes, -source.IntervalTime, 0);
                    box.DetermineLeaveBoxRewards.clear();
                });
            }
            Records<&GuideSpines::GuideSpine>::Remove("Idle Reward");
            GameInfo::Change([](GameInfoDto& game) { game.LeaveTimes = ServerTimeComponent::GetServerTimeStr(); });
        });
        given = grant.Commit();
    });
    return given;
}

}  // namespace kelvrax
