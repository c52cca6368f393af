// The form that Haku took last, in whatever battle.
#pragma once

#include "data/player/Value.h"

namespace kelvrax {

inline const Value<int> HakuForm{"haku.switch.state"};

}  // namespace kelvrax
