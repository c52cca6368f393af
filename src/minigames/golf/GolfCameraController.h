// Looks at the ball: the higher it flies, the more of the course is seen. Sky, hills and the ball's size go by where
// the camera is.
#pragma once

#include <array>

#include "engine/scene/Component.h"
#include "minigames/golf/GolfBall.h"

namespace kelvrax {

class GolfCameraController final : public engine::Component {
public:
    void Show(engine::Node& hills, GolfBall& ball);
    void ResetCamera();
    void ShowPerfectEffect();  // comes nearer to the slime
    void StartFollowing();

    void OnLateUpdate(engine::FrameTime frame) override;

private:
    void Follow(float seconds);
    void Arrange();

    std::array<engine::Ref<engine::Node>, 4> layers_;  // the nearest first
    engine::Ref<GolfBall> ball_;
    float size_ = 0, x_ = 0;  // what the camera sees
    float offset_ = 0, damping_ = 0;
};

}  // namespace kelvrax
