// A talent as its screens and the battle show it: the table's row with what its level is worth.
#pragma once

#include "data/tables/rows/TalentRows.h"

namespace kelvrax {

struct TalentValues {
    const DRTalents* Talent = nullptr;
    int talentLv = 0;
    double attribute = 0;  // at this level
    double nextAttribute = 0;
};

struct MemberTalentDto : TalentValues {
    int unlockCoin = 0;         // what the next level costs
    bool championship = false;  // it is one of the championship's battles, with limits of their own
};

struct GameTalentDto : TalentValues {
    int upgradeCount = 0;  // levels bought in this battle
    int unlockSliver = 0;  // what the next purchase costs
};

}  // namespace kelvrax
