// Two packs of runes, side by side.
#include "commerce/packs/BagButton.h"
#include "commerce/packs/PackForm.h"
#include "ui/ItemView.h"

namespace kelvrax {
namespace {

class RuneGiftBagItem final : public ItemView<GiftBagVo> {
    UI_NODE(Label, countText);
    UI_NODE(List<RewardsDto>, giftItemNode);
    UI_NODE(BagButton, buyBtn);
    UI_NODE(Node, buyBtnText);
    UI_NODE(Node, soldOutIcon);

    void OnShow() override {
        const bool isSoldOut = Data().Left() == 0;
        countText.SetTerm("pack.left", Texts::Get(Data().Name()), Data().Left(), Data().CanPurchaseCount);
        giftItemNode.Show(Data().Rewards);
        buyBtn.Show(Data());
        // Here the text and the icon change places; whether the button itself stays is up to
        // BagButton.
        buyBtnText.SetActive(!isSoldOut);
        soldOutIcon.SetActive(isSoldOut);
    }
};
REGISTER_ITEM(RuneGiftBagItem);

class RunePack final : public PackForm {
    UI_NODE(List<GiftBagVo>, normalBag);
    UI_NODE(List<GiftBagVo>, superBag);

    void ShowPack(const GiftActivityVo& pack) override {
        // The list takes a vector, so each pack is shown as a list of one. The order of the bags
        // decides which is which, and at() throws if there are fewer than two.
        normalBag.Show(std::vector{pack.Bags.at(0)});
        superBag.Show(std::vector{pack.Bags.at(1)});
    }
};
REGISTER_FORM(RunePack);

}  // namespace
}  // namespace kelvrax
