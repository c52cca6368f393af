// A finger's double tap in the middle of a button of the game.
#pragma once

#include "engine/app/App.h"
#include "engine/device/Input.h"
#include "engine/ui/Pointer.h"

inline void TapTwice(const kelvrax::engine::Node& button) {
    namespace engine = kelvrax::engine;
    engine::Pointer finger(engine::App::Tree());
    for (int i = 0; i < 4; ++i) {
        if (i % 2 == 0)
            engine::Input::Press(button.WorldMatrix() * button.LocalRect().Center());
        else
            engine::Input::Release();
        engine::Input::NextFrame();
        finger.Update(engine::Input::Touches());
        engine::App::Frame(0.05f);
    }
}
