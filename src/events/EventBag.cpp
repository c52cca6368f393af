/*
 * Turns the gift bags of an activity into list entries and draws each of them as an item. Of
 * copies the bags, marks the daily ones and sorts; it returns an empty list when the activity is
 * not there or not enabled. The item hands the same bag to three buttons, one for each way to get
 * it, and swaps them for a grey one when nothing is left.
 */
#include "events/EventBag.h"

#include "commerce/packs/BagButton.h"
#include "data/player/GameInfo.h"
#include "data/player/gifts/GiftBags.h"
#include "framework/text/StringUtility.h"

namespace kelvrax {

std::vector<EventBag> EventBag::Of(int id, const std::string& placement) {
    std::vector<EventBag> bags;
    const auto activity = GiftBagController::GetActivity(id, true);
    if (!activity || !activity->Enabled) return bags;
    for (const GiftBagVo& bag : activity->Bags) bags.push_back({bag, GiftBags::IsDaily(*activity, bag.Id), placement});
    Sort(bags);
    return bags;
}
void EventBag::Sort(std::vector<EventBag>& bags) {
    // False sorts before true, so what can still be had comes first; being stable, the sort keeps
    // the activity's order within both groups.
    std::ranges::stable_sort(bags, {}, [](const EventBag& each) { return each.bag.Left() == 0; });
}

namespace {

// "Miracle Summon Pack 3" has a term for all of its kind.
std::string NameOf(const std::string& title) {
    // "Miracle Summon Pack 3" looks up "Home/Miracle Summon Pack #num#" and puts "3" in.
    // Everything from the first digit on is carried over untranslated.
    const std::size_t number = title.find_first_of("0123456789");
    if (number == title.npos) return Texts::Get("Home/" + title);
    std::string name = Texts::Get("Home/" + title.substr(0, number) + "#num#");
    StringUtility::Replace(name, "#num#", title.substr(number));
    return name;
}

class EventPackItem final : public ItemView<EventBag> {
    UI_NODE(Label, packNameText);
    UI_NODE(Label, buyCountText);
    UI_NODE(Node, multipleNode);
    UI_NODE(Label, multipleText);
    UI_NODE(List<RewardsDto>, rewardContainer);
    UI_NODE(BagButton, buyButton);
    UI_NODE(BagButton, adButton);
    UI_NODE(BagButton, freeButton);
    UI_NODE(Node, greyButton);
    UI_NODE(Node, finishNodes);

    void OnShow() override {
        const GiftBagVo& bag = Data().bag;
        packNameText.SetText(NameOf(bag.Title));
        buyCountText.SetText(fmt::format("{} {}/{}",
                                         Texts::Get(Data().isDaily ? "Home/Daily limit:" : "Home/Event limit:"),
                                         bag.Left(), bag.CanPurchaseCount));
        multipleNode.SetActive(bag.Multiple > 0);
        // Whole multiples only: 350 shows as 3x.
        multipleText.SetText(fmt::format("{}x", bag.Multiple / 100));
        rewardContainer.Show(bag.Rewards);
        const bool isSoldOut = bag.Left() == 0;
        buyCountText.GetNode().SetActive(!isSoldOut);
        greyButton.SetActive(isSoldOut);
        finishNodes.SetActive(isSoldOut);
        for (const auto& [button, type] : {std::pair(&buyButton, GiftBagType::Buy),
                                           {&adButton, GiftBagType::AdExchange},
                                           {&freeButton, GiftBagType::Free}}) {
            button->ShowFor(bag, type, {.placement = Data().placement});
            // Has to follow ShowFor, so that being sold out has the last word on whether the
            // button is there.
            if (isSoldOut) button->GetNode().SetActive(false);
        }
        if (GameInfo::Get().HaveRemoveAdsGoods) adButton.HideTickets();  // none is taken
    }
};
REGISTER_ITEM(EventPackItem);

}  // namespace
}  // namespace kelvrax
