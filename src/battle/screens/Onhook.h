// The screen rests while the battle goes on: a dark page with a clock, the battery and the wave. Who pulls the slime
// along its track is back in the battle.
#pragma once

#include "engine/draw/Bar.h"
#include "engine/motion/Puppet.h"
#include "ui/Form.h"
#include "ui/Widgets.h"

namespace kelvrax {

class LevelControl;

struct OnHookData {
    std::string GameMode = "Normal";
    int CurWorldLevel = 1, CurWave = 1;
    engine::Ref<LevelControl> battle;
};

class Onhook final : public Form<std::optional<OnHookData>> {
    UI_NODE(Label, tmpTime);
    UI_NODE(Label, tmpBattery);
    UI_NODE(engine::Bar, sliderBattery);
    UI_NODE(Label, fighting);
    UI_NODE(engine::Node, refresh);
    UI_NODE(engine::Node, fightingAnim);
    UI_NODE(Label, tmpWave);
    UI_NODE(engine::Node, autoFightNode);
    UI_NODE(engine::Bar, sliderDi);
    UI_NODE(engine::Node, trackAnim);
    UI_NODE(engine::Puppet, slime);

    void OnInit() override;
    void OnOpen() override;
    void OnClose() override;
    void ShowTime();
    void ShowWave(int wave);
    void ShowState(const std::string& state);
    void Pull(float way);  // the slime, from where it lies
    void LetGo();

    const float start_ = slime.GetNode().MakeFrame().anchored.x;
};

}  // namespace kelvrax
