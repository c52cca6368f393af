// The screen rests while a battle or a travel goes on: a dark page with a clock, the battery and the wave, or the time
// left. Who pulls the slime along its track is back there.
#pragma once

#include "engine/draw/Bar.h"
#include "engine/motion/Puppet.h"
#include "ui/Form.h"
#include "ui/Widgets.h"
#include "ui/time/TimeTickerWrapper.h"

namespace kelvrax {

struct OnHookData {
    std::string GameMode = "Normal";
    int CurWorldLevel = 1, CurWave = 1;
    bool Travels = true;  // else it fights
    float LeftSec = 0;    // of the travel
    int TickerCount = 0;  // that it costs
};

class Onhook final : public Form<std::optional<OnHookData>> {
    UI_NODE(Button, bgNight);
    UI_NODE(Label, tmpTime);
    UI_NODE(Label, tmpBattery);
    UI_NODE(engine::Bar, sliderBattery);
    UI_NODE(Label, fighting);
    UI_NODE(engine::Node, refresh);
    UI_NODE(engine::Node, fightingAnim);
    UI_NODE(Label, tmpWave);
    UI_NODE(engine::Node, waveObj);
    UI_NODE(engine::Node, timeBoxObj);
    UI_NODE(TimeTickerWrapper, timeTicker);
    UI_NODE(engine::Node, autoFightNode);
    UI_NODE(Label, autoFightLeftNum);
    UI_NODE(engine::Node, permanentCard);
    UI_NODE(engine::Node, limitedCard);
    UI_NODE(engine::Bar, sliderDi);
    UI_NODE(engine::Node, trackAnim);
    UI_NODE(engine::Puppet, slime);

    void OnInit() override;
    void OnOpen() override;
    void OnClose() override;
    void ShowTime();
    void ShowWave(int wave);
    void ShowState(const std::string& state);
    void ShowTickets(bool travels);
    void ShowLeft(float seconds);
    void Pull(float way);  // the slime, from where it lies
    void LetGo();

    int cost_ = 0;  // tickets of the travel
    const float start_ = slime.GetNode().MakeFrame().anchored.x;
};

}  // namespace kelvrax
