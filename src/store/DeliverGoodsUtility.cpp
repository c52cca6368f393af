/*
 * Turns a paid order into goods. A product id leads to a row, made by a feature or taken from the
 * store's table, and the row's Type leads to the registered seller that gives the goods.
 * DeliverGoods wraps this in a transaction together with the order's record and the notes for a
 * refund, and leaves reports and events until after the commit. The order's record is what keeps a
 * repeated report from giving twice.
 */
#include "store/DeliverGoodsUtility.h"

#include "data/player/Worlds.h"
#include "data/player/ladders/BoughtPass.h"
#include "data/player/rewards/Receipt.h"
#include "data/player/store/OrderDataManager.h"
#include "engine/app/Events.h"
#include "engine/base/Log.h"
#include "framework/AppMetricaUtility.h"
#include "framework/ServerTimeComponent.h"
#include "framework/Statistics.h"
#include "framework/events/CountEvents.h"
#include "framework/events/PurchaseEvents.h"
#include "framework/storage/StoreNowOrLater.h"
#include "net/archive/BuiltinDataComponent.h"

namespace kelvrax {
namespace {

using engine::Log;

// With how far the player has come, for the shop's statistics.
OrderRecord RecordOf(const std::string& productId, const std::string& orderId) {
    OrderRecord order;
    order.TransactionID = orderId;
    order.ProductId = productId;
    // Kept in seconds, unlike most times of the orders here.
    order.RechargeTime = ServerTimeComponent::GetMillisecondTimestamp() / 1000;
    const auto reached = [](const char* difficulty, std::int32_t& world, std::int32_t& wave) {
        const GameWorldDto* furthest = MemberDataManager::GetUnlockMaxWorldByDifficultyMode(difficulty);
        // A difficulty without an unlocked world leaves its two fields at their defaults.
        if (!furthest) return;
        world = furthest->WorldId;
        wave = furthest->MaxWave;
    };
    reached("Normal", order.WorldId, order.MaxWave);
    reached("Hard", order.WorldIdHard, order.MaxWaveHard);
    reached("Hell", order.WorldIdHell, order.MaxWaveHell);
    return order;
}

// For the milestones of whoever brought the player here. They also sum up what was paid in dollars; here it is yuan.
const Value<std::int32_t> Purchases{"appsflyer.purchase.count"};

// Null both for an unknown product and for a type that nobody has registered, so callers need only
// one check.
const SoldGoods* SellerOf(const std::optional<StoreData>& row) {
    return row ? engine::Registry<SoldGoods>::Find(row->Type) : nullptr;
}

// What the order has brought, for its refund.
void Keep(const std::string& productId, const PaidGoods& goods, const std::vector<RewardsDto>& given) {
    // An order that granted nothing and involved no choice leaves no note, as there would be
    // nothing in it to take back.
    if (given.empty() && goods.chosen.empty()) return;
    OrderCustomRewardRecord record;
    record.ProductId = productId;
    record.TransactionID = goods.orderId;
    record.RewardsDtos = given;
    record.Chosen = goods.chosen;
    Collection<OrderCustomRewardRecord>::Add(std::move(record));
}

}  // namespace

// Features are asked before the table, so a row they make wins over one with the same product id
// there.
std::optional<StoreData> DeliverGoodsUtility::FindGoods(const std::string& productId) {
    for (const auto& [name, find] : engine::Registry<FindProduct>::All())
        if (auto made = find(productId)) return made;
    const StoreData* row = GetData<DataStore>().GetDataByProductId(productId);
    return row ? std::optional(*row) : std::nullopt;
}

bool DeliverGoodsUtility::CanDeliver(const std::string& productId) {
    return SellerOf(FindGoods(productId)) != nullptr;
}

bool DeliverGoodsUtility::IsOnSale(const std::string& productId) {
    const auto row = FindGoods(productId);
    const SoldGoods* seller = SellerOf(row);
    // A seller without a check of its own is on sale at any time; goods without a seller never
    // are.
    return seller && (!seller->isOnSale || seller->isOnSale(*row));
}

std::optional<std::int64_t> DeliverGoodsUtility::OpensAt(const std::string& productId) {
    const auto row = FindGoods(productId);
    const SoldGoods* seller = SellerOf(row);
    // Empty for goods that can be used now, which includes those without a seller.
    return seller && seller->opensAt ? seller->opensAt(*row) : std::nullopt;
}

bool DeliverGoodsUtility::DeliverGoods(const std::string& productId, const std::string& orderId, std::int64_t expires,
                                       const std::string& chosen) {
    // True and not false: the order is settled, so whoever reports it again may close it.
    if (OrderDataManager::GetOrderRecord(orderId)) return true;
    const auto row = FindGoods(productId);
    if (!SellerOf(row)) {
        Log::Error("Nobody delivers product {}; order {} stays open", productId, orderId);
        return false;
    }
    // `emplace` leaves an existing entry alone. If the buyer has already read the notice and the
    // product is empty, another try doesn't bring the notice back.
    if (OpensAt(productId))  // each try comes here
        StoreNowOrLater([=] { EarlyOrders.Change([&](auto& early) { early.emplace(orderId, productId); }); });
    // Goods, record, count and refund note are stored together or not at all. If this fails, no
    // record exists and the order can be tried again.
    return DBComponent::DoSaveInTrans([&] {
        // Holds only a reference to the row, which lives as long as this call. Work put off until
        // later needs its own copy, as the blocks below take theirs.
        const PaidGoods goods{*row, orderId, expires, chosen};
        // Has to exist before Give, so that it can tell afterwards what was granted in between.
        const Receipt receipt;
        Give(goods);
        OrderDataManager::AddOrderRecord(RecordOf(productId, orderId));
        Purchases.Change([](std::int32_t& count) { ++count; });
        Keep(productId, goods, receipt.Given());
        DBComponent::AfterCommit([] { BoughtPass::Note(); });  // it may be over by the next visit
        // Saving and events come after the commit, so that listeners find the goods in place and
        // hear nothing of a delivery that failed.
        DBComponent::AfterCommit([type = row->Type] {
            BuiltinDataComponent::Instance().ImmediateExecutionSaveGameData();
            Fire(PurchaseCommonEventArgs{type});
            Fire(QuickStartTicketChangeEventArgs{});
        });
        DBComponent::AfterCommit([row, orderId] {
            // Offers have no row of the store, and their name is in the player's language.
            const std::string& name = row->Id ? row->Name : row->ProductId;
            Statistics::Paid(row->CurrentPrice(), orderId, name);
            ReportEvent("payment_succeed", {{"inapp_id", name},
                                            {"currency", "CNY"},
                                            {"price", row->CurrentPrice()},
                                            {"inapp_type", row->AFContentType}});
        });
    });
}

void DeliverGoodsUtility::Give(const PaidGoods& goods) {
    const auto* seller = engine::Registry<SoldGoods>::Find(goods.row.Type);
    // DeliverGoods has checked this already, but other callers come here directly. The exception
    // keeps them from going on as if something had been given.
    if (!seller) throw std::invalid_argument("Nobody delivers " + goods.row.Type);
    seller->give(goods);
}

}  // namespace kelvrax
