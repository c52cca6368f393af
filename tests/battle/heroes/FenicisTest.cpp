/*
 * Checks what passes between Fenicis, hero 130, and the fire slimes of the team, here Arp. Health
 * comes from a fallen one, attack from those that stand, and strength flows back to them from many
 * burning enemies. Each case takes a value before the change and compares it after, and casts come
 * only when the test asks.
 */
#include <doctest/doctest.h>

#include "HeroTrial.h"

using namespace kelvrax;

TEST_CASE("A fallen fire slime leaves Fenicis of its health, until it rises") {
    HeroTrial field(130, 10, Casts::ByTest);
    const float usual = field.Hero().MaxHp();
    field.Arp().OnDead(true);
    // A twentieth of Arp's health: if Arp has 2000, Fenicis gains 100.
    CHECK(field.Hero().MaxHp() == doctest::Approx(usual + 0.05 * field.Arp().Numbers().health));
    // The current health follows the maximum up and, below, down again.
    CHECK(field.Hero().HP() == field.Hero().MaxHp());
    field.Arp().ReviveTower(1);
    field.Arp().ResetOnRevive();
    CHECK(field.Hero().MaxHp() == doctest::Approx(usual));
    CHECK(field.Hero().HP() == field.Hero().MaxHp());
}

TEST_CASE("Fire slimes lend Fenicis of the attack that they have now") {
    HeroTrial field(130, 10, Casts::ByTest);
    const float before = field.Hero().Attack();
    SlimAttribute better = field.Arp().Numbers();
    better.attack += 1000;
    field.Arp().ApplyNumbers(better);
    field.arena->Towers().Tell(&field.Arp(), [&](Perk& perk) { perk.OnTalent(field.Arp()); });
    // Eight hundredths of the 1000 that Arp has gained.
    CHECK(field.Hero().Attack() == doctest::Approx(before + 80));
}

TEST_CASE("The heavenly flame burns every second, and no more when it ends") {
    HeroTrial field(130, 0, Casts::ByTest);
    EntityEnemy& enemy = field.Bring();
    int burns = 0;
    float health = enemy.HP();
    field.Hero().doSkill({});
    for (int i = 0; i < 20; ++i) {
        // exchange stores the present health and gives back the one from the last look, so a burn
        // counts when more than a thousandth of the maximum was lost in between. Looking every
        // half second keeps two burns from falling into one look.
        burns += std::exchange(health, enemy.HP()) > enemy.HP() + enemy.MaxHP() / 1000;  // more than shots do
        field.Run(0.5f);
    }
    CHECK(burns == 8);
}

TEST_CASE("Many burning enemies strengthen Fenicis, and fire slimes too, also who rises meanwhile") {
    HeroTrial field(130, 10, Casts::ByTest);
    const auto strength = [](EntityTower& tower) {
        return tower.Combat().GetBuffStackCount("FenicisHeavenlyFlameEmpowerment");
    };
    while (field.Enemies().size() < 6) field.Bring(2);
    field.Cast();
    // Whole threes only: six enemies give two stacks, and so do eight.
    const int stacks = static_cast<int>(field.Enemies().size()) / 3;
    CHECK(strength(field.Hero()) == stacks);
    CHECK(strength(field.Arp()) == stacks);
    field.Arp().OnDead(true);
    field.Run(0.1f);
    // Arp rises while the flame still burns and must have the same stacks again, not wait for the
    // next cast.
    field.Arp().ReviveTower(1);
    field.Arp().ResetOnRevive();
    CHECK(strength(field.Arp()) == stacks);
    field.Run(9);
    CHECK(strength(field.Hero()) == 0);
    CHECK(strength(field.Arp()) == 0);
}
