// All relics, and the sets that they form. Here they are made of their shards, and a button leads to the summoning.
#pragma once

#include <map>

#include "engine/ui/ScrollView.h"
#include "heroes/relics/RelicItem.h"
#include "ui/Form.h"

namespace kelvrax {

struct RefreshRelicCraftableEventArgs {
    int RelicId = 0;
};  // that was made; 0: any
struct RefreshRelicStarUpEventArgs {
    int RelicId = 0, Star = 0;
};

using RelicRow = std::vector<RelicCardDto>;  // four of them

class RelicCollectionItem final : public ItemView<RelicRow> {
    UI_NODE(List<RelicOnCard>, relicItems);
    void OnShow() override;
};

class RelicSetEntryItem final : public ItemView<RelicSetEffectDto> {
    void OnShow() override;
};

class RelicSetItem final : public ItemView<RelicSetDto> {
    UI_NODE(Label, titleText);
    UI_NODE(Button, nextBtn);
    UI_NODE(Button, previousBtn);
    UI_NODE(List<RelicOnCard>, RelicItems);
    UI_NODE(List<RelicSetEffectDto>, RelicSetEntryItems);

    void OnInit() override;
    void OnShow() override;
    void Turn(bool next);
    void RefreshRelicPage();  // four cards find room: the first ones, or the last
};

class RelicHome final : public Form<> {
public:
    void Craft(int relicId);

    std::map<int, bool> turned;  // by set: shows its last relics instead of the first

private:
    UI_NODE(List<RelicRow>, collectionContent);
    UI_NODE(List<RelicSetDto>, setContent);
    UI_NODE(engine::ScrollView, scrollCollection);
    UI_NODE(engine::ScrollView, scrollSet);
    UI_NODE(Button, tabCollection);
    UI_NODE(Button, upgradableBtn);
    UI_NODE(Node, upgradableGouImg);
    UI_NODE(Button, goSummonBtn);

    void OnInit() override;
    void OnOpen() override;
    void OnCloseClick() override;
    void Refresh();
    void OnClickChooseUpgradable();
    Task<> CraftAndShow(int relicId);

    bool onlyUpgradable_ = false;
};

}  // namespace kelvrax
