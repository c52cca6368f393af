/*
 * Rolls whether an arriving enemy becomes a larger and stronger one that resists control, and
 * describes the odds and the gains in two panel rows.
 */
#include "battle/worldeffects/SuperWarriors.h"

#include "battle/worldeffects/WorldEffectBase.h"

namespace kelvrax {

void SuperWarriors::Meet(EntityEnemy& enemy) const {
    if (enemy.IsBoss() || !enemy.Chance(chance)) return;
    enemy.Scales().ApplyScaleModifier("SuperWarrior", {larger, larger, 0}, 0, ScaleMode::Additive);
    // This buff takes whole percents: an attack of 0.4 goes in as 40, and health fills two values.
    enemy.Combat().AddBuff(
        {.BuffName = "WorldEffectEnemyATK", .Value1 = attack * 100, .Value2 = health * 100, .Value3 = health * 100});
    enemy.Combat().AddActionControl("SuperWarrior", ActionControlType::ImmuneControl | ActionControlType::ImmuneWorld2);
    WorldEffectBase::ForbidInstantKills(enemy);
}

void SuperWarriors::Describe(WorldEffectRows& rows) const {
    const std::string often = Percent(chance);
    rows.Add("status.energised", {{often, often, false}}, "World/SuperWarriors");
    rows.Add("status.stronger", {Bane(larger), Bane(attack), Bane(health)}, "World/SuperWarrior");
}

}  // namespace kelvrax
