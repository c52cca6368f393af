/*
 * Keeps the tickets and cards for auto-battles in step with the server. UpdateTodayTicket fetches
 * the ticket balance, and callers that come meanwhile share one run through TodaysTickets.
 * RequestSubscribePurchases fetches the subscriptions, writes them to the card records and then
 * asks for the tickets as well. Both are triggered from several sides: tickets at the start, on a
 * new day and by events, cards by a timer while one may be renewed. Paying with a ticket first
 * catches up on whatever is still open.
 */
#include "store/AutoBattleCardController.h"

#include <algorithm>

#include "data/TaskEnums.h"
#include "data/player/CurrentUserInfoManager.h"
#include "data/player/Value.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialGrantApi.h"
#include "data/player/materials/MaterialRemoteApi.h"
#include "data/player/store/AutoBattleCards.h"
#include "data/player/store/LifetimeSupplyCard.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "engine/app/Events.h"
#include "engine/base/Log.h"
#include "engine/motion/Completion.h"
#include "framework/CrossDayComponent.h"
#include "framework/PlayerWork.h"
#include "framework/ServerTimeComponent.h"
#include "framework/StartStep.h"
#include "framework/events/LoginEvents.h"
#include "framework/events/PurchaseEvents.h"
#include "framework/events/ShopEvents.h"
#include "framework/events/TaskRenewEventArgs.h"
#include "framework/storage/StoreNowOrLater.h"
#include "net/store/SubscribeRemoteApi.h"

namespace kelvrax {
namespace {

using engine::Log;
using engine::Task;
using Cards = AutoBattleCardDataManager;
using EnumMaterial::AutoGrindTicket;
using EnumMaterial::AutoGrindTicketOld;

constexpr const char* RegularCard = "9901";
constexpr const char* AutoBattleModule = "59";
const Value<bool> Switch{"autoBattle.switch"};
const Value<bool> HandedOver{"init.material.89011"};

Task<> AskAgain() {
    co_await AutoBattleCardController::UpdateTodayTicket();
}

// The state of the shared ticket request. `underWay` is set while one runs, `again` asks that run
// for another round, and `day` is empty until the first answer has been stored.
struct TodaysTickets : engine::Singleton<TodaysTickets> {
    std::optional<engine::Completion<bool>> underWay;
    bool again = false;
    std::string day;  // that the server has answered on
    const engine::Subscription card = engine::Events::Subscribe<LifeCardRefreshEventArgs>(
        [](const LifeCardRefreshEventArgs&) { AskAgain().Start(); });  // it brings today's, too
    const engine::Subscription unlock = engine::Events::Subscribe<SyncGameInfoUnlockModelEventArgs>(
        [](const SyncGameInfoUnlockModelEventArgs& unlocked) {  // else the next battle lacks their button
            // Other modules unlock through the same event and don't change the tickets.
            if (unlocked.Record == AutoBattleModule) AskAgain().Start();
        });
};

// One round with the server: drops the regular card where the lifetime card covers it, asks for
// the balance and stores it. False if the answer or either save fails.
Task<bool> AskForTickets() {
    const bool lifetime = LifetimeSupplyCardController::HasRegularAutoBattlePrivilege();
    // The card must be gone before the server is asked. If that can't be saved, the round ends
    // here and nothing is requested.
    if (lifetime && !DBComponent::DoSaveInTrans([] { Cards::RemoveCard(RegularCard); }, false)) co_return false;
    const GrantDailyAutoReq ask{.grantFree = MemberDataManager::IsUnlocked("AutoBattle"),
                                .grantLifetimeRegular = lifetime,
                                .lifetimeProductId = lifetime ? LifetimeSupplyCardController::LifetimeProductId : 0,
                                .lifetimeSince = lifetime ? LifetimeSupplyCardController::Get().BuySec : 0};
    const auto balance = co_await MaterialRemoteApi::GetDailyTickets(ask);
    // The server's number replaces the local count and isn't added to it: with 3 tickets here and
    // an answer of 5, the player has 5. So asking twice does no harm on the device.
    const auto keep = [&balance] { MaterialDataManager::SetMaterialCount(AutoGrindTicket, *balance); };
    if (!balance || !DBComponent::DoSaveInTrans(keep, false)) co_return false;
    // Set only after the balance is stored. After a failure KnowsToday stays false, and the next
    // payment asks again.
    TodaysTickets::Instance().day = ServerTimeComponent::GetServerDateStr();
    Fire(AutoBattleTicketGrantedEventArgs{});
    co_return true;
}

// Old versions kept the tickets on the device.
Task<bool> SyncWithService() {
    // Done once per player. Until the server has accepted the old count, the flag stays unset and
    // the next start sends it again.
    if (!HandedOver.Get()) {
        const std::vector<AssetInitReq> balance{
            {.assetCode = MaterialDataManager::AssetCode(AutoGrindTicket),
             .leftCount = MaterialDataManager::GetMaterialCount(AutoGrindTicketOld)}};
        const auto taken = co_await MaterialRemoteApi::InitMaterials(balance);
        if (!taken) co_return false;
        // The flag and the removal belong together: the old tickets are either still waiting to be
        // handed over or gone for good.
        DBComponent::Transaction([] {
            HandedOver.Set(true);
            Records<&MaterialDto::materialId>::Remove(std::to_string(AutoGrindTicketOld));
        });
    }
    co_return co_await AutoBattleCardController::UpdateTodayTicket();
}
const StartStep tickets(StartTurn::Loads, "the tickets for auto-battles", [] {
    CrossDayComponent::Instance().AddCrossDayAction("auto-battles", [] { AskAgain().Start(); });  // for who plays on
    return SyncWithService();
});

// An empty product id asks for all of the player's subscriptions, as RequestSubscribePurchases
// does.
SubscriptionAsk AskOf(const std::string& productId) {
    const auto& user = CurrentUserInfoManager::Instance();
    return {productId, user.UserId, user.Channel, "Google"};
}

// Cards are renewed while their player goes on playing.
const bool renewing = PlayerWork::Add([waited = 0.0f](engine::FrameTime frame) mutable {
    constexpr float Pause = 30;  // s, until it is asked again
    // The time runs on while no card may be renewed and isn't reset then. If 40 s have passed when
    // one may be, it is asked in that very frame, and after that every 30 s.
    if ((waited += frame.real) < Pause || !Cards::MayBeRenewed()) return;
    waited = 0;
    AutoBattleCardController::RequestSubscribePurchases().Start();
});

// The store takes a while to renew: the card runs ten minutes longer than what was paid.
void Follow(const ServerSubscribePurchaseDto& known) {
    const DateTime now = ServerTimeComponent::GetServerTime();
    // The server counts in milliseconds, the conversion in seconds.
    const DateTime end = DateTimeUtility::FromUnixTimeSeconds(known.expirationTime / 1000);
    // Without a known payment the purchase is worked out from the end, and a date in the future
    // goes back by whole weeks. An end 8 days ahead gives 8 days less 10 minutes, then 1 day less
    // 10 minutes, then about 6 days ago.
    DateTime bought = known.lastRechargeTime ? DateTimeUtility::FromUnixTimeSeconds(*known.lastRechargeTime / 1000)
                                             : end - std::chrono::minutes(10);
    while (bought > now) bought -= std::chrono::days(7);
    // Past its end a card is 0. Before that, the server's 1 becomes 2, a card that won't be
    // renewed, and other values become 1.
    const int status = end < now ? 0 : known.status == 1 ? 2 : 1;
    Cards::UpdateCardStatus(known.productId, status,
                            {.buyTime = bought, .endTime = end + std::chrono::minutes(10), .payFlag = known.payFlag});
}

// Goes through the game's cards, not the server's list: a card missing there is switched off, and
// unknown products in the list are ignored.
void FollowAll(const std::vector<ServerSubscribePurchaseDto>& list) {
    for (const AutoBattleCard& card : Cards::Cards) {
        const auto known = std::ranges::find(list, card.ProductId, &ServerSubscribePurchaseDto::productId);
        if (known == list.end())
            AutoBattleCardController::DisableCards(std::string(card.ProductId));
        else
            Follow(*known);
    }
}

// Adds up the batches that haven't expired, in milliseconds. One that expires at this very moment
// no longer counts.
std::int64_t SumOf(const std::vector<AssetExpireInfo>& batches) {
    std::int64_t sum = 0;
    for (const AssetExpireInfo& batch : batches)
        if (batch.expireAt > ServerTimeComponent::GetMillisecondTimestamp()) sum += batch.leftCount;
    return sum;
}

}  // namespace

// ---- the switch and the tickets

bool AutoBattleCardController::AutoBattle() {
    return Switch.Get();
}
void AutoBattleCardController::SetAutoBattle(bool on) {
    // Writes only a real change, so setting the same value again costs no save.
    if (on != Switch.Get()) Switch.Set(on);
}
bool AutoBattleCardController::ShouldAutoBattle() {
    return AutoBattle() && GetAutoBattleTicketCount() > 0;
}

int AutoBattleCardController::GetAutoBattleTicketCount() {
    return MaterialDataManager::GetMaterialCount(AutoGrindTicket);
}
int AutoBattleCardController::getLimitedCardCount() {
    return static_cast<int>(SumOf(Records<&MaterialDto::materialId>::Find(std::to_string(AutoGrindTicket)).ExpireInfo));
}
int AutoBattleCardController::getpermanentCardCount() {
    // With 5 tickets, 3 of them limited, 2 are permanent. Should the batches add up to more than
    // the count, the result is 0 and not negative.
    return std::max(GetAutoBattleTicketCount() - getLimitedCardCount(), 0);
}
bool AutoBattleCardController::HasOnlyPermanentTickets() {
    return GetAutoBattleTicketCount() > 0 && getLimitedCardCount() < 1;
}

// The first caller does the asking, the others wait for its result. All of them get the answer of
// the last round.
Task<bool> AutoBattleCardController::UpdateTodayTicket() {
    TodaysTickets& today = TodaysTickets::Instance();
    if (today.underWay) {
        today.again = true;  // what has changed since it was asked counts as well
        // Waits on a copy, because the first caller empties `underWay` before it answers.
        const auto same = *today.underWay;
        const bool claimed = co_await same;
        co_return claimed;
    }
    const engine::Completion<bool> done;
    today.underWay = done;
    bool claimed = false;
    // A call that arrives during a round may know of a change the server hadn't seen, such as a
    // new card, so one more round follows. Several such calls still cost only one.
    do {
        today.again = false;
        claimed = co_await AskForTickets();
    } while (today.again);
    // Reset before the answer goes out, so that a waiter who asks anew starts a fresh run and
    // doesn't join a finished one.
    today.underWay.reset();
    done.Set(claimed);
    co_return claimed;
}

// Turns false by itself when the server's date changes.
bool AutoBattleCardController::KnowsToday() {
    return TodaysTickets::Instance().day == ServerTimeComponent::GetServerDateStr();
}

Task<Payment> AutoBattleCardController::UseAutoBattleTicket(int count, std::string source) {
    if (Cards::MayBeRenewed()) co_await RequestSubscribePurchases();  // what the ticket brings depends on it
    // Often settled by the line above, which asks for tickets too. A failure here doesn't stop the
    // payment, which then goes by what is known.
    if (!KnowsToday()) co_await UpdateTodayTicket();
    Payment paid = co_await Wallet::Pay(AutoGrindTicket, count, source);
    co_return std::move(paid);
}

void AutoBattleCardController::Count(int tickets) {
    // Waits for the commit, so that quests don't count a payment that is rolled back, and the
    // count below is the one after it. Using up the last ticket turns the switch off.
    DBComponent::AfterCommit([tickets] {
        Fire(TaskRenewEventArgs{{{tickets, TaskEnums::WeeklyTotalAutoBattle}}});
        if (GetAutoBattleTicketCount() < 1) SetAutoBattle(false);
    });
}

// ---- the cards

bool AutoBattleCardController::IsAutoBattleCardValid() {
    // The lifetime card counts without a record of its own. Status 2 counts as well, since such a
    // card runs to its end.
    return LifetimeSupplyCardController::HasRegularAutoBattlePrivilege() ||
           std::ranges::any_of(Cards::CardInfo(), [](const AutoBattleCardDto& card) { return card.Status > 0; });
}

int AutoBattleCardController::GetCardStatus(const std::string& productId) {
    for (const AutoBattleCardDto& card : Cards::CardInfo())
        if (card.ProductId == productId) return std::max(card.Status, 0);
    return 0;
}

// An empty id looks at all cards. Of ends in 3 and 5 days it gives the one in 3. It can be empty
// although IsAutoBattleCardValid is true, as with the lifetime card alone.
std::optional<DateTime> AutoBattleCardController::GetEndTime(const std::string& productId) {
    std::optional<DateTime> first;
    for (const AutoBattleCardDto& card : Cards::CardInfo()) {
        if (card.Status < 1 || !card.EndTime || (!productId.empty() && card.ProductId != productId)) continue;
        if (!first || *card.EndTime < *first) first = card.EndTime;
    }
    return first;
}

Task<> AutoBattleCardController::RequestSubscribePurchases() {
    const SubscriptionAsk ask = AskOf("");
    const auto list = co_await SubscribeRemoteApi::SelectSubscribeExpirationList(ask);
    // Without an answer the cards stay as they are: silence from the server mustn't look like an
    // empty list, which would disable them.
    if (!list) co_return Log::Warning("RequestSubscribePurchases failed with error {}", list.Code());
    // Copies the list, as the work may run after this coroutine is over.
    StoreNowOrLater([known = *list] { FollowAll(known); });  // nobody stays in a battle because the disk is full
    co_await UpdateTodayTicket();
}

Task<bool> AutoBattleCardController::SetRenewal(std::string productId, bool renews) {
    const SubscriptionAsk ask = AskOf(productId);
    const auto& endpoint = renews ? SubscribeRemoteApi::RestoreAutoSubscribe : SubscribeRemoteApi::CancelAutoSubscribe;
    const auto agreed = co_await endpoint(ask);
    // The new state is read back from the server and not assumed. The result tells only whether it
    // agreed, even if this second request fails.
    if (agreed) co_await RequestSubscribePurchases();
    co_return bool(agreed);
}

// Clears status and times, but keeps the records. Cards that have neither a status nor an end are
// skipped, which saves needless writes.
void AutoBattleCardController::DisableCards(const std::string& productId) {
    for (const AutoBattleCardDto& card : Cards::CardInfo())
        if (!card.FromMail && (card.Status > 0 || card.EndTime) && (productId.empty() || card.ProductId == productId))
            Cards::UpdateCardStatus(card.ProductId, 0, {});
}

}  // namespace kelvrax
