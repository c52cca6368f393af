// What an enemy shoots at a hero. It carries what the shooter's blow would do, and does it where it lands.
#pragma once

#include "battle/controls/TowerControl.h"

namespace kelvrax {

struct EntityDataEnemyShot : EntityData {
    explicit EntityDataEnemyShot(engine::Vec3 from) : EntityData(from) {}
    kelvrax::LevelControl* LevelControl = nullptr;
    engine::Ref<EntityEnemy> Shooter;
    engine::Ref<EntityTower> Target;
    EnemyHit Hit;
    float Speed = 8;  // units a second
    int HitEffectId = 0;
};

class EntityEnemyShot : public EntityLogicEx {
public:
    static void Shoot(EntityEnemy& shooter, EntityTower& target, EnemyHit hit);
    void OnUpdate(engine::FrameTime frame) override;
};

}  // namespace kelvrax
