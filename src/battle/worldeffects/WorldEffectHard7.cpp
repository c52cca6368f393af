#include "battle/worldeffects/WorldEffectHard7.h"

#include <array>

#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "data/EnumItem.h"
#include "data/tables/worlds/WorldHardVariables.h"
#include "framework/RandomUtils.h"

namespace kelvrax {
namespace {

using Numbers = WorldHard7Variable;

void Add(CombatEntity& to, const RandomBuff& buff) {
    to.AddBuff({.BuffName = buff.BuffName, .Value1 = buff.BuffValue});
}

}  // namespace

REGISTER_WORLD_EFFECT(107, WorldEffectHard7);

float WorldEffectHard7::Shield() const {
    return InHell() ? Numbers::Hell_SlimeShieldRate : Numbers::SlimeShieldRate;
}
void WorldEffectHard7::WorldAttributeToSlime(EntityTower& tower) {
    using enum EnumElement;
    if (Team().Has(Water) && tower.Element() != Fire && tower.Element() != Earth) {
        tower.Combat().AddBuff({.BuffName = "WorldEffectHitRate", .Value1 = Numbers::SlimeHitRate});
        tower.Combat().AddBuff({.BuffName = "WorldEffectShield", .Value1 = Shield() * 100});
    }
    for (const RandomBuff& buff : slimes_) Add(tower.Combat(), buff);
}
void WorldEffectHard7::WorldAttributeToEnemy(EntityEnemy& enemy) {
    for (const RandomBuff& buff : enemies_) Add(enemy.Combat(), buff);
}

// In hell, a curse takes from how far the slimes reach, and their line on the ground follows.
void WorldEffectHard7::WorldEnemyNumChance() {
    if (InHell() && !Level().GetTimeSpacePause()) Level().Towers().ChangeTowerRangeLine();
}

void WorldEffectHard7::SpinBuffWheel(std::function<void()> done) {
    const RandomBuff drawn = GetRandomBuff();
    const auto holds = [this, drawn, done = std::move(done)] {
        AddRandomBuff(drawn);
        done();
    };
    if (showWheel) return showWheel(drawn, holds);
    holds();
}

RandomBuff WorldEffectHard7::GetRandomBuff() {
    static const std::array<RandomBuff, 6> buffs{{
        {0, EnumItem::WorldEffectEnemyMS, "Enemy", "WorldEffectMoveSpeed", Numbers::VenueEnemySpeed * 100, "Percent"},
        {1, EnumItem::WorldEffectSlimeHitRate, "Tower", "WorldEffectHitRate", Numbers::VenueSlimeHitRate, "Value"},
        {2, EnumItem::WorldEffectEnemyCritical, "Enemy", "WorldEffectCriticalDamage", Numbers::VenueEnemyCritical,
         "Value"},
        {3, EnumItem::WorldEffectSlimeAtk, "Tower", "WorldEffectAtk", Numbers::VenueSlimeAtk * 100, "Percent"},
        {4, EnumItem::WorldEffectEnemyAtk, "Enemy", "WorldEffectAtk", Numbers::VenueEnemyAtk * 100, "Percent"},
        {5, EnumItem::WorldEffectSlimeSp, "Tower", "WorldEffectAtkSpeed", Numbers::VenueSlimeSp * 100, "Percent"},
    }};
    return buffs[RandomUtils::Next(static_cast<int>(buffs.size()))];
}
void WorldEffectHard7::AddRandomBuff(const RandomBuff& buff) {
    if (buff.BuffOwner == "Enemy") return enemies_.push_back(buff);
    slimes_.push_back(buff);
    for (const EntityTower* tower : Level().Towers().All())
        if (tower->Stands()) Add(tower->Combat(), buff);
}

void WorldEffectHard7::Describe(WorldEffectRows& rows) const {
    rows.Add("status.shielded", {Boon(Numbers::SlimeHitRate), Boon(Shield())}, "World/WaterHits");
    rows.Add("status.energised",
             {Boon(Numbers::VenueSlimeAtk), Bane(Numbers::VenueEnemyAtk), Bane(Numbers::VenueEnemySpeed),
              Bane(Numbers::VenueEnemyCritical)},
             "World/BuffWheel");
}

}  // namespace kelvrax
