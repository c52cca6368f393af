/*
 * Shows the time away and the box's contents, and pays them on a tap. Each update redraws the
 * clock, but the box is worked out again only when the counted minute changes. A claim goes
 * through LeaveBoxController, and the form closes only if something was given.
 */
#include "home/idle/HomeWelcomBack.h"

#include "data/player/rewards/LeaveRewards.h"
#include "framework/events/HomeIconEvents.h"
#include "home/idle/LeaveBoxController.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UITip.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {

REGISTER_FORM(HomeWelcomBack);

void HomeWelcomBack::OnInit() {
    Click(btnClaim, [this] { OnClaimClick(); });
    Click(btnQuick, [] { OpenUIForm(EnumUIForm::HomeQuickEarnings); });
}

void HomeWelcomBack::OnOpen() {
    txtCap.SetTerm("idle.cap", LeaveBoxController::MaxMinutes() / 60);
    // No box is shown yet, so the first update fills it even at minute 0.
    minutes_ = -1;
}

// What is shown is what a tap pays.
void HomeWelcomBack::OnUpdate(engine::FrameTime) {
    ShowTime();
    const int minutes = LeaveBoxController::MinutesAway();
    if (std::exchange(minutes_, minutes) != minutes) ShowBox();
}

void HomeWelcomBack::ShowTime() {
    // The clock stops where the box is full: with 480 minutes at most, 30000 seconds show as
    // 08:00:00.
    const std::int64_t seconds =
        std::min<std::int64_t>(MemberDataManager::SecondsAway(), LeaveBoxController::MaxMinutes() * 60);
    idleTimeText.SetText(fmt::format("{:02}:{:02}:{:02}", seconds / 3600, seconds / 60 % 60, seconds % 60));
}

void HomeWelcomBack::ShowBox() {
    const std::vector<RewardsDto> rewards = LeaveBoxController::FindRewards();
    rewardContent.Show(rewards);
    emptyNode.SetActive(rewards.empty());
    claimOff.SetActive(rewards.empty());
}

void HomeWelcomBack::OnClaimClick() {
    const std::vector<RewardsDto> rewards = LeaveBoxController::ReviceLeaveBox();
    if (rewards.empty()) return ShowTip("No Reward!");
    constexpr int IdleRewards = 4;
    // The box is empty now, so the icon with this id has to judge its dot again.
    Fire(RefreshHomeModelIconsEventArg::Create4Unlock(IdleRewards));
    Close("get");
    ShowRewards(rewards);
}

}  // namespace kelvrax
