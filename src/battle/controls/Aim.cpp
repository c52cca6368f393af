/*
 * Picks the enemies of the current wave that can be aimed at and fit the caller's condition, sorts
 * them and cuts the list to the number wanted.
 */
#include "battle/controls/Aim.h"

#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/waves/WorldWaveControl.h"

namespace kelvrax {
namespace {

int Rank(const EntityEnemy& enemy) {
    return enemy.IsFristAttack ? 0 : enemy.AttackPriority >= 99 ? 1 : 2;
}

}  // namespace

bool CanBeAimedAt(const EntityEnemy& enemy) {
    return !enemy.IsDead() && !enemy.IsFeignDeath() && enemy.CanAttacked();
}

std::vector<EntityEnemy*> AimAt(LevelControl& level, std::size_t most, const Where& where) {
    if (most == 0 || !level.Waves().HasWave()) return {};
    const auto fits = [&](EntityEnemy& enemy) {
        if (enemy.IsFeignDeath() && enemy.BulletCount() < 1) enemy.ResetDamageBefore();  // the last shots have missed
        // Asked after the reset, so what that changes counts in this very call.
        return CanBeAimedAt(enemy) && where.Fits(enemy);
    };
    std::vector<EntityEnemy*> targets = level.Waves().CurrentWaveEnemyControl().GetAliveEnemies(fits);
    // The x only decides within a rank; at equal x the wave's order stays.
    std::ranges::stable_sort(targets, {}, [](const EntityEnemy* enemy) {
        return std::pair(Rank(*enemy), enemy->GetNode().WorldPosition().x);
    });
    if (targets.size() > most) targets.resize(most);
    return targets;
}

}  // namespace kelvrax
