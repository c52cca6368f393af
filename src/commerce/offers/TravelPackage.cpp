// The suitcases of the travel package, and its icon at home. Who belongs to the group that chooses equipment sees the
// same in another scene.
#include "commerce/offers/TravelPackageEventController.h"
#include "commerce/packs/BagButton.h"
#include "commerce/packs/PackChain.h"
#include "commerce/packs/RewardChoice.h"
#include "data/player/MemberInfo.h"
#include "framework/events/HomeIconEvents.h"
#include "framework/events/PurchaseEvents.h"
#include "ui/Form.h"
#include "ui/ItemView.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UITip.h"
#include "ui/home/HomeIconButton.h"
#include "ui/home/SpecialUnlockHandler.h"
#include "ui/time/EndTimes.h"

namespace kelvrax {
namespace {

// Unlocking and renewing both go through Update, which begins the package the first time and later
// brings its state in line with the clock. The other methods read what it has stored.
class TravelPackUnlockHandler final : public SpecialUnlockHandler {
    void HandleUnlock() override { TravelPackageEventController::Update(); }
    void Renew() override { TravelPackageEventController::Update(); }
    bool IsShown() override { return TravelPackageEventController::IsOn(); }
    std::optional<bool> IsDue() const override { return TravelPackageEventController::CheckHomeBtnHasRedPonit(); }
    void Refresh(HomeIconButton& icon) override { icon.SetEndTime(TravelPackageEventController::EndsAt()); }
    bool PreOpenForm(HomeIconButton&, bool) override {
        // The form is chosen at the click, by the player's group: 6 opens EquipPackageCNS, the
        // others TravelPackage.
        const bool isEquipment = MemberInfo::Get().TravelPackageGroupId == TravelPackageEventController::EquipmentGroup;
        OpenUIForm(isEquipment ? EnumUIForm::EquipPackageCNS : EnumUIForm::TravelPackage);
        return false;
    }
};
REGISTER_HOME_ICON(TravelPackUnlockHandler, "Common", 28);

// Carries the glow along with the reward, because the item that draws it doesn't know the state of
// its suitcase.
struct TravelReward {
    RewardChoice reward;
    bool glows = false;
};

class TravelPackageRewardItem final : public ItemView<TravelReward> {
    UI_NODE(Node, rewardGlow);
    UI_NODE(List<RewardChoice>, rewardNode);

    void OnShow() override {
        rewardGlow.SetActive(Data().glows);
        rewardNode.Show(std::vector{Data().reward});
    }
};
REGISTER_ITEM(TravelPackageRewardItem);

class TravelPackageItem final : public ItemView<PackStep> {
    UI_NODE(List<TravelReward>, rewardNode);
    UI_NODE(BagButton, btnBuy);
    UI_NODE(BagButton, btnFree);
    UI_NODE(Node, adTicketNode);
    UI_NODE(Node, finish);
    UI_NODE(Button, unlock);

    void OnInit() override {
        // The lock lies over a suitcase while an earlier one is still to be taken, so a click on
        // it explains the order.
        Click(unlock, [] { ShowTip("Please claim the prerequisite gift first."); });
    }
    void OnShow() override {
        const GiftBagVo& bag = Data().Bag;
        const PackStep::State now = Data().Now;
        rewardNode.Clear();
        // Just the suitcase whose turn it is glows; those already claimed and those still locked
        // don't.
        for (const RewardChoice& reward : RewardChoice::Of(bag)) rewardNode.Add({reward, now == PackStep::Next});
        finish.SetActive(now == PackStep::Claimed);
        unlock.GetNode().SetActive(now == PackStep::Locked);
        adTicketNode.SetActive(false);
        btnBuy.ShowFor(bag, GiftBagType::Buy);
        btnFree.ShowFor(bag, GiftBagType::AdExchange);
        // This has to come after both calls of ShowFor, so that a claimed suitcase has no button,
        // whatever they did with the two.
        if (now != PackStep::Claimed) return;
        btnBuy.GetNode().SetActive(false);
        btnFree.GetNode().SetActive(false);
    }
};
REGISTER_ITEM(TravelPackageItem);

class TravelPackage final : public Form<> {
    UI_NODE(PackChain, scrollContentTF);
    UI_NODE(Node, obj1500);
    UI_NODE(Node, obj750);
    UI_NODE(TravelPackageTime, time);

    void OnOpen() override {
        const int group = MemberInfo::Get().TravelPackageGroupId;
        // The page for equipment is grand by its name, whatever the group. On the other page
        // groups 0, 2 and 4 are, so group 3 gets obj750.
        const bool isGrand = Row().name == "EquipPackageCNS" || group == 0 || group == 2 || group == 4;
        obj1500.SetActive(isGrand);
        obj750.SetActive(!isGrand);
        Refresh();
        // The event comes both when a pack is given and when a paid one is taken back, so the
        // chain is built anew from the records each time.
        On<PurchaseTravelPackageEventArgs>([this](const auto&) { Refresh(); });
    }
    // Packs taken on this page can change whether the icon is shown or due. The 28 is the one the
    // handler is registered with above.
    void OnClose() override { Fire(RefreshHomeModelIconsEventArg::Create4Unlock(28)); }
    void Refresh() {
        GiftActivityVo chain = TravelPackageEventController::GetActivity();
        chain.Enabled = true;  // also when its days end here: who pays for a pack gets the free one behind it too
        scrollContentTF.Show(chain);
    }
};
REGISTER_FORM(TravelPackage);

}  // namespace
}  // namespace kelvrax
