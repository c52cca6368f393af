/*
 * Collects the buffs that the wheel draws and hands them to towers and enemies. SpinBuffWheel
 * draws one, lets a screen show it if there is one, and AddRandomBuff then stores it in one of two
 * lists. The arrival hooks replay those lists, so whoever comes or rises later gets everything
 * drawn so far.
 */
#include "battle/worldeffects/WorldEffectHard7.h"

#include <array>

#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "data/EnumItem.h"
#include "framework/RandomUtils.h"

namespace kelvrax {
namespace {

constexpr float Hits = 0.4f;
// By the wheel
constexpr float ForSlimes = 0.05f, EnemyAttack = 0.3f, EnemySpeed = 0.5f, EnemyCriticals = 1;

void Add(CombatEntity& to, const RandomBuff& buff) {
    to.AddBuff({.BuffName = buff.BuffName, .Value1 = buff.BuffValue});
}

}  // namespace

REGISTER_WORLD_EFFECT(107, WorldEffectHard7);

float WorldEffectHard7::Shield() const {
    // InHell looks at the curse, which is set without a level, so the panel can ask for this too.
    return InHell() ? 0.4f : 0.6f;
}
void WorldEffectHard7::WorldAttributeToSlime(EntityTower& tower) {
    using enum EnumElement;
    // Water anywhere in the team is enough, but fire and earth towers themselves go without.
    if (Team().Has(Water) && tower.Element() != Fire && tower.Element() != Earth) {
        tower.Combat().AddBuff({.BuffName = "WorldEffectHitRate", .Value1 = Hits});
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
    // The screen may call back after this function has returned, so the lambda owns copies of the
    // draw and of done. The buff is added before done, so that the waves go on with it in force.
    const auto holds = [this, drawn, done = std::move(done)] {
        AddRandomBuff(drawn);
        done();
    };
    if (showWheel) return showWheel(drawn, holds);
    holds();
}

RandomBuff WorldEffectHard7::GetRandomBuff() {
    // Percent rows hold whole percents and Value rows hold shares: 0.05 for slimes goes in as 5
    // for attack but stays 0.05 for hit rate.
    static const std::array<RandomBuff, 6> buffs{{
        {0, EnumItem::WorldEffectEnemyMS, "Enemy", "WorldEffectMoveSpeed", EnemySpeed * 100, "Percent"},
        {1, EnumItem::WorldEffectSlimeHitRate, "Tower", "WorldEffectHitRate", ForSlimes, "Value"},
        {2, EnumItem::WorldEffectEnemyCritical, "Enemy", "WorldEffectCriticalDamage", EnemyCriticals, "Value"},
        {3, EnumItem::WorldEffectSlimeAtk, "Tower", "WorldEffectAtk", ForSlimes * 100, "Percent"},
        {4, EnumItem::WorldEffectEnemyAtk, "Enemy", "WorldEffectAtk", EnemyAttack * 100, "Percent"},
        {5, EnumItem::WorldEffectSlimeSp, "Tower", "WorldEffectAtkSpeed", ForSlimes * 100, "Percent"},
    }};
    return buffs[RandomUtils::Next(static_cast<int>(buffs.size()))];
}
void WorldEffectHard7::AddRandomBuff(const RandomBuff& buff) {
    // The same buff can be drawn again and is then stored twice. Enemies already on the field are
    // left as they are.
    if (buff.BuffOwner == "Enemy") return enemies_.push_back(buff);
    slimes_.push_back(buff);
    // Towers that don't stand are skipped here; WorldAttributeToSlime gives them the stored buff
    // when they rise.
    for (const EntityTower* tower : Level().Towers().All())
        if (tower->Stands()) Add(tower->Combat(), buff);
}

void WorldEffectHard7::Describe(WorldEffectRows& rows) const {
    rows.Add("status.shielded", {Boon(Hits), Boon(Shield())}, "World/WaterHits");
    rows.Add("status.energised", {Boon(ForSlimes), Bane(EnemyAttack), Bane(EnemySpeed), Bane(EnemyCriticals)},
             "World/BuffWheel");
}

}  // namespace kelvrax
