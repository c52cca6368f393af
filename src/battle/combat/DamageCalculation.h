// How much a hit does: what the source says, whether it lands at all, then what both sides, their elements and their
// gear make of it. It fills the fields of the DamageAction that it is made for. Steps follow each other as players
// have come to know them; a change of their order changes every number in the game.
#pragma once

#include "battle/combat/CombatEntity.h"
#include "battle/combat/DamageAction.h"

namespace kelvrax {

class DamageCalculation {
public:
    explicit DamageCalculation(DamageAction& hit);
    void Run();

private:
    bool AttackLands();  // false: it misses
    bool Dodged();
    void Miss();
    void BaseValue();
    void AttackValue();
    void BulletAttackMonster(const BulletAttribute& shot);
    void BulletRangeDamage(const BulletAttribute& shot);
    void MonsterAttackTower(const FortressAttribute& attack);
    void EffectValue(const DamageOfEffect& effect);
    void TickValue(const EffectDataDto& tick);

    void Defences();
    float Increases();
    float ExtraDamageRate() const;
    void Criticals();
    float GrownCritical() const;
    void Elements();
    void AttackOnMonster();
    void Additions();
    void ProtectedHero();
    bool TurnsToHealth();
    void LifeSteal();

    void Scale(float factor) {
        if (factor != 1) hit_.DamageValue *= factor;  // most are 1, and each would wait for the one before
    }
    void ReduceBy(float share) { Scale(share > 1 ? 0 : 1 - share); }
    float TargetValue(AttributeType type) const { return target_.AttributeValue(type); }

    DamageAction& hit_;
    CombatEntity& creator_;
    CombatEntity& target_;
    CombatEntity& attacker_;       // who is credited
    const CombatEntity* caster_;   // of the buff or status that hurts; else the attacker
    const BulletAttribute* shot_;  // none: it isn't one of a hero
    float base_ = 0;
};

}  // namespace kelvrax
