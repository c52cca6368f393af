// What a cast sends out or puts down: whoever touches it gets the skill's effects. It may fly, and it goes with the
// cast at the latest.
#pragma once

#include "battle/abilities/ExecutionObject.h"
#include "battle/combat/Entity.h"
#include "engine/scene/Node.h"

namespace kelvrax {

class CombatEntity;
class SkillExecution;

class AbilityItem final : public Entity {
public:
    AbilityItem(Entity* execution, const ExecuteClipData& clip);

    void OnCollision(CombatEntity& other);

protected:
    void Update(float dt) override;
    void OnDestroy() override;

private:
    SkillExecution& Execution() const;
    engine::Vec3 Place() const;                 // now
    engine::Vec3 OnPath(float progress) const;  // 0 to 1

    const ExecuteClipData& clip_;
    const CollisionExecuteData& data_;
    engine::Ref<engine::Node> node_;
    engine::Ref<CombatEntity> target_;  // the only one that it touches
    engine::Vec3 start_;
    float side_;  // 1: the caster looks to the right, -1: to the left
    float time_ = 0;
    int hits_ = 0;
};

}  // namespace kelvrax
