#include "battle/controls/AllianceControl.h"

#include "battle/combat/CombatEntity.h"
#include "battle/combat/DamageAction.h"

namespace kelvrax {

std::vector<EntityAllianceBase*> AllianceControl::Allies() const {
    std::vector<EntityAllianceBase*> allies;
    for (const auto& ally : allies_)
        if (ally) allies.push_back(ally.Get());
    return allies;
}
void AllianceControl::Update(const BattleTime& time) {
    std::erase_if(allies_, [](const auto& ally) { return !ally; });
    for (std::size_t i = 0; i < allies_.size(); ++i)
        if (allies_[i]) allies_[i]->DoUpdate(time);
}
void AllianceControl::ClearAlliance() {
    for (const auto& ally : std::exchange(allies_, {}))
        if (ally) ally->Hide();
}

void AllianceControl::EnemyAttackAlly(CombatEntity& enemy, EntityAllianceBase& ally, float damage) {
    CombatEntity* hurt = ally.Actor();
    if (!hurt || ally.IsDead()) return;
    enemy.FortressAttribute = {.damage = damage};
    DamageActionEx::Create(&enemy, hurt, AttackTargetType::PrimaryTarget).ApplyDamage();
}

}  // namespace kelvrax
