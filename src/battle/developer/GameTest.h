// The developers' panel over a battle, only with --dev: it ends a battle or a wave, tells what the fight comes to each
// second, and has a switch for each member of GameTestData.
#pragma once

#include "battle/screens/BattlePanel.h"

namespace kelvrax {

class GameTest final : public BattlePanel {
public:
    void OnUpdate(FrameTime frame) override;

private:
    UI_NODE(Button, _showBtn);
    UI_NODE(Button, _closeBtn);
    UI_NODE(Node, gameTestWindows);
    UI_NODE(Button, _completeBtn);
    UI_NODE(Button, _defaultBtn);
    UI_NODE(Button, _nextWaveBtn);
    UI_NODE(Label, gameData);
    UI_NODE(List<std::string>, gameParameters);  // a member's name each

    void OnInit() override;
    void OnShow() override;
    void Open(bool shown);
    void CompleteWorld();
    void Defeat();
    void ShowGameData();

    float untilData_ = 0;
};

}  // namespace kelvrax
