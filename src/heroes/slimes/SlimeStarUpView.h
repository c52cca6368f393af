// The stars of a slime: what each brings, and the next one for its shards.
#pragma once

#include "engine/ui/ScrollView.h"
#include "heroes/slimes/SlimePanel.h"
#include "ui/ItemView.h"
#include "ui/items/SlimeHomeStarItem.h"

namespace kelvrax {

struct DRTower;

struct SlimeStar {
    const DRTower* slime = nullptr;
    int star = 0;
    bool locked = false;  // only for who can reach it
    bool reached = false;
};

class SlimeStarUpItem final : public ItemView<SlimeStar> {
public:
    void RefreshLockBg(int starLevel);  // opens with a show once the star is reached

private:
    UI_NODE(SlimeHomeStarItem, starItem);
    UI_NODE(Label, desText);
    UI_NODE(Node, doneMark);
    UI_NODE(Node, lockBg);
    void OnShow() override;
};

class SlimeStarUpView final : public ItemView<SlimeOnPanel> {
    UI_NODE(engine::ScrollView, scrollRect);
    UI_NODE(List<SlimeStar>, slimeStarUpItems);
    UI_NODE(Node, bottomObj);
    UI_NODE(Node, costNode);
    UI_NODE(Node, slimeFragmentContainer);
    UI_NODE(Label, starUpCostText);
    UI_NODE(Button, starUpButton);
    UI_NODE(Node, maxNode);
    UI_NODE(Node, StarTest);
    UI_NODE(Button, starTestSave);

    void OnInit() override;
    void OnShow() override;
    void OnEnable() override { ScrollToNext(); }  // its tab was chosen
    void ShowStars();
    void ShowNext();
    void ScrollToNext();
    void RefreshStarUpItemUI();
    Task<> StarUp();
    void TakeStars();
};

}  // namespace kelvrax
