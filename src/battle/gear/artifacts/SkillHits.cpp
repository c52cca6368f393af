#include "battle/gear/artifacts/SkillHits.h"

#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/combat/DamageAction.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/towers/EntityTower.h"

namespace kelvrax {
namespace {

// A skill of the slime itself, not one that a talent or an artifact has cast in its name
bool IsOwn(const EntityTower& tower, int skillConfig) {
    return std::ranges::any_of(
        GetData<DataTower>().GetSkills(tower.towerId, SkillType::Active, tower.Level().GetGameMode()),
        [=](const SettingSkillData* skill) { return skill->SkillId == skillConfig; });
}

}  // namespace

void OnSkillHit(Perk& artifact, Acts::EnemyCall call) {
    CombatEntity& hero = artifact.Tower().Combat();
    const int listening = hero.ListenActionPoint(
        ActionPointType::PostCauseDamage, [&artifact, call = std::move(call)](ActionPointType, CombatAction* action) {
            const auto& hit = static_cast<const DamageAction&>(*action);
            if (hit.DamageSource != DamageSource::Skill || !hit.Effect) return;
            if (!IsOwn(artifact.Tower(), hit.Effect->SkillId)) return;
            auto* enemy = hit.Target ? dynamic_cast<EntityEnemy*>(hit.Target->Body()) : nullptr;
            if (enemy && !enemy->IsDead()) call(*enemy);
        });
    artifact.AtEnd([hero = engine::Ref<CombatEntity>(hero), listening] {
        if (hero) hero->UnListenActionPoint(listening);
    });
}

}  // namespace kelvrax
