// Two fighters who can be hit: a hero and an enemy of 1,000 hit points each, without anything that changes a hit.
#pragma once

#include "battle/combat/CombatContext.h"
#include "battle/combat/DamageAction.h"

struct Fight {
    kelvrax::CombatEntity& hero = Fighter(kelvrax::EntityType::Hero);
    kelvrax::CombatEntity& enemy = Fighter(kelvrax::EntityType::Monster);

    ~Fight() { kelvrax::CombatContext::Clear(); }

    static kelvrax::CombatEntity& Fighter(kelvrax::EntityType type) {
        auto& fighter = kelvrax::CombatContext::NewCombatEntity(type, "field");
        fighter.CurrentHealth().SetMaxValue(1000);
        fighter.CurrentHealth().Reset();
        return fighter;
    }
    static void Set(kelvrax::CombatEntity& fighter, kelvrax::AttributeType type, float value) {
        fighter.Attributes()->GetNumeric(type).SetBase(value);
    }
    float Hit(float value) { return kelvrax::DamageActionEx::Create(&hero, &enemy, value).ApplyDamage(); }
    static float HealthOf(kelvrax::CombatEntity& fighter) { return fighter.CurrentHealth().Value(); }
};
