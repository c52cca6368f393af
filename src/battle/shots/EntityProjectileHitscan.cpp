#include "battle/shots/EntityProjectileHitscan.h"

#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/shots/EntityButtleHitEffect.h"
#include "battle/shots/Flight.h"
#include "engine/base/Clock.h"
#include "framework/RandomUtils.h"

namespace kelvrax {
namespace {

constexpr float Speed = 18, Life = 5;  // units a second; seconds
constexpr float Aside = 1;             // from the way of a shot that pierces
constexpr float SlowTime = 2, InjuryTime = 2, MostSlow = 0.9f;

// Tenacity shortens what holds an enemy, unless the shot overcomes it.
float Held(float tenacity, double reductionRate) {
    const bool overcome = RandomUtils::Next(100) < static_cast<int>(reductionRate * 100);
    return overcome ? 1 : 1 - tenacity;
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
    if (delay_ > 0) {
        delay_ -= seconds;
        if (delay_ > 0) return;
        GetNode().SetActive(true);
    }
    EntityEnemy* target = target_.Get();
    life_ -= seconds;
    if (life_ <= 0 || !target || target->IsDead() || !target->HasCombat()) return Hide();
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
    if (enemy.IsBoss()) bullet->deadHit = bullet->deadHitExcutioner = false;
    if (engine::Clock::Speed() <= 1 && tower->Row().HitEffect > 0)
        tower->Level().ShowEntity<EntityButtleHitEffect>(tower->Row().HitEffect,
                                                         EntityDataProjectileHit(GetNode().WorldPosition()));
    ApplyEffects(*bullet, enemy);
    const ShotId shot{Id(), 0};
    tower->Combat().BulletAttributeCompoent.AddBulletAttribute(shot, bullet);
    DamageActionEx hit = DamageActionEx::Create(&tower->Combat(), &enemy.Combat(), shot);
    hit.ApplyDamage();
    if (hit.DamageValue > 0) data.TowerControl->Tell(tower, [&](Perk& perk) { perk.OnHit(*tower, enemy, hit); });
    if (!bullet->splashModels.empty() && enemy.Shown())
        if (TowerAttribute* attack = data.TowerControl->GetTowerAttribute(data.TowerId))
            attack->SplashButtleAttackEnemy(*bullet, enemy);
}

// A shot that stuns doesn't knock back.
void EntityProjectileHitscan::ApplyEffects(const BulletAttribute& bullet, EntityEnemy& enemy) {
    if (enemy.IsDead() || enemy.GetTimeSpacePause()) return;
    const float tenacity = enemy.Combat().Tenacity();
    if (bullet.stunNum > 0 && enemy.StunCD <= 0 && !enemy.Combat().HaveBuff("Vertigo")) {
        const float seconds = static_cast<float>(bullet.stunNum) * Held(tenacity, bullet.stunTenacityReductionRate);
        enemy.Combat().AddBuff({.BuffName = "Vertigo", .Duration = seconds});
    } else if (bullet.knockBackNum > 0 && enemy.KnockCD <= 0 && !enemy.Immune(ActionControlType::ImmuneKnockBack)) {
        const double distance = bullet.knockBackNum * (1 + std::max(bullet.knockBackNumAddate, 0.0));
        enemy.OnKnockBack(static_cast<float>(distance) * Held(tenacity, bullet.knockBackTenacityReductionRate));
    }
    Slow(bullet, enemy, tenacity);
    const auto& data = *GetUserData().Get<EntityDataProjectile>();
    const EntityTower* tower = data.TowerControl->GetEntityTower(data.TowerId);
    const double injury = bullet.isMainBullet && tower ? tower->Numbers().SeriousInjury : 0;
    if (injury > 0)
        enemy.Combat().AddBuff({.BuffName = "SeriousInjury",
                                .Value1 = static_cast<float>(-injury / (injury + 900)),
                                .Duration = InjuryTime});
}
void EntityProjectileHitscan::Slow(const BulletAttribute& bullet, EntityEnemy& enemy, float tenacity) {
    if (bullet.slowNum <= 0 || enemy.SlownDownCD > 0 || enemy.Combat().HaveBuff("Weak")) return;
    const float slower = std::min(static_cast<float>(bullet.slowNum), MostSlow) * enemy.MoveOldSpeed();
    enemy.Combat().AddBuff({.BuffName = "Weak",
                            .Value1 = -slower * Held(tenacity, bullet.slowTenacityReductionRate),
                            .Duration = SlowTime});
}

}  // namespace kelvrax
