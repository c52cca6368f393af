// The words in which the tables of skills and statuses name attributes, kinds of damage and cures, and what a fighter
// may not do.
#pragma once

#include <string_view>

#include "battle/combat/AttributeType.h"
#include "battle/combat/CombatEnums.h"
#include "battle/combat/CureAction.h"

namespace kelvrax {

struct AttributeWord {
    AttributeType attribute = AttributeType::None;  // none: there is no such word
    bool percent = false;
};
AttributeWord ReadAttribute(std::string_view word);          // "攻击力", "攻击力百分比"
ActionControlType ReadActionControl(std::string_view text);  // whatever it contains
DamageType ReadDamageType(std::string_view word);            // "魔法伤害"; else physical
CureType ReadCureType(std::string_view word);                // "护盾", "仅生命"; else all

}  // namespace kelvrax
