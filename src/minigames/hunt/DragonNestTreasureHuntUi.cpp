// The claw machine's screen: what stands around the machine.
#include "engine/app/Session.h"
#include "framework/events/NavigationEvents.h"
#include "minigames/hall/MiniGameScreen.h"
#include "minigames/hunt/DragonOrbReward.h"
#include "minigames/hunt/TreasureHunt.h"
#include "minigames/hunt/TreasureHuntMachineView.h"
#include "minigames/pinball/PinballRewards.h"
#include "ui/SoundExtension.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/UITip.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

// Whose claim had no answer before their window closed.
struct UnseenPrizes : engine::Singleton<UnseenPrizes> {
    // Filled when the chest closes on an unanswered claim, and emptied when the chest is tapped
    // after that claim has settled. It lives outside the screen, so closing the screen doesn't
    // lose it.
    std::vector<RewardsDto> all;
};

// It drops a ball as soon as it is touched.
class TreasureHuntLaunchButton final : public engine::PressWatcher {
public:
    std::function<void()> onPress;

private:
    // Calls onPress without a check, so it has to be set before the first touch; OnInit does that.
    void OnPressed() override { onPress(); }
};

class DragonNestTreasureHuntUi final : public MiniGameScreen {
    UI_NODE(TreasureHuntMachineView, machineView);
    UI_NODE(TreasureHuntLaunchButton, launchButton);
    UI_NODE(Button, backButton);
    UI_NODE(Button, ruleButton);
    UI_NODE(Button, rewardChestButton);
    UI_NODE(Node, rewardChestRedTip);
    UI_NODE(Node, rewardPreviewTarget);
    UI_NODE(Label, launchCountText);

    void OnInit() override {
        MiniGameScreen::OnInit();
        backButton.ClearClicks();  // it leads to the pinball, not home
        Click(backButton, [this] { return ReturnToPinballHub(); });
        Click(ruleButton, [this] { OpenUIForm(MiniGame::Id(Game().forms.huntRules)); });
        Click(rewardChestButton, &DragonNestTreasureHuntUi::OpenRewardChest);
        launchButton.onPress = [this] {
            if (CanPlay()) machineView.TryLaunch();
        };
        machineView.rewardPreviewTarget = rewardPreviewTarget;
        machineView.onChange = [this] { OnRefresh(); };
    }

    void OnOpen() override {
        SoundExtension::PlayMusic(EnumSound::tf_MiniGames);
        MiniGameScreen::OnOpen();
    }

    // Runs on each change of the machine's state, when a prize breaks and around the chest.
    // RefreshClaw never calls onChange, which would lead back here without end.
    void OnRefresh() override {
        const std::int64_t balls = TreasureHunt::Balls();
        launchCountText.SetText(std::to_string(balls));
        // A ball that the server has taken but that hasn't fallen still counts: with none in stock
        // and one loaded, the button stays lit.
        launchButton.GetNode().SetGrey(balls > 0 ? 0 : 1);
        rewardChestRedTip.SetActive(TreasureHunt::Session().HasPrizes());
        machineView.RefreshClaw();
    }

    bool IsPlaying() const override { return !machineView.CanReturnToPinball(); }

    void OnOver() override { Run(TellOver()); }
    // The end is told only after the balls have landed, so a round under way can still finish and
    // store its hits.
    Task<> TellOver() {
        const auto hasLanded = [this] { return !IsPlaying(); };
        co_await engine::Until(hasLanded);
        MiniGameController::TellEnd(Game());
    }

    // Where the table has gone meanwhile, the player hears why, and the next tap leads home.
    bool ReturnToPinballHub() {
        if (IsPlaying()) return false;
        // The exchange clears the flag as it reads it, so after going home a later tap checks the
        // table afresh.
        if (std::exchange(isShutOut_, false)) {
            MiniGameController::GoHome();
            return true;
        }
        isShutOut_ = !PinballRewards::CanEnter();
        if (isShutOut_) return true;
        CATransition::Show(
            [scene = Game().scene] { Fire(ChangeSceneEventArgs{.SceneId = scene, .CurrentWorldId = 1}); });
        return true;
    }

    // An open claim is settled before the pending prizes are fetched, or the list could still
    // offer what that claim has taken. An unsettled claim leaves rewards empty and ends in the
    // same tip as a failed fetch.
    Task<> OpenRewardChest() {
        const NetWait wait(0.5f);
        const bool settled = co_await TreasureHunt::SettleClaim();
        std::vector<RewardsDto>& unseen = UnseenPrizes::Instance().all;
        if (settled && !unseen.empty()) co_return ShowRewards(std::exchange(unseen, {}));
        TreasureHunt::Pending rewards;
        if (settled) rewards = co_await TreasureHunt::GetPending();
        if (!rewards) co_return ShowTip("Failed to load pending rewards. Please try again.");
        // GetPending has just stored a new count, which the red tip depends on.
        OnRefresh();
        if (rewards->empty()) co_return ShowTip("No pending rewards.");
        // The callback keeps its own copy of the prizes, since this coroutine has ended by the
        // time the chest closes.
        const auto closed = [this, claimed = *rewards](bool isUnseen) {
            // Replacing the list loses nothing: the chest opens only after the check above found
            // it empty.
            if (isUnseen) UnseenPrizes::Instance().all = claimed;
            OnRefresh();
        };
        OpenUIForm(EnumUIForm::DragonOrbReward, DragonOrbRewardParam{*rewards, closed});
    }

    bool isShutOut_ = false;
};
REGISTER_FORM(DragonNestTreasureHuntUi);

}  // namespace
}  // namespace kelvrax
