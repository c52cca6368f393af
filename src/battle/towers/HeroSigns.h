// What shows how a hero is doing, beside its buffs: the bar of its shield, the numbers of what hurts it, its body when
// it has turned to stone, and the mark of being taunted. The buttons of its skills hear from here when it is silenced.
#pragma once

#include <vector>

#include "battle/combat/CombatEnums.h"
#include "engine/base/Ref.h"
#include "engine/scene/Component.h"

namespace kelvrax {

class EntityTower;
class EntityTowerHurt;

class HeroSigns final : public engine::Component {
public:
    static HeroSigns& Of(const EntityTower& hero);

    void Begin();  // with each showing
    void LookAt(EntityTower& hero);
    void ShowShield(const EntityTower& hero);
    void ShowDamage(EntityTower& hero, float value, EnumAttackEnemy kind);

private:
    void TurnToStone(EntityTower& hero, bool stone);

    std::vector<engine::Ref<EntityTowerHurt>> numbers_;  // of plain hits, the next to be rewritten first
    bool silenced_ = false, stone_ = false;
};

}  // namespace kelvrax
