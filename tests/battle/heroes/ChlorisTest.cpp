/*
 * Checks Chloris, hero 116: the sleep and weakness that her petals bring, and the buds that grow
 * where enemies fell. The cases cast at a known enemy or slay many at once, then look for buffs on
 * enemies and on the team. What ends at her fall is kept apart from what stays until she rises, so
 * the order of falling, checking and rising matters.
 */
#include <doctest/doctest.h>

#include "HeroTrial.h"
#include "battle/allies/EntityMysticalBud.h"
#include "battle/controls/AllianceControl.h"
#include "battle/controls/GameSkillCastControl.h"

using namespace kelvrax;

TEST_CASE("Chloris' petals put enemies to sleep, and weaken them if she has stars") {
    for (const int stars : {0, 10}) {
        CAPTURE(stars);
        HeroTrial field(116, stars);
        EntityEnemy& enemy = field.Add(101, {1, 5.4f});
        // Read before the cast, since the weakness lowers the maximum itself.
        const float health = enemy.MaxHP();
        field.Hero().doSkill(enemy.GetNode().WorldPosition());
        CHECK(field.Until([&] { return enemy.Combat().HaveBuff("FlowerCannonHypnosis"); }, false, 2) > 0);
        CHECK(enemy.Combat().HaveBuff("FlowerCannonDamage") == (stars > 0));
        CHECK((enemy.MaxHP() < health) == (stars > 0));
        // When the maximum shrinks, the current health must come down with it.
        CHECK(enemy.HP() <= enemy.MaxHP());
        CHECK(field.log == "");
    }
}

TEST_CASE("The giants of the boss challenge never fall asleep") {
    const LaterArea area;
    // The normal battle is the counterpart: there the same cast does bring sleep, so its absence
    // in the challenge is not a miss.
    for (const GameMode rules : {GameMode::Normal, GameMode::BossChallenge}) {
        EnemyField field(Trial{.team = {116}, .foes = {101}, .rules = rules, .stars = 10});
        EntityEnemy& enemy = field.Add(101, {1, 5.4f});
        const float health = enemy.HP();
        field.Hero().doSkill(enemy.GetNode().WorldPosition());
        bool slept = false;
        // Gathered all through the run, as sleep may be over before the two seconds are.
        field.Run(2, [&] { slept = slept || enemy.Combat().HaveBuff("FlowerCannonHypnosis"); });
        CHECK(enemy.HP() < health);
        CHECK(slept == (rules == GameMode::Normal));
    }
}

TEST_CASE("Buds grow where enemies have fallen, weaken those around them, cheer the team, and go when Chloris rises") {
    HeroTrial field(116, 10);
    const auto buds = [&] { return field.arena->Allies().Allies<EntityMysticalBud>(); };
    const auto slay = [&](int enemies) {
        // All of them fall before the battle runs on, so their bodies go together.
        for (; enemies > 0; --enemies) field.Hero().Hit(field.Add(101, {0, 5.4f}), 1e15f);
        field.Run(3);  // a bud grows where a body has gone
    };
    CombatEntity &chloris = field.Hero().Combat(), &arp = field.Arp().Combat();
    slay(60);
    REQUIRE_FALSE(buds().empty());
    // Placed on the first bud itself, to be surely within its effect.
    EntityEnemy& enemy = field.Add(101, buds().front()->GetNode().WorldPosition());
    field.Run(0.2f);
    for (const char* lent : {"MysticalBudDamage", "ChlorisFairyGardenMoveSpeed"}) CHECK(enemy.Combat().HaveBuff(lent));
    CHECK(arp.HaveBuff("NatureEmissaryAttackSpeedAdd"));
    // Many buds grow from sixty kills, but her own stacks are expected to be five.
    CHECK(chloris.GetBuffStackCount("NatureEmissaryAttackSpeedAdd") == 5);
    CHECK(chloris.HaveBuff("NatureEmissaryFinalDamage"));
    CHECK(arp.addLastDamageRateChloris == doctest::Approx(0.15f));
    field.Fall();
    // Her bonus to the team's damage ends with her fall, while the buds and the speed that they
    // lend stay until she rises.
    CHECK(arp.addLastDamageRateChloris == 0);
    CHECK_FALSE(buds().empty());
    CHECK(arp.HaveBuff("NatureEmissaryAttackSpeedAdd"));
    field.Rise();
    field.Run(0.1f);
    CHECK(buds().empty());
    for (const char* lent : {"MysticalBudDamage", "ChlorisFairyGardenMoveSpeed"}) CHECK_FALSE(field.EnemyHas(lent));
    CHECK_FALSE(chloris.HaveBuff("NatureEmissaryFinalDamage"));
    // Clearing the buds at her rise must not keep new ones from growing.
    slay(60);
    CHECK_FALSE(buds().empty());
    CHECK(field.log == "");
}

TEST_CASE("With her artifact Chloris' buds come in pairs, and her next cast sooner") {
    const LaterArea area;
    EnemyField field(Trial{.team = {116}, .foes = std::vector<int>(6, 101), .stars = 10, .artifacts = {{100016, 181}}});
    field.Add(101, {-1, 5.4f});
    field.Run(2);
    SkillCast& petals = *field.arena->Casts().GetSlimeSkillBtnItem(116);
    // Left is a share of 35 seconds. At 0.8, for example, 28 are left, and 25 after the three
    // seconds run below; the check then asks for less than 22, so the buds must have saved more
    // than three.
    const float left = petals.Left() * 35 - 3;  // of the seconds that it takes, after three more
    for (int i = 0; i < 80; ++i) field.Hero().Hit(field.Add(101, {0, 5.4f}), 1e15f);
    field.Run(3);
    CHECK(petals.Left() * 35 < left - 3);
}
