/*
 * Builds the golf world below one node from markup and wires it together: the course's layout
 * serves the flight's reckoning and the ball alike.
 */
#include "minigames/golf/GolfPlace.h"

#include "engine/app/Scene.h"
#include "engine/ui/Markup.h"
#include "minigames/golf/GolfTuning.h"

namespace kelvrax {

engine::Ref<GolfPlace> GolfPlace::Make() {
    return engine::Scene::Root().NewChild("Golf").Add<GolfPlace>();
}

void GolfPlace::OnCreate() {
    const auto make = [this](const char* name) -> engine::Node& {
        return GetNode().Add(engine::Markup::Game().Make(name));
    };
    engine::Node& hills = make("golf.hills");
    // Read into course_ just below, so the flight is reckoned on the same map that is shown.
    engine::Node& course = make(GolfTuning::Now().isTestMap ? "golf.test" : "golf.course");
    course_.emplace(course);
    player_ = &make("golf.tee").Add<GolfPlayer>();
    ball_ = &make("golf.ball").Add<GolfBall>();
    ball_->SetCourse(course);
    camera_ = &GetNode().Add<GolfCameraController>();
    camera_->Show(hills, *ball_);
    // Last, as it needs all three pointers.
    ReStart();
}

void GolfPlace::ReStart() {
    ball_->ReStartGame();
    camera_->ResetCamera();
    player_->ReStart();
}

}  // namespace kelvrax
