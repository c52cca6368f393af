// What an enemy's projectile is shown with: who shot it at whom, what it does there, and how it flies. The classes tell
// the projectiles apart; which of the fields count is up to each.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "battle/entities/EntityData.h"
#include "battle/records/FortressAttribute.h"
#include "data/tables/enemies/EnemyData.h"
#include "engine/base/Ref.h"

namespace kelvrax {

class EntityEnemy;
class EntityTower;
class LevelControl;

// A buff that a hit leaves on its target
struct BuffInfo {
    std::string BuffKind;
    float BuffTime = 0;  // seconds
    float BuffValue = 0;
    int CustomStackCount = 0;
    float BuffValue2 = 0, BuffValue3 = 0;
    float Interval1 = 0, Interval2 = 0, Interval3 = 0;
};

struct StrongAttackData {
    bool CanStrongAttack = false;
    float StrongAttackDamagePer = 0;
};

struct EntityProjectileDataBase : EntityData {
    kelvrax::LevelControl* LevelControl = nullptr;
    engine::Ref<kelvrax::EntityEnemy> EntityEnemy;  // who shot it
    engine::Ref<EntityTower> EntityTargetTower;     // the hero that it flies to
    engine::Vec3 OfferPos;                          // where it starts
    const kelvrax::EnemyData* EnemyData = nullptr;
    float Attack = 0;         // of the shooter, in the moment of the shot
    float AttackScale = 0;    // a factor to it
    double AttackDamage = 0;  // a value or factor in place of it
    std::vector<BuffInfo> BuffList;
    std::optional<kelvrax::StrongAttackData> StrongAttackData;
    std::optional<kelvrax::DamageToHealthData> DamageToHealthData;
    bool Thunder = false, Boom = false;
    bool IsMustCritical = false, IsMustSplash = false, IsMustHit = false, IgnoreDodge = false;
    int ProjectileEntityId = 0, HitEffectId = 0;  // rows of the entity table; 0: the usual, none
    float ArrowSpeed = 0;
    float DelayShow = 0;  // seconds
    std::function<void()> CallBack;
};

struct EntityDataEnemyArrow : EntityProjectileDataBase {};
struct EntityDataEnemyMasterProjectile : EntityProjectileDataBase {};
struct EntityDataEnemyAlchemicalMissile : EntityProjectileDataBase {};
struct EntityDataEnemyGunnerProjectile : EntityProjectileDataBase {};
struct EntityDataEnemyCannonBullet : EntityProjectileDataBase {};
struct EntityDataEnemyWarMissile : EntityProjectileDataBase {};
struct EntityDataEnemyAquivarProjectile : EntityProjectileDataBase {
    std::optional<kelvrax::FortressAttribute> FortressAttribute;
};

}  // namespace kelvrax
