// The player's subscriptions as the server knows them.
#pragma once

#include "net/Endpoint.h"

namespace kelvrax {

// One order of a subscription, in the same form whether it is new or being restored. The two
// optional fields can be left unset, while a string that isn't filled is sent as empty.
struct SubscribeDto {
    std::string productId, orderId, googleUserId, channel, packageName, payFlag, purchaseToken, orderInfo;
    std::optional<bool> isTestPurchase;
    std::optional<std::string> subscriptionId;
    FIELDS(productId, orderId, googleUserId, channel, packageName, payFlag, purchaseToken, orderInfo, isTestPurchase,
           subscriptionId)
};

struct FirstSubscribeDto {
    std::int32_t IsFirstTimeSubscribe = 0;
    std::int64_t ExpiryTimeMillis = 0;
    FIELDS(IsFirstTimeSubscribe, ExpiryTimeMillis)
};

// How one subscription stands. Status 1 alone doesn't say that its time is up: that is read from
// expirationTime.
struct ServerSubscribePurchaseDto {
    std::string productId;
    std::int32_t status = 0;          // 1: not renewed any more
    std::int64_t expirationTime = 0;  // ms
    std::optional<std::int64_t> lastRechargeTime;
    std::string payFlag;
    std::int64_t time = 0;
    FIELDS(productId, status, expirationTime, lastRechargeTime, payFlag, time)
};

// Names a subscription by product and player, without an order or token, so one type serves all
// four calls below.
struct SubscriptionAsk {
    std::string productId, googleUserId, channel, payFlag;
    FIELDS(productId, googleUserId, channel, payFlag)
};

namespace SubscribeRemoteApi {

inline constexpr Endpoint<SubscribeDto, FirstSubscribeDto> SyncChannelSubscribe{"/memberSubscribeOrder/firstSubscribe",
                                                                                AsJson};
// Takes a single order as the call above does, but answers with a list, so a caller has to cope
// with none or several.
inline constexpr Endpoint<SubscribeDto, std::vector<ServerSubscribePurchaseDto>> SyncRestoreSubscribe{
    "/memberSubscribeOrder/restoreSubscribe", AsJson};
inline constexpr Endpoint<SubscriptionAsk, std::vector<ServerSubscribePurchaseDto>> SelectSubscribeExpirationList{
    "/memberSubscribeOrder/selectSubscribeExpirationList", AsForm, 10, "/api"};
inline constexpr Endpoint<SubscriptionAsk, ServerSubscribePurchaseDto> RenewPurchase{"/payKassa/renewPurchase", AsForm,
                                                                                     10, "/api"};
// Neither this nor the next brings back an answer of its own type, so a changed status has to be
// fetched separately.
inline constexpr Endpoint<SubscriptionAsk> CancelAutoSubscribe{"/memberSubscribeOrder/cancelAutoSubscribe", AsJson};
inline constexpr Endpoint<SubscriptionAsk> RestoreAutoSubscribe{"/memberSubscribeOrder/restoreAutoSubscribe", AsJson};

}  // namespace SubscribeRemoteApi

}  // namespace kelvrax
