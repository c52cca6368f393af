#include "battle/abilities/SkillAbility.h"

#include "battle/abilities/SkillEffects.h"
#include "battle/abilities/SkillExecution.h"
#include "battle/combat/CombatEntity.h"
#include "battle/combat/DamageAction.h"
#include "framework/RandomUtils.h"

namespace kelvrax {

SkillAbility::SkillAbility(Entity* caster, const kelvrax::SkillConfig& config)
    : Ability(caster),
      SkillConfig(config),
      executionObject_(ExecutionObject::Load(fmt::format("Execution_{}", config.Id))) {
    Name = config.Name;
    AddEffects(ReadSkillEffects(config, ParentEntity()));
}
void SkillAbility::Describe(DamageOfEffect& damage) const {
    damage.SkillId = SkillConfig.Id;
}

void SkillAbility::SpellWithTarget(CombatEntity& target, bool cover) {
    CombatEntity& caster = ParentEntity();
    if (!caster.SpellingExecution.empty()) {
        if (!cover) return;
        caster.SpellingExecution.back()->EndExecute();
    }
    caster.AddChild<SkillExecution>(*this, executionObject_, Aim{target, target.Position}).Spell();
}

void SkillAbility::SpellWithPoint(engine::Vec3 point, bool canSkillCritical) {
    CombatEntity& caster = ParentEntity();
    if (caster.IsHero())
        caster.skillCriticalStrike =
            canSkillCritical && RandomUtils::Chance(caster.AttributeValue(AttributeType::SkillCriticalChance));
    if (point.x != caster.Position.x) caster.Rotation = point.x > caster.Position.x ? 90.f : 270.f;
    caster.AddChild<SkillExecution>(*this, executionObject_, Aim{nullptr, point}).Spell();
}

}  // namespace kelvrax
