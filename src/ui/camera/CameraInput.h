// Moves a map's camera with the screen's edges and the keyboard, and lets it spring back when it was zoomed too far.
#pragma once

#include "ui/camera/CameraControl.h"

namespace kelvrax {

class CameraInput : public engine::Component {
public:
    static constexpr bool MadeByClass = true;

    engine::Ref<CameraControl> cameraControl;
    float nearZoomPanSpeedModifier = 0.2f;  // how much slower it moves at the nearest zoom
    float screenPanThreshold = 40;          // pixels: the width of the edges
    float mouseEdgePanSpeed = 30;

    virtual void Pause() { pause_ = true; }
    virtual void Resume() { pause_ = false; }
    float GetPanSpeedForZoomLevel() const;

protected:
    void OnUpdate(engine::FrameTime frame) override;

private:
    void DoScreenEdgePan(float dt);
    void PanWithScreenCoordinates(engine::Vec2 screenPosition, float threshold, float distance);
    void DoKeyboardPan(float dt);

    bool pause_ = false;
};

}  // namespace kelvrax
