// What lies over the field in battles that have a clock: alone against a giant, through the dragon's lair, with the
// guild in a raid. The layout has a head for each, a panel that shows itself where it belongs.
#pragma once

#include "battle/screens/ChargeCutIn.h"
#include "battle/screens/GameSceneBtn.h"
#include "battle/screens/HallsHead.h"
#include "battle/screens/RaidHead.h"
#include "battle/shown/HeavyWeather.h"
#include "engine/draw/Bar.h"
#include "ui/Form.h"

namespace kelvrax {

class ModeLevel;

// The giant's health, bar by bar, and the boxes that these have paid
class GiantHead final : public BattlePanel {
    UI_NODE(engine::Bar, bossHp);
    UI_NODE(Label, hpText);
    UI_NODE(Node, boxTarget);
    UI_NODE(Label, boxCount);

    void OnShow() override;
    void OnUpdate(FrameTime frame) override;
    void ShowBroken(int bars);
    void ShowHealth(float emptied, const std::string& text);
};

class GiantSceneView final : public Form<Ref<LevelControl>> {
public:
    void OnUpdate(FrameTime frame) override;

private:
    UI_NODE(Button, btnSetting);
    UI_NODE(engine::Bar, timeBar);
    UI_NODE(Label, txtTime);
    UI_NODE(GameSceneBtn, gameSceneBtn);
    UI_NODE(TownBuffs, townBuffs);
    UI_NODE(GiantHead, giant);
    UI_NODE(RaidHead, raid);
    UI_NODE(HallsHead, halls);
    UI_NODE(ChargeCutIn, chargeMask);

    void OnInit() override;
    void OnOpen() override;
    ModeLevel* Mode() const;

    HeavyWeather weather_;
    int shown_ = -1;  // seconds
};

}  // namespace kelvrax
