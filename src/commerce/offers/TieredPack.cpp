/*
 * Fills the page of a tiered pack and draws each of its tiers. ShowTiers turns every bag into a
 * Tier, with its rewards in order and the purchases on the other side already judged, and puts it
 * into the list for the whole or the one for the single packs. TierItem then draws from that data
 * alone and looks up no other bag.
 */
#include "commerce/offers/TieredPack.h"

#include "commerce/packs/BagButton.h"
#include "data/tables/heroes/DataTower.h"
#include "ui/ItemView.h"
#include "ui/dialogs/UITip.h"
#include "ui/items/SlimePicture.h"

namespace kelvrax {
namespace {

class TierItem final : public ItemView<Tier> {
    UI_NODE(List<RewardChoice>, rewardParents);
    UI_NODE(Label, multipeTxt);
    UI_NODE(Label, limitedTxt);
    UI_NODE(BagButton, btnBuy);
    UI_NODE(Node, buyObj);
    UI_NODE(Button, maskObj);
    UI_NODE(Node, maskTxt);

    void OnInit() override {
        Click(maskObj, [this] {
            // The mask shows for two reasons: with something left, it was shut by another
            // purchase; with nothing left, it is sold out.
            ShowTip(Data().bag.Left()
                        ? "You have already purchased an individual pack and cannot purchase the full bundle."
                        : "Cannot purchase this product any more.");
        });
    }
    void OnShow() override {
        const GiftBagVo& bag = Data().bag;
        const bool isSoldOut = bag.Left() == 0;
        rewardParents.Show(Data().rewards);
        // Multiple is in hundredths: 250 is shown as 2.5X.
        multipeTxt.SetText(fmt::format("{}X", bag.Multiple / 100.0));
        limitedTxt.SetText(fmt::format("{}/{}", bag.Left(), bag.CanPurchaseCount));
        btnBuy.Show(bag);
        buyObj.SetActive(!isSoldOut && !Data().isShut);
        maskObj.GetNode().SetActive(isSoldOut || Data().isShut);
        maskTxt.SetActive(isSoldOut);
    }
};
REGISTER_ITEM(TierItem);

// Shards are what the pack is about.
bool IsShards(const RewardChoice& reward) {
    // Both have to hold: a reward of another category is no shard, even if its id leads to a
    // tower.
    return GetData<DataTower>().GetTowerDataByMaterialId(reward.Reward.Id()) &&
           reward.Reward.PropCategory == "Material";
}

}  // namespace

void TieredPack::OnInit() {
    Click(btnRule, [this] { btnRuleMask.GetNode().SetActive(true); });
    Click(btnRuleMask, [this] { btnRuleMask.GetNode().SetActive(false); });
}

void TieredPack::OnClose() {
    btnRuleMask.GetNode().SetActive(false);
}

void TieredPack::ShowTiers(const GiftActivityVo& pack, int wholeId, bool canChoose) {
    const auto isBought = [&](bool whole) {
        // Asks for a purchase of the whole, or of any single pack. With wholeId 4 and bag 2
        // bought, isBought(false) is true and shuts bag 4, while isBought(true) is false and
        // leaves bags 1 to 3 open.
        return std::ranges::any_of(
            pack.Bags, [=](const GiftBagVo& bag) { return (bag.Id == wholeId) == whole && bag.PurchaseCount > 0; });
    };
    itemListParent.Clear();
    buyAllItem.Clear();
    for (const GiftBagVo& bag : pack.Bags) {
        const bool isWhole = bag.Id == wholeId;
        Tier tier{bag, RewardChoice::Of(bag), isBought(!isWhole)};
        std::ranges::stable_partition(tier.rewards, IsShards);
        // This can take a choice away, but never allows one that the reward itself doesn't offer.
        for (RewardChoice& reward : tier.rewards) reward.CanClick &= canChoose;
        (isWhole ? buyAllItem : itemListParent).Add(std::move(tier));
    }
}

void TieredPack::ShowSlime(int slime) {
    const TowerData& tower = *GetData<DataTower>().GetTowerData(slime);
    Markup::Set(slmParent, "src", PictureOfSlime(slime));
    slmNameTmp.SetTerm("Slime/" + tower.NameId);
    ShowElement(tower.ElementMaterialId);
}

void TieredPack::ShowElement(int material) {
    for (const int stone : {4004, 4005, 4006, 4007, 4008})
        Find<Node>(fmt::format("element{}", stone))->SetActive(stone == material);
}

}  // namespace kelvrax
