// What an ability can do to a fighter, as the rows of skills and statuses say it. Read once, then only looked at; what
// changes from fighter to fighter stands in the AbilityEffect that is made of it.
#pragma once

#include <memory>
#include <string>
#include <variant>
#include <vector>

#include "battle/abilities/EffectFormula.h"
#include "battle/combat/AttributeType.h"
#include "battle/combat/CombatEnums.h"
#include "battle/combat/FloatNumeric.h"

namespace kelvrax {

enum class CureType;
struct DRStatusConfig;

struct DamageEffect {
    kelvrax::DamageType DamageType = kelvrax::DamageType::Physic;
    EffectFormula DamageValueFormula;
};

struct CureEffect {
    kelvrax::CureType CureType{};
    EffectFormula CureValueFormula;
};

struct AddStatusEffect {
    static constexpr int Endless = 99999000;

    const DRStatusConfig* AddStatusConfig = nullptr;
    int Duration = Endless;                // milliseconds
    bool ToughnessAffectDuration = false;  // the target's tenacity shortens it
    int CustomStackCount = 0;              // 0: as the status says
    EffectValues Params;                   // for the formulas of the status
};

struct ActionControlEffect {
    kelvrax::ActionControlType ActionControlType = kelvrax::ActionControlType::None;
};

struct AttributeModifyEffect {
    kelvrax::AttributeType AttributeType = kelvrax::AttributeType::None;
    ModifierType ModifyType = ModifierType::FinalAdd;
    EffectFormula NumericValue;
};

struct CustomEffect {  // known by name only: it does nothing by itself
    std::string CustomEffectType;
};

// Whom a skill's effect is for. What is for the caster itself happens once, however many are hit.
enum class AddSkillEffetTargetType { SkillTarget, Self };

struct Effect {
    std::variant<CustomEffect, DamageEffect, CureEffect, AddStatusEffect, ActionControlEffect, AttributeModifyEffect>
        Kind;
    AddSkillEffetTargetType AddSkillEffectTargetType = AddSkillEffetTargetType::SkillTarget;
    bool Instant = false;  // happens by itself as soon as the ability is active
};

using Effects = std::vector<std::shared_ptr<const Effect>>;

}  // namespace kelvrax
