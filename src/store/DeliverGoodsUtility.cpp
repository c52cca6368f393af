#include "store/DeliverGoodsUtility.h"

#include "data/player/Worlds.h"
#include "data/player/store/OrderDataManager.h"
#include "engine/app/Events.h"
#include "engine/base/Log.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/CountEvents.h"
#include "framework/events/PurchaseEvents.h"
#include "net/archive/BuiltinDataComponent.h"

namespace kelvrax {
namespace {

using engine::Log;

// With how far the player has come, for the shop's statistics.
OrderRecord RecordOf(const std::string& productId, const std::string& orderId) {
    OrderRecord order;
    order.TransactionID = orderId;
    order.ProductId = productId;
    order.RechargeTime = ServerTimeComponent::GetMillisecondTimestamp() / 1000;
    const auto reached = [](const char* difficulty, std::int32_t& world, std::int32_t& wave) {
        const GameWorldDto* furthest = MemberDataManager::GetUnlockMaxWorldByDifficultyMode(difficulty);
        if (!furthest) return;
        world = furthest->WorldId;
        wave = furthest->MaxWave;
    };
    reached("Normal", order.WorldId, order.MaxWave);
    reached("Hard", order.WorldIdHard, order.MaxWaveHard);
    reached("Hell", order.WorldIdHell, order.MaxWaveHell);
    return order;
}

const GiveGoods* GiverOf(const StoreData* row) {
    return row ? engine::Registry<GiveGoods>::Find(row->Type) : nullptr;
}

}  // namespace

bool DeliverGoodsUtility::CanDeliver(const std::string& productId) {
    return GiverOf(GetData<DataStore>().GetDataByProductId(productId)) != nullptr;
}

const OrderRecord* DeliverGoodsUtility::Delivered(const std::string& orderId) {
    for (const auto& [id, order] : Collection<OrderRecord>::All())
        if (order.TransactionID == orderId) return &order;
    return nullptr;
}

bool DeliverGoodsUtility::DeliverGoods(const std::string& productId, const std::string& orderId, std::int64_t expires) {
    if (Delivered(orderId)) return true;
    const StoreData* row = GetData<DataStore>().GetDataByProductId(productId);
    const GiveGoods* give = GiverOf(row);
    if (!give) {
        Log::Error("Nobody delivers product {}; order {} stays open", productId, orderId);
        return false;
    }
    return DBComponent::DoSaveInTrans([&] {
        (*give)({*row, orderId, expires});
        OrderDataManager::AddOrderRecord(RecordOf(productId, orderId));
        DBComponent::AfterCommit([type = row->Type] {
            BuiltinDataComponent::Instance().ImmediateExecutionSaveGameData();
            Fire(PurchaseCommonEventArgs{type});
            Fire(QuickStartTicketChangeEventArgs{});
        });
    });
}

}  // namespace kelvrax
