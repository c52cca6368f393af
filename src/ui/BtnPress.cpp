#include "ui/BtnPress.h"

#include <algorithm>

#include "engine/base/Clock.h"

namespace kelvrax {
namespace {

constexpr float SlowRepeat = 0.1f, FastRepeat = 1.0f / 15, FastAfter = 1;
constexpr float FirstPicture = 0.1f;  // s, at most: the finger has been down for a part of it only

void Call(std::function<void()> listener) {  // a copy: it may end its owner
    if (listener) listener();
}

}  // namespace

float BtnPress::Interval() const {
    return downTime_ > FastAfter ? FastRepeat : SlowRepeat;
}

void BtnPress::OnPressed() {
    isDown_ = true;
    isPress_ = hasActed_ = false;
    downTime_ = 0;
    timer_ = SlowRepeat;
}

void BtnPress::OnPointerUp() {
    if (std::exchange(isDown_, false)) Call(onPointerUp);
}

void BtnPress::OnClicked() {
    if (std::exchange(isPress_, false)) return;  // the end of a hold is no tap
    if (clickTimes_++ == 0) sinceFirstClick_ = 0;
}

void BtnPress::OnAppFocus(bool focused) {
    if (focused) OnPointerUp();  // nobody knows what the finger did meanwhile
}

void BtnPress::OnUpdate(engine::FrameTime frame) {
    const engine::Ref<BtnPress> self = this;
    if (isDown_) UpdateHold(downTime_ > 0 ? frame.real : std::min(frame.real, FirstPicture));
    if (!self || clickTimes_ == 0) return;
    sinceFirstClick_ += frame.real;
    if (sinceFirstClick_ < doubleClickIntervalTime) return;
    Call(std::exchange(clickTimes_, 0) >= 2 ? onDoubleClick : onClick);
}

void BtnPress::UpdateHold(float seconds) {
    downTime_ += seconds;
    if (downTime_ <= pressDurationTime) return;
    const bool begins = !std::exchange(isPress_, true);
    if (responseOnceByPress) {
        if (begins) Act();
        return;
    }
    timer_ -= seconds;
    if (timer_ > 0) return;
    timer_ = Interval();
    Act();
}

void BtnPress::Act() {
    hasActed_ = onPress != nullptr;
    Call(onPress);
}

void DoubleClickButton::OnClicked() {
    const double now = engine::Clock::Now();
    if (!firstTap_ || now - *firstTap_ >= doubleClickTimeThreshold) {
        firstTap_ = now;
        return;
    }
    firstTap_.reset();
    Call(action_);
}

}  // namespace kelvrax
