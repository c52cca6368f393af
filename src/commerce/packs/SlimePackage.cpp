// A new slime in a scene of its own, what comes with it, and one price. The layouts are one form for each slime; what
// one sells is the gift activity that names the form, else the store's goods of the form's name.
#include "commerce/packs/PackForm.h"
#include "commerce/packs/SlimePack.h"
#include "data/EnumMaterial.h"
#include "data/player/MemberCoins.h"
#include "data/player/slimes/SlimeIds.h"
#include "data/player/slimes/SlimePacks.h"
#include "framework/events/PurchaseEvents.h"
#include "home/tabs/HomeBottomTab.h"
#include "store/MyIAPManager.h"
#include "ui/dialogs/ExchangeConfirm.h"
#include "ui/dialogs/UITip.h"
#include "ui/items/SlimePicture.h"

namespace kelvrax {
namespace {

// What came is shown by the pack itself.
Task<std::optional<std::vector<RewardsDto>>> BuySlimePackage(GiftBagVo bag) {
    const std::vector<RewardsDto> given = co_await GiftBagController::Take(bag);
    if (given.empty()) co_return std::nullopt;
    co_return std::vector<RewardsDto>();
}

class SlimePackage final : public Form<std::optional<ActivityPackageData>> {
    UI_NODE(Button, btnClose);
    UI_NODE(Button, btnBuy);
    UI_NODE(Node, hero);
    UI_NODE(List<RewardsDto>, rewards);

    bool Takes(const UserData&) const override { return true; }  // also whether it comes by itself
    void OnInit() override {
        Click(btnClose, [this] { OnCloseClick(); });
        Click(btnBuy, &SlimePackage::Buy);
        if (Find<Node>("btnExchange")) Click(Bind<Button>("btnExchange"), &SlimePackage::Buy);
    }
    void OnOpen() override;
    void OnCloseClick() override {
        pack_.Report("close");
        Close();
    }
    std::optional<SlimePack> FindPack();
    void Show(const SlimePack& pack);
    void ShowTime();
    void ShowPrice();
    const char* Refuse() const;
    Task<> Buy();
    void Bought();

    SlimePack pack_;
    int activity_ = 0;  // 0: the store sells it
};
REGISTER_FORM(SlimePackage);

void SlimePackage::OnOpen() {
    const auto pack = FindPack();
    if (!pack) return Close("");
    Show(*pack);
    Markup::Set(hero, "src", PictureOfSlime(pack_.Slime));
    On<GiftBuySuccessEventArgs>([this](const GiftBuySuccessEventArgs& taken) {
        if (activity_ && taken.GiftActId == activity_) Bought();
    });
    On<PurchaseCommonEventArgs>([this](const PurchaseCommonEventArgs& paid) {
        if (paid.UserData == Row().name) Bought();
    });
    pack_.Report("show");
}

std::optional<SlimePack> SlimePackage::FindPack() {
    const auto known =
        Param() ? GiftBagController::GetActivity(Param()->ActivityId) : GiftBagController::FindByForm(Row().id);
    activity_ = known ? known->Id : 0;
    return known ? SlimePack::OfActivity(*GiftBagController::GetActivity(activity_, true))
                 : SlimePack::OfStore(Row().name);
}

void SlimePackage::Show(const SlimePack& pack) {
    pack_ = pack;
    rewards.Show(pack_.Rewards);
    ShowTime();
    ShowPrice();
}

void SlimePackage::ShowTime() {
    const auto showTheRest = [this] {
        if (const auto now = FindPack()) Show(*now);
        return true;
    };
    for (const char* id : {"time", "timerWrapper", "timeLeftWrapper"})
        if (Find<Node>(id))
            Bind<TimerWrapper>(id).SetEndAt(pack_.HasGifts ? pack_.GiftsUntil : std::nullopt, showTheRest);
    if (Node* discount = Find<Node>("discountNode")) discount->SetActive(pack_.HasGifts);
}

// Where the layout has a button of its own for gems, that one stands in for the other.
void SlimePackage::ShowPrice() {
    Node* exchange = Find<Node>("btnExchange");
    Node& button = pack_.Gems() && exchange ? *exchange : btnBuy.GetNode();
    if (exchange) exchange->SetActive(&button == exchange);
    btnBuy.GetNode().SetActive(&button != exchange);
    const IAPSkuItem* product = MyIAPManager::GetProduct(pack_.ProductId);
    button.GetInChildren<Label>(true)->SetText(pack_.Gems() ? std::to_string(pack_.Gems())
                                               : product    ? product->formatPrice
                                                            : "");
    const bool isPoor = MemberDataManager::GetMemberDiamond() < pack_.Gems();
    Markup::Set(button, "grey", Refuse() || isPoor ? "1" : "0");
}

// Without its gifts a slime can be had later, too; but not for gems, and not who comes with an event.
const char* SlimePackage::Refuse() const {
    if (SlimePacks::HasOrBought(pack_.Slime)) return "Reward has been claimed!";
    const bool needsEvent = pack_.Gems() || pack_.Slime == SlimeIdEnum::Hollis;
    return needsEvent && !pack_.IsOpen ? "Obtained in a limited-time event" : nullptr;
}

Task<> SlimePackage::Buy() {
    const bool hadGifts = pack_.HasGifts;
    if (const auto now = FindPack()) Show(*now);
    if (const char* why = Refuse()) co_return ShowTip(why);
    if (hadGifts && !pack_.HasGifts) co_return ShowTip("The event has ended.");  // its price now is for the slime alone
    if (MemberDataManager::GetMemberDiamond() < pack_.Gems()) {
        HomeBottomTab::ClearPendingPop();
        HomeBottomTab::ToShop("diamonds");
        co_return Close();
    }
    pack_.Report("click_buy");
    if (pack_.Gems())
        OpenUIForm(EnumUIForm::ConfirmPurchaseShop,
                   ExchangeOffer{.Bag = pack_.Rewards,
                                 .Voucher = EnumMaterial::gem,
                                 .Price = pack_.Gems(),
                                 .Exchange = [bag = *pack_.Bag](int) { return BuySlimePackage(bag); }});
    else if (pack_.Bag && pack_.HasGifts)
        co_await GiftBagController::Take(*pack_.Bag);
    else
        MyIAPManager::Purchase(pack_.ProductId, std::string(pack_.HasGifts ? "" : SlimePacks::JustTheSlime));
}

void SlimePackage::Bought() {
    pack_.ReportBought();
    Close("get");
}

}  // namespace
}  // namespace kelvrax
