// What the pinball table shows besides its balls: the holes below, and the two chests that balls ring.
#pragma once

#include "engine/draw/Bar.h"
#include "minigames/pinball/PinballChests.h"
#include "minigames/pinball/PinballPockets.h"
#include "ui/ItemView.h"

namespace kelvrax {

class PinballHole final : public ItemView<PinballPocket> {
public:
    void RefreshMaterialCountDisplay();  // as the next shot multiplies it
    void PlayRewardPoolAnimation();
    engine::Vec2 FlyPlace() const;  // where its reward starts, in pixels

private:
    UI_NODE(Node, rewardAnimation);
    UI_NODE(Node, rewardFlyIcon);
    UI_NODE(Label, materialCountText);

    void OnShow() override;
};

class PinballRewardBox final : public ItemView<PinballChests::Tier> {
public:
    void Hit(int launch, int hits);
    bool IsCompleted() const { return progress_.hits >= PinballChests::GetHitCount(Data()); }
    int CompletedByLaunchSeq() const { return progress_.completedLaunchSeq; }
    void PersistProgress();  // as it was hit since the last time

    Task<> PlayRoundOpenAnimation();  // ends when the player has seen it fly out
    void ResetProgressAfterClaim();

private:
    UI_NODE(Node, boxHuangImage);
    UI_NODE(Node, boxZiImage);
    UI_NODE(Node, glowAnimation);
    UI_NODE(Node, openGlowAnimation);
    UI_NODE(Node, openBoxAnimation);
    UI_NODE(engine::Bar, progressSlider);

    void OnShow() override;
    void RefreshProgressDisplay();

    PinballChests::Progress progress_;
    bool isNew_ = false;  // not stored yet
};

}  // namespace kelvrax
