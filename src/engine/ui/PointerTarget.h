// Base of everything that fingers and the mouse work: buttons, sliders, scroll views, and areas of the game's own.
// A touch belongs to the target on which it began until it ends, unless a scroll view around it takes the drag over.
#pragma once

#include <functional>
#include <optional>

#include "engine/scene/Node.h"

namespace kelvrax::engine {

struct PointerEvent {
    Vec2 position;  // in the screen's pixels, from the bottom left
    Vec2 moved;     // since the last event
    Vec2 began;     // where the touch began
};

class PointerTarget : public Component {
public:
    static constexpr float LeastSize = 88;  // a finger is no sharper than this

    virtual void OnPointerDown(const PointerEvent&) {}
    virtual void OnPointerExit(const PointerEvent&) {}   // the finger has left it, or somebody else has taken it over
    virtual void OnPointerUp(const PointerEvent&) {}     // wherever the finger is by then
    virtual void OnPointerClick(const PointerEvent&) {}  // went up where it went down, without a drag
    virtual void OnBeginDrag(const PointerEvent&) {}
    virtual void OnDrag(const PointerEvent&) {}
    virtual void OnEndDrag(const PointerEvent&) {}

    virtual bool Drags(Vec2 /*moved*/) const { return false; }  // whether a drag that way is for this target

    // Where it can be touched, if not on its node's rectangle; nodes of the world have none.
    void SetArea(const Rect& area) { area_ = area; }

    // A point in the node's coordinates. `wide`: small ones answer for their surroundings too.
    virtual bool Covers(Vec2 point, bool wide) const;

    Vec2 ToLocal(Vec2 pixels) const;

private:
    std::optional<Rect> area_;
};

// Says at which points touches reach its node and what lies in it; everywhere else they go through.
class HitFilter : public Component {
public:
    explicit HitFilter(std::function<bool(Vec2 point)> reaches) : reaches_(std::move(reaches)) {}
    bool Reaches(Vec2 point) const { return reaches_(point); }

private:
    std::function<bool(Vec2)> reaches_;
};

// Hands the events of its node to whoever wants them.
class PointerEvents : public PointerTarget {
public:
    using Handler = std::function<void(const PointerEvent&)>;
    Handler down, exit, up, click, beginDrag, drag, endDrag;

    void OnPointerDown(const PointerEvent& event) override { Tell(down, event); }
    void OnPointerExit(const PointerEvent& event) override { Tell(exit, event); }
    void OnPointerUp(const PointerEvent& event) override { Tell(up, event); }
    void OnPointerClick(const PointerEvent& event) override { Tell(click, event); }
    void OnBeginDrag(const PointerEvent& event) override { Tell(beginDrag, event); }
    void OnDrag(const PointerEvent& event) override { Tell(drag, event); }
    void OnEndDrag(const PointerEvent& event) override { Tell(endDrag, event); }
    bool Drags(Vec2) const override { return beginDrag || drag || endDrag; }

private:
    static void Tell(Handler handler, const PointerEvent& event) {  // a copy: it may end its owner
        if (handler) handler(event);
    }
};

}  // namespace kelvrax::engine
