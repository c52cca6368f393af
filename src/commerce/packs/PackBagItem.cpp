// A bag in a list of packs: what is in it, how often it can still be had, and its price. In customised ones the player
// picks two of the goods.
#include "commerce/packs/BagButton.h"
#include "commerce/packs/ChoiceRewards.h"
#include "commerce/packs/RewardChoice.h"
#include "framework/text/StringUtility.h"
#include "ui/ItemView.h"
#include "ui/OpenUIForm.h"

namespace kelvrax {
namespace {

// "Primary Pack 2" has a term for its kind.
std::string NameOfPack(const std::string& title) {
    // The first kind found in the title is swapped for its term and the rest stays: "Primary Pack
    // 2" looks up "Home/Primary Pack" and keeps the " 2". A title with none of them is looked up
    // whole.
    for (const char* kind : {"Free Pack", "Primary Pack", "Premium Pack", "Customized Pack"}) {
        if (title.find(kind) == title.npos) continue;
        std::string name = title;
        StringUtility::Replace(name, kind, Texts::Get(std::string("Home/") + kind));
        return name;
    }
    return Texts::Get("Home/" + title);
}

// OnShow fills the cell from its bag. For a customised bag the picks are read from RewardChoice
// each time, not kept here, so ShowPicked can redraw them alone when a choice is made.
class PackBagItem final : public ItemView<GiftBagVo> {
    UI_NODE(Label, packNameText);
    UI_NODE(Label, buyCountText);
    UI_NODE(List<RewardChoice>, rewardContainer);
    UI_NODE(BagButton, buyButton);
    UI_NODE(BagButton, adButton);
    UI_NODE(Node, finishNodes);

    void OnShow() override {
        const GiftBagVo& bag = Data();
        packNameText.SetText(NameOfPack(bag.Title));
        buyCountText.SetText(fmt::format("({}/{})", bag.Left(), bag.CanPurchaseCount));
        ShowGoods();
        finishNodes.SetActive(bag.Left() == 0);
        buyButton.ShowFor(bag, GiftBagType::Buy);
        constexpr int ArtifactChests = 15;
        adButton.ShowFor(bag, GiftBagType::AdExchange,
                         {.placement = bag.ActivityId == ArtifactChests ? "ArtifactChestsGrowthPack" : "DailyPack"});
        // Comes after both ShowFor calls, so that a used-up bag ends with neither button.
        for (BagButton* button : {&buyButton, &adButton})
            if (bag.Left() == 0) button->GetNode().SetActive(false);
        // A layout may lack these nodes; Bind is reached only where Find has met the first of
        // them.
        if (!Find<Node>("multipleNode")) return;
        Bind<Node>("multipleNode").SetActive(bag.Multiple > 0);
        // Whole-number division: 300 shows as 3x, and 250 as 2x.
        Bind<Label>("multipleText").SetText(fmt::format("{}x", bag.Multiple / 100));
    }

    void ShowGoods() {
        constexpr std::size_t Room = 4;
        const bool isCustomised = Data().SelectableCount > 0 && !Data().SelectableRewards.empty();
        if (Node* custom = Find<Node>("customNode")) custom->SetActive(isCustomised);
        std::vector<RewardChoice> goods = RewardChoice::Of(Data());
        if (isCustomised) {
            // The usual list stays empty here: the first reward goes to the fixed place and the
            // picks to a list of their own.
            goods.clear();
            Bind<List<RewardChoice>>("fixRewardNode").Show(std::vector<RewardChoice>{{{Data().Rewards.at(0), {}}}});
            ShowPicked();
            On<RewardChosenEventArgs>([this](const RewardChosenEventArgs&) { ShowPicked(); });
        }
        // The list shows four goods at most; further ones are left out of the cell, not out of the
        // bag.
        if (goods.size() > Room) goods.resize(Room);
        rewardContainer.Show(goods);
    }

    void ShowPicked() {
        std::vector<ChoicePlace> places;
        for (const RewardChoice& choice : RewardChoice::ToChoose(Data())) {
            const RewardsDto* chosen = choice.Chosen();
            // A place without a pick gets nullopt. The size is captured before the entry is added,
            // so the first place gets 0 and the second 1.
            places.push_back({chosen ? std::optional(*chosen) : std::nullopt, false, choice.CanClick,
                              [this, place = places.size()] { Pick(place); }});
        }
        Bind<List<ChoicePlace>>("customRewardList").Show(places);
    }
    void Pick(std::size_t place) {
        // Nothing is left to buy, so there is nothing to choose for.
        if (Data().Left() == 0) return;
        const std::vector<RewardChoice> choices = RewardChoice::ToChoose(Data());
        ChoiceRewardsUserData asked{.SelectIndex = place, .ForSelect = Data().SelectableRewards};
        // Earlier picks go along, so that changing one place keeps the other. There must be a
        // choice for each slot of Selected, as at() throws otherwise.
        for (std::size_t i = 0; i < asked.Selected.size(); ++i)
            if (const RewardsDto* chosen = choices.at(i).Chosen()) asked.Selected[i] = *chosen;
        // The choices are captured by value, since the local list is gone by the time the player
        // confirms.
        asked.OnConfirmed = [choices](const ChoiceRewardsUserData::Picked& picked) {
            for (std::size_t i = 0; i < picked.size(); ++i) choices.at(i).Choose(picked[i]);
        };
        OpenUIForm(EnumUIForm::ChooseRewards, asked);
    }
};
REGISTER_ITEM(PackBagItem);

}  // namespace
}  // namespace kelvrax
