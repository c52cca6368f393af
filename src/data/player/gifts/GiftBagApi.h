// Purchases that the game server counts, for each player, thing and span of time.
#pragma once

#include "data/CommonConfig.h"
#include "net/Endpoint.h"

namespace kelvrax {

NAMED_ENUM(GiftBagEnum, GiftActivity, IslandExchange, EventExchange, GolfExchange, SlimeTownStore, OtherExchange)

// Something whose purchases are counted from one moment to another: a bag, goods of an exchange shop.
struct LimitedItem {
    static constexpr std::int64_t Forever = 3'155'760'000'000;  // 2070

    std::string giftBagEnum, bagId;
    std::int64_t startTime = 0, endTime = Forever;  // ms
    FIELDS(giftBagEnum, bagId, startTime, endTime)

    LimitedItem() = default;
    LimitedItem(GiftBagEnum kind, int id, std::int64_t start = 0, std::int64_t end = Forever)
        : giftBagEnum(rec::NameOf(kind)), bagId(std::to_string(id)), startTime(start), endTime(end) {}
    static LimitedItem Today(GiftBagEnum kind, int id);  // by the server's clock
    std::string Key() const { return giftBagEnum + "_" + bagId; }
};

struct GiftBagMemberPurchaseReqDto : LimitedItem {
    std::optional<std::string> transactionId;  // of an order; none: it was paid with what the player has
    std::int32_t count = 1;
    FIELDS_AFTER(LimitedItem, transactionId, count)
};
struct GiftBagPurchaseDto {
    std::int32_t count = 0;
    bool purchaseFlag = false;  // false: the limit is reached
    FIELDS(count, purchaseFlag)
};

struct GiftBagMemberSearchReqDto {
    bool query = false;  // with the list of all limits
    std::vector<LimitedItem> list;
    FIELDS(query, list)
};
struct GiftBagMemberDto {
    std::string giftBagEnum, bagId;
    std::int32_t count = 0;
    bool paramFlag = false;  // false: the server can't tell
    FIELDS(giftBagEnum, bagId, count, paramFlag)
};
struct GiftBagRespDto {
    std::vector<GiftBagMemberDto> giftBagMemberDtoList;
    std::vector<GiftBagConfigDto> configDtoList;
    bool query = false;
    FIELDS(giftBagMemberDtoList, configDtoList, query)
};

struct GiftBagMemberRefundReqDto {
    std::string transactionId;
    FIELDS(transactionId)
};

struct ActUnlockAsk {
    std::int32_t actId = 0;
    FIELDS(actId)
};

namespace GiftBagApi {

inline constexpr Endpoint<Nothing, std::vector<GiftBagConfigDto>> GetLimitList{"/giftBag/getLimitList", AsForm, 5};
inline constexpr Endpoint<GiftBagMemberSearchReqDto, GiftBagRespDto> GetPurchaseCountList{
    "/giftBag/getPurchaseCountList", Encrypted, 5};
inline constexpr Endpoint<GiftBagMemberPurchaseReqDto, GiftBagPurchaseDto> CheckPurchase{"/giftBag/checkPurchase",
                                                                                         Encrypted, 5};
inline constexpr Endpoint<GiftBagMemberPurchaseReqDto, GiftBagPurchaseDto> Purchase{"/giftBag/purchase", Encrypted, 5};
inline constexpr Endpoint<GiftBagMemberRefundReqDto> Refund{"/giftBag/refund", Encrypted, 5};

inline constexpr Endpoint<ActUnlockAsk> SetActUnlock{"/giftActivity/unlock", AsForm, 5};

}  // namespace GiftBagApi
}  // namespace kelvrax
