/*
 * Trials of hero 129: her medicine and pollen, the share of her healing that goes to a teammate,
 * and the big enemies she turns into small ones. For the last, an enemy is hardened and watched
 * through a Ref until it is gone, and then its successor is examined. What the successor must keep
 * or lose depends on how the big one came to the field: with the wave, raised by another, or back
 * from its own death.
 */
#include "HeroTrial.h"
#include "battle/combat/CureAction.h"
#include "battle/combat/DamageAction.h"
#include "battle/enemies/Bring.h"

using namespace kelvrax;

TEST_CASE("Monilia's medicine helps the team, and what it doesn't heal sneezes") {
    for (const int stars : {0, 10}) {
        CAPTURE(stars);
        const bool evolved = stars == 10;
        HeroTrial field(129, stars, Casts::ByTest);
        CHECK(Has(field.Arp(), "MoniliaPanaceaPassiveHp") == evolved);
        field.Cast();
        CHECK(Has(field.Hero(), "MoniliaPanacea"));
        CHECK(Has(field.Hero(), "MoniliaPanaceaTeamBuff"));                   // whoever else is there
        CHECK(Has(field.Arp(), "MoniliaPanaceaDiffElementBuff") == evolved);  // another element

        EntityEnemy& enemy = field.Bring();
        // Up to 4 seconds, ending early once the infection shows; without the stars all of them
        // pass in vain.
        for (int i = 0; i < 20 && !Has(enemy, "MoniliaPollenInfection"); ++i) field.Run(0.2f);
        CHECK(Has(enemy, "MoniliaPollenInfection") == evolved);
        int bombs = 0;
        // Keeps the highest count seen at any kill, as the bombs may be gone by the end.
        field.Slay(60, [&](EntityEnemy&) { bombs = std::max(bombs, HeroTrial::Brought()); });
        CHECK((bombs > 0) == evolved);

        field.FallAndRise();
        CHECK(Has(field.Arp(), "MoniliaPanaceaPassiveHp") == evolved);
    }
}

TEST_CASE("Of what heals Monilia, the weakest teammate gets a share, but not where only the first may fight") {
    for (const int world : {0, 110}) {
        CAPTURE(world);
        EnemyField field(Trial{.team = {101, 129}, .world = world});
        EntityTower &arp = field.Hero(), &monilia = *field.arena->Towers().GetEntityTower(129);
        // Both are down to 20%, so Monilia has room for the cure and Arp for a share of it.
        for (EntityTower* tower : {&arp, &monilia})
            tower->Combat().Attributes()->HealthPoint().SetBase(0.2f * tower->MaxHp());
        // Raises the health past CureAction, and the share hangs on the action.
        monilia.Combat().AddHP(1);  // of no action: nobody knows how much
        CHECK_FALSE(Has(arp, "MoniliaSharedHealBuff"));
        CureAction(&monilia.Combat(), &monilia.Combat(), 0.1f * monilia.MaxHp()).ApplyCure();
        // Arp is first in the team, so in world 110 it is Monilia who may not fight. Her cure is
        // then not shared, and Arp stays at its 20%.
        CHECK(Has(arp, "MoniliaSharedHealBuff") == (world == 0));
        CHECK((arp.HP() > 0.2f * arp.MaxHp()) == (world == 0));
    }
}

TEST_CASE("An executioner with hay fever may become a small one again") {
    constexpr int Executioner = 105, Guard = 101;
    HeroTrial field(129, 10, Casts::ByTest, {Executioner});
    field.Run(3);
    const engine::Ref<EntityEnemy> big(EnemyField::Harden(field.First()));
    // The Ref turns false when its enemy is gone, so this ends with the change or after 60
    // seconds.
    for (int i = 0; i < 600 && big; ++i) field.Run(0.1f);
    REQUIRE_FALSE(big);
    REQUIRE(field.Enemies().size() == 1);
    CHECK(field.First().EnemyId() == Guard);
    field.Run(1);
    field.Fall();
    CHECK(Has(field.First(), "MoniliaDegeneration"));  // for good
    CHECK(field.First().HP() <= field.First().MaxHP());
    CHECK(field.log == "");
}

TEST_CASE("An executioner who was raised from the dead leaves nothing as a small one either") {
    constexpr int Executioner = 105;
    HeroTrial field(129, 10, Casts::ByTest, {Executioner});
    field.Run(3);
    EntityEnemy& first = field.First();
    const engine::Ref<EntityEnemy> raised(EnemyField::Harden(*Bring(first, Executioner, {-1, 5.4f})));
    // Hides the first one so that only the raised one is left to change; the REQUIRE of exactly
    // one enemy counts on it.
    first.Hide();
    REQUIRE(field.Until([&] { return !raised; }) > 0);
    REQUIRE(field.Enemies().size() == 1);
    // The raised one didn't come with the wave, and the small one must not pass for one that did.
    CHECK_FALSE(field.First().IsOfWave());
}

TEST_CASE("A nether guard who came back still leaves its coins once it has shrunk") {
    constexpr int Guard = 1104;
    HeroTrial field(129, 10, Casts::ByTest, {Guard});
    field.Run(3);
    const engine::Ref<EntityEnemy> first(field.First());
    // At 100 the return is certain. The wait asks for the old entity to be gone and another to
    // stand, as the guard comes back as a new one.
    first->SetMMResurrectionProbability(100);
    first->DieNow();
    REQUIRE(field.Until([&] { return !first && !field.Enemies().empty(); }) > 0);
    EnemyField::Harden(field.First()).GetNode().SetWorldPosition({-1, 5.4f});
    CHECK(field.First().LeavesCoins());
    REQUIRE(field.Until([&] { return field.EnemyHas("MoniliaDegeneration"); }) > 0);
    // The same question before and after the change: shrinking must not cost the coins.
    CHECK(field.First().LeavesCoins());
}

TEST_CASE("Executioners whom her shot fells in a lich's ice march on: nobody would aim at the small ones") {
    // The change is a matter of chance, so there are sixty tries.
    constexpr int Executioner = 105, Many = 60;
    HeroTrial field(129, 10, Casts::ByTest);
    field.Wave().doNextWave();
    for (int i = 0; i < Many; ++i) {
        EntityEnemy& enemy = field.Add(Executioner, {0, 5.4f});
        // The order counts: the ice must be there when the executioner dies, and the perks must be
        // told of a hit on one already felled. The hit itself is never applied, only told.
        enemy.Combat().AddBuff({.BuffName = "NecroLichFrostShiedAvo", .Duration = 9});
        enemy.DieNow();
        DamageActionEx hit = DamageActionEx::Create(&field.Hero().Combat(), &enemy.Combat(), 1.f);
        field.arena->Towers().Tell(&field.Hero(), [&](Perk& perk) { perk.OnHit(field.Hero(), enemy, hit); });
    }
    field.Run(0.1f);
    CHECK(field.Wave().Enemies().size() >= Many);
    // Nobody may be left with neither ice nor health: such an enemy would stay in the wave for
    // good.
    for (EntityEnemy* enemy : field.Wave().Enemies()) CHECK((enemy->Frost().Running() || enemy->HP() > 0));
}
