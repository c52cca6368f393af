// One run of a skill: it plays a timeline and ends with it. The first of a cast is a spell, which the caster hears of
// before and after; a timeline may begin others.
#pragma once

#include <vector>

#include "battle/abilities/ExecutionObject.h"
#include "battle/combat/CombatAction.h"
#include "battle/combat/CombatEnums.h"
#include "battle/combat/Entity.h"
#include "engine/scene/Node.h"

namespace kelvrax {

class SkillAbility;

struct Aim {
    engine::Ref<CombatEntity> InputTarget;  // none: it is cast at the point
    engine::Vec3 InputPoint;
};

class SpellAction final : public CombatAction {
public:
    SpellAction(CombatEntity& caster, kelvrax::SkillAbility& skill, const Aim& aim);
    kelvrax::SkillAbility& SkillAbility;
    engine::Vec3 InputPoint;
};

class SkillExecution final : public Entity {
public:
    SkillExecution(Entity* caster, kelvrax::SkillAbility& skill, std::shared_ptr<const ExecutionObject> timeline,
                   Aim aim);

    CombatEntity& OwnerEntity() const;
    kelvrax::SkillAbility& SkillAbility() const { return skill_; }
    const Aim& GetAim() const { return aim_; }

    void Spell();
    void BeginExecute();
    void EndExecute();

    engine::Node* Show(const std::string& asset, engine::Vec3 place);  // an <entity>, until the cast ends
    std::vector<engine::Ref<engine::Node>> effectObjs;                 // what the cast shows
    void BeginNewExecution(const std::string& timeline, kelvrax::SkillAbility& skill, Aim aim);
    void AssignEffects(EffectApplyType which, CombatEntity& target, bool first = true);  // of its skill

protected:
    void Update(float dt) override;
    void OnDestroy() override;

private:
    struct Clip {
        const ExecuteClipData& data;
        bool begun = false;
        engine::Ref<engine::Node> particles;
    };
    void Step(float dt);
    void Begin(Clip& clip);
    void Act(const ActionEventData& event);
    void TriggerNewExecution(const std::string& timeline);
    void Tell(ActionPointType point);

    kelvrax::SkillAbility& skill_;
    const std::shared_ptr<const ExecutionObject> timeline_;
    const Aim aim_;
    float burst_ = 0;  // hit points by which a living bomb hurts; others may burst meanwhile
    std::vector<Clip> clips_;
    float time_ = 0;
    bool isSpell_ = false;
};

}  // namespace kelvrax
