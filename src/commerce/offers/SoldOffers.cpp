// Gifts of personal offers, from the purchase on. They have no row in the store's table: the server names and prices
// their products. Each order says which offer it is of, as another may sell the same product by the time it is paid.
#include "commerce/offers/IntelligentOfferController.h"
#include "data/player/analytics/ShopController.h"
#include "data/player/gifts/OptionalRewardBuilder.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/rewards/Trade.h"
#include "engine/app/Events.h"
#include "framework/events/PurchaseEvents.h"
#include "store/DeliverGoodsUtility.h"
#include "store/GiftBagController.h"
#include "store/GiftGrants.h"
#include "store/MyIAPManager.h"
#include "ui/Ask.h"
#include "ui/params/HomeParams.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

// Goes to the store as JSON with the purchase and comes back in PaidGoods::chosen. Ids of 0 mean
// that nothing could be read.
struct OfferOrder {
    std::int32_t offerId = 0;
    std::int64_t giftId = 0;
    std::string chosen;  // rewards
    FIELDS(offerId, giftId, chosen)
};

std::optional<StoreData> FindOfferGift(const std::string& productId) {
    if (!DBComponent::IsOpen()) return {};  // prices are also asked before the sign-in
    const MemberIntelligentOfferInfo* offer = IntelligentOfferController::GetGiftInfoById(productId);
    if (!offer) return {};
    DRStore row;
    // The same name as in REGISTER_GOODS below, which ties these products to their delivery and
    // refund.
    row.Type = "IntelligentOffer";
    row.AFContentType = "promo";
    row.CurrencyType = "CNY";
    row.ProductId = productId;
    // Found for sure, as the offer was looked up by this very product.
    const OfferGiftInfoDto& gift = *offer->FindProduct(productId);
    row.Name = gift.Name();
    row.CNSName = gift.GiftName;
    const IAPSkuItem* product = MyIAPManager::GetProduct(productId);
    // The store gives the price as text, so "6.00" becomes 6. A product that the store doesn't
    // know yet costs 0 here.
    row.CurrentPriceCNS = product ? std::atof(product->price.c_str()) : 0;
    return StoreData(row);
}
REGISTER_PRODUCTS(FindOfferGift);

// Doesn't throw: an empty or broken text gives an order with ids of 0, and OrderOf then falls back
// to the latest offer.
OfferOrder ReadOrder(const std::string& text) {
    try {
        if (!text.empty()) return rec::FromJson<OfferOrder>(text);
    } catch (const std::exception& error) {
        engine::Log::Exception("Nobody can read which offer an order is of", error);
    }
    return {};
}

// What was paid is given: where the order doesn't say which offer it is of, or names what is sold as something else,
// that of the latest.
OfferOrder OrderOf(const PaidGoods& goods) {
    const std::string& product = goods.row.ProductId;
    const OfferOrder order = ReadOrder(goods.chosen);
    const OfferGiftInfoDto* gift = KnownOffers::Find(order.offerId).FindGift(order.giftId);
    // The ids alone aren't enough. If the order says gift 2 of offer 7, but that gift now has
    // another SkuId, the paid product decides.
    if (gift && gift->SkuId == product) return order;
    const MemberIntelligentOfferInfo& latest = *IntelligentOfferController::GetGiftInfoById(product);
    // The player's choice of rewards is kept, even though the offer and the gift are replaced.
    return {latest.OfferId, latest.FindProduct(product)->GiftId, order.chosen};
}

// Offers of these kinds end with their first purchase.
bool EndsWithPurchase(const MemberIntelligentOfferInfo& offer) {
    return offer.OfferType == static_cast<int>(TemplateEnum::LimitedOffer5) ||
           offer.OfferType == static_cast<int>(TemplateEnum::LimitedOffer6);
}

// Takes 1 for a purchase and -1 for a refund. Only a purchase can switch the offer off, and a
// refund never brings the count below 0.
void Count(const OfferOrder& order, int count) {
    KnownOffers::Change(order.offerId, [&](MemberIntelligentOfferInfo& offer) {
        if (count > 0 && EndsWithPurchase(offer)) offer.Enable = false;
        for (OfferGiftInfoDto& gift : offer.OfferGiftInfos)
            if (gift.GiftId == order.giftId) gift.PurchaseCount = std::max(gift.PurchaseCount + count, 0);
    });
}

// The answer's handler is empty because the goods are granted in BuyOffersSuccess; the server is
// only told of the purchase.
const Trade purchase(
    IntelligentOfferApi::InsertUserGiftPurchase, +[](const PromoUserGiftPurchaseReqDto&, const Nothing&, Grant&) {});

void TellOfPurchase(int offerId, int bagId) {
    Fire(GiftBuySuccessEventArgs{0, bagId});
    // An open IntelligentOffers form answers this by redrawing its list or closing.
    Fire(CloseSpecialOffersEventArgs{});
    Fire(HideHomeIconButtonEventArgs{offerId});
}

REGISTER_GOODS(IntelligentOffer, IntelligentOfferController::BuyOffersSuccess,
               IntelligentOfferController::RefundOfferSuccess);

}  // namespace

// Only leads up to the payment; nothing is counted or given before BuyOffersSuccess. The choice is
// taken by value, as it has to outlast the waits in between.
engine::Task<> IntelligentOfferController::Buy(int offerId, std::int64_t giftId, std::vector<RewardsDto> chosen) {
    constexpr const char* SoldOut = "Cannot purchase this product any more.";
    const Offer* offer = GetOfferById(offerId);
    const OfferGiftInfoDto* gift = offer ? offer->FindGift(giftId) : nullptr;
    if (!gift || !gift->IsLeft()) co_return ShowTip(SoldOut);
    // Copied before the first wait: offer and gift are pointers to data that may change meanwhile,
    // and they aren't used after this.
    const GiftBagVo bag = gift->ToBagVo();
    const PromoCheckUserGiftPurchaseReqDto ask{offerId, giftId};
    const auto answer = co_await Ask(IntelligentOfferApi::CheckPurchaseByPromo(ask));
    if (!answer) co_return;
    // The server has the last word, as the count on the device may be behind.
    if (!answer->purchaseFlag) co_return ShowTip(SoldOut);
    const bool canDraw = co_await GiftBagController::CheckShards(bag.Rewards);
    if (!canDraw) co_return;
    MyIAPManager::Purchase(bag.ProductId, rec::ToJson(OfferOrder{offerId, giftId, RewardUtil::ToConfigStr(chosen)}));
}

void IntelligentOfferController::BuyOffersSuccess(const PaidGoods& goods) {
    const OfferOrder order = OrderOf(goods);
    // OrderOf has already looked this gift up, so it is there.
    const GiftBagVo bag = KnownOffers::Find(order.offerId).FindGift(order.giftId)->ToBagVo();
    const std::string item = fmt::format("promo_{}_{}", order.offerId, order.giftId);
    Grant grant({.Action = "buy", .Screen = "promo_window", .Source = "promo", .ItemId = item, .Type = "material"},
                fmt::format("intelligentOffer.offer.{}.gift.{}.{}", order.offerId, order.giftId, goods.orderId));
    grant.Add(OptionalRewardBuilder::GoodsOf(bag, GiftGrants::ReadChosen(order.chosen)));
    // The count and the message to the server go into the same grant as the goods, so that they
    // belong to one purchase.
    grant.With([&] {
        Count(order, 1);
        purchase.AskLater(
            {goods.orderId, order.offerId, order.giftId, goods.row.CurrencyType, goods.row.CurrentPrice()});
    });
    const std::string price = ShopController::GetPriceItem("real", fmt::format("{}", goods.row.CurrentPrice()));
    // Commit runs here, while the rewards are shown and the events sent only after everything is
    // saved. The lambda holds its own copies, since goods and order may be gone by then.
    DBComponent::AfterCommit([given = grant.Commit(), offerId = order.offerId, bagId = bag.Id, item, price] {
        ShowRewards(given);
        TellOfPurchase(offerId, bagId);
        ShopController::shop_action_buy(fmt::format("LiveOpsShops_intelligentOffer_{}", offerId), {}, item, price);
    });
}

// An offer that a purchase has ended stays over.
void IntelligentOfferController::RefundOfferSuccess(const PaidGoods& goods) {
    const OfferOrder order = OrderOf(goods);
    // Resolved in the same way as the purchase, so that the count goes down on the gift the order
    // names, or on the latest with that product.
    Count(order, -1);
    DBComponent::AfterCommit([id = order.offerId] { Fire(HideHomeIconButtonEventArgs{id}); });
}

}  // namespace kelvrax
