// A hero's shot. It follows its target, hits it with what was rolled when it left, and goes on to nobody else.
#pragma once

#include "battle/entities/EntityLogicEx.h"
#include "battle/records/SpawnData.h"

namespace kelvrax {

class EntityEnemy;

class EntityProjectileHitscan : public EntityLogicEx {
public:
    void OnMove(float seconds);  // the tower control moves it, also while time stands still

private:
    void OnShow() override;
    void OnHide() override;
    void HitEnemy(EntityEnemy& enemy);
    void ApplyEffects(const BulletAttribute& bullet, EntityEnemy& enemy);
    void Slow(const BulletAttribute& bullet, EntityEnemy& enemy, float tenacity);

    float delay_ = 0, life_ = 0;
};

}  // namespace kelvrax
