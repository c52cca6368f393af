// What fingers, mouse and keyboard did. The main loop takes it over once a frame and nothing changes within one.
// However quick a tap was, it begins in one frame and ends in a later one.
#pragma once

#include <string>
#include <vector>

#include "engine/base/Geometry.h"

namespace kelvrax::engine {

struct Touch {
    enum class Phase {
        Began,
        Moved,
        Stationary,
        Ended,
        Canceled
    };               // canceled: the finger is gone, but nothing was clicked
    int finger = 0;  // the mouse is 0
    Vec2 position;   // in the screen's pixels, from the bottom left
    Phase phase = Phase::Began;
    bool Down() const { return phase < Phase::Ended; }
};

// One step of typing, in the order typed.
struct Typing {
    enum class Key {
        Text,
        Backspace,
        Delete,
        Left,
        Right,
        Home,
        End,
        Enter,
        Escape,
        Menu,
        SelectAll,
        Copy,
        Cut,
        Paste
    };
    Key key = Key::Text;
    std::string text;    // for Key::Text
    bool shift = false;  // extends the selection
};

class Input {
public:
    static const std::vector<Touch>& Touches();  // those that are down, and those that ended in this frame
    static const std::vector<Typing>& Typed();
    static const std::string& Composing();  // what an input method shows but hasn't typed yet

    // While a text input has the focus; `place` in the screen's pixels says where candidates may be shown.
    static void BeginTyping(const Rect& place);
    static void EndTyping();
    static bool TakesText();  // keys belong to a text input

    static Vec2 Cursor();  // where the mouse is, in the screen's pixels from the bottom left
    static Vec2 Wheel();   // how far it was turned in this frame, right and up, in notches
    static Vec2 Arrows();  // where those of the arrow keys and W A S D point that are held down, -1 to 1

    static bool IsBusy();   // the player did something in this frame, if only move the mouse
    static bool Focused();  // the game is what the player works with
    static bool CloseRequested();

    static void NextFrame();  // the main loop calls it; reads what the window reports
    static bool Waits();      // a finger did more than one frame can tell

    // Where input comes from: the window, a script, a test. All of it counts from the next frame on.
    static void Press(Vec2 position, int finger = 0);
    static void Move(Vec2 position, int finger = 0);
    static void Release(int finger = 0, bool canceled = false);
    static void Turn(Vec2 notches);  // the wheel
    static void HoldArrows(Vec2 way);
    static void Type(Typing typing);
    static void SetFocused(bool focused);
    static void Reset();
};

}  // namespace kelvrax::engine
