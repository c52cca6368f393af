// A hero's shot. It follows its target and hits it with what was rolled when it left. One that carries more goes on to
// whoever stands behind.
#pragma once

#include "battle/entities/EntityLogicEx.h"
#include "battle/records/SpawnData.h"

namespace kelvrax {

class EntityEnemy;
class EntityTower;

class EntityProjectileHitscan : public EntityLogicEx {
public:
    void OnMove(float seconds);  // the tower control moves it, also while time stands still

private:
    void OnShow() override;
    void OnHide() override;
    void HitEnemy(EntityEnemy& enemy);
    bool GoOn(const EntityEnemy& from);  // false: it ends here

    // What it is to this enemy, and what it does besides damage. One that stuns doesn't knock back.
    static void Weigh(BulletAttribute& bullet, const EntityTower& tower, const EntityEnemy& enemy);
    static void Splash(BulletAttribute& bullet, const EntityTower& tower, EntityEnemy& enemy);
    static void ApplyEffects(const BulletAttribute& bullet, const EntityTower& tower, EntityEnemy& enemy);
    static bool Stun(const BulletAttribute& bullet, EntityEnemy& enemy, float tenacity);
    static void KnockBack(const BulletAttribute& bullet, EntityEnemy& enemy, float tenacity);
    static void Slow(const BulletAttribute& bullet, EntityEnemy& enemy, float tenacity);

    engine::Ref<EntityEnemy> target_;
    std::size_t hits_ = 0;
    float delay_ = 0, life_ = 0;
};

}  // namespace kelvrax
