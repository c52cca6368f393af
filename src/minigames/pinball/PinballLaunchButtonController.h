// The big button: it shoots as soon as it is touched, and goes on while it is held.
#pragma once

#include <functional>

#include "engine/ui/Button.h"

namespace kelvrax {

class PinballLaunchButtonController final : public engine::PressWatcher {
public:
    std::function<void()> onFire;

    void StopContinuousFire() { isPressed_ = false; }

    void OnUpdate(engine::FrameTime frame) override;

protected:
    void OnPressed() override;
    void OnReleased() override { StopContinuousFire(); }
    void OnDisable() override { StopContinuousFire(); }

private:
    static constexpr float HoldThreshold = 0.15f, Interval = 0.05f;
    bool isPressed_ = false;
    float wait_ = 0;
};

}  // namespace kelvrax
