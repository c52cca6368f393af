// Orders that were paid in the store: which of them the game has still to deliver, and which it has.
#pragma once

#include "net/Endpoint.h"

namespace kelvrax {

struct QuickOrderInfoDto {
    std::string productId;
    FIELDS(productId)
};

// What the store tells the server when a player has paid.
struct QuickOrderCallbackAsk {
    std::string orderId, cpOrderID;
    std::string extrasParams;  // a QuickOrderInfoDto
    FIELDS(orderId, cpOrderID, extrasParams)
};

struct CNSDeliveredRespDto {
    std::string transactionId, productId;  // empty: there is none
    FIELDS(transactionId, productId)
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
inline constexpr Endpoint<Nothing, CNSDeliveredRespDto> GetUnDeliveredOrders{"/memberOrder/getUnDeliveredOrders"};
inline constexpr Endpoint<PurchaseReport, CNSPurchaseRespDto> DoPurchase{"/quickGame/purchaseNew"};

}  // namespace CNSApi

}  // namespace kelvrax
