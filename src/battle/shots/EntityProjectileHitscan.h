// A hero's shot. It follows its target and hits it with what was rolled when it left. One that carries more goes on to
// whoever stands behind.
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
    bool GoOn(const EntityEnemy& from);  // false: it ends here
    void ApplyEffects(const BulletAttribute& bullet, EntityEnemy& enemy);
    void Slow(const BulletAttribute& bullet, EntityEnemy& enemy, float tenacity);

    engine::Ref<EntityEnemy> target_;
    std::size_t hits_ = 0;
    float delay_ = 0, life_ = 0;
};

}  // namespace kelvrax
