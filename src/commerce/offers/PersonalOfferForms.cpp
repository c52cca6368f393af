// How personal offers look: five kinds, each with an icon at home, and with its gifts as a list, in a pair or alone.
#include "commerce/offers/IntelligentOfferController.h"
#include "commerce/packs/RewardChoice.h"
#include "data/player/analytics/ShopController.h"
#include "engine/base/Log.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/PurchaseEvents.h"
#include "store/MyIAPManager.h"
#include "ui/Form.h"
#include "ui/ItemView.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UITip.h"
#include "ui/home/HomeIconButton.h"
#include "ui/home/SpecialUnlockHandler.h"
#include "ui/params/HomeParams.h"

namespace kelvrax {
namespace {

// ---- at home

struct TemplateInfo {
    TemplateEnum kind;
    EnumUIForm form;
    const char *icon, *name;
};
// Offers whose kind has no row here get no icon. Kinds may share a look: LimitedOffer4 and
// LimitedOffer5 differ only in their form.
constexpr TemplateInfo Templates[] = {
    {TemplateEnum::LimitedOffer2, EnumUIForm::LimitedOffer2, "module.Offer2", "Home/Limited Offer"},
    {TemplateEnum::LimitedOffer3, EnumUIForm::LimitedOffer3, "module.Offer3", "Home/Limited Offer"},
    {TemplateEnum::LimitedOffer4, EnumUIForm::LimitedOffer4, "module.Offer5", "Home/Exclusive Time Pack"},
    {TemplateEnum::LimitedOffer5, EnumUIForm::LimitedOffer5, "module.Offer5", "Home/Exclusive Time Pack"},
    {TemplateEnum::LimitedOffer6, EnumUIForm::LimitedOffer6, "module.Offer6", "Home/Limited Offer"}};

std::vector<HomeIconData> IconsOf(const IntelligentOfferController::Offers& offers) {
    constexpr int BelowModules = 1001;
    std::vector<HomeIconData> icons;
    for (const MemberIntelligentOfferInfo* offer : offers) {
        const auto look =
            std::ranges::find(Templates, static_cast<TemplateEnum>(offer->OfferType), &TemplateInfo::kind);
        // OfferType is a plain number from the offer, so it may be a kind that this table doesn't
        // have. Such an offer is logged and left out, and the others still get their icons.
        if (look == std::end(Templates)) {
            engine::Log::Error("未定义模板类型: {}", offer->OfferType);
            continue;
        }
        HomeIconData& icon = icons.emplace_back();
        // Must be the same word that IntelligentOfferUnlockHandler is registered with below.
        icon.type = "IntelligentOffer";
        icon.bizId = offer->OfferId;
        icon.index = BelowModules;
        icon.title = look->name;
        icon.image = look->icon;
        // PreOpenForm reads this back from the icon to know which form to open.
        icon.formId = static_cast<int>(look->form);
    }
    return icons;
}
// Two lists made in the same way, of the active offers and of the locked ones.
const bool offerIcons = engine::Registry<HomeIconSource>::Add(
    "offers", {[] { return IconsOf(IntelligentOfferController::GetActiveOffers()); },
               [] { return IconsOf(IntelligentOfferController::GetLockActiveOffers()); }});

class IntelligentOfferUnlockHandler final : public SpecialUnlockHandler {
public:
    // Keeps the id, not the offer: each method looks it up anew, since the offer may be gone by
    // then.
    explicit IntelligentOfferUnlockHandler(int offerId) : offerId_(offerId) {}

private:
    // The unlocking is stamped with the server's time in milliseconds, so the device's clock has
    // no say in it.
    void HandleUnlock() override {
        IntelligentOfferController::UnlockOffer(offerId_, ServerTimeComponent::GetMillisecondTimestamp());
    }
    bool IsShown() override {
        const MemberIntelligentOfferInfo* offer = IntelligentOfferController::GetOfferById(offerId_);
        return offer && IntelligentOfferController::CanShowInHomeIcon(*offer);
    }
    // If the offer is gone, the icon keeps the end time it had.
    void Refresh(HomeIconButton& icon) override {
        if (const MemberIntelligentOfferInfo* offer = IntelligentOfferController::GetOfferById(offerId_))
            icon.SetEndTime(offer->GetDeadlineTime());
    }
    // Opens the form itself, because the form needs to know which offer it is for. It returns
    // false in either case, also when the offer is gone and nothing opens.
    bool PreOpenForm(HomeIconButton& icon, bool) override {
        if (const MemberIntelligentOfferInfo* offer = IntelligentOfferController::GetOfferById(offerId_))
            OpenUIForm(icon.Data().formId,
                       IntelligentOffersOpenParam{static_cast<TemplateEnum>(offer->OfferType), offerId_, true});
        return false;
    }

    const int offerId_;
};
REGISTER_HOME_ICONS(IntelligentOfferUnlockHandler, "IntelligentOffer");

// ---- a gift

struct IntelligentOffersItemData {
    // The gift alone doesn't say which offer it is of, and Buy needs both ids.
    int OfferId = 0;
    // A copy, so a purchase doesn't change it; ShowGifts has to run again for new counts to be
    // seen.
    OfferGiftInfoDto GiftInfoDto;
};

// One item for all the layouts: what only some of them have is looked up with Find and passed over
// where it is missing.
class IntelligentOffersBaseItem final : public ItemView<IntelligentOffersItemData> {
    UI_NODE(List<RewardChoice>, rewardContainer);
    UI_NODE(Label, packNameText);
    UI_NODE(Node, multipleNode);
    UI_NODE(Label, multipleText);
    UI_NODE(Button, buyButton);
    UI_NODE(Label, buyButtonText);

    void OnInit() override { Click(buyButton, &IntelligentOffersBaseItem::Buy); }
    void OnShow() override {
        constexpr std::size_t Most = 4;
        auto rewards = RewardChoice::Of(Data().GiftInfoDto.ToBagVo());
        // Only the first four fit. This shortens the display alone, as Buy reads the whole bag
        // again: of six rewards, four are seen and six are bought.
        if (rewards.size() > Most) rewards.resize(Most);
        rewardContainer.Show(rewards);
        ShowTexts();
        ShowLimit();
    }

    void ShowTexts() {
        const OfferGiftInfoDto& gift = Data().GiftInfoDto;
        packNameText.SetPlain(gift.Name());
        // The rate is in percent: 300 gives "3x" and, where the layout has a percentText, "300%".
        // At 0 the badge is hidden.
        multipleNode.SetActive(gift.DiscountRate > 0);
        multipleText.SetText(fmt::format("{}x", gift.DiscountRate / 100));
        if (auto* percent = Find<Label>("percentText")) percent->SetText(fmt::format("{}%", gift.DiscountRate));
        // While the store doesn't know the product there is no price, and the button stays blank.
        const IAPSkuItem* product = MyIAPManager::GetProduct(gift.SkuId);
        buyButtonText.SetText(product ? product->formatPrice : "");
    }

    // Only lists go on showing what is sold out.
    void ShowLimit() {
        const OfferGiftInfoDto& gift = Data().GiftInfoDto;
        if (auto* left = Find<Label>("buyCountText")) {
            // A limit of 0 or less hides the counter. With a limit of 5 and 2 bought it says 3 of
            // 5, and it doesn't fall below 0 if more were bought than the limit.
            left->GetNode().SetActive(gift.PurchaseLimit > 0);
            left->SetTerm("offer.limit", std::max(gift.PurchaseLimit - gift.PurchaseCount, 0), gift.PurchaseLimit);
        }
        // Without a greyButton the buy button is left as it is. A layout that has one must have
        // finishNodes as well, as both are used below.
        if (!Find<Node>("greyButton")) return;
        buyButton.GetNode().SetActive(gift.IsLeft());
        for (const char* id : {"greyButton", "finishNodes"}) Find<Node>(id)->SetActive(!gift.IsLeft());
    }

    Task<> Buy() {
        // No value means that there is no valid choice to buy with, and then nothing is started.
        const auto chosen = RewardChoice::ChosenOf(Data().GiftInfoDto.ToBagVo());
        if (chosen) co_await IntelligentOfferController::Buy(Data().OfferId, Data().GiftInfoDto.GiftId, *chosen);
    }
};
REGISTER_ITEM(IntelligentOffersBaseItem);

// ---- the form

// A list stays until all is sold out, the others until something was bought.
class IntelligentOffers final : public Form<IntelligentOffersOpenParam> {
    UI_NODE(TimerWrapper, timerWrapper);

    void OnOpen() override {
        const MemberIntelligentOfferInfo* offer = IntelligentOfferController::GetOfferById(Param().OfferId);
        // ShowGifts draws and checks in one go, so a form with an empty place closes before its
        // timer and its subscription are set up.
        if (!offer || !ShowGifts(*offer)) {
            engine::Log::Error("服务器配置信息异常");
            return Close("");
        }
        timerWrapper.SetEndAt(offer->GetDeadlineTime(), [this] {
            Close("");
            return true;
        });
        // TellOfPurchase sends this after the purchase is saved, so OnBought already reads the new
        // count.
        On<CloseSpecialOffersEventArgs>([this](const auto&) { OnBought(); });
        ShopController::shop_action_open(fmt::format("LiveOpsShops_intelligentOffer_{}", offer->OfferId));
    }

    void OnBought() {
        const MemberIntelligentOfferInfo* offer = IntelligentOfferController::GetOfferById(Param().OfferId);
        // An itemContainer is what makes the layout a list. The offer is looked up again because
        // the purchase may have changed or removed it.
        if (!Find<Node>("itemContainer") || !offer || offer->IsSoldOut()) return Close("");
        ShowGifts(*offer);
    }

    bool ShowGifts(const MemberIntelligentOfferInfo& offer) {  // false: there are too few
        std::vector<IntelligentOffersItemData> gifts;
        for (const OfferGiftInfoDto& gift : offer.OfferGiftInfos) gifts.push_back({offer.OfferId, gift});
        // Gifts with the same Sequence keep the order in which the offer lists them, so they don't
        // change places when redrawn.
        std::ranges::stable_sort(gifts, {}, [](const auto& gift) { return gift.GiftInfoDto.Sequence; });
        if (Find<Node>("itemContainer")) {
            Bind<List<IntelligentOffersItemData>>("itemContainer").Show(gifts);
            return !gifts.empty();
        }
        std::size_t shown = 0;
        // A layout has some of these places, and each that it has must get a gift. Two places with
        // one gift give false; with three gifts, the first two by Sequence are shown.
        for (const char* place : {"giftPackItem", "giftPackItem1", "giftPackItem2"}) {
            if (!Find<Node>(place)) continue;
            if (shown == gifts.size()) return false;
            // Each place is a list of a single gift, so it uses the same item as the long list.
            Bind<List<IntelligentOffersItemData>>(place).Show(std::vector{gifts[shown++]});
        }
        return true;
    }
};
REGISTER_FORM(IntelligentOffers);

}  // namespace
}  // namespace kelvrax
