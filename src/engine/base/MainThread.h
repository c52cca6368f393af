// Brings work from other threads (downloads, sockets, workers) to the main thread, where all game state lives.
#pragma once

#include <functional>

namespace kelvrax::engine {

class MainThread {
public:
    static void Post(std::function<void()> job);  // any thread; runs at the start of the next frame, in order
    static void Run();                            // the main loop calls it; an exception of a job is logged
};

}  // namespace kelvrax::engine
