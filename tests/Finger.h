// A finger on the running game.
#pragma once

#include "engine/app/App.h"
#include "engine/device/Input.h"
#include "engine/ui/Pointer.h"

// Plays touches into the running app through a pointer of its own. Each frame takes the input
// first, then the pointer, then the app by 0.05 seconds, and Tap runs one between press and
// release so that both are noticed.
class Finger {
public:
    static kelvrax::engine::Vec2 MiddleOf(const kelvrax::engine::Node& node) {
        return node.WorldMatrix() * node.LocalRect().Center();
    }
    void Tap(kelvrax::engine::Vec2 place, int rest = 1) {  // frames until it can come down again, 20 a second
        kelvrax::engine::Input::Press(place);
        Frames(1);
        kelvrax::engine::Input::Release();
        Frames(rest);
    }
    void Frames(int count) {
        for (int i = 0; i < count; ++i) {
            kelvrax::engine::Input::NextFrame();
            pointer.Update(kelvrax::engine::Input::Touches());
            kelvrax::engine::App::Frame(0.05f);
        }
    }

    kelvrax::engine::Pointer pointer{kelvrax::engine::App::Tree()};
};

// Each tap rests one frame, so two taps take four.
inline void TapTwice(const kelvrax::engine::Node& button) {
    Finger finger;
    for (int i = 0; i < 2; ++i) finger.Tap(Finger::MiddleOf(button));
}
