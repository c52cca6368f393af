// Who parries some hits strikes back: whoever has struck is weaker for a while, and a hero loses a share of its health.
//   Combat().forceDamageZeroRate = 0.1f;                                       // how often it parries
//   void BeforeHurt(DamageAction& hit) override { if (IsParried(hit)) StrikeBack(*this, hit, {…}); }
#pragma once

#include "battle/LevelControl.h"
#include "battle/combat/DamageAction.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/entities/EntityParticle.h"

namespace kelvrax {

struct Riposte {
    float health = 0, seconds = 0, lessAttack = 0, lessCure = 0;
};

inline bool IsParried(const DamageAction& hit) {
    return hit.IsForceDamageZero && hit.DamageValue == 0;
}

inline void StrikeBack(EntityEnemy& enemy, const DamageAction& hit, const Riposte& riposte) {
    constexpr int Sparks = 4046;
    enemy.Level().ShowEntity<EntityParticleAutoHide>(Sparks, EntityDataFollower(enemy.HarmPoint()));
    CombatEntity* attacker = hit.Creator ? hit.Creator->Owner() : nullptr;
    if (!attacker || !attacker->Body()) return;
    const float share = 1 - hit.Creator->Tenacity();
    enemy.Give(*attacker->Body(), {.BuffName = "ValkyrieKanpooReduceAtk",
                                   .Value1 = -100 * share * riposte.lessAttack,
                                   .Duration = riposte.seconds,
                                   .Value2 = -share * riposte.lessCure});
    if (attacker->IsHero()) enemy.Hit(*attacker->Body(), attacker->CurrentHealth().MaxValue() * riposte.health);
}

}  // namespace kelvrax
