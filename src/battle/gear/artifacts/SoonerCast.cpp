/*
 * Takes time off a hero's skill cooldown and caps the sum between two releases: with a cap of 3
 * and 2.5 given, asking for 1 more takes off 0.5.
 */
#include "battle/gear/artifacts/SoonerCast.h"

#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/controls/GameSkillCastControl.h"

namespace kelvrax {

void SoonerCast::By(float seconds, float most) {
    SkillCast* cast = perk_.Level().Casts().GetSlimeSkillBtnItem(perk_.Tower().towerId);
    if (!cast || !cast->CanReduceSkillCdTimer()) return;
    if (release_ != cast->ReleaseCount()) given_ = 0;
    release_ = cast->ReleaseCount();
    seconds = std::min(seconds, most - given_);
    if (seconds <= 0) return;
    given_ += seconds;
    cast->ReduceSkillCdTimer(seconds);
}

}  // namespace kelvrax
