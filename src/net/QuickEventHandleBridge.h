// The store channel's sign-in, as the start of the game uses it: consent first, then a player. Who it is comes as a
// LoginEventArgs.
#pragma once

#include <string>

#include "engine/motion/Task.h"

namespace kelvrax {

class QuickEventHandleBridge {
public:
    static engine::Task<bool> EnsurePrivacyAsync();  // false: refused, the game ends
    static void BeginLoginFlow();
    static std::string Channel();
};

}  // namespace kelvrax
