// The attributes of a fighter, each in its own place of one array:
//   attributes.MoveSpeed().Value;  attributes.GetNumeric(type).AddModifier(ModifierType::PctAdd, slower);
#pragma once

#include <array>
#include <cassert>

#include "battle/combat/AttributeType.h"
#include "battle/combat/CombatEnums.h"
#include "battle/combat/FloatNumeric.h"

namespace kelvrax {

class AttributeComponent {
public:
    AttributeComponent();  // everybody begins with the same

    FloatNumeric& GetNumeric(AttributeType type) { return numerics_[AttributeIndex(type)]; }
    const FloatNumeric& GetNumeric(AttributeType type) const { return numerics_[AttributeIndex(type)]; }
    FloatNumeric& GetNumericMinZero(AttributeType type) {
        FloatNumeric& numeric = GetNumeric(type);
        if (numeric.Value < 0) numeric.SetValueForceZero();
        return numeric;
    }
    const std::array<FloatNumeric, AttributeCount>& All() const { return numerics_; }

    FloatNumeric& Attack() { return GetNumericMinZero(AttributeType::Attack); }
#define KELVRAX_ATTRIBUTE(name)                 \
    FloatNumeric& name() {                      \
        return GetNumeric(AttributeType::name); \
    }                                           \
    const FloatNumeric& name() const {          \
        return GetNumeric(AttributeType::name); \
    }
    KELVRAX_ATTRIBUTES(KELVRAX_ATTRIBUTE)
#undef KELVRAX_ATTRIBUTE

private:
    std::array<FloatNumeric, AttributeCount> numerics_;
};

}  // namespace kelvrax
