/*
 * Keeps where the look and the camera shall be apart from where they are now. Zooming, panning and
 * tracking end in Look, which sets only the goals, from the allowed rectangle, the angle and the
 * distance. Each frame then draws the current points after the goals and places the node. OnStart
 * has to come first, as it takes the starting place from the node and finds the point of the floor
 * in the middle of the screen.
 */
#include "ui/camera/CameraControl.h"

namespace kelvrax {

using engine::Vec2;
using engine::Vec3;

namespace {

// Comes as near as it can within the time without swinging past it.
Vec3 Follow(Vec3 from, Vec3 to, Vec3& velocity, float seconds, float dt) {
    if (seconds <= 0) {
        velocity = {};
        return to;
    }
    // A critically damped spring, solved exactly for the frame's length, so that a long frame
    // stays stable. With 0.5 seconds pull is 4, and a frame of 0.1 from rest leaves 1.4 * 0.67, or
    // 94% of the way.
    const float pull = 2 / seconds, rest = std::exp(-pull * dt);
    const Vec3 away = from - to, drift = (velocity + away * pull) * dt;
    velocity = (velocity - drift * pull) * rest;
    return to + (away + drift) * rest;
}

// A map that is smaller than what is seen of it has no room.
float Within(float value, float from, float room) {
    return std::clamp(value, from, from + room);
}

}  // namespace

void CameraControl::OnStart() {
    camera_ = {GetNode().WorldPosition(), Unit(view)};
    cameraPosition_ = camera_.position;
    lookPosition_ = currentLookPosition_ =
        camera_.ToFloor(engine::Screen::Pixels() * 0.5f, floorY).value_or(Vec3{0, floorY, 0});
    zoomDist_ = rawZoomDist_ = (currentLookPosition_ - cameraPosition_).Length();
    RecalculateBoundingRect();
    SetZoom(furthestZoom);
}

float CameraControl::CalculateZoomRatio() const {
    if (nearestZoom == furthestZoom) return 0;
    return std::clamp((zoomDist_ - nearestZoom) / (furthestZoom - nearestZoom), 0.0f, 1.0f);
}

// Most of the turn happens near the nearest zoom.
Vec3 CameraControl::GetToCamVector() const {
    const float near = 1 - CalculateZoomRatio();
    // At a ratio of 0.5 the share is 0.75, so half way out three quarters of the turn are done.
    // Both directions are negated because the result leads from the floor up to the camera.
    return TurnFromUp::Between(TurnFromUp(zoomedCamAngle * -1), TurnFromUp(view * -1), 1 - near * near).Direction();
}

void CameraControl::SetZoom(float newZoom) {
    const auto beyond = [this](float distance) { return std::log(distance + 1) / std::log(zoomLogFactor); };
    zoomDist_ = std::clamp(newZoom, nearestZoom, furthestZoom);
    rawZoomDist_ = springyZoom ? newZoom : zoomDist_;
    // With the defaults 49 gives 40 + log10(9 + 1) = 41. Asking for more than maxZoom brings no
    // more distance, though rawZoomDist_ keeps what was asked.
    if (springyZoom && newZoom > furthestZoom) zoomDist_ += beyond(std::min(newZoom, maxZoom) - furthestZoom);
    if (springyZoom && newZoom < nearestZoom) zoomDist_ -= beyond(nearestZoom - newZoom);
    RecalculateBoundingRect();
    // A pan by nothing clamps the look point to the new bounds and puts the camera at the new
    // distance.
    PanCamera({});
}

void CameraControl::ZoomDecay() {
    const float limit = std::clamp(rawZoomDist_, nearestZoom, furthestZoom);
    if (!springyZoom || rawZoomDist_ == limit) return;
    // At a dt of 0.02 the share is 0.4, which takes 50 back to 46 where the limit is 40. The cap
    // at 1 keeps a long frame from going past the limit.
    const float share = std::min(zoomRecoverSpeed * engine::Clock::Frame().dt, 1.0f);
    SetZoom(rawZoomDist_ + (limit - rawZoomDist_) * share);
}

void CameraControl::Look(Vec3 at) {
    lookPosition_ = {Within(at.x, lookBounds_.x, lookBounds_.w), at.y, Within(at.z, lookBounds_.y, lookBounds_.h)};
    cameraPosition_ = lookPosition_ + GetToCamVector() * zoomDist_;
}

void CameraControl::PanCamera(Vec3 panDelta) {
    Look(lookPosition_ + panDelta);
}

void CameraControl::PanTo(Vec3 position) {
    Look({position.x, floorY, position.z});
}

void CameraControl::TrackObject(engine::Node& object) {
    trackingObject_ = object;
    PanTo(object.WorldPosition());
}

// The point that it looks at may go as far as what is seen at the screen's edges stays on the map.
void CameraControl::RecalculateBoundingRect() {
    Perspective target{cameraPosition_, camera_.forward};
    target.LookAt(lookPosition_);
    const Vec2 screen = engine::Screen::Pixels();
    const Vec3 bottom = target.ToFloor({0, 0}, floorY).value_or(Vec3()),
               top = target.ToFloor({0, screen.y}, floorY).value_or(Vec3()),
               middle = target.ToFloor(screen * 0.5f, floorY).value_or(Vec3(cameraPosition_.x, 0, 0));
    const float left = bottom.x - middle.x, below = bottom.z - middle.z, above = top.z - middle.z;
    // A map from -10 with a width of 20, of which 4 are seen left of the middle, gives -6 and a
    // width of 12. Sizes stop at 0 because std::clamp needs an upper bound that isn't below the
    // lower.
    lookBounds_ = {mapSize.x - left, mapSize.y - below, std::max(mapSize.w + 2 * left, 0.0f),
                   std::max(mapSize.h + below - above, 0.0f)};
}

void CameraControl::OnUpdate(engine::FrameTime frame) {
    RecalculateBoundingRect();
    if (trackingObject_) {
        PanTo(trackingObject_->WorldPosition());
        if (!trackingObject_->ActiveInTree()) StopTracking();
    }
    currentLookPosition_ = Follow(currentLookPosition_, lookPosition_, lookVelocity_, lookDampFactor, frame.dt);
    camera_.position = Follow(camera_.position, cameraPosition_, cameraVelocity_, movementDampFactor, frame.dt);
    camera_.LookAt(currentLookPosition_);
    GetNode().SetWorldPosition(camera_.position);
}

}  // namespace kelvrax
