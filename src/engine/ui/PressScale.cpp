#include "engine/ui/PressScale.h"

#include <algorithm>

namespace kelvrax::engine {
namespace {

constexpr float Pressed = 0.9f;                         // of its size
constexpr float SecondsDown = 0.2f, SecondsUp = 0.15f;  // for the whole way

}  // namespace

void PressScale::Press() {
    wanted_ = Pressed;
    SetEnabled(true);
}

void PressScale::Release() {
    wanted_ = 1;
}

void PressScale::Apply(float scale) {
    GetNode().SetScale(GetNode().Scale() * (scale / now_));
    now_ = scale;
}

void PressScale::OnUpdate(FrameTime frame) {
    const float step = (1 - Pressed) * frame.real / (wanted_ < 1 ? SecondsDown : SecondsUp);
    Apply(std::clamp(wanted_, now_ - step, now_ + step));
    if (now_ == 1 && wanted_ == 1) SetEnabled(false);
}

void PressScale::OnDisable() {
    wanted_ = 1;
    Apply(1);
}

}  // namespace kelvrax::engine
