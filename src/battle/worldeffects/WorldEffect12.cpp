/*
 * Registers two strengths of the same rules, as worlds 12 and 112, which differ only in the shares
 * they pass to the base. Towers gain one buff if the team has earth and another if it has fire.
 */
#include "battle/worldeffects/WorldEffect12.h"

namespace kelvrax {

struct WorldEffectNormal12 final : WorldEffect12 {
    WorldEffectNormal12() : WorldEffect12(0.5f, 0.3f) {}
};
REGISTER_WORLD_EFFECT(12, WorldEffectNormal12);
struct WorldEffectHard12 final : WorldEffect12 {
    WorldEffectHard12() : WorldEffect12(1, 0.6f) {}
};
REGISTER_WORLD_EFFECT(112, WorldEffectHard12);

void WorldEffect12::WorldAttributeToSlime(EntityTower& tower) {
    if (Team().Has(EnumElement::Earth)) tower.Combat().AddBuff({.BuffName = "FrozenSoilCureReduce", .Value1 = cure_});
    if (Team().Has(EnumElement::Fire)) tower.Combat().AddBuff({.BuffName = "FinalDamageIncrease", .Value1 = damage_});
}
void WorldEffect12::WorldAttributeToEnemy(EntityEnemy& enemy) {
    // Newcomers catch up on the steps they missed: after two steps of 0.05, Reach gives them 10
    // percent at once.
    haste_.Reach(enemy);
    ForbidInstantKills(enemy);
}

void WorldEffect12::Describe(WorldEffectRows& rows) const {
    rows.Add("status.regenerating", {Boon(cure_)}, "World/EarthCure");
    rows.Add("status.stronger", {Boon(damage_)}, "World/FireDamage");
    rows.Add("status.faster", {Bane(haste_.Share())}, "World/EnemiesHurry", {fmt::format("{}", haste_.Period())});
    rows.Add("status.invincible", {}, "World/NoInstantKills");
}

}  // namespace kelvrax
