/*
 * Lets ordinary enemies poison the towers they hit and heal themselves at the same pace. Hit keeps
 * a list for each tower of who has planted there, and Die clears the dead enemy's entry together
 * with its poison. List and buff must change together, because the list decides whether there is
 * room for another.
 */
#include "battle/worldeffects/Parasites.h"

#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/buffs/BuffAbility.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/TowerControl.h"

namespace kelvrax {
namespace {

constexpr const char *Parasite = "WorldEffectPoisonDamage", *Cure = "WorldEffectCure";

bool Plants(const CombatEntity* enemy) {
    return enemy && enemy->IsMonster() && !enemy->IsDead() && !enemy->IsSummon && !enemy->IsSpecialMonster &&
           enemy->monsterType != "Boss";
}

}  // namespace

void Parasites::Hit(const DamageAction& hit, EntityTower& tower) {
    CombatEntity* enemy = hit.Creator;
    // A pace of 0, the default, turns the whole rule off.
    if (numbers_.pace <= 0 || !Plants(enemy) || !tower.Stands()) return;
    Planted& planted = hosts_[tower];
    if (std::ssize(planted) >= numbers_.most) return;
    if (std::ranges::any_of(planted, [enemy](const auto& other) { return other.Get() == enemy; })) return;
    const float suffers = tower.Attribute(AttributeType::PoisonDamageRate);
    // The damage is worked out once, at planting: a poison of 0.01, a rate of 1.5 and 1000 hit
    // points make 15.
    const StatusConfigDto poison{.BuffName = Parasite,
                                 .Value1 = numbers_.poison * suffers * tower.MaxHp(),
                                 .CustomStackCount = numbers_.most,
                                 .Interval1 = numbers_.pace};
    // A refused buff leaves no entry, so the enemy can try again with its next hit.
    if (!tower.Combat().AddBuff(poison, enemy)) return;
    planted.emplace_back(*enemy);
    // One cure is enough, however many towers the enemy has planted in.
    if (enemy->HaveBuff(Cure)) return;
    const float healed = numbers_.cure * enemy->CurrentHealth().MaxValue();
    enemy->AddBuff({.BuffName = Cure, .Value1 = healed, .Interval1 = numbers_.pace}, enemy);
}

// Its own go with it, and those of enemies that left without dying, as who was made small.
void Parasites::Die(EntityEnemy& enemy) {
    const auto over = [&enemy](const auto& other) { return !other || other.Get() == &enemy.Combat(); };
    for (EntityTower* tower : enemy.Level().Towers().All())
        if (std::erase_if(hosts_[*tower], over) > 0) tower->Combat().Buffs()->RemoveBuffsOf(Parasite, enemy.Combat());
}

void Parasites::Describe(WorldEffectRows& rows) const {
    rows.Add("status.poisoned", {Bane(-numbers_.poison), Bane(numbers_.cure)}, "World/Parasites",
             {fmt::format("{}", numbers_.pace)});
}

}  // namespace kelvrax
