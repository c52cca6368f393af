// The words in which the status tables name attributes and what a fighter may not do.
#pragma once

#include <string_view>

#include "battle/combat/AttributeType.h"
#include "battle/combat/CombatEnums.h"

namespace kelvrax {

struct AttributeWord {
    AttributeType attribute = AttributeType::None;  // none: there is no such word
    bool percent = false;
};
AttributeWord ReadAttribute(std::string_view word);          // "攻击力", "攻击力百分比"
ActionControlType ReadActionControl(std::string_view text);  // whatever it contains

}  // namespace kelvrax
