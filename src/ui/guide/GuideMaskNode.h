// Darkens the screen but for the one thing that the player is to touch next. Touches reach that and nothing else.
// There is one mask; a new request moves its hole. It goes when it is closed, or when what it shows is gone; while
// another form covers that, it stands back.
// A hand taps on what lies in a rectangular hole.
#pragma once

#include <functional>

#include "engine/ui/PointerTarget.h"

namespace kelvrax {

class GuideMaskNode final : public engine::PointerTarget {
public:
    using Action = std::function<void()>;

    // The hole fits the target, wherever that moves; without one there is no hole. `shown` runs in the next frame.
    static void CreateRectangleMask(engine::Node* target, Action shown = {});
    // A circle around the target, `offset` wider than it, that closes in on it. `shown` runs when it is nearly there.
    static void CreateCircleMask(engine::Node* target, float offset, engine::Vec2 shift = {}, Action shown = {});
    // Every touch that the mask catches runs `click`; black covers everything.
    static void CreateMaskClick(Action click, Action shown = {}, bool black = false);
    static bool IsOpen();
    static void SetTargetNil();  // the hole stays to be seen, but no touch gets through
    static void CloseGuideMask();
    static void CloseGuideMask(const engine::Node* target);  // unless it shows something else by now

    void OnPointerClick(const engine::PointerEvent&) override;
    void OnUpdate(engine::FrameTime frame) override;
    void OnPaint(engine::Painter& painter) override;

private:
    enum class Hole { None, Rectangle, Circle };
    static GuideMaskNode& Open(const engine::Node* target);
    void Show(Hole hole, engine::Node* target, Action shown);
    void ScrollToTarget() const;
    void MoveHand();
    engine::Rect TargetRect() const;  // in the mask's coordinates
    bool IsTargetCovered() const;

    Hole hole_ = Hole::None;
    engine::Ref<engine::Node> target_, hand_;
    bool hasTarget_ = false, touchesPass_ = true, black_ = false, standsBack_ = false;
    float offset_ = 0, wider_ = 0;  // wider: than the circle will be
    engine::Vec2 shift_;
    Action shown_, click_;
};

}  // namespace kelvrax
