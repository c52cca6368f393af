// Offers that the server makes for just this player: each is there for a while, and sells some gifts for real money.
#pragma once

#include "net/Endpoint.h"

namespace kelvrax {

struct OfferGiftInfo {
    std::int64_t giftId = 0;
    std::string giftName, giftNameLanguage;  // the second is JSON: the name in each language
    std::string skuId;                       // of the store's product
    double discountRate = 0;                 // what it is worth, in percent of its price
    std::string items;
    std::int32_t purchaseLimit = 0, purchaseCount = 0;  // below 1 there is no limit
    std::int32_t sequence = 0;
    FIELDS(giftId, giftName, giftNameLanguage, skuId, discountRate, items, purchaseLimit, purchaseCount, sequence)
};
struct UITemplateInfo {
    std::int32_t type = 0;  // a TemplateEnum
    FIELDS(type)
};
struct IntelligentOfferInfo {
    std::int32_t offerId = 0;
    std::string tagName, offerName;
    std::optional<UITemplateInfo> uiTemplateInfo;
    std::int64_t startTime = 0, endTime = 0;  // ms; when the player can be told of it
    std::int64_t showDuration = 0;            // ms; how long it stays from then on
    std::int64_t unlockTime = 0;              // ms; 0: they haven't been told
    std::vector<OfferGiftInfo> giftPackageDtoList;
    FIELDS(offerId, tagName, offerName, uiTemplateInfo, startTime, endTime, showDuration, unlockTime,
           giftPackageDtoList)
};
struct PromRespDto {
    std::vector<IntelligentOfferInfo> offerDtoList;  // all that there are now
    FIELDS(offerDtoList)
};

struct PromoReqDto {  // an offer that the game knows
    std::int32_t offerId = 0;
    std::vector<std::int64_t> giftIdList;
    FIELDS(offerId, giftIdList)
};
struct OfferLogReqDto {
    std::int64_t offerId = 0;
    std::string tagName;
    std::int64_t unlockTime = 0;
    FIELDS(offerId, tagName, unlockTime)
};
struct PromoUserGiftPurchaseReqDto {
    std::string transactionId;
    std::int64_t offerId = 0, giftId = 0;
    std::string currency;
    double pricePaid = 0;
    FIELDS(transactionId, offerId, giftId, currency, pricePaid)
};
struct PromoCheckUserGiftPurchaseReqDto {
    std::int64_t offerId = 0, giftId = 0;
    FIELDS(offerId, giftId)
};
struct PromCheckRespDto {
    bool purchaseFlag = false;  // false: it is sold out, or over
    std::int32_t reason = 0, count = 0;
    FIELDS(purchaseFlag, reason, count)
};

struct PromoTransactionAsk {
    std::string transactionId;
    FIELDS(transactionId)
};
struct PromoGiftPackageInfoDto {  // what an order has bought
    std::int32_t OfferId = 0;
    std::optional<OfferGiftInfo> GiftInfoDto;
    FIELDS(OfferId, GiftInfoDto)
};

namespace IntelligentOfferApi {

inline constexpr Endpoint<std::vector<PromoReqDto>, PromRespDto> GetIntelligentOfferList{"/promotion/getPromoOfferList",
                                                                                         Encrypted};
inline constexpr Endpoint<std::vector<OfferLogReqDto>> InsertUserOfferLog{"/promotion/insertUserOfferLog", Encrypted};
inline constexpr Endpoint<PromoUserGiftPurchaseReqDto> InsertUserGiftPurchase{"/promotion/insertUserGiftPurchase",
                                                                              Encrypted};
inline constexpr Endpoint<PromoCheckUserGiftPurchaseReqDto, PromCheckRespDto> CheckPurchaseByPromo{
    "/promotion/checkPurchaseByPromo", Encrypted};
inline constexpr Endpoint<PromoTransactionAsk, PromoGiftPackageInfoDto> CheckTransactionId{
    "/promotion/checkTransactionId"};
inline constexpr Endpoint<Nothing, std::vector<std::string>> GetPromoPaidTag{"/promotionTag/getPromoPaidTag"};

// That the game itself has made an offer.
inline constexpr Endpoint<Nothing> UploadSpecialOffersPushNum{"/specialOffers/addSpecialOffersPushNum", AsJson, 10,
                                                              "/api"};

}  // namespace IntelligentOfferApi
}  // namespace kelvrax
