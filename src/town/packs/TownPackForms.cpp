// What a pack of the slime town holds and costs, and the moment when it has been bought.
#include "data/player/MemberInfo.h"
#include "data/player/offers/OfferRecords.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/store/DataPacks.h"
#include "framework/events/PurchaseEvents.h"
#include "store/MyIAPManager.h"
#include "town/packs/TownPacks.h"
#include "ui/rewards/CongratulateCommon.h"
#include "ui/rewards/Reveal.h"

namespace kelvrax {
namespace {

// Passes its single reward on as a list of one, so the inner list draws it.
class SlimeTownPackItem final : public ItemView<RewardsDto> {
    UI_NODE(List<RewardsDto>, rewardMaterialItem);
    void OnShow() override { rewardMaterialItem.Show(std::vector{Data()}); }
};
REGISTER_ITEM(SlimeTownPackItem);

class SlimeTownPackForm final : public Form<> {
    UI_NODE(Button, btnBuy);
    UI_NODE(Label, priceText);
    UI_NODE(List<RewardsDto>, rewards);
    UI_NODE(Node, time);
    UI_NODE(Label, timeText);

    // Found by the id of the form's own row, so this class can serve more than one pack.
    const TownPack& Pack() const { return TownPacks::Sells(Row().id); }
    void OnInit() override {
        Click(Bind<Button>("btn"), [this] { OnCloseClick(); });
        // Only starts the purchase. The form stays open until CloseSlimeTownPackEventArgs arrives.
        Click(btnBuy, [this] { MyIAPManager::Purchase(static_cast<int>(Pack().store)); });
    }
    void OnOpen() override {
        rewards.Show(RewardUtil::Read(GetData<SlimeTownPackData>().FindByName(Pack().name)->Rewards));
        // Time and text are set once on opening and aren't counted down here.
        time.SetActive(Pack().SecondsLeft() > 0);
        timeText.SetText(Pack().TimeLeft());
        // While the store has no such product, the label keeps the text it had.
        if (const IAPSkuItem* product = MyIAPManager::GetProduct(static_cast<int>(Pack().store)))
            priceText.SetText(product->formatPrice);
        On<CloseSlimeTownPackEventArgs>([this](const auto&) { Close("get"); });
    }
};
REGISTER_FORM(SlimeTownPackForm);

class SlimeTownPackageCongratulate final : public Form<UICongratulateCommonParam> {
    UI_NODE(Button, tabBtn);
    UI_NODE(engine::ScrollView, scrollView);
    UI_NODE(List<RewardsDto>, objList);

    void OnInit() override {
        Click(tabBtn, [this] { CloseWithRewards(*this, Param()); });
    }
    void OnOpen() override {
        // Emptied first, so that rewards from an earlier opening aren't seen before Reveal calls
        // back.
        objList.Clear();
        // Sized by the number of rewards rather than by the list, which is still empty at this
        // point.
        FitToRewards(scrollView, objList.GetNode(), std::ssize(Param().RewardsDtos));
        Reveal(*this, [this] { objList.Show(Param().RewardsDtos); });
        // Held as a member because it has to last beyond this method, while the rewards fly.
        // Without IsAni it stays empty.
        if (Param().IsAni) flying_ = Unseen(Param().RewardsDtos);
    }
    // An empty value takes its place, so nothing is held back once the form is closed.
    void OnClose() override { flying_ = {}; }

    Unseen flying_;  // counted as they arrive
};
REGISTER_FORM(SlimeTownPackageCongratulate);

}  // namespace
}  // namespace kelvrax
