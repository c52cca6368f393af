/*
 * Keeps the player's personal offers in step with the server and finds those that can be told of,
 * stand at home or hold a product. A request names the enabled offers with their gifts, and the
 * answer is merged in one go: offers it leaves out are withdrawn, new ones kept, known ones
 * brought up to date. An offer first waits, then UnlockOffer or the server's own unlock time
 * starts its time at home, which ends by deadline, by being sold out or by withdrawal. Nothing
 * here enables a withdrawn offer again.
 */
#include "commerce/offers/IntelligentOfferController.h"

#include <fmt/ranges.h>

#include "data/player/gifts/GiftBagDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/device/Preferences.h"
#include "engine/record/Json.h"
#include "framework/StartStep.h"
#include "framework/text/ByLanguage.h"

namespace kelvrax {
namespace {

using Offer = IntelligentOfferController::Offer;

std::int64_t Now() {
    return GiftBagDataManager::Now();
}

// The answer counts as the whole list, so an empty one withdraws everything. The record itself
// stays, only disabled, which lets GetGiftInfoById still find it.
void Withdraw(const std::vector<IntelligentOfferInfo>& named) {
    for (const auto& [id, offer] : KnownOffers::All()) {
        if (!offer.Enable || std::ranges::find(named, offer.OfferId, &IntelligentOfferInfo::offerId) != named.end())
            continue;
        KnownOffers::Change(offer.OfferId, [](Offer& over) { over.Enable = false; });
    }
}

// Also one that is still to begin: it waits for its time.
void Keep(const IntelligentOfferInfo& sent) {
    const bool isTold = sent.unlockTime != 0;
    // Once the player was told, the time to show it counts and no longer endTime: told at 1000
    // with a duration of 500, it ends at 1500 even if endTime is 1200. An offer already over is
    // still stored, but disabled, so later answers don't bring it in as new.
    const std::int64_t end = isTold ? sent.unlockTime + sent.showDuration : sent.endTime;
    KnownOffers::Change(sent.offerId, [&](Offer& offer) {
        // RefreshIntelligentOfferInfo has passed over offers without uiTemplateInfo, so it can be
        // followed here without a test.
        offer.OfferType = sent.uiTemplateInfo->type;
        offer.TagName = sent.tagName;
        offer.StartTime = sent.startTime;
        offer.EndTime = sent.endTime;
        offer.ShowDuration = sent.showDuration;
        offer.Enable = Now() < end;
        offer.Unlock = isTold;
        offer.UnlockTime = sent.unlockTime;
        // Gifts are appended, so this is only for an offer without a record; a second run on the
        // same one would list its gifts twice.
        for (const OfferGiftInfo& gift : sent.giftPackageDtoList) offer.OfferGiftInfos.emplace_back(gift);
    });
}

// Another device may have told the player later, or bought more.
void Follow(const Offer& known, const IntelligentOfferInfo& sent) {
    Offer now = known;
    // The later time wins: 2000 here stays against 1000 or 0 from the server, and a sent 3000
    // replaces it.
    if (sent.unlockTime > now.UnlockTime) {
        now.Unlock = true;
        now.UnlockTime = sent.unlockTime;
    }
    // Counts only go up: 2 here and 1 sent stays 2. Gifts that the answer doesn't name keep their
    // count, and nothing else about a gift is taken over.
    for (OfferGiftInfoDto& gift : now.OfferGiftInfos) {
        const auto counted = std::ranges::find(sent.giftPackageDtoList, gift.GiftId, &OfferGiftInfo::giftId);
        if (counted != sent.giftPackageDtoList.end())
            gift.PurchaseCount = std::max(gift.PurchaseCount, counted->purchaseCount);
    }
    // Unlock needs no test of its own, as it is set above only together with a later UnlockTime.
    // When neither time nor counts moved, the record is left untouched.
    const bool isSame = now.UnlockTime == known.UnlockTime &&
                        std::ranges::equal(now.OfferGiftInfos, known.OfferGiftInfos, {},
                                           &OfferGiftInfoDto::PurchaseCount, &OfferGiftInfoDto::PurchaseCount);
    if (!isSame) KnownOffers::Change(known.OfferId, [&now](Offer& offer) { offer = now; });
}

engine::Task<> LoadOffers() {
    co_await IntelligentOfferController::LoadRemoteIntelligentOfferInfo();
}
const StartStep offers(StartTurn::Loads, "the personal offers", LoadOffers);
const StartStep tags(StartTurn::Loads, "what the player pays for", IntelligentOfferController::GetPromoPaidTag);

}  // namespace

OfferGiftInfoDto::OfferGiftInfoDto(const OfferGiftInfo& sent)
    : GiftId(sent.giftId),
      GiftName(sent.giftName),
      GiftNameLanguage(sent.giftNameLanguage),
      SkuId(sent.skuId),
      DiscountRate(sent.discountRate),
      Items(sent.items),
      PurchaseLimit(sent.purchaseLimit),
      PurchaseCount(sent.purchaseCount),
      Sequence(sent.sequence) {}

std::string OfferGiftInfoDto::Name() const {
    return OnlyInPlayersLanguage(GiftNameLanguage).value_or(GiftName);
}

// Below the ids of all that gift activities sell.
GiftBagVo OfferGiftInfoDto::ToBagVo() const {
    // The id is cut to 31 bits so that it fits an int, then negated: gift 5 becomes -5. A limit
    // below 1 means no limit, as in IsLeft, and is passed on as the largest count.
    return {.Id = -static_cast<int>(GiftId & INT32_MAX),
            .BagType = static_cast<int>(GiftBagType::Buy),
            .ProductId = SkuId,
            .PurchaseCount = PurchaseCount,
            .CanPurchaseCount = PurchaseLimit < 1 ? INT32_MAX : PurchaseLimit,
            .Rewards = RewardUtil::Read(Items)};
}

// For an offer still waiting the result moves along with the clock and is never reached. Whoever
// asks if an offer is over has to test Unlock too, as CanShowInHomeIcon does.
std::int64_t MemberIntelligentOfferInfo::GetDeadlineTime() const {
    return (Unlock ? UnlockTime : Now()) + ShowDuration;
}
// The pointer leads into the offer's own list, so it holds only until that list changes.
const OfferGiftInfoDto* MemberIntelligentOfferInfo::FindGift(std::int64_t giftId) const {
    const auto gift = std::ranges::find(OfferGiftInfos, giftId, &OfferGiftInfoDto::GiftId);
    return gift == OfferGiftInfos.end() ? nullptr : &*gift;
}
const OfferGiftInfoDto* MemberIntelligentOfferInfo::FindProduct(const std::string& productId) const {
    const auto gift = std::ranges::find(OfferGiftInfos, productId, &OfferGiftInfoDto::SkuId);
    return gift == OfferGiftInfos.end() ? nullptr : &*gift;
}
bool MemberIntelligentOfferInfo::IsSoldOut() const {
    // An offer without gifts counts as sold out, too.
    return std::ranges::none_of(OfferGiftInfos, &OfferGiftInfoDto::IsLeft);
}

engine::Task<bool> IntelligentOfferController::LoadRemoteIntelligentOfferInfo() {
    std::vector<PromoReqDto> known;
    for (const auto& [id, offer] : KnownOffers::All()) {
        if (!offer.Enable) continue;
        PromoReqDto& one = known.emplace_back(PromoReqDto{offer.OfferId, {}});
        for (const OfferGiftInfoDto& gift : offer.OfferGiftInfos) one.giftIdList.push_back(gift.GiftId);
    }
    const auto list = co_await IntelligentOfferApi::GetIntelligentOfferList(known);
    // Without an answer nothing is merged. Otherwise a lost connection would look like an empty
    // list and withdraw every offer.
    if (list) RefreshIntelligentOfferInfo(*list);
    co_return static_cast<bool>(list);
}

void IntelligentOfferController::RefreshIntelligentOfferInfo(const PromRespDto& list) {
    std::vector<OfferLogReqDto> untold;  // the server hasn't heard of these
    DBComponent::Together([&] {
        Withdraw(list.offerDtoList);
        for (const IntelligentOfferInfo& sent : list.offerDtoList) {
            // Such an offer is neither kept nor updated, but it was named, so Withdraw has left a
            // known one enabled.
            if (!sent.uiTemplateInfo || sent.giftPackageDtoList.empty()) continue;
            const Offer* known = KnownOffers::Get(sent.offerId);
            // Three cases: without a record it is kept, enabled it is followed, and disabled it is
            // left alone, so an offer that ended here stays ended.
            if (!known) {
                Keep(sent);
            } else if (known->Enable) {
                // The player was told here, but the server still has no time for it, for instance
                // because the message from UnlockOffer was lost. It is sent again after each
                // answer until the server names a time.
                if (known->Unlock && sent.unlockTime == 0)
                    untold.push_back({sent.offerId, sent.tagName, known->UnlockTime});
                Follow(*known, sent);
            }
        }
    });
    if (!untold.empty()) IntelligentOfferApi::InsertUserOfferLog.Send(untold);
}

const Offer* IntelligentOfferController::GetOfferById(int offerId) {
    const Offer* offer = KnownOffers::Get(offerId);
    return offer && offer->Enable ? offer : nullptr;
}

IntelligentOfferController::Offers IntelligentOfferController::GetLockActiveOffers() {
    Offers waiting;
    // The start belongs to the time span, the end doesn't. The pointers lead into the stored
    // records and are meant for use at once, not for keeping.
    for (const auto& [id, offer] : KnownOffers::All())
        if (offer.Enable && !offer.Unlock && offer.StartTime <= Now() && Now() < offer.EndTime)
            waiting.push_back(&offer);
    return waiting;
}

IntelligentOfferController::Offers IntelligentOfferController::GetActiveOffers() {
    Offers active;
    for (const auto& [id, offer] : KnownOffers::All())
        if (CanShowInHomeIcon(offer)) active.push_back(&offer);
    return active;
}

bool IntelligentOfferController::CanShowInHomeIcon(const Offer& offer) {
    // EndTime plays no part any more: an offer told of shortly before it still gets its full
    // ShowDuration.
    return offer.Enable && offer.Unlock && Now() < offer.GetDeadlineTime() && !offer.IsSoldOut();
}

void IntelligentOfferController::UnlockOffer(int offerId, std::int64_t unlockTime) {
    const Offer* known = GetOfferById(offerId);
    // A second call changes nothing, so the time at home can't be started anew.
    if (!known || known->Unlock) return;
    KnownOffers::Change(offerId, [=](Offer& offer) {
        offer.Unlock = true;
        offer.UnlockTime = unlockTime;
    });
    IntelligentOfferApi::InsertUserOfferLog.Send({{offerId, known->TagName, unlockTime}});
}

// Disabled and expired offers are searched as well, so a product still leads to its offer after
// that has ended. One that was never told of has UnlockTime 0 and gives way to any that was.
const Offer* IntelligentOfferController::GetGiftInfoById(const std::string& productId) {
    const Offer* latest = nullptr;
    for (const auto& [id, offer] : KnownOffers::All())
        if (offer.FindProduct(productId) && (!latest || offer.UnlockTime > latest->UnlockTime)) latest = &offer;
    return latest;
}

engine::Task<> IntelligentOfferController::GetPromoPaidTag() {
    const auto tags = co_await IntelligentOfferApi::GetPromoPaidTag();
    // Stored as one text, a and b as "a,b". Without an answer the earlier text stays.
    if (tags) engine::Preferences::Set("payer_segment_paid", fmt::format("{}", fmt::join(*tags, ",")));
}

}  // namespace kelvrax
