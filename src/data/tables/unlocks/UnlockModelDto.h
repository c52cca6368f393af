// Whether a module is unlocked for this player, and whether the home screen still has to present it.
#pragma once

#include <string>

#include "engine/app/UserData.h"

namespace kelvrax {

struct UnlockModelDto {
    std::string ModelEnum;
    bool Unlock = false;
    bool PlaySpine = false;  // it has just unlocked
    std::string TipDesr;
    int IsForcePop = 0;
    int FormId = 0;     // a dialog that comes by itself, and nothing that unlocks
    std::string Group;  // of its icon on the home screen
    int GroupParam = 0;
    engine::UserData UserData;  // what its feature hands to the pop-up
};

}  // namespace kelvrax
