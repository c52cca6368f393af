/*
 * Draws the card of a relic and supplies the star, picture and light helpers that the other relic
 * forms use. OnShow fills the card from its RelicOnCard: an owned relic shows its stars, another a
 * grey picture and its shards. A click on the card opens the detail form, while the craft button
 * goes to the RelicHome around it.
 */
#include "heroes/relics/RelicItem.h"

#include "data/tables/relics/DataRelicLoader.h"
#include "framework/text/NumberUtil.h"
#include "heroes/relics/RelicHome.h"
#include "ui/OpenUIForm.h"
#include "ui/params/HeroParams.h"
#include "ui/rewards/CommonRewardItem.h"
#include "ui/rewards/RewardQuality.h"

namespace kelvrax {
namespace {

// The constant is there for its initializer, which registers the opener while the program starts.
// The result tells whether the reward was a relic and so was dealt with.
const bool known = DetailOpeners::Add("relic", [](const RewardsDto& reward) {
    const bool isRelic = reward.PropCategory == "Relic";
    if (isRelic) OpenUIForm(EnumUIForm::RelicDetail, RelicDetailData{reward.Id(), true, true});
    return isRelic;
});

}  // namespace

REGISTER_ITEM(RelicStarItem);
REGISTER_ITEM(RelicItem);

std::string PictureOfRelic(int relicId) {
    return "relic." + std::to_string(relicId);
}

void ShineIn(Node& rays, int quality) {
    Markup::Set(rays, "src", "rays.white");
    Markup::Set(rays, "tint", LightOf(rec::NameOf(static_cast<RelicQualityEnum>(quality))));
}

// Rounding up finds the colour, and what is left are the lit places. 7 stars give colour (7 + 4) /
// 5 = 2 and 7 - 5 = 2 lit places, so {2, 2, 0, 0, 0}; 5 stars are still colour 1 with all five
// lit.
std::vector<int> RelicStars(int stars) {
    constexpr int Places = 5, Colours = 3;
    // Keeps the colour within 0 to 3, for which RelicStarItem has nodes: 16 stars are drawn like
    // 15.
    stars = std::clamp(stars, 0, Places * Colours);
    if (stars == 0) return std::vector(Places, 0);
    const int colour = (stars + Places - 1) / Places, lit = stars - Places * (colour - 1);
    std::vector<int> places(Places, 0);
    std::fill_n(places.begin(), lit, colour);
    return places;
}

void RelicStarItem::OnShow() {
    for (int colour = 0; colour <= 3; ++colour)
        Bind<Node>("bgStars" + std::to_string(colour)).SetActive(colour == Data());
}

void RelicItem::OnInit() {
    Click(itemBtn, [this] {
        OpenUIForm(EnumUIForm::RelicDetail, RelicDetailData{Data().relic.RelicId, !Data().relic.Owned});
    });
    Click(craftableBtn, [this] { Owner<RelicHome>().Craft(Data().relic.RelicId); });
}

void RelicItem::OnShow() {
    const RelicCardDto& relic = Data().relic;
    ShowQuality();
    ShowFragments();
    Markup::Set(relicIcon, "src", PictureOfRelic(relic.RelicId));
    relicIcon.SetGrey(relic.Owned ? 0.0f : 1.0f);
    nameText.SetTerm("Home/" + relic.RelicName);
    relicStarGroup.GetNode().SetActive(relic.Owned);
    relicStarGroup.Show(RelicStars(relic.Star));
    // The dot also marks an owned relic whose next star can be paid for. In a set it stays away.
    redTipObj.SetActive(!Data().inSet && relic.CanPay());
}

// Both the coloured and the grey backgrounds are set by quality; the parent that is switched on
// decides which of them is seen.
void RelicItem::ShowQuality() {
    const bool owned = Data().relic.Owned;
    Bind<Node>("bgObj").SetActive(owned);
    Bind<Node>("grayObj").SetActive(!owned);
    for (const auto& [quality, colour] : {std::pair(RelicQualityEnum::EPIC, "Purple"),
                                          {RelicQualityEnum::LEGEND, "Yellow"},
                                          {RelicQualityEnum::MYTH, "Red"}}) {
        const bool its = Data().relic.Quality == static_cast<int>(quality);
        Bind<Node>(std::string("bg") + colour).SetActive(its);
        Bind<Node>(std::string("grayBg") + colour).SetActive(its);
    }
}

void RelicItem::ShowFragments() {
    const RelicCardDto& relic = Data().relic;
    const bool craftable = !relic.Owned && relic.CanPay();
    fragmentObj.SetActive(!relic.Owned);
    craftableBtn.GetNode().SetActive(craftable);
    Markup::SetOn(card, craftable);  // makes room for the button
    // Leaving comes after the switches above, so a card that showed an unowned relic before still
    // loses its shards and button.
    if (relic.Owned) return;
    // A cost of 0 is taken as 1 to avoid dividing by zero. 30 of 40 shards fill 0.75 of the bar;
    // 50 of 40 would be 1.25 and is held at 1, while the text still gives both counts.
    const float part =
        static_cast<float>(relic.CurrentFragment) / static_cast<float>(std::max(relic.NextUpgradeCost, 1));
    Markup::Set(fragmentImgFill, "val", fmt::format("{}", std::min(part, 1.0f)));
    Markup::Set(fragmentIcon, "src", "shard." + std::to_string(relic.RelicId));
    fragmentCountText.SetText(NumberUtil::Short(relic.CurrentFragment) + "/" +
                              NumberUtil::Short(relic.NextUpgradeCost));
}

}  // namespace kelvrax
