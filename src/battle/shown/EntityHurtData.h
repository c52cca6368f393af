// What a damage number is shown with. While it holds a slot it counts among those that may be on the screen at once.
#pragma once

#include <cmath>
#include <memory>
#include <optional>

#include "battle/combat/CombatEnums.h"
#include "battle/entities/EntityLogicEx.h"

namespace kelvrax {

struct EntityHurtData {
    EntityHurtData(float value, EnumAttackEnemy state, EntityLogicEx* entity, engine::Node& parent)
        : Value(std::floor(value)), State(state), EntityLogic(entity), ParentTransform(parent) {}

    float Value;
    EnumAttackEnemy State;
    engine::Ref<EntityLogicEx> EntityLogic;     // who was hit
    engine::Ref<engine::Node> ParentTransform;  // where the number starts
    double AttackSpeed = 0;                     // of the hitting hero; fast ones get short numbers
    bool IsBossChallenge = false;
    bool IsForceDamageZero = false;
    float SpecialScaleX = 1;  // -1 where the battle is mirrored, so that the number isn't
    std::optional<engine::Vec3> Offset;

    std::shared_ptr<void> Slot;
};

}  // namespace kelvrax
