#include "data/player/rewards/LeaveRewards.h"

#include "data/player/GameInfo.h"
#include "data/player/GuideSpines.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax::MemberDataManager {

std::int64_t SecondsAway() {
    if (Records<&GuideSpines::GuideSpine>::Has("Idle Reward")) return 3600;
    const DateTime now = ServerTimeComponent::GetServerTime();
    DateTime left;
    const bool known = DateTimeUtility::TryParse(GameInfo::Get().LeaveTimes, left);
    if (known && left <= now) return DateTimeUtility::Compute(now, left);
    GameInfo::Change([now](GameInfoDto& game) { game.LeaveTimes = DateTimeUtility::Format(now); });
    return 0;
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
