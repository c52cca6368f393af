#include "server/store/TopUps.h"

#include <algorithm>

#include "data/player/offers/MemberRechargeApi.h"
#include "data/player/offers/RechargeActivityApi.h"
#include "server/Calendar.h"
#include "server/Restored.h"
#include "server/Serve.h"
#include "server/store/Orders.h"

namespace kelvrax::server {
namespace {

using Ids = std::vector<std::int64_t>;

constexpr const char* Claimed = "topUp.claimed";
const Restored claimed(Claimed);

const TopUps sinceEver("newbie");

RechargeMemberPanelResp TopUpPanel(Caller& caller, const Nothing&) {
    auto panel = caller.Configured<RechargeMemberPanelResp>("memberRecharge.panel");
    panel.totalCharge = sinceEver.Paid(caller);
    sinceEver.FillIn(caller, panel.itemList);
    return panel;
}

RechargeMemberClaimRespDto ClaimTopUp(Caller& caller, const RechargeMemberClaimReqDto& ask) {
    enum { Given = 0, NothingDue = 1 };
    RechargeMemberClaimRespDto answer{.configIdList = ask.configIdList};
    answer.code = sinceEver.Take(caller, TopUpPanel(caller, {}).itemList, ask.configIdList) ? Given : NothingDue;
    static_cast<RechargeMemberPanelResp&>(answer) = TopUpPanel(caller, {});
    return answer;
}

const Serve panel(MemberRechargeApi::GetPanel, TopUpPanel), claim(MemberRechargeApi::Claim, ClaimTopUp);

// ---- the top-up event: the same within its days

TopUps ThisActivity(const Caller& caller, const RechargeActivityPanel& panel) {
    const DateTime start = Calendar::Get().Current("topUp", caller.Now()).start;
    return TopUps(fmt::format("activity.{}", panel.cycleId), start.time_since_epoch().count(), panel.endTime);
}

RechargeActivityPanel ActivityPanel(Caller& caller, const Nothing&) {
    auto panel = caller.Configured<RechargeActivityPanel>("rechargeActivity.panel");
    if (panel.cycleId < 1) return panel;  // it isn't on
    const TopUps activity = ThisActivity(caller, panel);
    panel.totalCharge = activity.Paid(caller);
    activity.FillIn(caller, panel.itemList);
    return panel;
}

// Whoever asks once more gets the same, with the code by which it is given once.
RechargeActivityClaimResult ClaimActivity(Caller& caller, const RechargeActivityClaimAsk& ask) {
    const RechargeActivityPanel panel = ActivityPanel(caller, {});
    const auto tier = std::ranges::find(panel.itemList, ask.configId, &RechargeActivityItemDto::configId);
    if (panel.cycleId < 1 || panel.cycleId != ask.cycleId) throw Refusal(104, "That event is over");
    if (tier == panel.itemList.end() || tier->status == TopUpStatusNotDone) throw Refusal(400, "It isn't reached");
    if (tier->status == TopUpStatusCanClaim) ThisActivity(caller, panel).Take(caller, panel.itemList, {ask.configId});
    return {ask.cycleId, ask.configId, tier->rewards, fmt::format("recharge.{}.{}", ask.cycleId, ask.configId)};
}

const Serve activity(RechargeActivityApi::GetPanel, ActivityPanel),
    activityClaim(RechargeActivityApi::Claim, ClaimActivity);

}  // namespace

double TopUps::Paid(Caller& caller) const {
    double sum = 0;
    for (const auto& [id, order] : Orders::All(caller))
        if (!order.refunded && order.paid >= from_ && order.paid < to_) sum += order.price;
    return sum;
}

void TopUps::FillIn(Caller& caller, std::vector<RechargeActivityItemDto>& tiers) const {
    const auto taken = caller.Load<Ids>(Claimed, run_);
    const double paid = Paid(caller);
    for (RechargeActivityItemDto& tier : tiers)
        tier.status = std::ranges::count(taken, tier.configId) ? TopUpStatusClaimed
                      : paid >= tier.amount                    ? TopUpStatusCanClaim
                                                               : TopUpStatusNotDone;
}

bool TopUps::Take(Caller& caller, const std::vector<RechargeActivityItemDto>& tiers, const Ids& ids) const {
    auto taken = caller.Load<Ids>(Claimed, run_);
    for (const std::int64_t id : ids) {
        const auto tier = std::ranges::find(tiers, id, &RechargeActivityItemDto::configId);
        if (tier == tiers.end() || tier->status != TopUpStatusCanClaim || std::ranges::count(taken, id)) return false;
        taken.push_back(id);
    }
    caller.Store(Claimed, taken, run_);
    return !ids.empty();
}

}  // namespace kelvrax::server
