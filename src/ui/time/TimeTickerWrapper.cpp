/*
 * Runs a countdown on frame time and writes it to a label within its node. ResetTicker sets the
 * time and halts, StartTicker lets it run.
 */
#include "ui/time/TimeTickerWrapper.h"

#include "engine/scene/Node.h"
#include "engine/text/Label.h"
#include "framework/text/DateTimeUtility.h"

namespace kelvrax {

void TimeTickerWrapper::ResetTicker(float seconds) {
    leftSec_ = seconds;
    started_ = false;
    UpdateTimeText();
}

void TimeTickerWrapper::StartTicker(std::function<void()> onEnd) {
    onEnd_ = std::move(onEnd);
    started_ = true;
}

void TimeTickerWrapper::OnUpdate(engine::FrameTime frame) {
    if (!started_) return;
    leftSec_ = std::max(0.0f, leftSec_ - frame.dt);
    UpdateTimeText();
    if (leftSec_ > 0) return;
    started_ = false;
    // onEnd_ is emptied before the call; clearing it afterwards would wipe the callback of a
    // countdown started inside.
    if (const auto onEnd = std::exchange(onEnd_, {})) onEnd();  // it may start the next countdown
}

void TimeTickerWrapper::UpdateTimeText() {
    if (auto* label = GetNode().GetInChildren<engine::Label>(true))
        label->SetValue(DateTimeUtility::doFormatSecondStr(static_cast<int>(leftSec_)));
}

}  // namespace kelvrax
