#include "engine/ui/PressScale.h"

#include <algorithm>

namespace kelvrax::engine {
namespace {

constexpr float ChangeASecond = 0.8f;

}  // namespace

void PressScale::Press(float scale) {
    wanted_ = scale;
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
    const float step = ChangeASecond * frame.real;
    Apply(std::clamp(wanted_, now_ - step, now_ + step));
    if (now_ == 1 && wanted_ == 1) SetEnabled(false);
}

void PressScale::OnDisable() {
    wanted_ = 1;
    Apply(1);
}

}  // namespace kelvrax::engine
