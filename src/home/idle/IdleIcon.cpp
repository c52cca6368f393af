// The icon of the idle rewards has a dot once their box is full.
#include "data/player/rewards/LeaveRewards.h"
#include "home/idle/LeaveBoxController.h"
#include "ui/home/HomeIconButton.h"
#include "ui/home/SpecialUnlockHandler.h"

namespace kelvrax {
namespace {

class LeaveBoxUnlockHandler final : public SpecialUnlockHandler {
    void Renew() override { MemberDataManager::RepairTimeAway(); }
    void Refresh(HomeIconButton& icon) override {
        icon.SetTip(MemberDataManager::SecondsAway() >= LeaveBoxController::MaxMinutes() * 60);
    }
};
REGISTER_HOME_ICON(LeaveBoxUnlockHandler, "Common", 4);

}  // namespace
}  // namespace kelvrax
