// What lies over the field while a battle runs. It only shows the battle and hands on what the player wants: a battle
// does without it.
#pragma once

#include "battle/developer/GameTest.h"
#include "battle/screens/GameSceneBtn.h"
#include "battle/screens/GameSpeedBtn.h"
#include "battle/screens/GameTalents.h"
#include "battle/screens/GameTop.h"
#include "battle/screens/GameWaveTip.h"
#include "battle/screens/MultiModeGameTopWheel.h"
#include "battle/screens/WorldEffectsDetailUI.h"
#include "battle/shown/HeavyWeather.h"
#include "ui/Form.h"

namespace kelvrax {

class GameSceneView final : public Form<Ref<LevelControl>> {
public:
    void PlayBloodAnim();  // somebody was hurt; not again while it runs
    void OnUpdate(FrameTime frame) override;
    void GoOnWith(LevelControl& next);  // an auto battle; what the player has chosen and scrolled stays

private:
    UI_NODE(GameTop, gameTop);
    UI_NODE(GameSceneBtn, gameSceneBtn);
    UI_NODE(GameSpeedBtn, gameSpeed);
    UI_NODE(TownBuffs, townBuffs);
    UI_NODE(GameTalents, gameTalents);
    UI_NODE(GameWaveTip, Tip);
    UI_NODE(WorldEffectsDetailUI, worldEffects);
    UI_NODE(MultiModeGameTopWheel, gameTopWheel);
    UI_NODE(GameTest, gameTest);
    UI_NODE(Node, bloodAnim);
    UI_NODE(Node, lowerPanel);

    void OnOpen() override;
    void OnClose() override;
    void MakeRoom();
    Task<> Introduce(NewEnemyTipEventArgs enemy);

    // The first fight stops after the first kill, until silver has made the attack stronger.
    Task<> TeachTalents();
    Task<> Tell();
    bool CanTeach(const LevelControl& level) const;

    bool teaching_ = false;
    float lowered_ = 0;  // by which the panels leave more of the screen to the field
    float lastHp_ = 0;
    Ref<engine::Tween> blood_;
    HeavyWeather weather_;
};

}  // namespace kelvrax
