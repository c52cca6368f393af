// What was bought in the shops of diamonds and of crystals. The first purchase of each of their items brings more, once
// in every cycle; a new cycle starts when the server says so.
#pragma once

#include <optional>
#include <set>

#include "data/player/Records.h"
#include "engine/motion/Task.h"

namespace kelvrax {

struct ShopPurchase : StoredRecord {
    std::string BuyDateTimeStr;  // Unix seconds
    std::string OrderId;         // purchases of old versions have none
    bool ExtraFlag = false;      // it brought more
    FIELDS_AFTER(StoredRecord, BuyDateTimeStr, OrderId, ExtraFlag)
};
struct OrderDiamondRecords : ShopPurchase {
    static constexpr const char* Stored = "Vantor_OrderDiamondRecords";
    std::string OrderDiamondRecord;  // the item's id in the store
    FIELDS_AFTER(ShopPurchase, OrderDiamondRecord)
};
struct OrderPurchaseCrystalRecords : ShopPurchase {
    static constexpr const char* Stored = "Vantor_OrderPurchaseCrystalRecords";
    std::string OrderPurchaseCrystalRecord;
    FIELDS_AFTER(ShopPurchase, OrderPurchaseCrystalRecord)
};

struct ResetGemDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_ResetGemDto";
    // When this cycle and the one before it began, in Unix seconds; empty: unknown
    std::string CurrentResetTime, LastResetTime;
    FIELDS_AFTER(StoredRecord, CurrentResetTime, LastResetTime)
};

namespace MemberDataManager {

using StoreIds = std::set<std::string>;

void SetOrderDiamondRecord(const std::string& storeId, const std::string& orderId, bool extraFlag);
void SetOrderPurchaseCrystalRecord(const std::string& storeId, const std::string& orderId, bool extraFlag);

void ForgetShopPurchase(const std::string& orderId);  // after its refund the next one is a first one again

// Which items were bought. A purchase that brought nothing more doesn't count, but in the list of all diamonds.
StoreIds GetOrderDiamondRecord();
StoreIds GetOrderDiamondRecordAfterResetTime(std::int64_t resetTime);
StoreIds GetOrderDiamondRecordInCycle(std::optional<std::int64_t> resetTime, std::int64_t currentResetTime);
StoreIds GetOrderPurchaseCrystalRecord();
StoreIds GetOrderPurchaseCrystalRecordAfterResetTime(std::int64_t resetTime);

// Whether buying the item now brings more.
bool HasExtraDiamonds(const std::string& storeId);
bool HasExtraCrystals(const std::string& storeId);

engine::Task<> GetResetGem();  // asks the server when the cycles began
void SetResetTimes(std::int64_t currentReset, std::optional<std::int64_t> lastReset);  // in ms

}  // namespace MemberDataManager
}  // namespace kelvrax
