// An effect of particles on the battlefield. It may follow somebody, and it may go by itself when it is over:
//   ShowEntity<EntityParticleAutoHide>(EnumEntity::Huixue, EntityDataFollower(enemy.GetNode()));
#pragma once

#include "battle/entities/EntityLogicEx.h"

namespace kelvrax {

enum class EnumSound;

struct EntityDataFollower : EntityData {
    EntityDataFollower() = default;
    explicit EntityDataFollower(engine::Node& follow) : EntityData(follow.WorldPosition()), Follow(follow) {}

    engine::Ref<engine::Node> Follow;  // none: it stays where it appeared
    engine::Vec3 Offset;
    EnumSound ShowSound{};
};

class EntityParticle : public EntityLogicEx {
public:
    void OnUpdate(engine::FrameTime frame) override;

protected:
    void OnShow() override;
};

class EntityParticleAutoHide final : public EntityParticle {
public:
    void OnUpdate(engine::FrameTime frame) override;
};

}  // namespace kelvrax
