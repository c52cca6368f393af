// What strikes a hero at once, from wherever the enemy stands, and can't be dodged. Nobody beside it is hurt.
#pragma once

#include "battle/LevelControl.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/talents/GameTalentControl.h"

namespace kelvrax {

inline void HitSurely(EntityEnemy& enemy, EntityTower& tower, float damage) {
    enemy.Combat().FortressAttribute =
        enemy.Level().Talents().FindFortressAttribute(tower, enemy.Combat(), {damage, true});
    DamageActionEx::Create(&enemy.Combat(), &tower.Combat(), AttackTargetType::PrimaryTarget).ApplyDamage();
}

}  // namespace kelvrax
