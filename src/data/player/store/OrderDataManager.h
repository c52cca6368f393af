// Every purchase for real money that was delivered, and what its buyer chose or was dealt with it. Refunds find their
// order here.
#pragma once

#include "data/player/Records.h"
#include "data/player/rewards/RewardsDto.h"

namespace kelvrax {

struct OrderRecord : StoredRecord {
    static constexpr const char* Stored = "Vantor_OrderRecord";
    std::string TransactionID;      // the order's id
    std::int64_t RechargeTime = 0;  // of the delivery, Unix seconds
    std::string ProductId;
    std::int32_t WorldId = 0, MaxWave = 0;  // how far the player had come; 0 where a difficulty is still locked
    std::int32_t WorldIdHard = 0, MaxWaveHard = 0;
    std::int32_t WorldIdHell = 0, MaxWaveHell = 0;
    std::int32_t Status = 0;
    FIELDS_AFTER(StoredRecord, TransactionID, RechargeTime, ProductId, WorldId, MaxWave, WorldIdHard, MaxWaveHard,
                 WorldIdHell, MaxWaveHell, Status)

    static constexpr int Delivered = 0, Cancelled = 1;
};

struct OrderCustomRewardRecord : StoredRecord {
    static constexpr const char* Stored = "Vantor_OrderCustomRewardRecord";
    std::string ProductId;
    std::string TransactionID;
    std::vector<RewardsDto> RewardsDtos;
    std::string RewardsString;        // or the same as text
    std::string Chosen;               // as the order said it
    std::vector<RewardsDto> Missing;  // after a refund, until the server knows: what was no longer there
    FIELDS_AFTER(StoredRecord, ProductId, TransactionID, RewardsDtos, RewardsString, Chosen, Missing)
};

class OrderDataManager {
public:
    static void AddOrderRecord(OrderRecord orderRecord) { Collection<OrderRecord>::Add(std::move(orderRecord)); }
    static void CancelOrderRecord(const OrderRecord& orderRecord);  // it was refunded, and stays known

    static const OrderRecord* GetOrderRecord(const std::string& orderId);  // none: it isn't delivered yet
    static const OrderRecord* GetLast();
    static std::vector<const OrderRecord*> GetStanding(const std::string& productId);  // not cancelled, oldest first
    static const OrderRecord* GetLastOf(const std::string& productId);                 // of these
    static std::string IdOfLast(const std::string& productId);                         // empty: there is none
    // What a purchase brings only later, like the claims of a pass, goes back with its refund. No order: nobody paid.
    static void AddGiven(const std::string& orderId, const std::vector<RewardsDto>& given);
    static bool FindHasTodayOrder();  // within the last 24 hours
};

}  // namespace kelvrax
