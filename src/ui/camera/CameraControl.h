// Looks down at a map, at a point of its floor. That point can be moved as long as nothing beyond the map is seen, and
// can follow something. The nearer the camera comes, the more it looks from the side; beyond the nearest and the
// furthest zoom it moves ever less, and springs back. It sits on the node that is the camera's place.
#pragma once

#include "engine/scene/Node.h"
#include "ui/camera/Perspective.h"

namespace kelvrax {

class CameraControl final : public engine::Component {
public:
    static constexpr bool MadeByClass = true;

    // Of the scene. Its floor is measured in x and z.
    engine::Vec3 view{0, -1, 1};            // the way it looks from the furthest zoom
    engine::Vec3 zoomedCamAngle{0, -1, 2};  // and from the nearest
    engine::Rect mapSize{-10, -10, 20, 20};
    float floorY = 0;
    float lookDampFactor = 0, movementDampFactor = 0;  // seconds that the look and the camera lag behind
    float nearestZoom = 15, furthestZoom = 40, maxZoom = 60;
    float zoomLogFactor = 10, zoomRecoverSpeed = 20;
    bool springyZoom = true;

    void SetZoom(float newZoom);
    void ZoomCameraRelative(float zoomDelta) { SetZoom(rawZoomDist_ + zoomDelta); }
    void ZoomDecay();                  // springs back, by as much as this frame is long
    float CalculateZoomRatio() const;  // 0 nearest, 1 furthest
    float zoomDist() const { return zoomDist_; }
    float rawZoomDist() const { return rawZoomDist_; }  // as it was asked for

    void PanCamera(engine::Vec3 panDelta);
    void PanTo(engine::Vec3 position);
    void TrackObject(engine::Node& object);  // as long as it is active
    void StopTracking() { trackingObject_.Reset(); }
    bool Tracking() const { return static_cast<bool>(trackingObject_); }

    engine::Vec3 lookPosition() const { return lookPosition_; }
    engine::Vec3 cameraPosition() const { return cameraPosition_; }
    const engine::Rect& lookBounds() const { return lookBounds_; }
    engine::Vec2 GetScreenPos(engine::Vec3 worldPoint) const { return camera_.ToScreen(worldPoint); }

private:
    void OnStart() override;
    void OnUpdate(engine::FrameTime frame) override;
    void RecalculateBoundingRect();
    void Look(engine::Vec3 at);
    engine::Vec3 GetToCamVector() const;

    Perspective camera_;
    engine::Vec3 lookPosition_, cameraPosition_;  // where they shall be
    engine::Vec3 currentLookPosition_;
    engine::Vec3 lookVelocity_, cameraVelocity_;
    engine::Rect lookBounds_;
    float zoomDist_ = 0, rawZoomDist_ = 0;
    engine::Ref<engine::Node> trackingObject_;
};

}  // namespace kelvrax
