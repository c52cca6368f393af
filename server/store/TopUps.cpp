#include "server/store/TopUps.h"

#include <algorithm>
#include <set>

#include "data/player/offers/MemberRechargeApi.h"
#include "data/player/offers/RechargeActivityApi.h"
#include "server/Calendar.h"
#include "server/Letters.h"
#include "server/Restored.h"
#include "server/Serve.h"
#include "server/store/Orders.h"

namespace kelvrax::server {
namespace {

using Ids = std::vector<std::int64_t>;

constexpr const char* Claimed = "topUp.claimed";
const Restored claimed(Claimed);

const TopUps sinceEver("newbie");

// A gift that nobody claims on its page comes by letter. Both give it by the same name, so only one of them does.
std::string LetterOf(const std::string& run, std::int64_t tier) {
    return fmt::format("topUp.{}.{}", run, tier);
}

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

// The game asks first when its newcomer's week begins. That may be days after the first sign-in.
constexpr const char* Begun = "topUp.begun";  // ms
RechargeMemberPanelResp FirstPanel(Caller& caller, const Nothing& ask) {
    if (!caller.Has(Begun)) caller.Store(Begun, caller.Milliseconds());
    return TopUpPanel(caller, ask);
}

const Serve panel(MemberRechargeApi::GetPanel, FirstPanel), claim(MemberRechargeApi::Claim, ClaimTopUp);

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
    return {ask.cycleId, ask.configId, tier->rewards, "mail." + LetterOf(std::to_string(ask.cycleId), ask.configId)};
}

const Serve activity(RechargeActivityApi::GetPanel, ActivityPanel),
    activityClaim(RechargeActivityApi::Claim, ClaimActivity);

// ---- what was paid for in time, and nobody took before the end

void SendLeft(Caller& caller, const TopUps& gifts, std::vector<RechargeActivityItemDto> tiers, const std::string& run) {
    gifts.FillIn(caller, tiers);
    std::erase_if(tiers, [](const auto& tier) { return tier.status != TopUpStatusCanClaim; });
    for (const RechargeActivityItemDto& tier : tiers)
        if (gifts.Take(caller, tiers, {tier.configId}))
            Letters::Send(caller.AllState(), caller.Member().id, "topUp", {static_cast<std::int64_t>(tier.amount)},
                          tier.rewards, LetterOf(run, tier.configId));
}
const LettersDue giftsLeft([](Caller& caller) {
    if (Orders::All(caller).empty()) return;
    const std::int64_t begun = caller.Trusted(caller.Load<std::int64_t>(Begun));
    const DateTime since(std::chrono::milliseconds(begun ? begun : caller.Member().since));
    const DateTime ofNewcomers = std::chrono::floor<std::chrono::days>(since) + std::chrono::days(7);
    if (ofNewcomers <= caller.Now())
        SendLeft(caller, TopUps("newbie", 0, ofNewcomers.time_since_epoch().count()), TopUpPanel(caller, {}).itemList,
                 "newbie");
    const Calendar& calendar = Calendar::Get();
    std::set<DateTime> ends;  // of the events in which they paid, however long ago
    for (const auto& [id, order] : Orders::All(caller))
        ends.insert(calendar.Current("topUp", DateTime(std::chrono::milliseconds(order.paid))).start +
                    calendar.Length("topUp"));
    for (const DateTime end : ends) {
        if (end > caller.Now()) break;
        Caller then = caller.At(end - std::chrono::milliseconds(1));
        const RechargeActivityPanel panel = ActivityPanel(then, {});
        SendLeft(caller, ThisActivity(then, panel), panel.itemList, std::to_string(panel.cycleId));
    }
});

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
