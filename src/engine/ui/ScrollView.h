// Shows a part of something larger: clips it, and lets a finger move it. What it holds keeps rolling for a while and
// comes back when it was pulled too far. A row in it scrolls sideways, everything else up and down.
#pragma once

#include <functional>

#include "engine/ui/PointerTarget.h"

namespace kelvrax::engine {

class ScrollView : public PointerTarget {
public:
    // How far it is scrolled from the start, right and down, and how far it can be; in units.
    Vec2 Offset() const { return offset_; }
    void SetOffset(Vec2 offset);
    Vec2 Range() const;

    // The same from 0 to 1, with 0, 0 at the bottom left: {0, 1} is the start.
    Vec2 Position() const;
    void SetPosition(Vec2 position);

    void Show(const Node& node);       // scrolls as little as it takes to have the whole node in view
    void ShowFirst(const Node& node);  // as near to the start as it can be
    void StayInRange();                // at once, where it would roll back
    void Stop() { speed_ = turned_ = dragged_ = {}; }
    // Rolls too fast to aim at what it shows, or will from the next picture on.
    bool Rushes() const { return speed_.Length() > 400 || dragged_ != Vec2{}; }
    void SetAxes(bool across, bool down);  // in which a finger may move it
    void SetClick(std::function<void()> click) {
        click_ = std::move(click);
    }  // what a tap that isn't for its rows does

    bool Covers(Vec2 point, bool wide) const override;  // where there is nothing to scroll, touches go through
    void OnPointerDown(const PointerEvent&) override { Stop(); }
    void OnPointerClick(const PointerEvent&) override {
        if (const auto click = click_) click();
    }
    bool Drags(Vec2 way) const override;
    void OnBeginDrag(const PointerEvent&) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent&) override;
    static constexpr float Notch = 160;  // units that the wheel moves it by, where nobody says otherwise
    void SetNotch(float units) { notch_ = units; }
    void OnWheel(Vec2 notches);  // of a mouse: right and up
    void OnUpdate(FrameTime frame) override;
    void OnPaint(Painter& painter) override;
    void OnPainted(Painter& painter) override;

private:
    std::pair<bool, bool> Axes() const;
    static void Roll(float& offset, float& speed, float range, float seconds);

    Vec2 offset_, speed_;  // units a second
    Vec2 dragged_;         // since the last frame
    Vec2 turned_;          // by the wheel, and still to go
    float notch_ = Notch;
    std::optional<std::pair<bool, bool>> axes_;
    bool held_ = false;
    std::function<void()> click_;
};

}  // namespace kelvrax::engine
