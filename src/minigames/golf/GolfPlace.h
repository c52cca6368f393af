// All that stands in the world under the golf screen: hills, course, tee, ball, and what the camera does. It goes with
// its node, or with the scene.
#pragma once

#include "minigames/golf/GolfCameraController.h"
#include "minigames/golf/GolfPlayer.h"

namespace kelvrax {

class GolfPlace final : public engine::Component {
public:
    static engine::Ref<GolfPlace> Make();  // in the scene

    const GolfCourse& Course() const { return *course_; }
    GolfPlayer& Player() const { return *player_; }
    GolfBall& Ball() const { return *ball_; }
    GolfCameraController& Camera() const { return *camera_; }

    void ReStart();  // for the next swing

private:
    void OnCreate() override;

    std::optional<GolfCourse> course_;
    GolfPlayer* player_ = nullptr;  // below this node
    GolfBall* ball_ = nullptr;
    GolfCameraController* camera_ = nullptr;
};

}  // namespace kelvrax
