// The numbers of a skill, as a hero of a certain level has it
#pragma once

#include <optional>

#include "battle/abilities/EffectFormula.h"

namespace kelvrax {

struct SkillLevelValues {
    EffectValues values;
    double Get(std::string_view name) const {
        const auto value = values.find(name);
        return value == values.end() ? 0 : value->second;
    }
};

// None where the tables have none, which is logged. The level may stand between two.
std::optional<SkillLevelValues> FindSkillLevelValues(int skillId, int growthSkillId, float slimeLevel, int starLevel);

}  // namespace kelvrax
