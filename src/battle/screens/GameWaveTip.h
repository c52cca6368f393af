// Tells over the field what a wave, many kills or a boss have paid, one thing after the other.
#pragma once

#include <deque>

#include "battle/screens/BattlePanel.h"

namespace kelvrax {

class GameWaveTip final : public BattlePanel {
public:
    void OnPlay(EnumWaveCoinTip tip, int coins);
    void OnUpdate(FrameTime frame) override;

private:
    UI_NODE(Node, Bg);
    UI_NODE(Label, tipText);

    void OnShow() override;
    void Next();
    void Place(float seconds);  // since the tip has come

    std::deque<std::string> waiting_;
    std::optional<float> age_;  // of the tip that is shown
};

}  // namespace kelvrax
