#include "data/player/offers/MemberRechargeController.h"

#include "data/player/Dots.h"
#include "data/player/MemberInfo.h"
#include "data/player/gifts/OptionalRewardBuilder.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/rewards/Trade.h"
#include "engine/app/Events.h"
#include "engine/app/Session.h"
#include "framework/ServerTimeComponent.h"
#include "framework/StartStep.h"
#include "framework/events/PurchaseEvents.h"

namespace kelvrax {
namespace {

struct TopUps : engine::Singleton<TopUps> {
    RechargeMemberPanelResp panel;
    bool isAsking = false;

    void Take(const RechargeMemberPanelResp& sent) {
        panel = sent;
        engine::Fire(DotsChanged{});
    }

private:
    void InitData() override {
        paid_ = engine::Events::Subscribe<PurchaseCommonEventArgs>(
            [](const auto&) { MemberRechargeController::RefreshPanelData().Start(); });
    }
    engine::Subscription paid_;
};

const RechargeActivityItemDto* FindTier(const RechargeMemberPanelResp& panel, std::int64_t id) {
    const auto tier = std::ranges::find(panel.itemList, id, &RechargeActivityItemDto::configId);
    return tier == panel.itemList.end() ? nullptr : &*tier;
}

// What is left open becomes what was chosen.
std::vector<RewardsDto> GoodsOf(const std::string& rewards, const std::string& chosen) {
    GiftBagVo open;
    open.Rewards = RewardUtil::Read(rewards);
    std::vector<RewardsDto> goods = OptionalRewardBuilder::Settle(open, RewardUtil::Read(chosen, false));
    for (const RewardsDto& reward : open.Rewards)
        if (OptionalRewardBuilder::BuildOptionalChooseList(reward.Id()).empty()) goods.push_back(reward);
    return goods;
}

void Claimed(const RechargeMemberClaimReqDto& ask, const RechargeMemberClaimRespDto& answer, Grant& grant) {
    TopUps::Instance().Take(answer);
    if (answer.code != 0) return;
    constexpr bool ForGood = true;  // else it might come by letter, too
    for (const std::int64_t id : answer.configIdList) {
        const RechargeActivityItemDto* tier = FindTier(answer, id);
        if (!tier || tier->rewards.empty() || !grant.IsFirst(fmt::format("mail.topUp.newbie.{}", id), ForGood))
            continue;
        grant.Add(GoodsOf(tier->rewards, ask.chosen));
    }
}
const Trade claim(
    MemberRechargeApi::Claim, Claimed, {"claim", "home_window", "newbie_recharge", "", "material"},
    +[](const RechargeMemberClaimReqDto& ask) { return fmt::format("recharge_{}", ask.configIdList[0]); });

const Dot dot("newbie.topUp", MemberRechargeController::HasClaimableReward);
const StartStep panel(StartTurn::Loads, "the gifts for newcomers who pay", [] {
    TopUps::Instance();  // from now on it hears of purchases
    return MemberRechargeController::RefreshPanelData();
});

}  // namespace

bool MemberRechargeController::IsNewbiePeriodActive() {
    constexpr std::chrono::days Period(7);
    DateTime began;
    return DateTimeUtility::TryParse(MemberInfo::Get().NewBieUnlockDate, began) &&
           ServerTimeComponent::GetServerTime() < began + Period;
}

const RechargeMemberPanelResp& MemberRechargeController::Panel() {
    return TopUps::Instance().panel;
}

bool MemberRechargeController::HasClaimableReward() {
    return std::ranges::any_of(Panel().itemList, [](const auto& tier) { return tier.status == TopUpStatusCanClaim; });
}

engine::Task<> MemberRechargeController::RefreshPanelData() {
    if (!IsNewbiePeriodActive() || std::exchange(TopUps::Instance().isAsking, true)) co_return;
    const auto answer = co_await MemberRechargeApi::GetPanel();
    TopUps::Instance().isAsking = false;
    if (answer) TopUps::Instance().Take(*answer);
}

void MemberRechargeController::UpdateFromPanelData(const RechargeMemberPanelResp& sent) {
    TopUps::Instance().Take(sent);
}

engine::Task<MemberRechargeController::Given> MemberRechargeController::ClaimTopUpReward(
    std::int64_t id, std::vector<RewardsDto> chosen) {
    const RechargeActivityItemDto* tier = FindTier(Panel(), id);
    if (!tier || tier->status != TopUpStatusCanClaim) co_return std::vector<RewardsDto>();
    const RechargeMemberClaimReqDto ask{{id}, RewardUtil::ToConfigStr(chosen)};
    const auto given = co_await claim(ask);
    if (given.Code() == Reply<Nothing>::NoAnswer) co_return std::nullopt;
    co_return given.Rewards;
}

}  // namespace kelvrax
