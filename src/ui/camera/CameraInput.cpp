/*
 * Turns a cursor near the screen's edges and the arrow keys into pans of the bound CameraControl,
 * then lets its zoom recover. While it is paused or has no camera, none of this happens, the
 * recovery included.
 */
#include "ui/camera/CameraInput.h"

#include "engine/device/Input.h"

namespace kelvrax {

using engine::Vec2;

float CameraInput::GetPanSpeedForZoomLevel() const {
    if (!cameraControl) return 1;
    // With a modifier of 0.2 a ratio of 0.5 gives 0.2 + 0.8 * 0.5 = 0.6 of the full speed.
    return nearZoomPanSpeedModifier + (1 - nearZoomPanSpeedModifier) * cameraControl->CalculateZoomRatio();
}

void CameraInput::OnUpdate(engine::FrameTime frame) {
    if (pause_ || !cameraControl) return;
    DoScreenEdgePan(frame.dt);
    DoKeyboardPan(frame.dt);
    cameraControl->ZoomDecay();
}

void CameraInput::DoScreenEdgePan(float dt) {
    const Vec2 cursor = engine::Input::Cursor(), screen = engine::Screen::Pixels();
    if (engine::Rect{0, 0, screen.x, screen.y}.Contains(cursor))
        PanWithScreenCoordinates(cursor, screenPanThreshold, mouseEdgePanSpeed * dt);
}

// The nearer the pointer is to the edge, the faster.
void CameraInput::PanWithScreenCoordinates(Vec2 screenPosition, float threshold, float distance) {
    const Vec2 screen = engine::Screen::Pixels();
    const auto pan = [&](float fromEdge, engine::Vec3 way) {
        if (fromEdge >= threshold || cameraControl->Tracking()) return;
        // At a threshold of 40 the edge itself gives 1 and 20 pixels give 1 + ln(0.5) = 0.31. From
        // about 25 pixels on the logarithm is below -1, and the clamp leaves no movement.
        const float amount = std::clamp(1 + std::log((threshold - fromEdge) / threshold), 0.0f, 1.0f);
        cameraControl->PanCamera(way * (distance * amount * GetPanSpeedForZoomLevel()));
    };
    pan(screenPosition.x, {-1, 0, 0});
    pan(screen.x - screenPosition.x, {1, 0, 0});
    if (screen.x - screenPosition.x < threshold) cameraControl->StopTracking();
    pan(screenPosition.y, {0, 0, -1});
    pan(screen.y - screenPosition.y, {0, 0, 1});
}

void CameraInput::DoKeyboardPan(float dt) {
    const Vec2 way = engine::Input::Arrows();
    if (way == Vec2()) return;
    cameraControl->PanCamera(engine::Vec3{way.x, 0, way.y} * (dt * mouseEdgePanSpeed * GetPanSpeedForZoomLevel()));
    // Otherwise the next PanTo of the tracked object would undo what the keys moved.
    cameraControl->StopTracking();
}

}  // namespace kelvrax
