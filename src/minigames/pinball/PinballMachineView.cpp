/*
 * Runs a round on the table: TryLaunch checks, Launch pays and notes the shot, Shoot sends the
 * ball off, and the table calls back through onTouch and onEnd. Where a ball ends decides its
 * reward, and the note made at launch is then replaced by the real gain or dropped. OnShow has to
 * come first, since it builds the table and clears the state of the round. After each ball that
 * ends, TryTriggerRoundSettlement looks whether the round is over.
 */
#include "minigames/pinball/PinballMachineView.h"

#include "data/EnumItem.h"
#include "data/player/materials/Wallet.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/base/Log.h"
#include "engine/base/While.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Layout.h"
#include "framework/storage/StoreNowOrLater.h"
#include "minigames/hall/MiniGameController.h"
#include "minigames/pinball/DragonNestMagicOrbSoundUtility.h"
#include "minigames/pinball/PinballLaunchMultiplier.h"
#include "minigames/pinball/PinballRewards.h"
#include "minigames/pinball/SlotMachineRewardUtility.h"
#include "ui/SoundExtension.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/UITip.h"
#include "ui/rewards/RewardFly.h"

namespace kelvrax {
namespace {

// What is seen of the board, and a little around it.
engine::Rect BoundsOf(const Node& board) {
    // In units of the world, added on all four sides: at 100 layout units to one, a board 860 wide
    // gives 8.6 + 1.8 = 10.4.
    constexpr float Padding = 0.9f;
    const engine::Rect rect = board.LocalRect();
    const float unit = engine::WorldUnit(board);
    return {rect.x * unit - Padding, rect.y * unit - Padding, rect.w * unit + 2 * Padding, rect.h * unit + 2 * Padding};
}

// The dragon ball hole is left out because its 1 counts balls, not points. With the present
// pockets the result is 160.
std::int64_t LeastBottomPoints() {
    std::int64_t least = INT32_MAX;
    for (const PinballPocket& pocket : PinballPockets)
        if (!pocket.isDragonBall) least = std::min<std::int64_t>(least, pocket.materialCount);
    return least;
}

}  // namespace

void PinballMachineView::OnShow() {
    // A hole is a list with a single item, bound to the name of its zone; FindHole relies on that
    // when it takes the front view.
    for (const PinballPocket& pocket : PinballPockets) Bind<List<PinballPocket>>(pocket.zone).Show(std::vector{pocket});
    Bind<List<PinballChests::Tier>>("boxHigh").Show(std::vector{PinballChests::Yellow});
    Bind<List<PinballChests::Tier>>("boxLow").Show(std::vector{PinballChests::Purple});

    // The bounds and the seat below are read from laid out nodes, so the layout has to be up to
    // date before them.
    engine::Layout::RebuildNow(GetNode());
    auto& view = boardRoot.GetOrAdd<engine::SpaceView>();
    config_.boardBounds = BoundsOf(boardRoot);
    // The lower edge of the padded bounds is also the line below which a ball is lost.
    config_.failY = config_.boardBounds.y;
    seat_ = view.ToSpace(launchAnchor.WorldMatrix() * launchAnchor.LocalRect().Center());
    // The table is built from config_, so the bounds and failY must be set by now.
    table_.emplace(view.Fill(PinballTable::Rules), config_);
    table_->onEnd = [this](const PinballBall& ball, std::string_view where) { HandleBallEnded(ball, where); };
    table_->onTouch = [this](PinballBall& ball, const engine::Piece& solid) { HandleBallTouched(ball, solid.kind); };

    session_ = {};
    launched_ = 0;
    pending_ = isShort_ = hasLanded_ = settling_ = false;
    launchAnchor.SetActive(true);
    On<RunEventArgs>([this](const RunEventArgs&) { Changed(); });
}

// Balls that still fly bring what was noted for them.
void PinballMachineView::OnHide() {
    table_->Clear();
    PinballRewards::PayLeft();
}

// The game may be closed while balls fly: their hits stay.
void PinballMachineView::OnUpdate(FrameTime) {
    // However many hits a frame brings, they are stored once, and the flag is cleared for the next
    // frame.
    if (std::exchange(hasHit_, false)) StoreHits();
}

// ---- shots

bool PinballMachineView::CanLaunchMore() const {
    // Asked anew at each call, because the run can end while the screen is open or a payment is
    // under way.
    const bool isOpen = MiniGame::Get("dragon").Run().Now() == EventRun::Open;
    return isOpen && !settling_ && !isShort_ && launched_ < MaxLaunchesPerRound;
}
bool PinballMachineView::HasEnoughMaterialForLaunch() const {
    return Wallet::Covers(EnumMaterial::MagicOrbs, PinballLaunchMultiplier::Current());
}

void PinballMachineView::TryLaunch() {
    // The ball on the spring must be back, and no other payment may be waiting; otherwise a held
    // button would pay for several shots at once.
    const bool isReady = launchAnchor.Active() && !pending_;
    if (isReady && CanLaunchMore() && HasEnoughMaterialForLaunch()) Run(Launch());
}

Task<> PinballMachineView::Launch() {
    // Read once before the wait, so that the price and the noted points agree even if the player
    // changes the multiplier meanwhile.
    const int orbs = PinballLaunchMultiplier::Current();
    const NetWait wait(1);
    engine::While paying(pending_);
    Payment paid = co_await Wallet::Pay(EnumMaterial::MagicOrbs, orbs, "pinball_launch");
    // Ended by hand, so that pending_ is already off when onChange is called or the ball is shot.
    paying.End();
    if (!paid) {
        MiniGameController::TellRefusal(MiniGame::Get("dragon"), paid.Code());
        Changed();
        co_return;
    }
    if (!CanLaunchMore()) co_return;  // the round has ended meanwhile: the orbs go back
    int launch = 0;
    // Notes the least this shot can bring in points, in case the ball's end is not seen: at 5 orbs
    // that is 5 * 160 = 800. The number drawn here goes with the ball and finds the note again
    // later.
    paid.Use([&launch, orbs] { launch = PinballRewards::Launched(orbs * LeastBottomPoints()); });
    Shoot(launch);
}

void PinballMachineView::Shoot(int launch) {
    PinballBall& ball = table_->Put(seat_);
    // The end of the ball and a chest it fills are both booked under this number.
    ball.LaunchSeq = launch;
    ball.view = ShowItem(EnumItem::PinballBall, boardRoot);
    ball.body->shown = ball.view->GetNode();
    table_->Launch(ball, config_.GetRandomLaunchImpulse());
    ++launched_;
    DragonNestMagicOrbSoundUtility::PlayLimited(EnumSound::tf_Shootmarble, 2);
    springAnimation.SetScale({1, 1.5f, 1});
    Tweens().DoScale(springAnimation, {1, 1, 1}, 0.25f, engine::Ease::OutBack);
    // Hiding the ball on the spring also locks TryLaunch until the next one is ready, 0.05 s later
    // by default.
    launchAnchor.SetActive(false);
    DoDelay(config_.nextChargeBallDelaySeconds, [this] { PrepareNextChargeBall(); });
    Changed();
}

void PinballMachineView::PrepareNextChargeBall() {
    // Tested again after the delay: if the round has closed by then, the spring stays empty.
    if (CanLaunchMore()) launchAnchor.SetActive(true);
}

void PinballMachineView::Changed() {
    // Only once a ball was shot: an empty purse before the first shot does not close a round. The
    // flag stays set when orbs arrive while the last balls fly, so the round still ends.
    if (launched_ > 0 && !HasEnoughMaterialForLaunch()) isShort_ = true;
    if (launched_ > 0 && !CanLaunchMore()) TryTriggerRoundSettlement();
    if (onChange) onChange();
}

// ---- what balls meet

PinballHole* PinballMachineView::FindHole(std::string_view zone) const {
    // Null for a place that is no hole, such as the tiger's zone; HandleBallEnded uses this to
    // tell them apart.
    const auto* hole = Find<List<PinballPocket>>(zone);
    return hole && hole->Count() > 0 ? static_cast<PinballHole*>(hole->Views().front()) : nullptr;
}

std::vector<PinballRewardBox*> PinballMachineView::Boxes() const {
    std::vector<PinballRewardBox*> boxes;
    // The order matters: HandleBallTouched picks a chest by its index, 0 for boxHigh and 1 for
    // boxLow.
    for (const char* place : {"boxHigh", "boxLow"})
        for (View* box : Find<List<PinballChests::Tier>>(place)->Views())
            boxes.push_back(static_cast<PinballRewardBox*>(box));
    return boxes;
}

void PinballMachineView::RefreshHoles() {
    for (const PinballPocket& pocket : PinballPockets)
        if (PinballHole* hole = FindHole(pocket.zone)) hole->RefreshMaterialCountDisplay();
}

void PinballMachineView::HandleBallTouched(PinballBall& ball, const std::string& what) {
    constexpr float Pause = 0.05f;
    if (what == "boxHigh" || what == "boxLow") {
        hasHit_ = true;
        // The comparison serves as the index. One touch counts as many hits as the multiplier, so
        // at 3 a chest gains 3.
        return Boxes()[what == "boxLow"]->Hit(ball.LaunchSeq, PinballLaunchMultiplier::Current());
    }
    const float now = ball.body->Seconds();
    // Measured by ball, so one that rattles along a wall sounds at most once in 0.05 s while
    // others are still heard.
    if (now - ball.lastWallHitSoundTime < Pause) return;
    ball.lastWallHitSoundTime = now;
    PlaySound(EnumSound::tf_HitWall);
}

void PinballMachineView::StoreHits() {
    const StoreTogether inOneTransaction;
    for (PinballRewardBox* box : Boxes()) box->PersistProgress();
}

// Hits are stored before the round can end: that empties the chests, and later they would fill them again.
void PinballMachineView::HandleBallEnded(const PinballBall& ball, std::string_view where) {
    {
        // Lives until the inner brace closes, so the reward and the chest hits are stored together
        // and before the settlement is tried.
        const StoreTogether inOneTransaction;
        if (PinballHole* hole = FindHole(where))
            HandleBallEnteredHole(ball, *hole);
        else if (where == "tigerZone")
            HandleBallEnteredTigerZone(ball);
        else
            HandleBallMissed(ball, where);
        StoreHits();
    }
    TryTriggerRoundSettlement();
}

void PinballMachineView::HandleBallEnteredHole(const PinballBall& ball, PinballHole& hole) {
    const PinballPocket& pocket = hole.Data();
    const int material = pocket.isDragonBall ? EnumMaterial::DragonBalls : EnumMaterial::DragonNestPoints;
    // Widened before the multiplication. 360 scales at a multiplier of 3 make 1080.
    const std::int64_t count = std::int64_t{pocket.materialCount} * PinballLaunchMultiplier::Current();
    hasLanded_ = true;
    hole.PlayRewardPoolAnimation();
    PlaySound(pocket.isDragonBall ? EnumSound::tf_HitGreatReward : EnumSound::tf_HitNormalReward);
    FlyReward(RewardUtil::GetMaterialReward(material, count), hole.FlyPlace());
    (pocket.isDragonBall ? session_.DragonBallCount : session_.DragonScaleCount) += count;
    // Takes copies, since the work may run after the ball is gone. Either branch also removes the
    // note from the launch, so the ball is not paid a second time by PayLeft.
    StoreNowOrLater([launch = ball.LaunchSeq, count, isDragonBall = pocket.isDragonBall] {
        if (isDragonBall) return PinballRewards::GrantBalls(launch, count);
        PinballRewards::GrantPoints(launch, PinballRewards::Kind::Bottom, count);
        PinballRewards::Count(count);
    });
}

void PinballMachineView::HandleBallEnteredTigerZone(const PinballBall& ball) {
    hasLanded_ = true;
    ++session_.TigerHoleCount;
    // 0 means none yet, as launch numbers start at 1. Later balls keep the first number, so their
    // larger count updates one slot note instead of adding more.
    if (session_.slotLaunchSeq == 0) session_.slotLaunchSeq = ball.LaunchSeq;
    const std::int64_t least =
        SlotMachineRewardUtility::GetMinSlotGrant(session_.TigerHoleCount, PinballLaunchMultiplier::Current());
    StoreNowOrLater([launch = ball.LaunchSeq, slot = session_.slotLaunchSeq, least] {
        // The ball brings no points of its own here: its bottom note goes, and the least the slot
        // machine can give is noted in its place.
        PinballRewards::Ended(launch);
        PinballRewards::ExpectSlot(slot, least);
    });
    engine::Log::Info("[Pinball] TigerHoleCount={}", session_.TigerHoleCount);
    PlaySound(EnumSound::tf_HitHole);
    tigerAnimation.SetScale(1.35f);
    Tweens().DoScale(tigerAnimation, {1, 1, 1}, 0.4f, engine::Ease::OutBack);
}

void PinballMachineView::HandleBallMissed(const PinballBall& ball, std::string_view reason) {
    engine::Log::Info("[Pinball] Missed: {}", reason);
    // A miss drops the note without paying it.
    StoreNowOrLater([launch = ball.LaunchSeq] { PinballRewards::Ended(launch); });
}

void PinballMachineView::FlyReward(const RewardsDto& reward, engine::Vec2 from) {
    // Holds a Ref and tests it, because the machine may be gone when the flight ends.
    const auto landed = [machine = Ref<PinballMachineView>(*this)] {
        if (machine && machine->onScales) machine->onScales();
    };
    PlaySound(EnumSound::tf_addcoin);
    OpenUIForm(
        EnumUIForm::RewardFly,
        UIFlyMaterialParam{.RewardsDtos = reward, .BeginPos = from, .FlyEndCallback = landed, .ScaleValue = 0.8f});
}

// Also when all balls were missed, once the round has no more of them.
void PinballMachineView::TryTriggerRoundSettlement() {
    // Several callers can get here for the same round; settling_ keeps it from being settled
    // twice.
    if (settling_ || table_->Flying() > 0) return;
    const bool hasChest = std::ranges::any_of(Boxes(), &PinballRewardBox::IsCompleted);
    // One ball that lands ends the round as soon as none flies, even after a single shot. After
    // misses alone it stays open while more can be shot.
    if (hasLanded_ || hasChest || !CanLaunchMore()) Run(SettleRound());
}

}  // namespace kelvrax
