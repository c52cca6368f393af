/*
 * Shows the holes and chests and plays their effects. A hole has no state of its own: its number
 * comes from its pocket and the current multiplier. A chest loads its progress in OnShow, changes
 * its own copy in Hit and hands that to storage in PersistProgress, so hits that are not persisted
 * are lost when it is shown again.
 */
#include "minigames/pinball/PinballPieces.h"

#include "data/EnumMaterial.h"
#include "engine/draw/Image.h"
#include "engine/motion/Tween.h"
#include "framework/storage/StoreNowOrLater.h"
#include "minigames/pinball/PinballLaunchMultiplier.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

using engine::Ease;
using engine::Tween;

void Flash(engine::TweenGroup& tweens, Node& node) {
    auto* picture = node.Get<engine::Image>();
    // A node without an image simply does not flash.
    if (!picture) return;
    // The flash starts at 0.9 and fades to 0 within 0.3 s.
    tweens.DoTo([] { return 0.9f; }, [picture](float share) { picture->SetFlash(share); }, 0, 0.3f, Ease::OutQuad);
}

void Jump(engine::TweenGroup& tweens, Node& node, float scale) {
    node.SetScale(scale);
    tweens.DoScale(node, {1, 1, 1}, 0.3f, Ease::OutBack);
}

}  // namespace

void PinballHole::OnShow() {
    const PinballPocket& pocket = Data();
    const int material = pocket.isDragonBall ? EnumMaterial::DragonBalls : EnumMaterial::DragonNestPoints;
    Markup::Set(rewardFlyIcon, "src", "item." + std::to_string(material));
    // With the present pockets 360 is green, 160 is blue, and the dragon ball is gold whatever its
    // count.
    const char* look = pocket.isDragonBall ? "card.gold" : pocket.materialCount > 200 ? "card.green" : "card.blue";
    Markup::Set(rewardAnimation, "src", look);
    RefreshMaterialCountDisplay();
}

void PinballHole::RefreshMaterialCountDisplay() {
    // Has to be called again when the multiplier changes: 160 at a multiplier of 5 shows 800.
    materialCountText.SetText(std::to_string(Data().materialCount * PinballLaunchMultiplier::Current()));
}

void PinballHole::PlayRewardPoolAnimation() {
    Flash(Tweens(), rewardAnimation);
    Jump(Tweens(), rewardFlyIcon, 1.4f);
}

engine::Vec2 PinballHole::FlyPlace() const {
    // The centre of the icon, taken through its world matrix, so it holds wherever the layout has
    // put the hole.
    return rewardFlyIcon.WorldMatrix() * rewardFlyIcon.LocalRect().Center();
}

void PinballRewardBox::OnShow() {
    boxHuangImage.SetActive(Data() == PinballChests::Yellow);
    boxZiImage.SetActive(Data() == PinballChests::Purple);
    for (Node* hidden : {&openGlowAnimation, &openBoxAnimation}) hidden->SetActive(false);
    // Turns once in 8 s without end; RefreshProgressDisplay merely shows or hides it.
    Tweens().Register(Tween::Rotate(glowAnimation, -360, 8).SetEase(Ease::Linear).SetLoops(-1));
    progress_ = PinballChests::Get(Data());
    isNew_ = false;
    RefreshProgressDisplay();
}

void PinballRewardBox::RefreshProgressDisplay() {
    const float all = static_cast<float>(PinballChests::GetHitCount(Data()));
    // Limited to 1, so stored hits beyond the needed number cannot overfill the bar.
    progressSlider.SetValue(IsCompleted() ? 1 : std::min(static_cast<float>(progress_.hits) / all, 1.0f));
    glowAnimation.SetActive(IsCompleted());
}

void PinballRewardBox::Hit(int launch, int hits) {
    // A full chest ignores further hits, which keeps the number of the launch that filled it.
    if (IsCompleted()) return;
    const int all = PinballChests::GetHitCount(Data());
    // Surplus hits are dropped: if a chest takes 10 and has 9, a shot at 3 leaves it at 10. The
    // equality below depends on this limit.
    progress_.hits = std::min(progress_.hits + hits, all);
    if (progress_.hits == all) progress_.completedLaunchSeq = launch;
    isNew_ = true;
    Node& picture = Data() == PinballChests::Yellow ? boxHuangImage : boxZiImage;
    Flash(Tweens(), picture);
    Jump(Tweens(), picture, 1.12f);
    PlaySound(EnumSound::tf_HitChest);
    RefreshProgressDisplay();
}

void PinballRewardBox::PersistProgress() {
    // Without new hits nothing is written. The progress is copied, so a later hit does not alter
    // what waits to be stored.
    if (std::exchange(isNew_, false))
        StoreNowOrLater([chest = Data(), progress = progress_] { PinballChests::Set(chest, progress); });
}

Task<> PinballRewardBox::PlayRoundOpenAnimation() {
    constexpr float Flight = 7.0f / 15, Seen = 1;
    PlaySound(EnumSound::tf_GetChest);
    // Kept because the box is moved away and has to start from here next time.
    const engine::Vec3 home = openBoxAnimation.Position();
    for (Node* shown : {&openGlowAnimation, &openBoxAnimation}) shown->SetActive(true);
    // The chest sits in a list on the board, hence two steps up; another nesting in the layout
    // would shift the middle.
    const Node& board = *GetNode().Parent()->Parent();
    const engine::Vec2 middle = board.WorldMatrix() * board.LocalRect().Center();
    Tweens().Register(Tween::Move(openBoxAnimation, middle, Flight).SetEase(Ease::OutQuad));
    Tweens().DoScale(openBoxAnimation, {1.6f, 1.6f, 1}, Flight, Ease::OutQuad);
    // Counted from the start of the flight: after 7/15 s on the way, the box rests in the middle
    // for about 0.53 s.
    co_await engine::Seconds(Seen);
    for (Node* hidden : {&openGlowAnimation, &openBoxAnimation}) hidden->SetActive(false);
    openBoxAnimation.SetPosition(home);
    openBoxAnimation.SetScale(1);
}

void PinballRewardBox::ResetProgressAfterClaim() {
    // Clears just the copy in this view; storage is not touched here.
    progress_ = {};
    RefreshProgressDisplay();
}

REGISTER_ITEM(PinballHole);
REGISTER_ITEM(PinballRewardBox);

}  // namespace kelvrax
