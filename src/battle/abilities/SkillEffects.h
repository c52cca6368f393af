// What a skill does at the level of its caster, in order: first the damage that its own row names, then what the
// effects of the row say. One that can't be read is reported with the row and left out.
#pragma once

#include "battle/abilities/Effect.h"
#include "data/tables/skills/DataSkillConfig.h"

namespace kelvrax {

Effects ReadSkillEffects(const SkillConfig& skill, const CombatEntity& caster);

}  // namespace kelvrax
