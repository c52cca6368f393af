// Orders that were paid in the store: which of them the game has still to deliver, and which it has.
#pragma once

#include "net/Endpoint.h"

namespace kelvrax {

// What the store keeps of an order for the game.
struct QuickOrderInfoDto {
    std::string productId;
    std::string chosen;  // by the buyer, as whoever sells the product writes it
    FIELDS(productId, chosen)
};

// What the store tells the server when a player has paid.
struct QuickOrderCallbackAsk {
    std::string orderId, cpOrderID;
    std::string extrasParams;  // a QuickOrderInfoDto
    double amount = 0;         // yuan
    FIELDS(orderId, cpOrderID, extrasParams, amount)
};

// The same when the store gives the money back.
struct QuickRefundCallbackAsk {
    std::string orderId;
    FIELDS(orderId)
};

struct CNSDeliveredRespDto {
    std::string transactionId, productId;  // empty: there is none
    std::string chosen;
    FIELDS(transactionId, productId, chosen)
};

struct PurchaseReport {
    std::string orderId, channel;
    std::int32_t maxWave = 0, worldId = 0, maxWaveHard = 0, worldIdHard = 0, maxWaveHell = 0, worldIdHell = 0;
    std::string loginVersion;
    FIELDS(orderId, channel, maxWave, worldId, maxWaveHard, worldIdHard, maxWaveHell, worldIdHell, loginVersion)
};

struct CNSPurchaseRespDto {
    std::string orderId, productId;
    FIELDS(orderId, productId)
};

namespace CNSApi {

inline constexpr Endpoint<QuickOrderCallbackAsk> QuickOrderCallback{"/quickGame/quickOrderCallback"};
inline constexpr Endpoint<QuickRefundCallbackAsk> QuickRefundCallback{"/quickGame/quickRefundCallback"};
inline constexpr Endpoint<Nothing, CNSDeliveredRespDto> GetUnDeliveredOrders{"/memberOrder/getUnDeliveredOrders"};
inline constexpr Endpoint<PurchaseReport, CNSPurchaseRespDto> DoPurchase{"/quickGame/purchaseNew"};

}  // namespace CNSApi

}  // namespace kelvrax
