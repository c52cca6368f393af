#include "battle/shots/EntityProjectileHitscan.h"

#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/shots/EntityButtleHitEffect.h"
#include "battle/shots/Flight.h"
#include "battle/talents/BulletUtil.h"
#include "battle/talents/GameTalentControl.h"
#include "engine/base/Clock.h"
#include "framework/RandomUtils.h"

namespace kelvrax {
namespace {

constexpr float Speed = 18, Life = 5;  // units a second; seconds
constexpr float Aside = 1;             // from the way of a shot that pierces
constexpr float SlowTime = 2, InjuryTime = 2, MostSlow = 0.9f;

// Tenacity shortens what holds an enemy, unless the shot overcomes it.
float Held(float tenacity, double reductionRate) {
    return RandomUtils::Chance(reductionRate) ? 1 : 1 - tenacity;
}

}  // namespace

REGISTER_ITEM(EntityProjectileHitscan);

void EntityProjectileHitscan::OnShow() {
    EntityLogicEx::OnShow();
    const auto* data = GetUserData().Get<EntityDataProjectile>();
    life_ = Life;
    hits_ = 0;
    delay_ = data ? data->DelayShow : 0;
    target_ = data ? data->EntityEnemy : engine::Ref<EntityEnemy>();
    GetNode().SetActive(delay_ <= 0);
    if (data && data->EntityEnemy) data->EntityEnemy->AddBulletCount();
}
void EntityProjectileHitscan::OnHide() {
    const auto* data = GetUserData().Get<EntityDataProjectile>();
    if (data && data->EntityEnemy) data->EntityEnemy->ReduceBulletCount();
    GetNode().SetActive(true);
    EntityLogicEx::OnHide();
}

void EntityProjectileHitscan::OnMove(float seconds) {
    life_ -= seconds;
    if (delay_ > 0) {
        delay_ -= seconds;
        if (delay_ > 0) return;
        GetNode().SetActive(true);
    }
    EntityEnemy* target = target_.Get();
    if (life_ <= 0 || !target || target->IsDead()) return Hide();
    if (!FlyTo(GetNode(), target->GetTowerBulletTargetPos(), Speed * seconds)) return;
    HitEnemy(*target);
    if (Shown() && !GoOn(*target)) Hide();
}

bool EntityProjectileHitscan::GoOn(const EntityEnemy& from) {
    const auto& data = *GetUserData().Get<EntityDataProjectile>();
    EntityTower* tower = data.TowerControl->GetEntityTower(data.TowerId);
    if (++hits_ >= data.BulletAttributes.size() || !tower) return false;
    const engine::Vec3 here = from.GetNode().WorldPosition();
    const auto behind = tower->Nearest(1, [here](EntityEnemy& enemy) {
        const engine::Vec3 way = enemy.GetNode().WorldPosition() - here;
        return way.x > 0 && std::abs(way.y) <= Aside;
    });
    if (behind.empty()) return false;
    target_ = behind.front();
    return true;
}

void EntityProjectileHitscan::HitEnemy(EntityEnemy& enemy) {
    const auto& data = *GetUserData().Get<EntityDataProjectile>();
    EntityTower* tower = data.TowerControl->GetEntityTower(data.TowerId);
    if (!tower || hits_ >= data.BulletAttributes.size()) return;
    const std::shared_ptr<BulletAttribute> bullet = data.BulletAttributes[hits_];
    if (engine::Clock::Speed() <= 1 && tower->Row().HitEffect > 0)
        tower->Level().ShowEntity<EntityButtleHitEffect>(tower->Row().HitEffect,
                                                         EntityDataProjectileHit(GetNode().WorldPosition()));
    Weigh(*bullet, *tower, enemy);
    if (!enemy.IsDead()) ApplyEffects(*bullet, *tower, enemy);
    const ShotId shot{Id(), 0};
    tower->Combat().BulletAttributeCompoent.AddBulletAttribute(shot, bullet);
    DamageActionEx hit = DamageActionEx::Create(&tower->Combat(), &enemy.Combat(), shot);
    hit.ApplyDamage();
    data.TowerControl->Tell(tower, [&](Perk& perk) {
        if (hit.DamageValue > 0) perk.OnHit(*tower, enemy, hit);
        perk.OnArrive(*tower, enemy, hit);
    });
    if (hit.DamageValue > 0 && enemy.Shown()) Splash(*bullet, *tower, enemy);
}

// Whether it does was drawn when it was fired; how much, turns out where it lands.
void EntityProjectileHitscan::Splash(BulletAttribute& bullet, const EntityTower& tower, EntityEnemy& enemy) {
    TowerAttribute* attack = tower.Level().Towers().GetTowerAttribute(tower.towerId);
    if (!attack || bullet.splashModels.empty() || bullet.KillsAtOnce()) return;
    const double share = tower.Level().Talents().Fortress(tower.towerId).splashDamageMultiplier;
    std::ranges::fill(bullet.splashModels,
                      std::max(share, 0.0) * bullet.multiple * (bullet.damage + bullet.rangeDamage));
    attack->SplashButtleAttackEnemy(bullet, enemy);
}

// Talents kill only lesser enemies at once. How hard a critical hit is turns out where it lands.
void EntityProjectileHitscan::Weigh(BulletAttribute& bullet, const EntityTower& tower, const EntityEnemy& enemy) {
    if (enemy.IsBoss()) bullet.deadHit = bullet.deadHitExcutioner = false;
    if (enemy.IsExcutioner()) bullet.deadHit = bullet.deadHitExcutioner;
    if (bullet.critical)
        bullet.damage = BulletUtil::ResetCriticalAttack({.multiplier = bullet.criticalMultiplier,
                                                         .resistance = bullet.criticalResistance,
                                                         .tenacity = enemy.Combat().Tenacity(),
                                                         .useTenacity = bullet.useTenacity,
                                                         .tenacityIgnored = bullet.criticalTenacityReductionRate},
                                                        tower.Attack());
}

void EntityProjectileHitscan::ApplyEffects(const BulletAttribute& bullet, const EntityTower& tower,
                                           EntityEnemy& enemy) {
    const float tenacity = enemy.Combat().Tenacity();
    if (!tower.Level().GetTimeSpacePause()) {  // else it is held already
        if (!Stun(bullet, enemy, tenacity)) KnockBack(bullet, enemy, tenacity);
        Slow(bullet, enemy, tenacity);
    }
    const double injury = bullet.isMainBullet ? tower.Numbers().SeriousInjury : 0;
    if (injury > 0)
        enemy.Combat().AddBuff({.BuffName = "SeriousInjury",
                                .Value1 = static_cast<float>(-injury / (injury + 900)),
                                .Duration = InjuryTime});
}
// That of elements comes once in an enemy's life, whatever its tenacity.
bool EntityProjectileHitscan::Stun(const BulletAttribute& bullet, EntityEnemy& enemy, float tenacity) {
    const bool byElement = bullet.elementsStunTime > 0 && !enemy.hasElementsStun;
    const char* buff = byElement ? "CompulsionVertigo" : "Vertigo";
    const bool byShot = bullet.stunNum > 0 && !enemy.Combat().HaveBuff(buff);
    if (enemy.StunCD > 0 || (!byElement && !byShot)) return false;
    float seconds = byElement ? static_cast<float>(bullet.elementsStunTime) : 0;
    if (byShot) seconds += static_cast<float>(bullet.stunNum) * Held(tenacity, bullet.stunTenacityReductionRate);
    enemy.hasElementsStun |= byElement;
    enemy.Combat().AddBuff({.BuffName = buff, .Duration = seconds});
    return true;
}
void EntityProjectileHitscan::KnockBack(const BulletAttribute& bullet, EntityEnemy& enemy, float tenacity) {
    if (bullet.knockBackNum <= 0 || enemy.KnockCD > 0 || enemy.Immune(ActionControlType::ImmuneKnockBack)) return;
    const double distance = bullet.knockBackNum * (1 + std::max(bullet.knockBackNumAddate, 0.0));
    if (RandomUtils::Chance(bullet.knockBackTenacityReductionRate))
        enemy.OnKnockBack(static_cast<float>(distance));
    else if (!enemy.Immune(ActionControlType::ImmuneWorld2 | ActionControlType::ImmuneWorld5))
        enemy.OnKnockBack(static_cast<float>(distance) * (1 - tenacity));
}
void EntityProjectileHitscan::Slow(const BulletAttribute& bullet, EntityEnemy& enemy, float tenacity) {
    if (bullet.slowNum <= 0 || enemy.SlownDownCD > 0 || enemy.Combat().HaveBuff("Weak")) return;
    const float slower = std::min(static_cast<float>(bullet.slowNum), MostSlow) * enemy.MoveOldSpeed();
    enemy.Combat().AddBuff({.BuffName = "Weak",
                            .Value1 = -slower * Held(tenacity, bullet.slowTenacityReductionRate),
                            .Duration = SlowTime});
}

}  // namespace kelvrax
