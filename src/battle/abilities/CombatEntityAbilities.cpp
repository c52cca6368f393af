// The skills of a fighter, and the statuses that it gives others.
#include "battle/abilities/AddStatusAction.h"
#include "battle/abilities/SkillAbility.h"
#include "battle/buffs/StatusAbility.h"
#include "battle/combat/CombatEntity.h"
#include "battle/combat/DamageAction.h"
#include "engine/base/Log.h"
#include "framework/RandomUtils.h"

namespace kelvrax {

SkillAbility& CombatEntity::AttachSkill(const DRSkillConfig& config) {
    engine::Ref<SkillAbility>& skill = idSkills_[config.Id];
    if (!skill) skill = AddChild<SkillAbility>(config);
    return *skill;
}

void CombatEntity::AttackNormal(CombatEntity& target, const std::vector<StatusRequest>& statuses) {
    if (target.AttackBlockProbability > 0 && RandomUtils::Next(10000) < target.AttackBlockProbability) return;
    DamageActionEx::Create(this, &target, AttackTargetType::PrimaryTarget).ApplyDamage();
    for (const StatusRequest& status : statuses) target.AddStatus(status, this);
}

StatusAbility* CombatEntity::AddStatus(const StatusRequest& request, CombatEntity* owner) {
    AddStatusEffect effect{.AddStatusConfig = GetData<DataStatusConfig>().GetData(request.Name),
                           .CustomStackCount = request.CustomStackCount,
                           .Params = {{"变动数值", request.Value}}};
    if (!effect.AddStatusConfig)
        engine::Log::Error("There is no status {}: StatusConfig.tsv needs its row", request.Name);
    if (request.Seconds) effect.Duration = static_cast<int>(*request.Seconds * 1000);
    return AddStatusAction(owner ? owner : this, this, std::move(effect)).ApplyAddStatus();
}

}  // namespace kelvrax
