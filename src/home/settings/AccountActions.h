// What a player can do with the whole account: delete it, or take back the copy that the server keeps. After both the
// game has to start anew.
#pragma once

#include <optional>
#include <string>

#include "engine/motion/Task.h"

namespace kelvrax {

class AccountActions {
public:
    static engine::Task<> Delete();                        // the player has agreed
    static engine::Task<> Recover(std::string archiveId);  // asks before it replaces anything
};

}  // namespace kelvrax
