/*
 * Shows the pending prizes and claims them at a tap, settling any earlier claim first so that the
 * same prizes aren't asked for twice. The flag for an unanswered claim outlasts failed tries and
 * is handed to the opener when the window closes. A successful claim clears it, closes the window
 * and only then shows the prizes.
 */
#include "minigames/hunt/DragonOrbReward.h"

#include "data/player/rewards/RewardUtil.h"
#include "minigames/hall/MiniGameController.h"
#include "minigames/hunt/TreasureHunt.h"
#include "minigames/pinball/PinballReports.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/UITip.h"
#include "ui/rewards/RandomShards.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {

void DragonOrbReward::OnInit() {
    Click(btnMaskClose, [this] { Close(); });
    Click(btnClaim, &DragonOrbReward::Claim);
}

void DragonOrbReward::OnOpen() {
    unanswered_ = false;
    rewardContent.Show(Param().Rewards);
    btnClaim.GetNode().SetActive(!Param().Rewards.empty());
}

void DragonOrbReward::OnClose() {
    if (Param().OnClosed) Param().OnClosed(unanswered_);
}

// An earlier try may have reached the server without its answer coming back: then that one is what counts.
Task<> DragonOrbReward::Claim() {
    const NetWait wait(0.5f);
    std::vector<RewardsDto> given = Param().Rewards;
    const bool wasTaken = TreasureHunt::IsClaimOpen();
    const bool settled = co_await TreasureHunt::SettleClaim();
    unanswered_ |= !settled;
    if (!settled) co_return ShowTip("Failed to claim rewards. Please try again.");
    if (!wasTaken) {
        const bool canDraw = co_await CanDrawShards(Param().Rewards);
        if (!canDraw) co_return;
        const auto claimed = co_await TreasureHunt::Claim();
        const bool isTaken = claimed.Code() == MiniGameApi::AlreadyTaken;
        if (!claimed && !isTaken) {
            // A clear refusal leaves no open claim and so doesn't set the flag; a missing answer
            // does.
            unanswered_ |= TreasureHunt::IsClaimOpen();
            MiniGameController::TellRefusal(MiniGame::Get("dragon"), claimed.Code());
            co_return ShowTip("Failed to claim rewards. Please try again.");
        }
        // AlreadyTaken after an unanswered try means that try succeeded, so the prizes on show
        // stand. Without such a try, the answer's own list is used, even if it is empty.
        if (!isTaken || !unanswered_) given = RewardUtil::MergeRewards(claimed.Rewards);
    }
    // Cleared before Close, because OnClose passes it on.
    unanswered_ = false;
    Close();
    if (given.empty()) co_return ShowTip("No pending rewards.");
    PinballReports::dragon_orb_action("treasure_hunt", given);
    ShowRewards(given);
}

REGISTER_FORM(DragonOrbReward);

}  // namespace kelvrax
