// All about one slime. Here the player raises its level, and gets it where it is for sale or its shards suffice.
#pragma once

#include "data/player/slimes/SlimeLevels.h"
#include "data/player/slimes/Slimes.h"
#include "data/tables/heroes/DataTower.h"
#include "heroes/slimes/SlimeLevelAdditionalItem.h"
#include "ui/AdButtonWrapper.h"
#include "ui/Form.h"
#include "ui/params/HeroParams.h"

namespace kelvrax {

// TowerData in the parameter has to be set, since TowerId and the tables are read through it
// unchecked. towerDataDto counts only together with IsOnlyShow.
class HomeSlimeLevel final : public Form<UISlimeLevelParam> {
public:
    int TowerId() const { return Param().TowerData->Data.Id; }
    TowerDataDto Slime() const;  // as it is now

private:
    UI_NODE(Label, attackText);
    UI_NODE(Label, healthText);
    UI_NODE(Button, bonusBtn);
    UI_NODE(Label, bonusText);
    UI_NODE(Button, elementBtn);
    UI_NODE(Button, btnStory);
    UI_NODE(Button, btnLevelDown);
    UI_NODE(Node, tabStar);
    UI_NODE(Node, tabCore);
    UI_NODE(Node, starTip);
    UI_NODE(Node, coreTip);
    UI_NODE(Node, skinTip);
    UI_NODE(List<SlimeAddition>, levelAdditionals);
    // Holds the step to take; levelMax replaces it when an unlocked slime has none left.
    UI_NODE(Node, levelBottom);
    UI_NODE(List<LevelStep::Cost>, levelCosts);
    // Also bound by name as a BtnPress, which handles holding it down.
    UI_NODE(Button, btnLevelUp);
    UI_NODE(Label, levelUpText);
    UI_NODE(AdButtonWrapper, btnFreeLevel);
    UI_NODE(Node, levelMax);

    void OnInit() override;
    void OnOpen() override;
    // Compared with the level of each addition; without bounds for who only looks.
    int ReachedLevel() const;
    void ShowAdditions();
    void Refresh();
    void RefreshStep();
    void ShowStep(const char* label, const std::vector<LevelStep::Cost>& costs);
    Task<> TakeStep();
    Task<> Grow();
    Task<> GrowForAdvert();
    void ShowGrowth();
    // Needs the slime from before the step, as its old cap can't be read afterwards.
    void ShowBreakThrough(const TowerDataDto& before);

    // True from asking for a level until the answer; checked by the hold only.
    bool growing_ = false;
};

}  // namespace kelvrax
