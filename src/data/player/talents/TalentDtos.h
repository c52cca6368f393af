// A talent as its screens and the battle show it: the table's row with what its level is worth.
#pragma once

#include "data/tables/rows/TalentRows.h"

namespace kelvrax {

struct TalentValues {
    const DRTalents* Talent = nullptr;
    int talentLv = 0;
    double attribute = 0;        // at this level
    double attributeBefore = 0;  // before the last upgrade
    double nextAttribute = 0;
    double nextAttributeNoSet = 0;         // without what sets of equipment add in battle
    int unlockCoin = 0, unlockSliver = 0;  // what the next level costs
};

struct MemberTalentDto : TalentValues {
    bool highLight = false;
    bool championship = false;  // it is one of the championship's battles, with limits of their own
};

struct GameTalentDto : TalentValues {
    int upgradeCount = 0;             // in this game
    double attributeGrassBefore = 0;  // before the last upgrade, for the effects of sets
    int unlockSliverAgo = 0;          // without discounts
};

}  // namespace kelvrax
