/*
 * Leads the island game from the button to the prize. A tap or a long press starts DoDiceJump,
 * which runs Turn once or, in automatic mode, until that is ended or a turn fails. Turn asks the
 * server first and then shows what it told: the dice, the slime's way, and a prize that flies off
 * or comes from a machine. isJumping_ keeps a second run from starting, autoJump_ decides whether
 * another roll follows, and won_ holds the prize back from the answer until it is shown.
 */
#include "minigames/island/IslandTreasureSceneView.h"

#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/base/Log.h"
#include "engine/base/While.h"
#include "engine/device/Device.h"
#include "engine/ui/Layout.h"
#include "minigames/hall/SlotMachine.h"
#include "minigames/island/IslandReports.h"
#include "minigames/island/IslandTreasureFateWheel.h"
#include "net/archive/BuiltinDataComponent.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/dialogs/UITip.h"
#include "ui/rewards/RewardFly.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

using engine::Seconds;
using Controller = IslandTreasuretController;

std::string GridName(int square) {
    return fmt::format("gridArr{}", square);
}

}  // namespace

REGISTER_FORM(IslandTreasureSceneView);

void IslandTreasureSceneView::OnInit() {
    // Must come first, because the clicks that exist by then on the exit and buy buttons are
    // replaced below.
    MiniGameScreen::OnInit();
    pointsTmp.Count(Game().points, iconPoints, [this] { return Game().Points(); });
    exitButton.ClearClicks();  // whatever a roll brings is the player's already
    Click(exitButton, [this] {
        // Leaving automatic mode lets the present roll finish but keeps the loop from starting
        // another.
        DoExitAutoJump();
        MiniGameController::GoHome();
    });
    buyButton.ClearClicks();
    Click(buyButton, [this] {
        DoExitAutoJump();
        OpenGiftShop();
    });
    Lead("btnRule", Game().forms.rules, Way::BetweenTurns);
    Click(btnMultiple, [this] { OnClickMultiple(); });
    Click(allRewardsObj, [this] { allRewardsObj.GetNode().SetActive(false); });
    Click(Bind<Button>("mIslandButtonLongPress"), [this] { OnClickPressDown(); });
    mIslandButtonLongPress.pressDurationTime = 0.5f;
    // One long press gives one call, however long the finger stays; otherwise the next call would
    // end the automatic mode just begun.
    mIslandButtonLongPress.responseOnceByPress = true;
    mIslandButtonLongPress.onPress = [this] { OnClickLongPressDown(); };
}

void IslandTreasureSceneView::OnOpen() {
    SoundExtension::PlayMusic(EnumSound::tf_MiniGames);
    isJumping_ = autoJump_ = false;
    // Taken before the first update, so that opening the screen doesn't look like a gain of
    // points.
    pointsShown_ = Game().Points();
    versionText.GetNode().SetActive(engine::Device::DevelopmentBuild());
    versionText.SetText("V " + std::string(engine::Device::Version()));
    allRewardsObj.GetNode().SetActive(false);
    ShowAuto();
    ShowSquares();
    // Needs the views that ShowSquares has just made, because it writes a number on each square.
    ShowMultiple();
    // The squares need their final places before the slime is set on one.
    engine::Layout::RebuildNow(GetNode());
    mSlime.SetSlimeFirstSeat(0);
    MiniGameScreen::OnOpen();
}

void IslandTreasureSceneView::OnClose() {
    won_ = {};
    // A roll may have paused the saving and still be under way when the screen closes.
    BuiltinDataComponent::Instance().RenewSaveGameData();
}

void IslandTreasureSceneView::OnUpdate(FrameTime) {
    if (touziTmp1.Text() != playsText.Text()) touziTmp1.SetText(playsText.Text());
    const std::int64_t points = SeenPoints();
    // pointsShown_ takes the new value in the same step, so each change is shown once.
    if (points != std::exchange(pointsShown_, points)) ShowPoints(true);
}

// ---- squares

void IslandTreasureSceneView::ShowSquares() {
    // Squares count from 0 here and in the node names, but their data rows from 1.
    for (int square = 0; square < Controller::Squares; ++square)
        Bind<List<const DRIslandTreasureReward*>>(GridName(square))
            .Show(std::vector{Controller::GetRewardData(square + 1)});
}

// Each square is a list with a single view, so this works only after ShowSquares.
IslandTreasureGrid& IslandTreasureSceneView::GridAt(int square) const {
    return static_cast<IslandTreasureGrid&>(
        *Find<List<const DRIslandTreasureReward*>>(GridName(square))->Views().at(0));
}

engine::Vec2 IslandTreasureSceneView::PlaceOf(int square) const {
    const engine::Vec3 place = Find<Node>(GridName(square))->Position();
    return {place.x, place.y};
}

// ---- multiple

void IslandTreasureSceneView::OnClickMultiple() {
    // The next multiple depends on how many dice the player holds.
    Controller::SetRewardMultiple(Controller::NextMultiple(MaterialDataManager::GetMaterialCount(Game().ticket)));
    ShowMultiple();
    DoExitAutoJump();
    allRewardsObj.GetNode().SetActive(true);  // until a tap, or the dice that fall there
}

void IslandTreasureSceneView::ShowMultiple() {
    const int multiple = Controller::GetRewardMultiple();
    const std::string text = fmt::format("x{}", multiple);
    smallTxtTmp.SetText(text);
    AllRewardsObjBs2Tmp.SetText(text);
    allRewardsObj_bs1.SetActive(multiple == 1);
    allRewardsObj_bs2.SetActive(multiple > 1);
    for (int square = 0; square < Controller::Squares; ++square) GridAt(square).SetRewardsNum(multiple);
}

// ---- the button

void IslandTreasureSceneView::OnClickPressDown() {
    // In automatic mode a tap only ends it; the roll under way still plays to its end.
    if (autoJump_) return DoExitAutoJump();
    if (!isJumping_) Run(DoDiceJump());
}

void IslandTreasureSceneView::OnClickLongPressDown() {
    if (autoJump_) return DoExitAutoJump();
    if (isJumping_ || !CanPlay()) return;
    // Has to be set before the run starts, because DoDiceJump reads it at once to decide about
    // pausing the saving.
    autoJump_ = true;
    ShowAuto();
    Run(DoDiceJump());
}

void IslandTreasureSceneView::DoExitAutoJump() {
    autoJump_ = false;
    ShowAuto();
}

void IslandTreasureSceneView::ShowAuto() {
    longPressAutomaticObj.SetActive(!autoJump_);
    automaticObj.SetActive(autoJump_);
}

// ---- a roll

Task<> IslandTreasureSceneView::DoDiceJump() {
    engine::While jumping(isJumping_);
    if (!autoJump_) BuiltinDataComponent::Instance().PauseSaveGameData();
    bool goesOn = true;
    while (goesOn) {
        const bool played = co_await Turn();
        // A failed turn ends automatic mode, so the loop can't ask again and again. The mode is
        // read after the turn, so a tap during the roll counts too.
        if (!played) DoExitAutoJump();
        goesOn = autoJump_;
    }
    // Ended by hand before the function is over, because CheckSlimePosition does nothing while
    // isJumping_ is set.
    jumping.End();
    BuiltinDataComponent::Instance().RenewSaveGameData();
    CheckSlimePosition();
}

// False means that no roll was played, and DoDiceJump then stops. The steps before Roll have to
// succeed or be finished first, since the server's answer is final for what is shown afterwards.
Task<bool> IslandTreasureSceneView::Turn() {
    if (!CanPlay()) co_return false;
    allRewardsObj.GetNode().SetActive(false);
    const bool settled = co_await Controller::Settle();
    if (!settled) {
        TellWhyNot(Reply<Nothing>::NoAnswer);
        co_return false;
    }
    co_await MaterialSync::Instance().SendGains(Game().ticket);
    // Before the roll, because the slime's square is sent along with it.
    SeatSlime();
    const RolledIsland roll = co_await Controller::Roll(mSlime.GetSlimeNowSlimeIndex());
    if (!roll) {
        TellWhyNot(roll.Code());
        // isJumping_ stays set during this second, so quick taps don't send one request after
        // another.
        co_await Seconds(1);
        co_return false;
    }
    const IslandGameDicesInfoDto told = *roll;
    const std::vector<RewardsDto> prize = Controller::PrizeOf(roll);
    // Held before the dice are thrown, so that the counters don't give the result away.
    won_ = Unseen(prize);
    co_await ThrowDice(told);
    // Dice of 3 and 4 make 7 steps, and the square that the server told goes along as the end.
    co_await mSlime.DoSlimeJumpGrid(told.dice1 + told.dice2, told.currentPosition);
    co_await DoSlimeJumpEnd(told, prize);
    co_return true;
}

void IslandTreasureSceneView::TellWhyNot(int code) {
    if (code == MiniGameApi::GoHome || code == MiniGameApi::IsOver)
        return MiniGameController::TellRefusal(Game(), code);
    if (code != IslandTooFewDice) return ShowNoAnswer("Network interrupted, please try again");
    // No shop opens in automatic mode. The mode is still set here, because DoDiceJump ends it only
    // after Turn has returned.
    if (!autoJump_) OpenGiftShop();
}

// After a roll whose answer came late, or without anybody watching.
void IslandTreasureSceneView::SeatSlime() {
    const int told = MiniGame::Island::Get().currentPosition;
    // A square outside the board counts as the first.
    const int square = told >= 0 && told < Controller::Squares ? told : 0;
    if (mSlime.GetSlimeNowSlimeIndex() != square) mSlime.SetSlimeFirstSeat(square);
}
void IslandTreasureSceneView::CheckSlimePosition() {
    if (!isJumping_) SeatSlime();
}

// Takes the roll by value, since it goes on using it after its waits. Extra dice are held back
// until their show has played, and a roll without any ends after 0.8 + 0.6 s.
Task<> IslandTreasureSceneView::ThrowDice(IslandGameDicesInfoDto roll) {
    constexpr float UntilRead = 0.6f;
    std::vector<RewardsDto> extra;
    if (roll.luckyDiceNum > 0) extra.push_back(RewardUtil::GetMaterialReward(Game().ticket, roll.luckyDiceNum));
    Unseen unseen(extra);
    diceRollerArr0.RollDie(roll.dice1);
    diceRollerArr1.RollDie(roll.dice2);
    co_await Seconds(IslandTreasureDiceRoller::RollTime);
    PlaySound(EnumSound::tf_IsLandDice);
    co_await Seconds(UntilRead);
    if (roll.luckyDiceNum == 0) co_return;
    co_await slimeTreasure.Play(roll.luckyDiceNum);
    // Released before the counter is told, so that it can count up to the full number.
    unseen = {};
    const auto dice = MaterialCounter::Find(Game().ticket);
    if (dice) dice->Arrive(0);  // all of them together
}

// ---- what it brings

Task<> IslandTreasureSceneView::DoSlimeJumpEnd(IslandGameDicesInfoDto roll, std::vector<RewardsDto> prize) {
    constexpr float UntilOpen = 0.3f;
    IslandReports::monopoly_dice_roll(roll, prize);
    // Relies on the order of the types: those up to Dice fly off at once and aren't waited for,
    // the later ones take a popup and sometimes a machine.
    if (roll.rewardType <= static_cast<int>(EnumIslandRewardType::Dice))
        co_return DoRewardFly(roll.currentPosition, prize);
    co_await Seconds(UntilOpen);
    const Ref<engine::UIForm> machine = OpenMachine(roll);
    // The reference empties when the form is gone. If no machine was opened it is empty from the
    // start, and the congratulation follows directly.
    const auto isClosed = [machine] { return !machine; };
    co_await engine::Until(isClosed);
    co_await Congratulate(prize);
}

// The next roll may begin meanwhile.
void IslandTreasureSceneView::DoRewardFly(int square, const std::vector<RewardsDto>& prize) {
    const Node& from = GridAt(square).GetNode();
    // The prize is released as its flight starts, with one flight for each reward.
    won_ = {};
    const engine::Vec2 begin = from.WorldMatrix() * from.LocalRect().Center();
    PlaySound(EnumSound::tf_addcoin);
    for (const RewardsDto& reward : prize)
        OpenUIForm(EnumUIForm::RewardFly, UIFlyMaterialParam{.RewardsDtos = reward, .BeginPos = begin});
}

// None for a gift pack, or when the machine hasn't got such a prize.
Ref<engine::UIForm> IslandTreasureSceneView::OpenMachine(const IslandGameDicesInfoDto& roll) const {
    // Machines list prizes for a single die, so the multiple is taken out again: 30 at multiple 5
    // is looked up as 6. A multiple of 0 counts as 1.
    const int count = roll.materialNum / std::max(roll.multiple, 1);
    int drawn = -1;
    switch (static_cast<EnumIslandRewardType>(roll.rewardType)) {
        using enum EnumIslandRewardType;
        case Turntable1:
        case Turntable2: {
            const bool isLucky = roll.rewardType == static_cast<int>(Turntable1);
            const auto fields = Controller::WheelFields(isLucky ? IslandWheel::Lucky : IslandWheel::Fate);
            drawn = Controller::getWheelIndex(fields, roll.materialId, count);
            // Leads to the warning below; the player still gets the congratulation, just without a
            // wheel.
            if (drawn < 0) break;
            return OpenUIForm(isLucky ? EnumUIForm::IslandLuckySpin : EnumUIForm::IslandWheelOfFortune,
                              IslandWheelParam{fields, drawn, roll.multiple, autoJump_});
        }
        case SlotMachine: {
            const std::string& rewards = GridAt(roll.currentPosition).Data()->Rewards;
            drawn = Controller::getSlotMachinePointIndex(rewards, count);
            if (drawn < 0) break;
            const std::vector<int> points = Controller::getSlotMachinePointList(rewards);  // for one die
            return OpenUIForm(EnumUIForm::IslandSlotMachine,
                              SlotMachineParam{{points.begin(), points.end()}, drawn, roll.multipliers, autoJump_});
        }
        default:
            return nullptr;
    }
    engine::Log::Warning("The machine on square {} has no prize {}&{}", roll.currentPosition, roll.materialId, count);
    return nullptr;
}

Task<> IslandTreasureSceneView::Congratulate(std::vector<RewardsDto> prize) {
    constexpr float ClosesItself = 1;
    const Completion<> seen;
    // Released before the popup opens, for by then the prize is no secret.
    won_ = {};
    ShowRewards(std::move(prize), [seen] { seen.Set(); });
    if (autoJump_)
        DoDelay(ClosesItself, [] {
            // Looked up only after the delay, because the player may have closed the popup
            // already; then nothing is clicked.
            const engine::UIForm* popup = GetUIForm(EnumUIForm::CongratulateCommon);
            if (auto* tap = popup ? popup->Find<Button>("tabBtn") : nullptr) tap->Click();
        });
    // Keeps the turn open until the popup is done, so an automatic run doesn't roll behind it.
    co_await seen;
}

}  // namespace kelvrax
