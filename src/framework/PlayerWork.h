// What goes on beside the screens while a player is signed in: syncs, daily checks, polls. It rests from a logout, or
// from the recovery of an archive, until the next player's data is loaded.
//   static const bool ticking = PlayerWork::Add([](engine::FrameTime frame) { ... });
#pragma once

#include <functional>

#include "engine/base/Clock.h"

namespace kelvrax {

class PlayerWork {
public:
    static bool Add(std::function<void(engine::FrameTime)> eachFrame);
    static void Start();
    static void Stop();
    static bool Running();
    static void Run(engine::FrameTime frame);  // once a frame
    static bool IsAtWork();                    // right now
    // With what it had to wait for, such as an answer: it is at work then, too.
    static void GoOn(const std::function<void()>& work);
};

}  // namespace kelvrax
