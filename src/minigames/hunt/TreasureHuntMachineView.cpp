/*
 * Runs a round of the claw machine and links the field of balls with the stored belt. The state
 * goes from Ready through Launching and Dropping to Settling and back, and a launch can start only
 * from Ready. Prize hits from the field are gathered, stored once a frame, and told to the server
 * after the last ball has gone. The next round waits until the server has heard of them, as its
 * answer may bring a new belt.
 */
#include "minigames/hunt/TreasureHuntMachineView.h"

#include "engine/ui/Layout.h"
#include "minigames/hall/MiniGameController.h"
#include "minigames/hunt/TreasureHunt.h"
#include "minigames/pinball/DragonNestMagicOrbSoundUtility.h"
#include "ui/dialogs/Confirm.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

using BoardList = List<TreasureHuntBoardConfig>;

std::string BoardName(int board) {
    return "itemBoard" + std::to_string(board);
}

// Other multipliers make no sound. The limit matters because the field reports a board for each
// ball that it adds, too.
void PlaySplitSound(int multiplier) {
    constexpr int AtOnce = 5;
    if (multiplier == 3) DragonNestMagicOrbSoundUtility::PlayLimited(EnumSound::tf_ShootdragonmarbleX3, AtOnce);
    if (multiplier == 5) DragonNestMagicOrbSoundUtility::PlayLimited(EnumSound::tf_ShootdragonmarbleX5, AtOnce);
    if (multiplier == 20) DragonNestMagicOrbSoundUtility::PlayLimited(EnumSound::tf_ShootdragonmarbleX20, AtOnce);
}

// Where the player is asked something already, as when the file can't be written, that will do.
Task<> AskToTellAgain() {
    co_await engine::Frames();
    const auto isFree = [] { return !HasUIForm(EnumUIForm::Disconnect); };
    if (isFree())
        co_await AskToRetry("Failed to sync Treasure Hunt progress. Please try again.", "", "Confirm");
    else
        co_await engine::Until(isFree);
}

// Until the server knows of the hits: it is asked again when the player wants it, and by itself.
Task<> TellHits() {
    while (true) {
        int code = 0;
        {
            // The block ends the waiting sign before the question appears.
            const NetWait wait(0.5f);
            code = co_await TreasureHunt::SyncProgress();
        }
        if (code == 0) co_return;
        engine::Routines question;  // goes when the server has heard of them meanwhile
        const auto asking = question.Start(AskToTellAgain());
        const auto isOver = [&asking] { return !asking || !TreasureHunt::Session().isUntold; };
        co_await engine::Until(isOver);
    }
}

}  // namespace

void TreasureHuntMachineView::OnInit() {
    playBounds.onBoard = [this](int board) {
        PlaySplitSound(playBounds.Config().boards[board].multiplier);
        for (View* view : Bind<BoardList>(BoardName(board)).Views())
            static_cast<TreasureHuntItemBoard*>(view)->PlayTriggerGlowAnimation();
    };
    playBounds.onGate = [this] {
        DragonNestMagicOrbSoundUtility::PlayLimited(EnumSound::tf_Shootdragonmarbleout, 2);
        dropGate.PlayTriggerAnimations();
    };
    playBounds.onPrize = [this](const Node& zone) { HitPrize(zone); };
}

// The order matters: boards and prizes are created, then laid out, and only then does Fill read
// their places.
void TreasureHuntMachineView::OnShow() {
    int board = 0;
    for (const TreasureHuntBoardConfig& config : playBounds.Config().boards)
        Bind<BoardList>(BoardName(board++)).Show(std::vector{config});
    rewardListRoot.SpawnRewardSlots(false);
    engine::Layout::RebuildNow(GetNode());
    playBounds.Fill();
    hits_.clear();
    Change(State::Ready);
}

// RefreshClaw and onChange see the new state, as it is set first.
void TreasureHuntMachineView::Change(State state) {
    state_ = state;
    RefreshClaw();
    if (onChange) onChange();
}

void TreasureHuntMachineView::RefreshClaw() {
    // In other states the claw is left alone, since a refresh in the middle of a launch would
    // reset its opening.
    if (state_ == State::Ready) claw.PlayReset(TreasureHunt::Balls() > 0);
}

// Without a session id no belt has been stored yet, so there is nothing to play on.
bool TreasureHuntMachineView::CanLaunch() const {
    return state_ == State::Ready && !TreasureHunt::Session().sessionId.empty() && TreasureHunt::Balls() > 0;
}

void TreasureHuntMachineView::TryLaunch() {
    if (CanLaunch()) Run(Launch());
}

Task<> TreasureHuntMachineView::Launch() {
    // Leaves Ready before the first wait, so another tap during the request is turned down by
    // CanLaunch.
    Change(State::Launching);
    int code = 0;
    {
        const NetWait wait(0.5f);
        code = co_await TreasureHunt::Launch();
    }
    if (code != 0) {
        MiniGameController::TellRefusal(MiniGame::Get("dragon"), code);
        Change(State::Ready);
        co_return;
    }
    // The ball is marked as fallen only after the claw has opened. If the game ends during the
    // animation, it is still loaded for the next time.
    co_await claw.PlayOpen();
    TreasureHunt::Drop();
    playBounds.Drop(claw.GetSpawnPosition());
    Change(State::Dropping);
}

void TreasureHuntMachineView::OnUpdate(FrameTime frame) {
    constexpr float DegreesASecond = 300;
    for (std::size_t i = 0; i < conveyorAnimation.ChildCount(); ++i) {
        Node& wheel = conveyorAnimation.Child(i);
        wheel.SetAngle(wheel.Angle() - DegreesASecond * frame.dt);
    }
    // Comes before the check for the end: the last ball's hits must be stored when Settle looks at
    // isUntold.
    StoreHits();
    if (state_ == State::Dropping && !playBounds.IsPlaying()) Run(Settle());
}

// Shows the hit at once but only notes its slot, so many hits in one frame make a single write.
void TreasureHuntMachineView::HitPrize(const Node& zone) {
    auto* slot = zone.GetInParents<TreasureHuntRewardSlot>();
    if (!slot || slot->IsClaimed()) return;
    hits_.push_back(slot->Data().slotId);
    slot->ApplyHit(rewardPreviewTarget->WorldMatrix() * rewardPreviewTarget->LocalRect().Center());
}

void TreasureHuntMachineView::StoreHits() {
    if (hits_.empty()) return;
    const std::size_t before = TreasureHunt::Session().broken.size();
    TreasureHunt::Hit(std::exchange(hits_, {}));
    // Only a broken prize changes what the screen shows around the machine, so plain hits don't
    // refresh it.
    if (onChange && TreasureHunt::Session().broken.size() > before) onChange();
}

Task<> TreasureHuntMachineView::Settle() {
    Change(State::Settling);
    if (TreasureHunt::Session().isUntold) {
        // A copy is needed, because the sync may replace the session's id while this waits.
        const std::string belt = TreasureHunt::Session().sessionId;
        co_await TellHits();
        // The same id means that the belt still has prizes, so slots and field stay as they are. A
        // new one needs new slots, a layout and a refill, in that order.
        if (TreasureHunt::Session().sessionId != belt) {  // all of that one were broken
            rewardListRoot.SpawnRewardSlots(true);
            engine::Layout::RebuildNow(GetNode());
            playBounds.Fill();
        }
    }
    Change(State::Ready);
}

}  // namespace kelvrax
