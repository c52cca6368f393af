#include "battle/gear/artifacts/ArtifactBeacon.h"

#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/combat/DamageAction.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/towers/EntityTower.h"

namespace kelvrax {
namespace {

// A skill of the slime itself, not one that a talent has cast in its name
bool IsOwn(const EntityTower& tower, int skillConfig) {
    return std::ranges::any_of(
        GetData<DataTower>().GetSkills(tower.towerId, SkillType::Active, tower.Level().GetGameMode()),
        [=](const SettingSkillData* skill) { return skill->SkillId == skillConfig; });
}

}  // namespace

REGISTER_PERK(ArtifactBeacon, Artifact, 100005);

void ArtifactBeacon::OnStart() {
    CombatEntity& hero = Tower().Combat();
    const int listening =
        hero.ListenActionPoint(ActionPointType::PostCauseDamage, [this](ActionPointType, CombatAction* action) {
            const auto& hit = static_cast<const DamageAction&>(*action);
            if (hit.DamageSource != DamageSource::Skill || !hit.Effect || !IsOwn(Tower(), hit.Effect->SkillId)) return;
            if (auto* enemy = hit.Target ? dynamic_cast<EntityEnemy*>(hit.Target->Body()) : nullptr) Blind(*enemy);
        });
    AtEnd([hero = engine::Ref<CombatEntity>(hero), listening] {
        if (hero) hero->UnListenActionPoint(listening);
    });
}
void ArtifactBeacon::Blind(EntityEnemy& enemy) {
    if (!enemy.IsDead())
        Give(enemy, {.BuffName = "BeaconZhiMang", .Value1 = -100, .Duration = HeldByCaster(numbers_->Time)});
}

}  // namespace kelvrax
