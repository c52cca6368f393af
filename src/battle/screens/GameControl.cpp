/*
 * Switches the resting screen on and off, and answers whether flying numbers may be shown: only
 * while the screen is awake and the player's setting allows them.
 */
#include "battle/screens/GameControl.h"

#include "data/player/GameInfo.h"
#include "engine/app/App.h"
#include "engine/device/Device.h"
#include "engine/scene/Node.h"

namespace kelvrax {
namespace {

constexpr int Frames = 60, RestingFrames = 30;  // a second
bool resting = false;

void Rest(bool rests) {
    resting = rests;
    engine::Device::SetFrameRate(rests ? RestingFrames : Frames);
    // The world is made transparent and not halted, so the fight goes on unseen.
    engine::App::Tree().World().SetAlpha(rests ? 0 : 1);
}

}  // namespace

void GameControl::OpenLowPowerWaste() {
    Rest(true);
}
void GameControl::CloseLowPoweWaste() {
    Rest(false);
}

bool GameControl::CanShowEnemyDropTips() {
    return !resting && GameInfo::Get().DropTipsTexController;
}
bool GameControl::CanShowDamageTips() {
    return !resting && GameInfo::Get().CombatTexController;
}

}  // namespace kelvrax
