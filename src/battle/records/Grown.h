// The numbers of an enemy that no table has: what it begins with, and how it grows from wave to wave or, in the lair,
// from level to level.
//   DREnemyLevel row = Grown(101, {.base = strength, .growth = &group, .time = waveIndex});
#pragma once

#include "data/tables/rows/EnemyRows.h"
#include "net/MonsterAttirbute.h"

namespace kelvrax {

struct Growth {
    const MonsterAttirbute& base;
    const MonsterAttirbute* growth = nullptr;  // its values are times those of the base
    int time = 0;                              // waves or levels, from 0
    bool always = false;                       // a step with each of them, whatever the base says

    double CalculateAttributeByPercentage(AttributeGroup group) const;  // each step a share more
    double CalculateAttributeByFlat(AttributeGroup group) const;        // each step as much more
    int GetPassiveSkillLevelId(int enemyId) const;                      // 0: it has none
};

DREnemyLevel Grown(int enemyId, const Growth& growth);

// Until it is released, what league and raid say of tough skin is tenacity.
bool KnowsToughSkin();

}  // namespace kelvrax
