/*
 * Moves the golf camera each frame, and with it the sky, the hill layers and the ball's size.
 * While the ball moves, Follow eases size_, offset_ and x_ towards what its place asks for; before
 * the hit, tweens may drive size_ and x_ instead. Arrange alone turns these fields into positions
 * and scales, so whatever writes them shows at the next late update.
 */
#include "minigames/golf/GolfCameraController.h"

#include <algorithm>
#include <cmath>

#include "engine/app/Scene.h"
#include "engine/draw/Screen.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Camera.h"
#include "engine/ui/Markup.h"
#include "framework/CurvedScreenComponent.h"
#include "minigames/golf/GolfTuning.h"

namespace kelvrax {
namespace {

using engine::Vec2;

constexpr float BaseSize = 12;
constexpr float HighestBall = 0.5f;  // between the screen's middle and its top: below the gauge

// Of the screen's: the lawn lies above the buttons, also in windows that are less high.
float LawnHeight() {
    constexpr float Buttons = 760;
    // The share of the window's height that the buttons take: with 1 pixel to the unit, a window
    // 1900 pixels high gives 0.4.
    return Buttons * engine::Screen::PixelsPerUnit() / engine::Screen::Pixels().y;
}

}  // namespace

void GolfCameraController::Show(engine::Node& hills, GolfBall& ball) {
    static constexpr const char* names[] = {"foreground", "midground", "background", "farBackground"};
    for (std::size_t i = 0; i < layers_.size(); ++i) layers_[i] = engine::Markup::Find(hills, names[i]);
    ball_ = ball;
    ResetCamera();
}

void GolfCameraController::ResetCamera() {
    // Tweens still running would write over the values set below.
    engine::Tween::KillOf(*this);
    size_ = BaseSize;
    x_ = offset_ = damping_ = 0;
    Arrange();
}

void GolfCameraController::ShowPerfectEffect() {
    constexpr float Near = 8, Aside = -1.5f, Length = 1.5f;
    const auto move = [this](float& value, float end) {
        // The lambdas hold a reference to the member itself, so the tween lives on this component;
        // SetTarget lets KillOf find it.
        engine::Tween::To([&value] { return value; }, [&value](float now) { value = now; }, end, Length)
            .SetEase(engine::Ease::InOutQuad)
            .SetTarget(*this);
    };
    move(size_, Near);
    move(x_, Aside);
}

void GolfCameraController::StartFollowing() {
    // The close-up's tweens and Follow write the same fields, so the tweens end before the ball
    // moves.
    engine::Tween::KillOf(*this);
    damping_ = GolfTuning::Now().initDampingX;
}

void GolfCameraController::OnLateUpdate(engine::FrameTime frame) {
    if (ball_ && ball_->IsMoving()) Follow(frame.dt);
    Arrange();
}

void GolfCameraController::Follow(float seconds) {
    const GolfTuning& tuning = GolfTuning::Now();
    const auto ease = [seconds](float& value, float target, float speed) {
        // Capped at 1, so that a long frame lands on the target and not beyond it.
        value += (target - value) * std::clamp(speed * seconds, 0.0f, 1.0f);
    };
    const Vec2 ball = ball_->Place();
    ease(size_, BaseSize + std::max(ball.y - tuning.zoomYThreshold, 0.0f) * tuning.zoomPerY, tuning.zoomLerpSpeed);
    ease(offset_, std::max(ball.y - tuning.trackedYThreshold, 0.0f) * tuning.trackedOffsetX, tuning.trackedLerpSpeed);
    ease(damping_, 0, tuning.dampingLerpSpeed);

    // The damping is the time in which all but a hundredth of the way is made good; the ball stays on the screen.
    constexpr float Hundredth = 4.6f, Seen = 0.7f;
    const float target = ball.x + offset_;
    // From 0.01 downwards the camera sits right on the target, which also keeps the division away
    // from zero.
    x_ += (target - x_) * (damping_ > 0.01f ? 1 - std::exp(-Hundredth * seconds / damping_) : 1);
    const Vec2 screen = engine::Screen::Pixels();
    const float most = size_ * screen.x / screen.y * Seen;
    x_ = std::clamp(x_, ball.x - most, ball.x + most);
}

void GolfCameraController::Arrange() {
    engine::Camera* camera = engine::Camera::Main();
    if (!camera) return;
    const GolfTuning& tuning = GolfTuning::Now();
    const float highest = ball_ ? ball_->Place().y - size_ * HighestBall : 0;
    // Puts height 0 just above the buttons: at size 12 and a lawn height of 0.4 the middle is at
    // 2.4, the lower edge at -9.6, which is 0.4 of the 24 seen. A high ball lifts the camera
    // further.
    const Vec2 place{x_, std::max(size_ * (1 - 2 * LawnHeight()), highest)};
    camera->SetSize(size_);
    camera->GetNode().SetPosition(place);
    CurvedScreenComponent::SetCurvedScreen((size_ - BaseSize) * -tuning.curvedScreenFactor);
    if (engine::Node* sky = engine::Scene::Root().Find(engine::Scene::Ground)) {
        sky->SetPosition(place);
        sky->SetScale(size_ / BaseSize);
    }
    const float factors[] = {tuning.foregroundFactor, tuning.midgroundFactor, tuning.backgroundFactor,
                             tuning.farBackgroundFactor};
    // A factor of 1 moves a layer along with the camera, 0 leaves it in the world.
    for (std::size_t i = 0; i < layers_.size(); ++i)
        if (layers_[i]) layers_[i]->SetPosition(Vec2{x_ * factors[i], 0});
    // At size 18 and a golfFactor of 0.5 the ball is drawn 1.25 times as large, at BaseSize as it
    // is.
    if (ball_) ball_->GetNode().SetScale((size_ / BaseSize - 1) * tuning.golfFactor + 1);
}

}  // namespace kelvrax
