// The pinball's screen: what stands around the machine.
#include "data/player/Dots.h"
#include "data/player/materials/MaterialDataManager.h"
#include "engine/device/Device.h"
#include "framework/events/NavigationEvents.h"
#include "minigames/hall/MiniGameScreen.h"
#include "minigames/hunt/TreasureHunt.h"
#include "minigames/pinball/PinballLaunchButtonController.h"
#include "minigames/pinball/PinballLaunchMultiplier.h"
#include "minigames/pinball/PinballMachineView.h"
#include "minigames/pinball/PinballRewards.h"
#include "ui/SoundExtension.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/UITip.h"
#include "ui/home/DotView.h"

namespace kelvrax {
namespace {

// Only shows the multiplier; the choice is held by PinballLaunchMultiplier and changed through the
// screen's ChangeMultiplier. At most one of the three backgrounds is visible at a time.
class PinballMultiplierButtonView final : public Panel {
public:
    void Refresh(std::int64_t ownedOrbs) {
        multiplierText.SetText(fmt::format("X{}", PinballLaunchMultiplier::Current()));
        const auto look = PinballLaunchMultiplier::GetButtonVisualState(ownedOrbs);
        lvBg.SetActive(look == PinballMultiplierVisualState::Green);
        ziBg.SetActive(look == PinballMultiplierVisualState::Purple);
        huiBg.SetActive(look == PinballMultiplierVisualState::Gray);
    }

private:
    UI_NODE(Node, lvBg);
    UI_NODE(Node, ziBg);
    UI_NODE(Node, huiBg);
    UI_NODE(Label, multiplierText);
};

// Joins the machine, the launch button and the counters. The launch button asks for shots through
// onFire, the machine reports back through onChange and onScales, and OnRefresh brings the buttons
// in line with orbs and round. Rewards are flushed before the screen goes on to the hunt or tells
// the end of the game.
class DragonNestPinballUi final : public MiniGameScreen {
    UI_NODE(PinballMachineView, machineView);
    UI_NODE(PinballMultiplierButtonView, multiplierButton);
    UI_NODE(PinballLaunchButtonController, launchButtonController);
    UI_NODE(Button, treasureHuntButton);
    UI_NODE(DotView, treasureHuntRedTip);
    UI_NODE(Button, buyButton);
    UI_NODE(MaterialCounter, playsText);
    UI_NODE(MaterialCounter, dragonScaleCountText);
    UI_NODE(Node, dragonScaleIcon);
    UI_NODE(MaterialCounter, dragonBallFlyTarget);
    UI_NODE(Label, versionText);

    void OnInit() override {
        MiniGameScreen::OnInit();
        dragonScaleCountText.Count(EnumMaterial::DragonNestPoints, dragonScaleIcon, [this] { return Game().Points(); });
        playsText.ShowInFull();
        dragonBallFlyTarget.Count(EnumMaterial::DragonBalls, dragonBallFlyTarget.GetNode());
        // ClearClicks has to come before Click, or it would take away the new handler too.
        buyButton.ClearClicks();  // orbs can be bought during a round
        Click(buyButton, &DragonNestPinballUi::OpenGiftShop);
        Click(treasureHuntButton, &DragonNestPinballUi::GoHunting);
        Click(*multiplierButton.GetNode().Get<Button>(), [this] { return ChangeMultiplier(); });
        launchButtonController.onFire = [this] { Launch(); };
        machineView.onChange = [this] { OnRefresh(); };
        machineView.onScales = [this] { ShowPoints(true); };
    }

    void OnOpen() override {
        // Loaded before the base class opens the screen, so that a refresh from there on finds the
        // player's choice.
        PinballLaunchMultiplier::Load();
        SoundExtension::PlayMusic(EnumSound::tf_MiniGames);
        treasureHuntRedTip.Follow("dragon.hunt");
        versionText.GetNode().SetActive(engine::Device::DevelopmentBuild());
        versionText.SetText("V " + std::string(engine::Device::Version()));
        MiniGameScreen::OnOpen();
        // If the dot is already due, there is no need to ask the server whether it should be.
        if (!Dot::IsDue("dragon.hunt")) Run(AskForPrizes());
    }
    static Task<> AskForPrizes() { co_await TreasureHunt::GetState(); }  // that still wait there

    // The choice stays during a round; only between two of them a shortage of orbs changes it.
    void OnRefresh() override {
        const std::int64_t orbs = MaterialDataManager::GetMaterialCount(Game().ticket);
        if (!IsPlaying()) PinballLaunchMultiplier::SanitizeSelectedIndex(orbs);
        multiplierButton.Refresh(orbs);
        multiplierButton.GetNode().Get<Button>()->SetInteractable(!IsPlaying());
        machineView.RefreshHoles();
        const bool isOpen = machineView.CanLaunchMore();
        // A held button would otherwise go on firing into a full machine or without orbs.
        if (!isOpen || !machineView.HasEnoughMaterialForLaunch()) launchButtonController.StopContinuousFire();
        // Grey stands only for a machine that takes no more. With too few orbs the button keeps
        // its colour, because a press then leads to the gift shop.
        launchButtonController.GetNode().SetGrey(isOpen ? 0 : 1);
    }

    bool IsPlaying() const override { return machineView.IsRoundInProgress(); }
    std::int64_t SeenPoints() const override { return dragonScaleCountText.Seen(); }
    Task<bool> Settle() override { return PinballRewards::Flush(); }
    void OnOver() override { Run(TellOver()); }

    // The order matters: balls still in play can bring rewards, so the round has to finish first,
    // then the rewards are flushed, and only then is the end told.
    Task<> TellOver() {
        const auto hasLanded = [this] { return !IsPlaying(); };
        co_await engine::Until(hasLanded);
        co_await PinballRewards::Flush();
        MiniGameController::TellEnd(Game());
    }

    // Runs for each shot the button asks for. When the game can't be played, or the orbs don't
    // suffice, continuous fire stops at once, so that a held button doesn't open the shop again
    // and again.
    void Launch() {
        if (!CanPlay()) return launchButtonController.StopContinuousFire();
        // The shop opens only if orbs are the sole obstacle; while the machine takes no more,
        // buying wouldn't help, and TryLaunch is left to deal with the call.
        if (machineView.CanLaunchMore() && !machineView.HasEnoughMaterialForLaunch()) {
            launchButtonController.StopContinuousFire();
            return OpenGiftShop();
        }
        machineView.TryLaunch();
    }

    // Checks the round itself as well as relying on the disabled button. Outside a round it
    // returns true even if CycleNext found nothing to change; only the refresh is saved then.
    bool ChangeMultiplier() {
        if (IsPlaying()) return false;
        if (PinballLaunchMultiplier::CycleNext(MaterialDataManager::GetMaterialCount(Game().ticket))) OnRefresh();
        return true;
    }

    // Leaves for the hunt only between rounds, and only after both the flush and the hunt's state
    // have succeeded. A failure of either shows the tip and keeps the player here.
    Task<> GoHunting() {
        if (IsPlaying()) co_return ShowTip("Please wait until the turn ends to clicked.");
        // Prizes still waiting in a running game let the player through to the hunt even during
        // the delay before closing; without them that delay leads back home.
        const bool hasPrizes = Game().Run().IsOn() && TreasureHunt::Session().HasPrizes();
        if (!hasPrizes && MiniGameController::CheckInDelayClose(Game())) co_return MiniGameController::DoBackHome();
        // Lives until the coroutine ends, so it spans both requests and goes away on each early
        // return too.
        const NetWait wait(0.5f);
        // Flushed first, so that the state asked for next can take the rewards from this machine
        // into account.
        const bool settled = co_await PinballRewards::Flush();
        if (!settled) co_return ShowNoAnswer("Not connected to internet! Please connect and retry!");
        const int code = co_await TreasureHunt::GetState();
        if (code != 0) co_return ShowNoAnswer("Not connected to internet! Please connect and retry!");
        constexpr int TreasureHunt = 556;
        CATransition::Show([] { Fire(ChangeSceneEventArgs{.SceneId = TreasureHunt, .CurrentWorldId = 1}); });
    }
};
REGISTER_FORM(DragonNestPinballUi);

// Both conditions are needed: balls left over from a run that is no longer on must not light the
// dot.
const Dot balls("dragon.hunt.balls", [] {
    return MiniGame::Get("dragon").Run().IsOn() && MaterialDataManager::GetMaterialCount(EnumMaterial::DragonBalls) > 0;
});

}  // namespace
}  // namespace kelvrax
