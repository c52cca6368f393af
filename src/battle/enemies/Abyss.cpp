/*
 * Lets the people of the abyss hand plain hits over to the boss of their wave, and shows their
 * bubble bursting when its buff ends. Damage asks LeavesItToBoss first: if that agrees, a shot is
 * on its way to the boss and the health is given back here; otherwise the hit takes its usual
 * course. What the hit does to the boss happens when the shot arrives, in ShowHitBossEffect.
 */
#include "battle/enemies/Abyss.h"

#include "battle/LevelControl.h"
#include "battle/combat/DamageAction.h"
#include "battle/shots/EntityThrown.h"
#include "battle/waves/WaveEnemyControl.h"
#include "data/EnumEntity.h"
#include "data/EnumItem.h"

namespace kelvrax {
namespace {

constexpr float FliesToBoss = 7, Bursts = 1;
constexpr const char* Cleansed[]{"BingFeng",
                                 "LiuSha",
                                 "DianMoveSpeedReduce",
                                 "SSWaterAttackSpeedReduce",
                                 "SSWaterMoveSpeedReduce",
                                 "Vertigo",
                                 "Weak",
                                 "Frost",
                                 "DragonBingDamage",
                                 "PumpkinBomb",
                                 "Paralysis",
                                 "ElectromagneticParalysis",
                                 "ThunderGodParalysis",
                                 "ThunderChainParalysis"};

}  // namespace

void EntityAbyssBase::RemoveAllDeBuff(EntityEnemy& enemy) {
    // Each name is taken off both as a buff and as a status, since the list doesn't tell which of
    // the two it is. What isn't listed stays on the enemy.
    for (const char* name : Cleansed) {
        enemy.Combat().RemoveBuff(name);
        enemy.Combat().OnStatusRemove(name);
    }
}

void EntityAbyssBase::OnKnockBack(float distance) {
    if (!Immune(ActionControlType::ImmuneControl)) EntityEnemy::OnKnockBack(distance);
}

void EntityAbyssBase::OnRemoveBuff(const BuffData& buff) {
    EntityEnemy::OnRemoveBuff(buff);
    // Buffs that go when it dies show no burst.
    if (buff.BuffName != Bubble || IsDead()) return;
    engine::Node* place = Find<engine::Node>("buff");
    // Without a node for buffs the burst is shown at the enemy itself.
    ShowBuffEffectItemEx("qipaoEnd", EnumItem::qipaoEnd, place ? *place : GetNode());
    After(Bursts, [this] { HideBuffEffectItemEx("qipaoEnd"); });
}

// The hit has been counted already: who leaves it to the boss gets it back.
void EntityAbyssBase::Damage(EnumAttackEnemy state, float value, const DamageAction* hit) {
    if (!LeavesItToBoss(value, hit)) return EntityEnemy::Damage(state, value, hit);
    Combat().AddHP(value);
    CureBefore(value);
    UpdateHealth();
}
bool EntityAbyssBase::LeavesItToBoss(float value, const DamageAction* hit) {
    if (!hit || IsDead() || IsBoss() || value <= 0 || hit->DamageSource != DamageSource::Attack) return false;
    // Only plain and critical hits go over, and by the line above only those of an attack; other
    // harm stays with the one it struck.
    if (hit->HurtType != EnumAttackEnemy::ATTACK && hit->HurtType != EnumAttackEnemy::CRITICAL) return false;
    auto* boss = Wave() ? dynamic_cast<EntityAbyssBase*>(Wave()->GetBoss()) : nullptr;
    // The chance is in percent, so 30 is rolled as 0.3. The roll comes after the other checks, so
    // it is made only for a hit that could go over.
    if (!boss || boss->IsDead() || !Chance(boss->DamageTransferChance() / 100)) return false;
    // Holds a copy of the value, because the hit itself may be gone when the shot arrives. The
    // cast is sound since the target is the boss found above.
    const auto take = [value](EntityEnemy& lord) { static_cast<EntityAbyssBase&>(lord).ShowHitBossEffect(value); };
    Level().ShowEntity<EntityThrown>(EnumEntity::AttackBoss,  // which arrives though its sender may have died
                                     EntityDataThrown(ShotsFrom(), Level(), *boss, FliesToBoss, take));
    return true;
}

}  // namespace kelvrax
