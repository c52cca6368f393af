// The store of the crystal vein: goods for hearts of crystal and gems, each so often a day, and one for an advert.
#include "data/player/analytics/ShopController.h"
#include "data/player/gifts/PurchaseLimits.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/tasks/Deeds.h"
#include "data/player/town/CrystalStoreController.h"
#include "data/player/town/SlimeTown.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "data/tables/store/DataSlimeTownStore.h"
#include "framework/CrossDayComponent.h"
#include "framework/ServerTimeComponent.h"
#include "store/AppLovinUtility.h"
#include "store/TownGoods.h"
#include "ui/dialogs/UITip.h"
#include "ui/home/DotView.h"
#include "ui/rewards/MaterialCounter.h"
#include "ui/rewards/ShowRewards.h"
#include "ui/time/EndTimes.h"

namespace kelvrax {
namespace {

using StoreRow = const DRSlimeTownStore*;

// The good that is paid with an advert. Its data is the bare table row, and what is left of it is
// read anew at each refresh rather than kept here.
class CrystalFreeItem final : public ItemView<StoreRow> {
    UI_NODE(List<RewardsDto>, materialParent);
    UI_NODE(Button, btnFree);
    UI_NODE(Node, freeNode);
    UI_NODE(Node, ticketNode);
    UI_NODE(Label, adTicketNum);
    UI_NODE(Node, finishNode);

    void OnInit() override { Click(btnFree, &CrystalFreeItem::OnClickFree); }
    void OnShow() override {
        materialParent.Show(std::vector{RewardUtil::GetMaterialReward(Data()->MaterialId, Data()->Num)});
        RefreshFreeBtn();
        // Tickets are materials themselves, so gaining or spending one switches between the ticket
        // and the free sign.
        On<MaterialChangedEventArgs>([this](const auto&) { RefreshFreeBtn(); });
    }
    void RefreshFreeBtn() {
        // Only 0 means that nothing is left; a negative number would count as available.
        const bool isLeft = CrystalStoreController::GetLeft(*Data()) != 0;
        const bool hasTicket = MaterialDataManager::HasAdTicketMaterial();
        btnFree.GetNode().SetActive(isLeft);
        finishNode.SetActive(!isLeft);
        ticketNode.SetActive(hasTicket);
        freeNode.SetActive(!hasTicket);
        adTicketNum.SetText("x" + MaterialDataManager::GetAllAdTicketMaterialCountStr());
    }
    Task<> OnClickFree() {
        // Read before the wait, so that the steps after the advert work on the row that was
        // tapped, even if the store has been redrawn meanwhile.
        const StoreRow row = Data();
        const AppMetricaDataDto from{.Screen = "slime_town", .Source = "crystal_store", .ItemId = "daily_free"};
        const MaxAdRewardDto earned = co_await AppLovinUtility::PlayRewardAds("CrystalShop", from);
        // An advert that earned nothing leaves goods, count and deed untouched.
        if (!earned) co_return;
        Grant grant(from, RewardUtil::GetUniqCode(fmt::format("crystal.store.free.id.{}", row->Id)));
        grant.Add(row->MaterialId, row->Num);
        // The count and the time of taking are handed to the grant before Commit instead of being
        // written separately. The lambda holds the row pointer and not the item, so it doesn't
        // depend on this view.
        grant.With([row] {
            CrystalStoreController::UpdateCrystalStoreExchange(*row, 1);
            SlimeTownAdInfo::Change([](SlimeTownAdInfoDto& info) {
                info.CrystalShopFreeGetTime = ServerTimeComponent::GetServerTimeStr();
            });
        });
        ShowRewards(grant.Commit());
        Did(Deed::CrystalShop);
        // Paid means paid with an advert. A player whose adverts are removed is reported as
        // "free", every other success as "ad".
        const bool isPaid = earned.SuccessType != MaxAdRewardSuccessType::RemoveAds;
        ShopController::shop_action_buy(ShopEnum::CrystalShop, {}, "daily_free", isPaid ? "ad" : "free");
        RefreshFreeBtn();
    }
};
REGISTER_ITEM(CrystalFreeItem);

// A good that can't be bought yet: it shows its reward, and both of its buttons merely give a tip.
class CrystalUnlockItem final : public ItemView<StoreRow> {
    UI_NODE(List<RewardsDto>, materialParent);

    void OnInit() override {
        for (const char* button : {"btnBuy", "btnIcon"}) Click(Bind<Button>(button), [] { ShowTip("Comming Soon"); });
    }
    void OnShow() override {
        materialParent.Show(std::vector{RewardUtil::GetMaterialReward(Data()->MaterialId, Data()->Num)});
    }
};
REGISTER_ITEM(CrystalUnlockItem);

// Shows the goods at once from the counts already at hand, then asks for the limits and builds the
// goods again when the answer is there. The item views belong to no list widget, so goods_ keeps
// track of them for the next rebuild.
class CrystalStoreForm final : public Form<> {
    UI_NODE(MaterialCounter, tmp_shuijingzhixin);
    UI_NODE(DailyShopTime, time);
    UI_NODE(Node, materialParent);
    UI_NODE(Button, btnStore);
    UI_NODE(DotView, storeTip);

    void OnInit() override {
        tmp_shuijingzhixin.Count(EnumMaterial::HeartofCrystal, Bind<Node>("iconPurse"));
        storeTip.Follow("town.store.hearts");
        Click(btnStore, [] { OpenUIForm(EnumUIForm::PurchaseCrystal); });
    }
    void OnOpen() override {
        // Forgets the views of an earlier opening without retiring them; ShowGoods retires
        // whatever is still in this list.
        goods_.clear();
        ShowGoods();
        // The limits are counted by the day, so the goods have to be built again when it changes.
        On<NewDayEventArgs>([this](const auto&) { ShowGoods(); });
        ShopController::shop_action_open(ShopEnum::CrystalShop);
        Run(AskForLimits());
    }
    static const auto& Rows() { return GetData<DataSlimeTownStore>().OfStore("CrystalStore"); }

    Task<> AskForLimits() {
        std::vector<LimitedItem> counted;
        // Only rows with LimitService are asked about; if there are none, no request is sent.
        for (const StoreRow row : Rows())
            if (row->LimitService) counted.push_back(LimitedItem::Today(GiftBagEnum::SlimeTownStore, row->Id));
        if (counted.empty()) co_return;
        co_await PurchaseLimits::GetPurchaseCountList(counted);
        ShowGoods();
    }
    // Replaces all goods instead of updating them. It also serves as the callback of each offer,
    // so it can run while the form is open and has to remove the old views before adding new ones.
    void ShowGoods() {
        // A view may be gone already, in which case its reference is empty.
        for (const Ref<View>& shown : goods_)
            if (shown) shown->Retire();
        goods_.clear();
        for (const StoreRow row : Rows()) {
            // The item has to get the type of data it was written for: a CrystalItem takes an
            // offer, the items of this file take the plain row.
            const bool isSold = row->BindScript == "CrystalItem";
            UserData data = isSold ? UserData(TownGoods::Offer(*row, [this] { ShowGoods(); })) : UserData(row);
            goods_.push_back(ShowItem(row->ItemId, materialParent, std::move(data)));
        }
    }

    std::vector<Ref<View>> goods_;
};
REGISTER_FORM(CrystalStoreForm);

}  // namespace
}  // namespace kelvrax
