// The way to the blacksmith and back to where the player came from: the town, or the equipment page of the home.
#pragma once

#include "engine/app/Session.h"

namespace kelvrax {

enum class BlacksmithEntrySource { None, HomeEquipment, SlimeTown };

class BlacksmithNavigationController : public engine::Singleton<BlacksmithNavigationController> {
public:
    void GoToSlimeTownBlacksmithFromHomeEquip();  // nowhere while the town builds something, or has no blacksmith yet
    void OpenBlacksmith(bool byDoor = false);     // in the town; from now on the forge can be used
    bool HandleReturn();  // true: the player goes back to the equipment page, and the form goes with the town

private:
    BlacksmithEntrySource entrySource_ = BlacksmithEntrySource::None;
};

}  // namespace kelvrax
