// The pinball machine on its screen. A shot is paid first; up to 15 balls make a round, which is settled when none of
// them flies any more: chests open, the tiger's slot machine turns, and the table is ready again.
//     machineView.onChange = [this] { … };    orbs, the round, or whether it can shoot
//     machineView.TryLaunch();
#pragma once

#include <functional>
#include <optional>

#include "minigames/pinball/PinballPieces.h"
#include "minigames/pinball/PinballTable.h"

namespace kelvrax {

struct PinballSessionState {  // what the balls of a round have brought
    int TigerHoleCount = 0;
    int slotLaunchSeq = 0;  // of the first ball in the tiger's mouth
    std::int64_t DragonBallCount = 0;
    std::int64_t DragonScaleCount = 0;  // with those of the slot machine
    std::vector<RewardsDto> chests;

    std::vector<RewardsDto> All() const;
};

class PinballMachineView final : public Panel {
public:
    std::function<void()> onChange;
    std::function<void()> onScales;  // some have reached their counter

    void TryLaunch();
    bool IsRoundInProgress() const { return launched_ > 0 || pending_ || settling_; }
    bool CanLaunchMore() const;  // in this round
    bool HasEnoughMaterialForLaunch() const;
    void RefreshHoles();

private:
    static constexpr int MaxLaunchesPerRound = 15;

    UI_NODE(Node, boardRoot);
    UI_NODE(Node, launchAnchor);  // the ball on the spring
    UI_NODE(Node, springAnimation);
    UI_NODE(Node, tigerAnimation);

    void OnShow() override;
    void OnHide() override;
    void OnUpdate(FrameTime frame) override;

    Task<> Launch();
    void Shoot(int launch);
    void PrepareNextChargeBall();
    void Changed();

    void HandleBallTouched(PinballBall& ball, const std::string& what);
    void StoreHits();
    void HandleBallEnded(const PinballBall& ball, std::string_view where);
    void HandleBallEnteredHole(const PinballBall& ball, PinballHole& hole);
    void HandleBallEnteredTigerZone(const PinballBall& ball);
    void HandleBallMissed(const PinballBall& ball, std::string_view reason);
    void TryTriggerRoundSettlement();
    void FlyReward(const RewardsDto& reward, engine::Vec2 from);

    Task<> SettleRound();
    Task<> OpenChests();
    Task<> OpenChest(PinballRewardBox& box);
    Task<> PlaySlotMachine();

    PinballHole* FindHole(std::string_view zone) const;
    std::vector<PinballRewardBox*> Boxes() const;  // the yellow one first

    PinballLaunchConfig config_;
    std::optional<PinballTable> table_;
    engine::Vec2 seat_;
    PinballSessionState session_;
    int launched_ = 0;        // balls of this round
    bool pending_ = false;    // one is being paid
    bool isShort_ = false;    // the round has run out of orbs
    bool hasLanded_ = false;  // a ball of this round has brought something
    bool hasHit_ = false;     // a ball has hit a chest in this frame
    bool settling_ = false;
};

}  // namespace kelvrax
