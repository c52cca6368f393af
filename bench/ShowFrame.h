// A frame of the whole game as players get it: moved, painted and shown.
#pragma once

#include "engine/app/App.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Window.h"

inline void ShowFrame(kelvrax::engine::Window& window) {
    using namespace kelvrax::engine;
    App::Frame(1 / 60.f);
    Painter painter(window.Size());
    painter.Draw(App::Tree());
    window.Show(painter);
    App::FrameEnd();
}
