// A relic on a card: its stars, or how many of its shards the player has towards it.
#pragma once

#include "data/player/relics/RelicController.h"
#include "ui/ItemView.h"

namespace kelvrax {

std::string PictureOfRelic(int relicId);
void ShineIn(Node& rays, int quality);  // in the colour of this quality of relics; gold for anything else
std::vector<int> RelicStars(
    int stars);  // five places: 0 empty, else the colour; more than 5 stars begin anew with the next

class RelicStarItem final : public ItemView<int> {
    void OnShow() override;
};

struct RelicOnCard {
    RelicCardDto relic;
    bool inSet = false;  // tells of nothing to do
};

class RelicItem final : public ItemView<RelicOnCard> {
    UI_NODE(Node, card);
    UI_NODE(Button, itemBtn);
    UI_NODE(Node, relicIcon);
    UI_NODE(Label, nameText);
    UI_NODE(List<int>, relicStarGroup);
    UI_NODE(Node, fragmentObj);
    UI_NODE(Node, fragmentImgFill);
    UI_NODE(Node, fragmentIcon);
    UI_NODE(Label, fragmentCountText);
    UI_NODE(Button, craftableBtn);
    UI_NODE(Node, redTipObj);

    void OnInit() override;
    void OnShow() override;
    void ShowQuality();
    void ShowFragments();
};

}  // namespace kelvrax
