// The strip over a chapter's field: what was earned, the wave and how much of it is left, or its boss.
#pragma once

#include "battle/screens/BattlePanel.h"
#include "engine/draw/Bar.h"
#include "engine/motion/Puppet.h"
#include "ui/rewards/MaterialCounter.h"

namespace kelvrax {

class EntityEnemy;

class GameTop final : public BattlePanel {
public:
    void SetBossWave(float hp, float fullHp);
    void SetCountdownTime(int seconds);  // less than 0: the boss has no limit

    void OnUpdate(FrameTime frame) override;

private:
    UI_NODE(Label, silverText);
    UI_NODE(MaterialCounter, goldText);
    UI_NODE(MaterialCounter, diamondText);
    UI_NODE(Node, goldIcon);
    UI_NODE(Node, diamondIcon);
    UI_NODE(Label, waveText);
    UI_NODE(engine::Bar, _waveSlider);
    UI_NODE(Node, worldWave);
    UI_NODE(Node, bossWave);
    UI_NODE(engine::Bar, bossWaveSlider);
    UI_NODE(Label, bossWaveText);
    UI_NODE(engine::Puppet, bossHeadAnim);
    UI_NODE(Node, bossCountdownAnim);
    UI_NODE(Label, bossCountdownText);
    UI_NODE(Button, _autoBattle);
    UI_NODE(Label, autoCardNum);
    UI_NODE(Button, popSetBtn);
    UI_NODE(Node, popChooseLayout);
    UI_NODE(Button, popChooseLayoutBtn);
    UI_NODE(Button, btnSetting);
    UI_NODE(Button, btnDoze);

    void OnInit() override;
    void OnShow() override;
    void CloseMenu();       // the battle waits while it is open
    bool IsLeague() const;  // where no run begins or goes on by itself
    void ShowAutoBattle();
    void ShowSilver(int silver);
    void ShowWave(int wave);
    void ShowBoss(EntityEnemy* boss);

    Ref<EntityEnemy> boss_;
    std::optional<int> shownSeconds_;
};

}  // namespace kelvrax
