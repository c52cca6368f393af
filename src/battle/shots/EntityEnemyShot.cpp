#include "battle/shots/EntityEnemyShot.h"

#include "battle/LevelControl.h"
#include "battle/shots/EntityButtleHitEffect.h"
#include "battle/shots/Flight.h"
#include "battle/waves/WaveEnemyControl.h"

namespace kelvrax {

void EntityEnemyShot::Shoot(EntityEnemy& shooter, EntityTower& target, EnemyHit hit) {
    EntityDataEnemyShot data(shooter.GetFirePointPos());
    data.LevelControl = &shooter.Level();
    data.Shooter = shooter;
    data.Target = target;
    data.Hit = std::move(hit);
    data.HitEffectId = shooter.Data().ProjectileHitEffectEntityId;
    const auto shot = shooter.Level().ShowEntity<EntityEnemyShot>(shooter.Data().ProjectileEntityId, std::move(data));
    if (shot && shooter.Wave()) shooter.Wave()->AddProjectile(*shot);
}

// A shot outlives its shooter, but what isn't there any more can't hurt.
void EntityEnemyShot::OnUpdate(engine::FrameTime frame) {
    EntityLogicEx::OnUpdate(frame);
    const auto* data = GetUserData().Get<EntityDataEnemyShot>();
    if (!data || data->LevelControl->Paused()) return;
    EntityTower* target = data->Target.Get();
    if (!target || target->IsDead || !data->Shooter || !data->Shooter->HasCombat()) return Hide();
    if (!FlyTo(GetNode(), target->HitPoint().WorldPosition(), data->Speed * data->LevelControl->Now().dt)) return;
    if (data->HitEffectId > 0)
        data->LevelControl->ShowEntity<EntityButtleHitEffect>(data->HitEffectId,
                                                              EntityDataProjectileHit(GetNode().WorldPosition()));
    data->LevelControl->Towers().EnemyAttackTower(*data->Shooter, target, data->Hit);
    Hide();
}

}  // namespace kelvrax
