// A button that repeats its action while it is held, and tells one tap from two.
//   UI_NODE(BtnPress, btnUpgrade);   btnUpgrade.onPress = [this] { Upgrade(); };
// Without a holder of its own for taps, use the Button beside it: `onClick` only comes when no second tap can follow.
#pragma once

#include <functional>

#include "engine/ui/Button.h"

namespace kelvrax {

class BtnPress : public engine::PressWatcher {
public:
    std::function<void()> onPress, onPointerUp, onClick, onDoubleClick;

    float pressDurationTime = 1;       // how long a touch lasts before it counts as held
    bool responseOnceByPress = false;  // one onPress for each hold
    float doubleClickIntervalTime = 0.5f;

    void OnPointerUp();  // ends a hold from the code, though the finger may stay

    void OnUpdate(engine::FrameTime frame) override;
    void OnAppFocus(bool focused) override;

protected:
    virtual float Interval() const;  // until the next repeat
    void OnPressed() override;
    void OnReleased() override { OnPointerUp(); }
    void OnClicked() override;
    bool HasActed() const override { return hasActed_; }
    void OnDisable() override { isDown_ = false; }

private:
    void UpdateHold(float seconds);
    void Act();

    bool isDown_ = false, isPress_ = false;  // isPress: this touch is a hold, not a tap
    bool hasActed_ = false;                  // and has called onPress
    float downTime_ = 0, timer_ = 0;
    int clickTimes_ = 0;
    float sinceFirstClick_ = 0;
};

// The same without getting faster: for what costs much at each step.
class BtnPressWithGameSpeed final : public BtnPress {
protected:
    float Interval() const override { return 0.1f; }
};

// Runs its action when it is tapped twice in a short time.
class DoubleClickButton final : public engine::PressWatcher {
public:
    float doubleClickTimeThreshold = 0.5f;
    void InitDoubleClickAction(std::function<void()> action) { action_ = std::move(action); }

protected:
    void OnClicked() override;

private:
    std::function<void()> action_;
    std::optional<double> firstTap_;
};

}  // namespace kelvrax
