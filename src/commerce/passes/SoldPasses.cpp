// Passes, and the pack for new players: what they bring the player claims later.
#include "commerce/passes/LatePass.h"
#include "commerce/passes/PassController.h"
#include "commerce/passes/PassUltimateController.h"
#include "data/player/GameInfo.h"
#include "data/player/events/EventRun.h"
#include "data/player/offers/NewbiePack.h"
#include "data/player/offers/SevenDayEvent.h"
#include "data/player/pass/BattlePass.h"
#include "engine/app/Events.h"
#include "framework/events/PurchaseEvents.h"
#include "framework/storage/DBComponent.h"
#include "store/DeliverGoodsUtility.h"
#include "ui/OpenUIForm.h"
#include "ui/params/HomeParams.h"

namespace kelvrax {
namespace {

using namespace MemberDataManager;

// The callback keeps the bare pointer, not a copy of the text, so `type` has to live until the
// commit. The callers here pass string literals, which do.
void Congratulate(const char* type) {
    DBComponent::AfterCommit([type] { OpenUIForm(EnumUIForm::CongratulateBattlePass, MerchandiseOpenParam{type}); });
}

void GiveNewbiePack(const PaidGoods&) {
    SetNewbiePackOrder();
    Congratulate("NewbiePack");
}
REGISTER_GOODS(
    NewbiePack, GiveNewbiePack, [](const PaidGoods&) { CancelNewbiePackOrder(); }, ForGood);

// The server's next cycle brings the player's next week.
std::optional<std::int64_t> NextSevenDayEvent(const StoreData&) {
    // No value means that a week can be had now: the player's own isn't over, or a cycle with
    // another id is on. If the week is over and the cycle still has the same id, the end of that
    // cycle comes back as the time to wait for.
    const EventRun week = Runs::Find("sevenDay"), cycle = Runs::Find("sevenDayCycle");
    const bool beginsNow = cycle.IsOn() && cycle.id != week.id;
    if (week.Now() != EventRun::Over || beginsNow) return std::nullopt;
    // 0 is still a value, not std::nullopt: the week is over and so is the cycle, with no end to
    // wait for. GiveSevenDayEvent therefore stays quiet for a purchase in that case too.
    return cycle.Now() == EventRun::Over ? 0 : cycle.EndsAt();
}
void GiveSevenDayEvent(const PaidGoods& goods) {
    SetSevenDayEventOrder();
    if (goods.gift && !Runs::Find("sevenDay").IsOn()) SevenDayEventGift.Set(true);
    // A gift is congratulated at once. A purchase is only if its week needn't be waited for.
    if (goods.gift || !NextSevenDayEvent(goods.row)) Congratulate("SevenDayEvent");
}
void TakeSevenDayEvent(const PaidGoods&) {
    CancelSevenDayEventOrder();
    // Claims from the free row stay, and so do paid ones that are no longer in force.
    Collection<SevenDayEventRewardRecord>::RemoveIf(
        [](const SevenDayEventRewardRecord& claim) { return !claim.IsFree && claim.InForce(); });
}
REGISTER_GOODS(
    SevenDayEvent, GiveSevenDayEvent, TakeSevenDayEvent, [](const StoreData&) { return SevenDayEventPaidSince(); },
    [](const StoreData&) { return Runs::Find("sevenDay").IsOn(); }, nullptr, NextSevenDayEvent);

// Both handlers take any other row of this type for the premium pass, so a third product would
// need its own case in each.
bool IsUltimate(const PaidGoods& goods) {
    return goods.row.Id == static_cast<int>(EnumStore::PassUltimateUltimate);
}

void GiveBattlePass(const PaidGoods& goods) {
    const bool ultimate = IsUltimate(goods);
    const int track = ultimate ? UltimatePass : PremiumPass;
    // This has to come first: once LatePass has taken the goods, the running pass must get no
    // order, no congratulation and no event.
    if (LatePass::Leave(goods, track)) return;
    SetPassUltimateOrder(track);
    Congratulate(ultimate ? "PassUltimateUltimate" : "PassUltimatePremium");
    DBComponent::AfterCommit([] { Fire(PurchasePassUltimateEventArgs{}); });
}
// With what was claimed of its track.
void TakeBattlePass(const PaidGoods& goods) {
    const int track = IsUltimate(goods) ? UltimatePass : PremiumPass;
    // Claims of the free rewards and of the other bought track have another Type and stay.
    Collection<PassUltimateRewardRecord>::RemoveIf(
        [track](const PassUltimateRewardRecord& claim) { return claim.Type == track; });
    // Extra boxes belong to the ultimate track alone. The stored number is passed negated: with 3
    // boxes opened the call gets -3, along with the price of one box.
    if (track == UltimatePass)
        SetPassUltimateExtraRewardRecord(-GameInfo::Get().PassExtraBoxNum,
                                         PassUltimateController::GetOpenExtraBoxExp());
    CancelPassUltimateOrder(track);
    DBComponent::AfterCommit([] { Fire(PurchasePassUltimateEventArgs{}); });
}
std::int64_t StartOfPass(const StoreData&) {
    return RemotePass.Get().StartTime;
}
REGISTER_GOODS(
    PassUltimate, GiveBattlePass, TakeBattlePass, StartOfPass,
    [](const StoreData&) { return BattlePassController::HasActiveBattlePass(); }, LatePass::Has);

void GiveSeasonPass(const PaidGoods&) {
    GameInfo::Change([](GameInfoDto& game) { game.OrderType = true; });
    Congratulate("BattlePass");
    DBComponent::AfterCommit([] { Fire(PurchaseBattlePassEventArgs{}); });
}
void TakeSeasonPass(const PaidGoods&) {
    // The flag is all that GiveSeasonPass had set, so clearing it ends the ownership; the paid
    // rewards are a separate record and have to be forgotten as well.
    GameInfo::Change([](GameInfoDto& game) { game.OrderType = false; });
    PassController::ForgetPaidRewards();
}
REGISTER_GOODS(Pass, GiveSeasonPass, TakeSeasonPass, ForGood);

}  // namespace
}  // namespace kelvrax
