// Something that flies to an enemy and does there what its thrower wants. Who is gone before isn't hit.
#pragma once

#include <functional>

#include "battle/entities/EntityLogicEx.h"

namespace kelvrax {

class EntityEnemy;
class LevelControl;

struct EntityDataThrown : EntityData {
    EntityDataThrown(engine::Vec3 from, LevelControl& level, EntityEnemy& whom, float speed,
                     std::function<void(EntityEnemy&)> onHit);
    LevelControl* Level;
    engine::Ref<EntityEnemy> Target;
    float Speed;  // units a second
    std::function<void(EntityEnemy&)> OnHit;
};

class EntityThrown final : public EntityLogicEx {
public:
    void OnUpdate(engine::FrameTime frame) override;
};

}  // namespace kelvrax
