// A chain of rune packs that winds through two columns: some for an advert, and in some the player chooses the rune.
#include "commerce/packs/BagButton.h"
#include "commerce/packs/PackChain.h"
#include "commerce/packs/PackForm.h"
#include "commerce/packs/RewardChoice.h"
#include "data/player/GameInfo.h"
#include "ui/ItemView.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

// Draws each step of a pack chain as a cell with its goods, its number, an icon for the way to it
// and whatever its state calls for. The form at the end only passes the activity on to the chain
// and asks for the winding layout. The cell reads its bag, number and state from Data() on each
// show and sets its nodes from them.
class CustomRunePackItem final : public ItemView<PackStep> {
    UI_NODE(Node, topIcon);
    UI_NODE(Node, leftIcon);
    UI_NODE(Node, rightIcon);
    UI_NODE(Node, yellowBg);
    UI_NODE(Label, indexText);
    UI_NODE(Button, lockNode);
    UI_NODE(Node, boughtNode);
    UI_NODE(BagButton, buyButton);
    UI_NODE(BagButton, adButton);
    UI_NODE(List<RewardChoice>, itemContainer);

    void OnInit() override {
        Click(lockNode, [] { ShowTip("Please claim the prerequisite gift first."); });
    }
    void OnShow() override {
        const auto& [bag, index, now, isFirst] = Data();
        itemContainer.Show(RewardChoice::Of(bag));
        indexText.SetText(std::to_string(index));
        ShowWay(index);
        yellowBg.SetActive(bag.BagType == static_cast<int>(GiftBagType::Buy));
        lockNode.GetNode().SetActive(now == PackStep::Locked);
        boughtNode.SetActive(now == PackStep::Claimed);
        buyButton.ShowFor(bag, GiftBagType::Buy);
        adButton.ShowFor(bag, GiftBagType::AdExchange, {.placement = "CustomRunePack"});
        if (GameInfo::Get().HaveRemoveAdsGoods) adButton.HideTickets();  // none is taken
        // Stays below both ShowFor calls, so that a claimed step has the last word and ends with
        // neither button.
        if (now != PackStep::Claimed) return;
        buyButton.GetNode().SetActive(false);
        adButton.GetNode().SetActive(false);
    }

    // From the step before.
    void ShowWay(int index) {
        // The pattern repeats every four steps: 2 shows the left icon, 3 the top one, 4 the right
        // one and 5 the top one again. Step 1 is odd too, but has no step before it, so index > 1
        // keeps its top icon off.
        leftIcon.SetActive(index % 4 == 2);
        rightIcon.SetActive(index % 4 == 0);
        topIcon.SetActive(index > 1 && index % 2 == 1);
    }
};
REGISTER_ITEM(CustomRunePackItem);

class CustomRunePack final : public PackForm {
    UI_NODE(PackChain, itemContainer);
    void ShowPack(const GiftActivityVo& pack) override { itemContainer.Show(pack, PackChain::Winding); }
};
REGISTER_FORM(CustomRunePack);

}  // namespace
}  // namespace kelvrax
