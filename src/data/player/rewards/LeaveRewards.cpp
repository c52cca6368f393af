/*
 * Reckons how long the player was away and keeps the quick earnings drawn for that time. The time
 * comes from the stored leave time and the server's clock, unless the guide for idle rewards is on
 * record. The drawn rewards are stored flat, one record each, and grouped by row again when read.
 */
#include "data/player/rewards/LeaveRewards.h"

#include "data/player/GameInfo.h"
#include "data/player/GuideSpines.h"
#include "framework/ServerTimeComponent.h"
#include "framework/storage/StoreNowOrLater.h"

namespace kelvrax::MemberDataManager {
namespace {

bool IsShownIdleRewards() {
    return Records<&GuideSpines::GuideSpine>::Has("Idle Reward");
}
// A leave time that can't be parsed or lies ahead of the server's clock counts as none:
// SecondsAway then gives 0, and RepairTimeAway sets a new one.
std::optional<DateTime> LeftAt() {
    DateTime left;
    const bool known = DateTimeUtility::TryParse(GameInfo::Get().LeaveTimes, left);
    return known && left <= ServerTimeComponent::GetServerTime() ? std::optional(left) : std::nullopt;
}

}  // namespace

std::int64_t SecondsAway() {
    if (IsShownIdleRewards()) return 3600;
    const auto left = LeftAt();
    return left ? DateTimeUtility::Compute(ServerTimeComponent::GetServerTime(), *left) : 0;
}

void RepairTimeAway() {
    if (IsShownIdleRewards() || LeftAt()) return;
    // The time is taken here and not inside the write, so a write that runs later still stores the
    // moment of the call.
    StoreNowOrLater([now = ServerTimeComponent::GetServerTimeStr()] {
        GameInfo::Change([&](GameInfoDto& game) { game.LeaveTimes = now; });
    });
}

QuickRewards GetMemberLeaveRewardQuickEarning() {
    QuickRewards rewards;
    for (const auto& [id, stored] : Collection<QuickRewardsDto>::All()) {
        RewardsDto reward;
        reward.Key = stored.Key;
        reward.PropCode = stored.PropCode;
        reward.SetCount(stored.Num);
        reward.Resources = stored.Resources;
        reward.PropCategory = stored.PropCategory;
        reward.SequenceNumber = stored.SequenceNumber;
        rewards[stored.Key].push_back(std::move(reward));
    }
    return rewards;
}

// Replaces the whole collection, so a caller must pass the rows it wants to keep too. A row with
// an empty list leaves no record and is missing from the map when it is read again.
void SetMemberLeaveRewardQuickEarning(const QuickRewards& rewards) {
    std::vector<QuickRewardsDto> stored;
    for (const auto& [row, drawn] : rewards) {
        for (const RewardsDto& reward : drawn)
            stored.push_back(
                {{}, row, reward.PropCode, reward.Num, reward.Resources, reward.PropCategory, reward.SequenceNumber});
    }
    Collection<QuickRewardsDto>::Replace(stored);
}

}  // namespace kelvrax::MemberDataManager
