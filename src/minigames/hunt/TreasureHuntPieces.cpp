/*
 * Animates the claw, the gate, the boards, the prizes and the belt of the claw machine. Claw and
 * prizes move by tweens, while glow, gate and belt each keep a number that changes every frame and
 * work out their look from it. Setting that number back is all it takes to trigger a glow or the
 * gate again. The belt builds its slots from the session's list, and each slot counts down its own
 * hits until it breaks and sends its prize to the chest.
 */
#include "minigames/hunt/TreasureHuntPieces.h"

#include "data/EnumItem.h"
#include "engine/draw/Screen.h"
#include "engine/motion/Sequence.h"
#include "minigames/hunt/TreasureHunt.h"
#include "minigames/pinball/DragonNestMagicOrbSoundUtility.h"
#include "ui/SoundExtension.h"
#include "ui/items/ItemPicture.h"

namespace kelvrax {
namespace {

using engine::Ease;
using engine::Tween;
using engine::Vec2;

Vec2 MiddleOf(const Node& node) {
    return node.WorldMatrix() * node.LocalRect().Center();
}

}  // namespace

// The light runs from 1 to 0 in 0.3 s. Alpha is set before the light is lowered, so the frame
// after it reaches 0 still runs once to write alpha 0; only then does the early return hold.
void Glow::OnUpdate(FrameTime frame) {
    constexpr float Seconds = 0.3f;
    if (light_ <= 0 && GetNode().Alpha() == 0) return;
    GetNode().SetAlpha(light_ * 0.45f);
    light_ = std::max(light_ - frame.dt / Seconds, 0.0f);
}

// ---- the claw and the gate

void TreasureHuntClaw::Turn(float degrees, float seconds) {
    // A turn or a growing ball may still be under way, and two tweens on one finger would pull it
    // both ways.
    Tweens().StopAll();
    Tweens().Register(Tween::Rotate(fingerLeft, -degrees, seconds).SetEase(Ease::OutBack));
    Tweens().Register(Tween::Rotate(fingerRight, degrees, seconds).SetEase(Ease::OutBack));
}

void TreasureHuntClaw::PlayReset(bool withBall) {
    // Already closed with the same ball or none: a repeated call must not make the ball grow
    // again.
    if (withBall == ballSpawnAnchor.Active() && fingerLeft.Angle() == 0) return;
    // Turn stops all tweens of the claw, so it has to come before the ball's scaling is started.
    Turn(0, 0.3f);
    ballSpawnAnchor.SetActive(withBall);
    ballSpawnAnchor.SetScale(0);
    if (withBall) Tweens().DoScale(ballSpawnAnchor, {1, 1, 1}, 0.3f, Ease::OutBack);
}

Task<> TreasureHuntClaw::PlayOpen() {
    constexpr float Degrees = 20, Seconds = 0.15f;
    Turn(Degrees, Seconds);
    // The wait is as long as the turn, so the ball in the claw vanishes, and the caller goes on,
    // just when the fingers are open.
    co_await engine::Seconds(Seconds);
    ballSpawnAnchor.SetActive(false);
}

Vec2 TreasureHuntClaw::GetSpawnPosition() const {
    return MiddleOf(ballSpawnAnchor);
}

// open_ falls from 1 to 0 in 0.5 s, but is doubled and capped at 1: the doors stay a full width
// apart until it is 0.5, then close. At 0.25 each stands half its width aside.
void TreasureHuntDropGate::OnUpdate(FrameTime frame) {
    constexpr float Seconds = 0.5f;
    const auto slide = [this](Node& door, float way) {
        door.GetFrame()->anchored.x = way * door.Size().x * std::min(open_ * 2, 1.0f);
    };
    slide(doorLeft, -1);
    slide(doorRight, 1);
    open_ = std::max(open_ - frame.dt / Seconds, 0.0f);
}

// ---- boards

void TreasureHuntItemBoard::OnShow() {
    const int multiplier = Data().multiplier;
    // The three conditions exclude each other, so one ground shows: 20 takes the first, 5 the
    // second, 3 the third.
    hongNode.SetActive(multiplier >= 10);
    huangNode.SetActive(multiplier >= 5 && multiplier < 10);
    qinNode.SetActive(multiplier < 5);
    multiplierText.SetText(fmt::format("X{}", std::max(multiplier, 1)));
}

// ---- prizes

void TreasureHuntRewardItem::OnShow() {
    Markup::Set(rewardRoot, "src", PictureOfMaterial(Data().materialId));
    countText.SetText(fmt::format("x{}", Data().materialCount));
    // From here on, what PlayFlyTo changes is put back, so that an item can be shown again after
    // its flight.
    countText.GetNode().SetActive(true);
    flyGlow.SetActive(false);
    flyRoot.SetOrder(std::nullopt);
    flyRoot.GetFrame()->anchored = {};
}

void TreasureHuntRewardItem::PlayFlyTo(Vec2 end) {
    constexpr Vec2 Rise{-150, 700};  // beside and over the end, in units of the screen
    countText.GetNode().SetActive(false);
    flyGlow.SetActive(true);
    Markup::Set(flyRoot, "over", "1");
    Tween& up = Tween::Move(flyRoot, end + Rise * engine::Screen::PixelsPerUnit(), 0.4f).SetEase(Ease::OutQuad);
    Tween& down = Tween::Move(flyRoot, end, 14.0f / 30).SetEase(Ease::InQuad);
    // Hiding waits for the end of both moves, about 0.87 s after the start.
    Tweens().Register(engine::Sequence::New().Append(up).Append(down).OnDone([this] { Hide(); }));
}

void TreasureHuntRewardSlot::OnShow() {
    const TreasureHuntRewardSlotDto& slot = Data();
    // A claimed slot counts as one with no hits left. This must be set first, because IsClaimed,
    // used below, reads it.
    remaining_ = slot.claimed ? 0 : slot.remainingHits;
    // The vector holds one copy of the slot, or none when it is claimed, so a broken slot shows no
    // prize.
    rewardItemAnchor.Show(std::vector<TreasureHuntRewardSlotDto>(IsClaimed() ? 0 : 1, slot));
    Refresh();
}

void TreasureHuntRewardSlot::Refresh() {
    hitCountText.SetText(std::to_string(remaining_));
    for (Node* shown : {&idleAnimation, &diHits}) shown->SetActive(!IsClaimed());
}

// Hits after the breaking one are ignored, so the count can't pass below 0 and the prize flies
// once. With 2 left, the first hit stops at the second check, and the next goes on to the flight.
void TreasureHuntRewardSlot::ApplyHit(Vec2 chest) {
    if (IsClaimed()) return;
    hitAnimation.Flash();
    DragonNestMagicOrbSoundUtility::PlayLimited(EnumSound::tf_HitDragonReward, 2);
    --remaining_;
    Refresh();
    if (!IsClaimed()) return;
    PlaySound(EnumSound::tf_GetDragonReward);
    for (View* prize : rewardItemAnchor.Views()) static_cast<TreasureHuntRewardItem*>(prize)->PlayFlyTo(chest);
}

// ---- the belt

constexpr float SlotSpacing = 280, BeltMoveSpeed = 120, EnteringFaster = 1.5f;

// Counts at least one slot, so that nobody divides by a width of 0.
float TreasureHuntBelt::LoopWidth() const {
    return SlotSpacing * static_cast<float>(std::max<std::size_t>(slots_.size(), 1));
}

void TreasureHuntBelt::SpawnRewardSlots(bool enterFromLeft) {
    for (const Ref<TreasureHuntRewardSlot>& slot : std::exchange(slots_, {}))
        if (slot) slot->Hide();
    for (const TreasureHuntRewardSlotDto& slot : TreasureHunt::Session().rewardSlots)
        slots_.push_back(ShowItem<TreasureHuntRewardSlot>(EnumItem::RewardSlimeFragment, GetNode(), slot));
    isEntering_ = enterFromLeft;
    // Puts the last slot half a belt's width left of the middle and the others further left. With
    // 5 slots and a belt of 1000: 280 - 1400 - 500 = -1620, and the last is at 1120 - 1620 = -500.
    scroll_ = enterFromLeft ? SlotSpacing - LoopWidth() - GetNode().Size().x / 2 : 0;
    Place();
}

void TreasureHuntBelt::OnUpdate(FrameTime frame) {
    if (slots_.empty()) return;
    scroll_ += frame.dt * BeltMoveSpeed * (isEntering_ ? EnteringFaster : 1);
    const float width = LoopWidth();
    // At -width / 2 the plain and the wrapped places are the same for each slot, so the change to
    // the loop makes no jump.
    if (isEntering_ && scroll_ >= -width / 2) {
        scroll_ = -width / 2;
        isEntering_ = false;
    } else if (!isEntering_ && scroll_ >= width) {
        scroll_ = std::fmod(scroll_, width);
    }
    Place();
}

// Wraps each place into -width / 2 up to width / 2, except while entering, when slots must wait
// outside on the left. With a width of 1400, a slot at 750 comes to -650.
void TreasureHuntBelt::Place() {
    const float width = LoopWidth();
    for (std::size_t i = 0; i < slots_.size(); ++i) {
        const float at = SlotSpacing * static_cast<float>(i) + scroll_, wrapped = at + width / 2;
        if (slots_[i])
            slots_[i]->GetNode().GetFrame()->anchored.x =
                isEntering_ ? at : wrapped - std::floor(wrapped / width) * width - width / 2;
    }
}

REGISTER_ITEM(TreasureHuntItemBoard);
REGISTER_ITEM(TreasureHuntRewardItem);
REGISTER_ITEM(TreasureHuntRewardSlot);

}  // namespace kelvrax
