/*
 * Fires at once on touch, then after 0.2 s and at intervals of 0.05 s while held, at most once a
 * frame.
 */
#include "minigames/pinball/PinballLaunchButtonController.h"

namespace kelvrax {

void PinballLaunchButtonController::OnPressed() {
    isPressed_ = true;
    wait_ = HoldThreshold + Interval;
    if (onFire) onFire();
}

void PinballLaunchButtonController::OnUpdate(engine::FrameTime frame) {
    if (!isPressed_) return;
    wait_ -= frame.dt;
    if (wait_ > 0) return;
    wait_ = Interval;
    if (onFire) onFire();
}

}  // namespace kelvrax
