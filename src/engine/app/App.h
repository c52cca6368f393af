// One frame of the game from the clock to the end of the picture, and the game's end. The main loop calls Frame with
// the real seconds that have passed; a test steps the same game without a window.
#pragma once

#include <functional>

#include "engine/base/Clock.h"
#include "engine/scene/SceneTree.h"

namespace kelvrax::engine {

class App {
public:
    static SceneTree& Tree();

    static void Frame(float realSeconds, int steps = 1);  // all but the picture, which may show several frames at once
    static void FrameEnd();                               // after it was drawn

    // Work of every frame that belongs to no view and no procedure: timers of the game's components.
    // It comes after the events and before everything that is shown.
    static void EachFrame(std::function<void(FrameTime)> work);

    // Leaves the procedure and whatever is shown, then ends the session: nothing of a player is left.
    static void EndSession();
    static void Shutdown();  // the same for good
    static bool ShuttingDown();

    // Asks the main loop to end after this frame, or to start the whole program anew.
    static void Quit(bool startAgain = false);
    static bool Quitting();
    static bool StartsAgain();
};

}  // namespace kelvrax::engine
