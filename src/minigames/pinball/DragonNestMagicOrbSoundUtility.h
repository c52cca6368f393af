// Balls that fly in swarms would play dozens of copies of one sound at once: here it is so many at most.
#pragma once

#include "data/EnumSound.h"

namespace kelvrax::DragonNestMagicOrbSoundUtility {

void PlayLimited(EnumSound sound, int maxConcurrent);

}  // namespace kelvrax::DragonNestMagicOrbSoundUtility
