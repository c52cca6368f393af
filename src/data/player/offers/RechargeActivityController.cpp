#include "data/player/offers/RechargeActivityController.h"

#include "data/player/CurrentUserInfoManager.h"
#include "data/player/Dots.h"
#include "data/player/Value.h"
#include "data/player/events/EventRun.h"
#include "data/player/offers/MemberRechargeApi.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "engine/app/Session.h"
#include "engine/record/Json.h"
#include "framework/PlayerWork.h"
#include "framework/StartStep.h"
#include "framework/events/AppSeenEventArgs.h"
#include "framework/events/PurchaseEvents.h"

namespace kelvrax {
namespace {

// In the player's file the member and his channel belong to each name.
constexpr Value<std::int64_t> BegunCycle{"recharge.activity.unlock.cycle."};
constexpr Value<std::vector<RewardsDto>> Selection{"recharge.activity.selection."};

std::string Member() {
    const auto& user = CurrentUserInfoManager::Instance();
    return fmt::format("{}.{}", user.MemberId, user.Channel);
}
std::string TierOf(std::int64_t cycle, int tier) {
    return fmt::format("{}.{}.{}", Member(), cycle, tier);
}

// Each cycle is presented as new.
void BeginCycle(std::int64_t cycle) {
    if (cycle < 1 || BegunCycle.Get(Member()) == cycle) return;
    DBComponent::Together([&] {
        MemberDataManager::delUnlockRecord("2004");
        BegunCycle.Set(Member(), cycle);
    });
}

struct RechargeActivity : engine::Singleton<RechargeActivity> {
    RechargeActivityPanel panel;
    bool isAsking = false;

    // Asked again and again, the server mostly says the same, and pages needn't show themselves anew for it.
    void Take(const RechargeActivityPanel& sent) {
        BeginCycle(sent.cycleId);
        RechargeActivityPanel last = std::exchange(panel, sent);
        last.serverTime = sent.serverTime;
        if (rec::ToJson(last) != rec::ToJson(sent)) engine::Fire(DotsChanged{});
    }

private:
    void InitData() override {
        paid_ = engine::Events::Subscribe<PurchaseCommonEventArgs>(
            [](const auto&) { RechargeActivityController::Refresh().Start(); });
        returned_ = engine::Events::Subscribe<AppSeenEventArgs>([](const AppSeenEventArgs& window) {
            if (window.isSeen && PlayerWork::Running()) RechargeActivityController::Refresh().Start();
        });
    }
    engine::Subscription paid_, returned_;
};

void GiveTier(const RechargeActivityClaimAsk&, const RechargeActivityClaimResult& claimed, Grant& grant) {
    if (claimed.cycleId < 1 || claimed.configId < 1 || claimed.uniqCode.empty())
        throw std::runtime_error("The server's answer names no gift");
    RechargeActivityPanel panel = RechargeActivityController::Panel();
    for (RechargeActivityItemDto& tier : panel.itemList)
        if (panel.cycleId == claimed.cycleId && tier.configId == claimed.configId) tier.status = TopUpStatusClaimed;
    RechargeActivity::Instance().Take(panel);
    constexpr bool ForGood = true;  // else it might come by letter, too
    if (!grant.IsFirst(claimed.uniqCode, ForGood)) return;
    const std::string tierOf = TierOf(claimed.cycleId, claimed.configId);
    std::vector<RewardsDto> rewards = Selection.Find(tierOf).value_or(RewardUtil::Read(claimed.rewards));
    RewardUtil::AssignUniqCode(rewards, claimed.uniqCode);
    grant.Add(std::move(rewards));
    grant.With([=] { Selection.Remove(tierOf); });
}
std::string CycleOf(const RechargeActivityClaimAsk& ask) {
    return std::to_string(ask.cycleId);
}
const Trade activityClaim(
    RechargeActivityApi::Claim, GiveTier,
    {.Action = "claim", .Screen = "home_window", .Source = "recharge_activity", .Type = "material"}, CycleOf);

const RunSource activityRun(
    RechargeActivityController::Event,
    [] {
        const RechargeActivityPanel& panel = RechargeActivityController::Panel();
        return panel.cycleId < 1 ? EventRun() : EventRun::Of(std::to_string(panel.cycleId), 0, panel.endTime);
    },
    RechargeActivityController::Refresh);

const Dot activityDot("topUp", RechargeActivityController::HasReward);

const StartStep activityPanel(StartTurn::Loads, "the gifts for top-ups", RechargeActivityController::Refresh);

const bool activityPolled = PlayerWork::Add([waited = 0.0f](engine::FrameTime frame) mutable {
    constexpr float Pause = 30;
    if ((waited += frame.real) < Pause) return;
    waited = 0;
    RechargeActivityController::Refresh().Start();
});

}  // namespace

const RechargeActivityPanel& RechargeActivityController::Panel() {
    return RechargeActivity::Instance().panel;
}

bool RechargeActivityController::HasReward() {
    return Runs::Find(Event).IsOn() && std::ranges::any_of(Panel().itemList, [](const RechargeActivityItemDto& tier) {
               return tier.status == TopUpStatusCanClaim;
           });
}

engine::Task<> RechargeActivityController::Refresh() {
    if (IsClaiming() || std::exchange(RechargeActivity::Instance().isAsking, true)) co_return;
    const auto answer = co_await RechargeActivityApi::GetPanel();
    RechargeActivity::Instance().isAsking = false;
    if (answer)
        PlayerWork::GoOn([&] { RechargeActivity::Instance().Take(*answer); });
    else
        engine::Log::Warning("累计充值活动刷新失败，错误码：{}", answer.Code());
}

bool RechargeActivityController::IsClaiming() {
    return activityClaim.IsOpen();
}

engine::Task<RechargeActivityController::Claimed> RechargeActivityController::Claim(std::int32_t tier,
                                                                                    std::vector<RewardsDto> goods) {
    const RechargeActivityClaimAsk ask{Panel().cycleId, tier};
    if (!goods.empty()) Selection.Set(TierOf(ask.cycleId, tier), goods);
    const auto claimed = co_await activityClaim(ask);
    co_return claimed;
}

}  // namespace kelvrax
