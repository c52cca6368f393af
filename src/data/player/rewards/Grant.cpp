#include "data/player/rewards/Grant.h"

#include "data/player/Dots.h"
#include "data/player/Records.h"
#include "data/player/Value.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/rewards/Receipt.h"
#include "data/player/rewards/RewardKind.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/app/Events.h"
#include "framework/ServerTimeComponent.h"
#include "framework/storage/DBComponent.h"

namespace kelvrax {
namespace {

constexpr Value<bool> Given{"grant.given."};  // by what

bool AreSame(const RewardsDto& one, const RewardsDto& other) {
    return one.PropCategory == other.PropCategory && one.PropCode == other.PropCode;
}

// What random materials turned out to be. The player sees each material once, whichever of them it came from.
void AddDrawn(std::vector<RewardsDto>& drawn, RewardsDto reward) {
    const auto known = std::ranges::find_if(drawn, [&](const RewardsDto& other) { return AreSame(reward, other); });
    if (reward.PropCategory == "Material" && known != drawn.end())
        known->SetCount(known->GetCount() + reward.GetCount());
    else
        drawn.push_back(std::move(reward));
}

void Keep(const ExchangeRecordDto& record, const GrantScope& scope) {
    using Exchanges = Records<&ExchangeRecordDto::exchangeId>;
    if (record.exchangeId.empty() || record.sourceItem.empty() || Exchanges::Has(record.exchangeId)) return;
    Exchanges::Change(record.exchangeId, [&](ExchangeRecordDto& kept) { kept = record; });
    MaterialSync::AddExchange(scope.Codes(), record);
}

}  // namespace

Grant::Grant(AppMetricaDataDto metrica, std::string uniqCode)
    : metrica_(std::move(metrica)), uniqCode_(std::move(uniqCode)) {}

Grant::Grant(Payment paid, std::string uniqCode)
    : metrica_(paid.From()), uniqCode_(std::move(uniqCode)), paid_(std::move(paid)) {}

void Grant::Add(std::vector<RewardsDto> rewards) {
    std::ranges::move(rewards, std::back_inserter(rewards_));
}
void Grant::Add(int material, std::int64_t count) {
    rewards_.push_back(RewardUtil::GetMaterialReward(material, count));
}

bool Grant::IsFirst(const std::string& what, bool forGood) {
    constexpr std::int64_t Remembered = 30 * 24 * 3600;  // s
    if (Given.Find(what)) return false;
    With([=] {
        Value<bool>::Expiry end;
        if (!forGood) end = ServerTimeComponent::GetServerTimeTotalSeconds() + Remembered;
        Given.Set(what, true, end);
    });
    return true;
}

std::vector<RewardsDto> Grant::Commit() {
    RewardUtil::AssignUniqCode(rewards_, uniqCode_);
    for (RewardsDto& reward : rewards_) {
        const int place = reward.SequenceNumber;  // the caller's own order stays
        RewardKind::Of(reward).Complete(reward);  // finds what doesn't exist before anything is given
        if (place != 0) reward.SequenceNumber = place;
    }

    std::vector<RewardsDto> shown, drawn;
    const auto give = [&] {
        GrantScope scope(metrica_, shardsAreSettled_);
        for (const RewardsDto& reward : rewards_) {
            std::vector<RewardsDto> all = RewardKind::Of(reward).Give(reward, scope);
            Receipt::Note(reward, all);
            for (RewardsDto& given : all) {
                if (reward.PropCategory != "Material" || AreSame(given, reward))
                    shown.push_back(std::move(given));
                else
                    AddDrawn(drawn, std::move(given));
            }
        }
        if (exchange_) Keep(*exchange_, scope);
        for (const auto& work : works_) work();
        DBComponent::AfterCommit([] { engine::Fire(DotsChanged{}); });
    };
    if (paid_)
        paid_->Use(give);
    else
        DBComponent::Transaction(give);
    std::ranges::move(drawn, std::back_inserter(shown));
    RewardUtil::Sort(shown);
    return shown;
}

}  // namespace kelvrax
