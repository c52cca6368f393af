// A skill of a fighter. Its effects are those of the fighter's level when it learned the skill.
//   SkillAbility& skill = tower.AttachSkill(*GetData<DataSkillConfig>().GetData(1001));
//   skill.SpellWithPoint({3, 5});
#pragma once

#include "battle/abilities/Ability.h"
#include "data/tables/skills/DataSkillConfig.h"

namespace kelvrax {

class SkillExecution;

class SkillAbility final : public Ability {
public:
    SkillAbility(Entity* caster, const kelvrax::SkillConfig& config);

    const kelvrax::SkillConfig& SkillConfig;
    bool Spelling = false;  // a cast is under way

    CombatEntity* OwnerEntity() const override { return &ParentEntity(); }
    kelvrax::DamageSource GetDamageSource() const override { return kelvrax::DamageSource::Skill; }
    void Describe(DamageOfEffect& damage) const override;

    // While another cast of the fighter is under way, nothing happens; with `cover` that one ends.
    void SpellWithTarget(CombatEntity& target, bool cover);
    void SpellWithPoint(engine::Vec3 point, bool canSkillCritical = true);

private:
    std::shared_ptr<const ExecutionObject> executionObject_;  // none: casts do nothing
};

}  // namespace kelvrax
