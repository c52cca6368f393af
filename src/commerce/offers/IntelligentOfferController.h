// Offers that the server makes for just this player. One is told of while its time runs; from then on it stands at home
// for a while. Some end with the first of their gifts that is bought.
//   co_await IntelligentOfferController::LoadRemoteIntelligentOfferInfo();     keeps them as the server says
//   for (const auto* offer : IntelligentOfferController::GetActiveOffers()) …
#pragma once

#include "data/player/Records.h"
#include "data/player/gifts/GiftActivityVo.h"
#include "engine/motion/Task.h"
#include "net/store/IntelligentOfferApi.h"

namespace kelvrax {

struct PaidGoods;

struct OfferGiftInfoDto {
    std::int64_t GiftId = 0;
    std::string GiftName, GiftNameLanguage, SkuId;
    double DiscountRate = 0;
    std::string Items;
    std::int32_t PurchaseLimit = 0, PurchaseCount = 0, Sequence = 0;
    FIELDS(GiftId, GiftName, GiftNameLanguage, SkuId, DiscountRate, Items, PurchaseLimit, PurchaseCount, Sequence)

    OfferGiftInfoDto() = default;
    explicit OfferGiftInfoDto(const OfferGiftInfo& sent);
    bool IsLeft() const { return PurchaseLimit < 1 || PurchaseCount < PurchaseLimit; }
    std::string Name() const;   // in the player's language
    GiftBagVo ToBagVo() const;  // of no gift activity
};

struct MemberIntelligentOfferInfo : StoredRecord {
    static constexpr const char* Stored = "Vantor_MemberIntelligentOfferInfo";
    std::int32_t OfferType = 0;  // a TemplateEnum
    std::string TagName;
    std::int32_t OfferId = 0;
    std::int64_t StartTime = 0, EndTime = 0, ShowDuration = 0;  // ms
    bool Enable = false;                                        // false: it never comes back
    bool Unlock = false;                                        // the player was told of it, then
    std::int64_t UnlockTime = 0;
    std::vector<OfferGiftInfoDto> OfferGiftInfos;
    FIELDS_AFTER(StoredRecord, OfferType, TagName, OfferId, StartTime, EndTime, ShowDuration, Enable, Unlock,
                 UnlockTime, OfferGiftInfos)

    std::int64_t GetDeadlineTime() const;  // while it still waits, that of who is told now
    const OfferGiftInfoDto* FindGift(std::int64_t giftId) const;
    const OfferGiftInfoDto* FindProduct(const std::string& productId) const;
    bool IsSoldOut() const;
};

using KnownOffers = Records<&MemberIntelligentOfferInfo::OfferId>;

class IntelligentOfferController {
public:
    using Offer = MemberIntelligentOfferInfo;
    using Offers = std::vector<const Offer*>;

    static engine::Task<bool> LoadRemoteIntelligentOfferInfo();  // whether the server has answered
    static void RefreshIntelligentOfferInfo(const PromRespDto& list);

    static const Offer* GetOfferById(int offerId);  // null: it is over
    static Offers GetLockActiveOffers();            // the player can be told of these now
    static Offers GetActiveOffers();                // these stand at home
    static bool CanShowInHomeIcon(const Offer& offer);
    static void UnlockOffer(int offerId, std::int64_t unlockTime);

    // Of several offers with that product the one that began last.
    static const Offer* GetGiftInfoById(const std::string& productId);

    // Asks the server, then the player pays. What comes is given as the store's other goods are.
    static engine::Task<> Buy(int offerId, std::int64_t giftId, std::vector<RewardsDto> chosen);
    static void BuyOffersSuccess(const PaidGoods& goods);
    static void RefundOfferSuccess(const PaidGoods& goods);

    static engine::Task<> GetPromoPaidTag();
};

}  // namespace kelvrax
