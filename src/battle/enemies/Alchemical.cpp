/*
 * Lets a guardian take plain hits for others of its kind nearby. GuardianTakes checks the hit and
 * the guardian, gives the health back and sends a shot that calls ShowHitGolemGuardianEffect on
 * arrival; if it declines, the hit takes its usual course.
 */
#include "battle/enemies/Alchemical.h"

#include "battle/LevelControl.h"
#include "battle/combat/DamageAction.h"
#include "battle/shots/EntityThrown.h"

namespace kelvrax {

// The hit flies over to the guardian, and does nothing here.
void Alchemical::Damage(EnumAttackEnemy state, float value, const DamageAction* hit) {
    if (!hit || !GuardianTakes(value, *hit)) EntityEnemy::Damage(state, value, hit);
}

Alchemical* Alchemical::Guardian() {
    Alchemical* last = nullptr;
    // The last guardian in the list is the one that counts, and summoned ones don't.
    for (EntityEnemy* other : Enemies())
        if (auto* golem = dynamic_cast<Alchemical*>(other); golem && golem->Guards() && !golem->isSummon) last = golem;
    return last;
}

bool Alchemical::GuardianTakes(float value, const DamageAction& hit) {
    constexpr int Flying = 43031;
    constexpr float Speed = 7, Reach = 3;
    const bool blow = hit.HurtType == EnumAttackEnemy::ATTACK || hit.HurtType == EnumAttackEnemy::CRITICAL;
    // Who guards keeps its own hits, so none is passed on from guardian to guardian.
    if (!Battle() || IsDead() || IsBoss() || Guards() || !blow || hit.DamageSource != DamageSource::Attack)
        return false;
    Alchemical* guardian = Guardian();
    // StepsIn is asked last, only for a guardian within reach.
    if (!guardian || !Near(Reach).Fits(*guardian) || !guardian->StepsIn()) return false;
    Combat().AddHP(value);
    CureBefore(value);
    const auto take = [value](EntityEnemy& golem) {
        static_cast<Alchemical&>(golem).ShowHitGolemGuardianEffect(value);
    };
    Level().ShowEntity<EntityThrown>(Flying,  // which arrives though its sender may have died
                                     EntityDataThrown(ShotsFrom(), Level(), *guardian, Speed, take));
    return true;
}

}  // namespace kelvrax
