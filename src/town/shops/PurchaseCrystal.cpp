// Hearts of crystal: some are free each day, the others cost money. The first purchase of each pack brings more.
#include "data/EnumItem.h"
#include "data/player/store/ShopPurchases.h"
#include "data/player/tasks/Deeds.h"
#include "data/player/town/CrystalStoreController.h"
#include "data/tables/store/DataStore.h"
#include "framework/CrossDayComponent.h"
#include "framework/events/PurchaseEvents.h"
#include "store/MyIAPManager.h"
#include "ui/Form.h"
#include "ui/ItemView.h"
#include "ui/rewards/ShowRewards.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

// Shows the packs of hearts in the order of their Sort value and lets the player take or buy them.
// The form chooses a free or a paid item for each row and hands it the row's pointer. The free
// item gives its hearts at once and then counts down to the new day. The paid item only starts the
// purchase; it gives nothing itself and later hears by an event that the extra of the first
// purchase may be gone. PictureOf serves both.
std::string PictureOf(const StoreData& row) {
    return fmt::format("item.{}", row.ItemId());
}

class PurchaseCrystalFreeItem final : public ItemView<const StoreData*> {
    UI_NODE(Label, titleNum);
    UI_NODE(Node, materialParent);
    UI_NODE(Button, btnFree);
    UI_NODE(Node, timeNode);
    UI_NODE(TimerWrapper, timeText);

    void OnInit() override { Click(btnFree, &PurchaseCrystalFreeItem::OnClickFreeWithoutAD); }
    void OnShow() override {
        titleNum.SetText(std::to_string(Data()->Num()));
        Markup::Set(materialParent, "src", PictureOf(*Data()));
        RefreshFreeBtn();
        On<NewDayEventArgs>([this](const auto&) { RefreshFreeBtn(); });
    }
    void RefreshFreeBtn() {
        const bool isFree = CrystalStoreController::HasFreeHearts();
        btnFree.GetNode().SetActive(isFree);
        timeNode.SetActive(!isFree);
        // The clock is started only while nothing is free. When it ends, this method runs again
        // and either brings the button back or starts the clock anew.
        if (!isFree) timeText.SetEndAtNewDay(TimerWrapper::ClockFormat, [this] { RefreshFreeBtn(); });
    }
    void OnClickFreeWithoutAD() {
        const std::vector<RewardsDto> hearts = CrystalStoreController::TakeFreeHearts(*Data());
        // Comes before the test for empty, so the button is corrected even when there was nothing
        // to take.
        RefreshFreeBtn();
        if (hearts.empty()) return;
        ShowRewards(hearts);
        Did(Deed::CrystalShop);
    }
};
REGISTER_ITEM(PurchaseCrystalFreeItem);

class PurchaseCrystalItem final : public ItemView<const StoreData*> {
    UI_NODE(Label, tmp_num);
    UI_NODE(Label, tmp_price);
    UI_NODE(Node, materialParent);
    UI_NODE(Node, dis);
    UI_NODE(Label, disNum);
    UI_NODE(Button, btnBuy);

    void OnInit() override {
        Click(btnBuy, [this] { MyIAPManager::Purchase(Data()->ProductId); });
    }
    void OnShow() override {
        tmp_num.SetText(std::to_string(Data()->Num()));
        Markup::Set(materialParent, "src", PictureOf(*Data()));
        disNum.SetText(fmt::format("+{}", Data()->ExtraNum));
        const IAPSkuItem* product = MyIAPManager::GetProduct(Data()->ProductId);
        // A product that isn't known to the shop gives no price, and the label stays empty.
        tmp_price.SetText(product ? product->formatPrice : "");
        RefreshExtra();
        // The bonus can end while the form is open, so the badge is checked again after the event.
        On<MemberFirstBuyCrystalEventArgs>([this](const auto&) { RefreshExtra(); });
    }
    void RefreshExtra() {
        // Both conditions are needed: a pack with ExtraNum 0 shows no badge even if its first
        // purchase is still to come, and one with 50 loses its badge once HasExtraCrystals says
        // no.
        dis.SetActive(Data()->ExtraNum > 0 && MemberDataManager::HasExtraCrystals(std::to_string(Data()->Id)));
    }
};
REGISTER_ITEM(PurchaseCrystalItem);

class PurchaseCrystal final : public Form<> {
    UI_NODE(Node, materialParent);

    void OnOpen() override {
        DataStore::List rows = GetData<DataStore>().FindAllSlimeTownPopStore();
        // Stable, so rows with the same Sort value keep the order in which the table gave them.
        std::ranges::stable_sort(rows, {}, &StoreData::Sort);
        for (const StoreData* row : rows) {
            // Any other script name falls to the paid item, which needs a row with a ProductId.
            const bool isFree = row->ScriptName == "PurchaseCrystalFreeItem";
            ShowItem(isFree ? EnumItem::PurchaseCrystalFreeItem : EnumItem::PurchaseCrystalItem, materialParent, row);
        }
    }
};
REGISTER_FORM(PurchaseCrystal);

}  // namespace
}  // namespace kelvrax
