/*
 * Records purchases in the two shops and decides from them whether an item still brings its bonus.
 * Both shops share the templates Record, Bought and BoughtSince, which are told by a member
 * pointer where the item's id stands. GetResetGem fetches the start of the cycle at launch and on
 * each new day, SetResetTimes stores it, and HasExtraDiamonds and HasExtraCrystals count only
 * purchases since then.
 */
#include "data/player/store/ShopPurchases.h"

#include "engine/app/Events.h"
#include "framework/CrossDayComponent.h"
#include "framework/ServerTimeComponent.h"
#include "framework/StartStep.h"
#include "framework/events/PurchaseEvents.h"
#include "framework/storage/StoreNowOrLater.h"
#include "net/Endpoint.h"

namespace kelvrax::MemberDataManager {
namespace {

constexpr auto Diamonds = &OrderDiamondRecords::OrderDiamondRecord;
constexpr auto Crystals = &OrderPurchaseCrystalRecords::OrderPurchaseCrystalRecord;

std::int64_t BuyTime(const ShopPurchase& purchase) {
    // Empty text gives 0, which lies before any real cycle.
    return std::atoll(purchase.BuyDateTimeStr.c_str());
}
bool TookTheExtra(const ShopPurchase& purchase) {
    // Without an order id the flag says nothing, so such a purchase is taken to have used the
    // bonus. One with an id and no flag leaves the bonus open.
    return purchase.OrderId.empty() || purchase.ExtraFlag;
}

template <class T>
void Record(std::string T::*item, const std::string& storeId, const std::string& orderId, bool extraFlag) {
    T purchase;
    purchase.*item = storeId;
    // In seconds, the unit in which SetResetTimes keeps the cycles, since the two are compared.
    purchase.BuyDateTimeStr = std::to_string(DateTimeUtility::TotalSecondsLong(ServerTimeComponent::GetServerTime()));
    purchase.OrderId = orderId;
    purchase.ExtraFlag = extraFlag;
    Collection<T>::Add(std::move(purchase));
}

template <class T, class P>
StoreIds Bought(std::string T::*item, P counts) {
    StoreIds items;
    for (const auto& [id, purchase] : Collection<T>::All())
        if (counts(purchase)) items.insert(purchase.*item);
    return items;
}

template <class T>
StoreIds BoughtSince(std::string T::*item, std::int64_t time) {
    // A purchase in the very second of the reset belongs to the new cycle.
    return Bought(item, [time](const T& purchase) { return TookTheExtra(purchase) && BuyTime(purchase) >= time; });
}

std::optional<std::int64_t> CurrentReset() {
    std::string latest;
    // Compared as text, which gives the order of the numbers because Unix seconds of our time all
    // have ten digits.
    for (const auto& [id, reset] : Collection<ResetGemDto>::All()) latest = std::max(latest, reset.CurrentResetTime);
    // No record, or only empty times: the cycle is unknown, which callers must tell apart from
    // time 0.
    if (latest.empty()) return std::nullopt;
    return std::atoll(latest.c_str());
}

struct LastResetData {
    std::string currentResetTime, lastResetTime;  // ms
    FIELDS(currentResetTime, lastResetTime)
};
constexpr Endpoint<Nothing, LastResetData> GetLastResetData{"/resetGem/getLastResetData", AsForm, 5, "/api"};

const StartStep resets(StartTurn::Loads, "the cycles of the shops' bonus", [] {
    // Started without waiting for it; at launch the step itself returns the task.
    CrossDayComponent::Instance().AddCrossDayAction("the shops' bonus", [] { GetResetGem().Start(); });
    return GetResetGem();
});

}  // namespace

void SetOrderDiamondRecord(const std::string& storeId, const std::string& orderId, bool extraFlag) {
    Record(Diamonds, storeId, orderId, extraFlag);
}
void SetOrderPurchaseCrystalRecord(const std::string& storeId, const std::string& orderId, bool extraFlag) {
    Record(Crystals, storeId, orderId, extraFlag);
}

void ForgetShopPurchase(const std::string& orderId) {
    // The order id doesn't tell the shop, so both collections are searched. An empty id matches
    // every purchase that has none.
    const auto isThis = [&](const ShopPurchase& purchase) { return purchase.OrderId == orderId; };
    Collection<OrderDiamondRecords>::RemoveIf(isThis);
    Collection<OrderPurchaseCrystalRecords>::RemoveIf(isThis);
}

StoreIds GetOrderDiamondRecord() {
    return Bought(Diamonds, [](const ShopPurchase&) { return true; });
}
StoreIds GetOrderDiamondRecordAfterResetTime(std::int64_t resetTime) {
    return BoughtSince(Diamonds, resetTime);
}
StoreIds GetOrderDiamondRecordInCycle(std::optional<std::int64_t> resetTime, std::int64_t currentResetTime) {
    return Bought(Diamonds, [&](const ShopPurchase& purchase) {
        // Both ends are included, and without a resetTime the span reaches back to the beginning.
        return TookTheExtra(purchase) && BuyTime(purchase) <= currentResetTime &&
               BuyTime(purchase) >= resetTime.value_or(0);
    });
}
StoreIds GetOrderPurchaseCrystalRecord() {
    return Bought(Crystals, TookTheExtra);
}
StoreIds GetOrderPurchaseCrystalRecordAfterResetTime(std::int64_t resetTime) {
    return BoughtSince(Crystals, resetTime);
}

bool HasExtraDiamonds(const std::string& storeId) {
    // With a reset at 1000, a bonus taken at 900 is available again and one taken at 1000 is not.
    // While the cycle is unknown all stored purchases count, for diamonds even those without a
    // bonus.
    const auto reset = CurrentReset();
    return !(reset ? GetOrderDiamondRecordAfterResetTime(*reset) : GetOrderDiamondRecord()).contains(storeId);
}
bool HasExtraCrystals(const std::string& storeId) {
    const auto reset = CurrentReset();
    return !(reset ? GetOrderPurchaseCrystalRecordAfterResetTime(*reset) : GetOrderPurchaseCrystalRecord())
                .contains(storeId);
}

engine::Task<> GetResetGem() {
    const auto answer = co_await GetLastResetData();
    // Without a usable answer the stored cycle stays in force and no shop is told.
    if (!answer || answer->currentResetTime.empty()) co_return;
    std::optional<std::int64_t> last;
    if (!answer->lastResetTime.empty()) last = std::atoll(answer->lastResetTime.c_str());
    SetResetTimes(std::atoll(answer->currentResetTime.c_str()), last);
    // Comes after SetResetTimes, because the shops' bonus is worked out from those times.
    Fire(MemberFirstRechargeEventArgs{});  // shops that are open show the bonus
    Fire(MemberFirstBuyCrystalEventArgs{});
}
void SetResetTimes(std::int64_t currentReset, std::optional<std::int64_t> lastReset) {
    ResetGemDto reset;
    // From ms to whole seconds: 1700000000999 becomes 1700000000.
    reset.CurrentResetTime = std::to_string(currentReset / 1000);
    if (lastReset) reset.LastResetTime = std::to_string(*lastReset / 1000);
    // The server tells it at every start, so it is no change of the player's.
    StoreToShow([&] {
        // Only one record may remain: CurrentReset picks the latest time, so an old one could
        // otherwise win over the server's answer.
        DBComponent::DeleteAll<ResetGemDto>(false);
        DBComponent::Insert(reset, false);
    });
}

}  // namespace kelvrax::MemberDataManager
