// Counts down minutes and seconds in game time, and calls back at zero.
#pragma once

#include <functional>

#include "engine/scene/Component.h"

namespace kelvrax {

class TimeTickerWrapper : public engine::Component {
public:
    static constexpr bool MadeByClass = true;
    void ResetTicker(float seconds);  // shows them and waits
    void StartTicker(std::function<void()> onEnd);
    float getCurLeftSec() const { return leftSec_; }

protected:
    void OnUpdate(engine::FrameTime frame) override;

private:
    void UpdateTimeText();

    float leftSec_ = 0;
    bool started_ = false;
    std::function<void()> onEnd_;
};

}  // namespace kelvrax
