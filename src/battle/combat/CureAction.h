// One cure: CureAction(healer, hero, 50).ApplyCure();
// It fills hit points and then the gold shield, unless its type says otherwise.
#pragma once

#include "battle/combat/CombatAction.h"

namespace kelvrax {

enum class CureType { All, OnlyHealth, Shield };  // in the tables "生命", "仅生命", "护盾"

class CureAction final : public CombatAction {
public:
    CureAction(CombatEntity* creator, CombatEntity* target, float value, kelvrax::CureType type = {})
        : CombatAction(creator, target), CureValue(value), CureType(type) {}
    void ApplyCure();

    float CureValue;
    kelvrax::CureType CureType;
};

}  // namespace kelvrax
