// How fast the battle runs: a button that steps through the speeds that the player has, and offers of a faster one for
// a quarter of an hour, for an advert or once for nothing.
#pragma once

#include "battle/screens/BattlePanel.h"

namespace kelvrax {

class GameSpeedBtn final : public BattlePanel {
public:
    // Of the speed button. `boosted`: a faster speed runs for a while, or was bought.
    static float NextSpeed(float now, bool boosted);
    static std::string FormatGameSpeedText(float speed);
    void OnUpdate(FrameTime frame) override;

private:
    UI_NODE(Button, speedBtn);
    UI_NODE(Node, speedAnim);
    UI_NODE(Label, gameSpeedText);
    UI_NODE(Label, leaveTimeText);
    UI_NODE(Button, watchADBtn);
    UI_NODE(Button, wacthAdAdTicket);
    UI_NODE(Button, freeSpeedBtn);

    void OnInit() override;
    void OnShow() override;
    void OnChangeSpeedClick();
    Task<> OnChangeSpeed3();
    Task<> OnChangeFreeSpeed3();
    Task<bool> Explained(std::string content);  // and wanted
    void WatchAd();
    void SetSpeed(float speed);
    void ShowSpeed3Btn(bool shown);
    void EndBoost();

    bool boosted_ = false;
};

}  // namespace kelvrax
