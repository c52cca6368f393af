// Something to tap. It shrinks a little under the finger and tells its listeners when it was clicked.
#pragma once

#include <functional>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/ui/PointerTarget.h"

namespace kelvrax::engine {

// Sits beside a button and sees how it is touched, for what more than a click can do.
class PressWatcher : public Component {
public:
    static constexpr bool MadeByClass = true;

protected:
    friend class Button;
    virtual void OnPressed() {}
    virtual void OnReleased() {}                     // up again, or the finger has left it
    virtual void OnClicked() {}                      // after OnReleased
    virtual bool HasActed() const { return false; }  // by this touch, whose end then is no click
};

class Button : public PointerTarget {
public:
    void AddClick(std::function<void()> listener) { listeners_.push_back(std::move(listener)); }
    void ClearClicks() { listeners_.clear(); }
    bool HasClicks() const { return !listeners_.empty(); }
    void Click();  // as if it had been tapped

    bool Interactable() const { return interactable_; }
    void SetInteractable(bool interactable) {
        interactable_ = interactable;
    }  // false: it takes touches and does nothing

    // It takes no tap for a moment: what it does has just changed, or it has just come, under a finger that may go on.
    void Rest(float seconds = 0.6f) { restsUntil_ = Clock::RealNow() + seconds; }

    // A double tap is one click: a second one would undo the first, or do the same to what has come there.
    bool ClicksOnce() const { return clicksOnce_; }
    void SetClicksOnce(bool once = true) { clicksOnce_ = once; }

    // It takes gems without a question: who taps on through what lay over it hasn't seen the price.
    bool Costs() const { return costs_; }
    void SetCosts(bool costs = true) { costs_ = costs; }

    // It leads out of what it lies on, and so does the key that closes.
    bool IsExit() const { return isExit_; }
    void SetExit(bool isExit = true) { isExit_ = isExit; }

    void OnPointerDown(const PointerEvent&) override;
    void OnPointerExit(const PointerEvent&) override;
    void OnPointerUp(const PointerEvent&) override;
    void OnPointerClick(const PointerEvent&) override;

private:
    bool Shrinks() const;

    std::vector<std::function<void()>> listeners_;
    bool interactable_ = true, clicksOnce_ = false, costs_ = false, isExit_ = false;
    double restsUntil_ = -1;  // s, real time
};

}  // namespace kelvrax::engine
