// What the claw machine shows besides its balls: the claw, the boards, the gate above the belt, and the prizes on it.
#pragma once

#include "minigames/hunt/TreasureHuntPlayConfig.h"
#include "net/minigames/TreasureHuntApi.h"
#include "ui/ItemView.h"

namespace kelvrax {

// Lights up and fades again. However many balls meet it, it is one light.
class Glow final : public engine::Component {
public:
    static constexpr bool MadeByClass = true;

    void Flash() { light_ = 1; }
    void OnUpdate(FrameTime frame) override;

private:
    float light_ = 0;
};

class TreasureHuntClaw final : public Panel {
public:
    void PlayReset(bool withBall);  // it closes, around a new ball if there is one
    Task<> PlayOpen();              // ends when the ball falls
    engine::Vec2 GetSpawnPosition() const;

private:
    UI_NODE(Node, ballSpawnAnchor);
    UI_NODE(Node, fingerLeft);
    UI_NODE(Node, fingerRight);

    void Turn(float degrees, float seconds);
};

class TreasureHuntDropGate final : public Panel {
public:
    void PlayTriggerAnimations() { open_ = 1; }
    void OnUpdate(FrameTime frame) override;

private:
    UI_NODE(Node, doorLeft);
    UI_NODE(Node, doorRight);
    float open_ = 0;
};

class TreasureHuntItemBoard final : public ItemView<TreasureHuntBoardConfig> {
public:
    void PlayTriggerGlowAnimation() { glowAnimation.Flash(); }

private:
    UI_NODE(Node, qinNode);
    UI_NODE(Node, huangNode);
    UI_NODE(Node, hongNode);
    UI_NODE(Glow, glowAnimation);
    UI_NODE(Label, multiplierText);

    void OnShow() override;
};

class TreasureHuntRewardItem final : public ItemView<TreasureHuntRewardSlotDto> {
public:
    void PlayFlyTo(engine::Vec2 end);  // a point of the screen; it hides there

private:
    UI_NODE(Node, rewardRoot);
    UI_NODE(Label, countText);
    UI_NODE(Node, flyRoot);
    UI_NODE(Node, flyGlow);

    void OnShow() override;
};

class TreasureHuntRewardSlot final : public ItemView<TreasureHuntRewardSlotDto> {
public:
    bool IsClaimed() const { return remaining_ == 0; }
    void ApplyHit(engine::Vec2 chest);  // the last one that it needs breaks it, and the prize flies there

private:
    UI_NODE(Node, idleAnimation);
    UI_NODE(Node, diHits);
    UI_NODE(Glow, hitAnimation);
    UI_NODE(Label, hitCountText);
    UI_NODE(List<TreasureHuntRewardSlotDto>, rewardItemAnchor);

    void OnShow() override;
    void Refresh();

    int remaining_ = 0;
};

// Runs to the right, and what leaves it there comes back on the left.
class TreasureHuntBelt final : public Panel {
public:
    void SpawnRewardSlots(bool enterFromLeft);
    void OnUpdate(FrameTime frame) override;

private:
    void Place();
    float LoopWidth() const;

    std::vector<Ref<TreasureHuntRewardSlot>> slots_;
    float scroll_ = 0;
    bool isEntering_ = false;
};

}  // namespace kelvrax
