// The claw machine on its screen. The server takes a ball before the claw opens; when the last of those that it became
// has gone, the server hears what they hit, and only then the next one can fall.
//     machineView.onChange = [this] { … };    balls, prizes, or whether it can drop one
//     machineView.TryLaunch();
#pragma once

#include "minigames/hunt/TreasureHuntField.h"
#include "minigames/hunt/TreasureHuntPieces.h"

namespace kelvrax {

class TreasureHuntMachineView final : public Panel {
public:
    std::function<void()> onChange;
    Ref<Node> rewardPreviewTarget;  // the chest to which broken prizes fly

    bool CanLaunch() const;
    bool CanReturnToPinball() const { return state_ == State::Ready; }
    void TryLaunch();
    void RefreshClaw();  // it holds a ball as long as one can fall

    void OnUpdate(FrameTime frame) override;

private:
    enum class State { Ready, Launching, Dropping, Settling };

    UI_NODE(TreasureHuntField, playBounds);
    UI_NODE(TreasureHuntClaw, claw);
    UI_NODE(TreasureHuntDropGate, dropGate);
    UI_NODE(TreasureHuntBelt, rewardListRoot);
    UI_NODE(Node, conveyorAnimation);  // its wheels

    void OnInit() override;
    void OnShow() override;
    void OnHide() override { StoreHits(); }

    void Change(State state);
    void HitPrize(const Node& zone);
    void StoreHits();
    Task<> Launch();
    Task<> Settle();

    State state_ = State::Ready;
    std::vector<int> hits_;  // slots, since the last frame
};

}  // namespace kelvrax
