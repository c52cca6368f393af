#include "data/player/rewards/Grant.h"

#include "data/player/rewards/RewardKind.h"
#include "data/player/rewards/RewardUtil.h"
#include "framework/storage/DBComponent.h"

namespace kelvrax {

Grant::Grant(AppMetricaDataDto metrica, std::string uniqCode)
    : metrica_(std::move(metrica)), uniqCode_(std::move(uniqCode)) {}

Grant::Grant(Payment paid, std::string uniqCode) : uniqCode_(std::move(uniqCode)), paid_(std::move(paid)) {
    metrica_.Source = paid_->Source();
}

void Grant::Add(std::vector<RewardsDto> rewards) {
    std::ranges::move(rewards, std::back_inserter(rewards_));
}
void Grant::Add(int material, std::int64_t count) {
    rewards_.push_back(RewardUtil::GetMaterialReward(material, count));
}

std::vector<RewardsDto> Grant::Commit() {
    RewardUtil::AssignUniqCode(rewards_, uniqCode_);
    for (RewardsDto& reward : rewards_)
        RewardKind::Of(reward).Complete(reward);  // finds what doesn't exist before anything is given

    std::vector<RewardsDto> shown;
    const auto give = [&] {
        GrantScope scope(metrica_, uniqCode_);
        for (const RewardsDto& reward : rewards_)
            std::ranges::move(RewardKind::Of(reward).Give(reward, scope), std::back_inserter(shown));
        for (const auto& work : works_) work();
    };
    if (paid_)
        paid_->Use(give);
    else
        DBComponent::Transaction(give);
    RewardUtil::Sort(shown);
    return shown;
}

}  // namespace kelvrax
