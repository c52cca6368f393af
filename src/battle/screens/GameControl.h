// The player may let the screen rest: the battle goes on, but nothing of it is drawn, no numbers or coins fly, and the
// game makes half as many frames.
#pragma once

namespace kelvrax {

class GameControl {
public:
    static void OpenLowPowerWaste();
    static void CloseLowPoweWaste();

    static bool CanShowEnemyDropTips();
    static bool CanShowDamageTips();
};

}  // namespace kelvrax
