// What an ability can do to a fighter, as the rows of skills and statuses say it. Read once, then only looked at; what
// changes from fighter to fighter stands in the AbilityEffect that is made of it.
#pragma once

#include <memory>
#include <variant>
#include <vector>

#include "battle/abilities/EffectFormula.h"
#include "battle/combat/AttributeType.h"
#include "battle/combat/CombatEnums.h"
#include "battle/combat/CureAction.h"
#include "battle/combat/FloatNumeric.h"

namespace kelvrax {

struct DRStatusConfig;

struct DamageEffect {
    kelvrax::DamageType DamageType = kelvrax::DamageType::Physic;
    EffectFormula DamageValueFormula;
};

struct CureEffect {
    kelvrax::CureType CureType = kelvrax::CureType::All;
    EffectFormula CureValueFormula;
};

struct AddStatusEffect {
    static constexpr int Endless = 99999000;

    const DRStatusConfig* AddStatusConfig = nullptr;
    int Duration = Endless;                              // milliseconds
    AttributeType SecondsOfOwner = AttributeType::None;  // in place of that: what this attribute of the caster says now
    bool HeldByCaster = false;                           // the Caster set prolongs it
    bool ToughnessAffectDuration = false;                // the target's tenacity shortens it
    int CustomStackCount = 0;                            // 0: as the status says
    EffectValues Params;                                 // for the formulas of the status
};

struct ActionControlEffect {
    kelvrax::ActionControlType ActionControlType = kelvrax::ActionControlType::None;
};

struct AttributeModifyEffect {
    kelvrax::AttributeType AttributeType = kelvrax::AttributeType::None;
    ModifierType ModifyType = ModifierType::FinalAdd;
    EffectFormula NumericValue;
    int GrowthSkillId = 0;  // instead of the formula: the second value of this skill at its owner's level
};

struct CustomEffect {};  // of a kind that does nothing by itself; it keeps its place among the others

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
