// Brings touches to what lies under them: the topmost target of the forms, or of the world behind them. Panels that can
// be seen and darkened screens keep touches from what they cover; other pictures let them through. One finger counts;
// others are ignored while it is down. What has been covered by the time it goes up isn't clicked. Who taps twice, or
// on and on, means what was there at first: until they pause, for a second at most, their taps press nothing that the
// first one has uncovered, and no button that clicks once. What has opened over it waits the whole second, pause or
// not, and so does what costs gems once it is uncovered; what a tap anywhere closes only waits out a double tap. Beside
// the game, in a wide window, touches reach what is as wide as the screen.
#pragma once

#include <initializer_list>
#include <span>

#include "engine/device/Input.h"
#include "engine/ui/PointerTarget.h"

namespace kelvrax::engine {

class SceneTree;

// A touch has just begun, and on none of these: it closes what a tap on them shows.
bool TouchBeginsBeside(std::initializer_list<const Node*> parts);

class Pointer {
public:
    explicit Pointer(SceneTree& tree) : tree_(tree) {}

    void Update(std::span<const Touch> touches);  // once a frame
    void Turn(Vec2 pixels, Vec2 notches);         // the mouse's wheel, there
    bool Down() const { return finger_.has_value(); }
    PointerTarget* Pressed() const { return target_.Get(); }
    void Release();  // the touch under way ends without a click

    // What a touch at this point of the screen, in pixels, would meet.
    Node* Under(Vec2 pixels) const;
    PointerTarget* TargetUnder(Vec2 pixels) const;
    // A tap there would click nothing now, as it comes too soon after another, or only stops a list that rolls.
    bool IsSecondTap(Vec2 pixels) const;

private:
    struct Tap {
        Vec2 place;
        Ref<PointerTarget> target;
        Ref<Node> form;
        double at = -1, again = -1;  // s, real time: the click, and the last tap there since
    };
    void Begin(const Touch& touch);
    void Move(const Touch& touch);
    void End(const Touch& touch);
    bool StartDrag();
    void LeaveClosed();
    bool WasTapped(Vec2 pixels) const;
    bool TapsOn(Vec2 pixels) const;
    bool IsCovered(const PointerTarget& target) const;

    SceneTree& tree_;
    std::optional<int> finger_;
    Ref<PointerTarget> target_;
    PointerEvent event_;
    Vec2 aside_;    // how far beside the game it began
    Vec2 touched_;  // of the target, in its coordinates
    Tap last_;
    bool inside_ = false, dragging_ = false, moved_ = false, tapsOn_ = false, isSecondTap_ = false;
};

}  // namespace kelvrax::engine
