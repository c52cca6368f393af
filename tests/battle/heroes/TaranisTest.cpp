/*
 * Puts hero 128 on a HeroTrial field and reads, by buff name and hit points, what its casts, its
 * hits and the deaths around it bring about. Each case builds a field of its own, adds enemies,
 * casts or lets time pass with Run, and then checks. Electrify and Slay prepare the electrified
 * deaths that the first two cases depend on. Where Fall and Rise are used, the checks between them
 * ask what ends with the hero, and those after Rise whether it starts from nothing.
 */
#include <doctest/doctest.h>

#include "HeroTrial.h"
#include "battle/combat/DamageAction.h"

using namespace kelvrax;

namespace {

void Electrify(EntityEnemy& enemy) {
    enemy.Combat().AddBuff({.BuffName = "ElectrifiedChain", .Duration = 60});
}
// Each enemy is added, electrified and hit before the next one comes, so the count is the number
// of electrified deaths. The buff must be there before the hit, or the death wouldn't count as
// one. Zero or less does nothing.
void Slay(HeroTrial& field, int enemies) {
    for (; enemies > 0; --enemies) {
        EntityEnemy& enemy = field.Add(101, {0, 5.4f});
        Electrify(enemy);
        field.Hero().Hit(enemy, 1e15f);
    }
}

}  // namespace

TEST_CASE("Taranis' cage strikes all, and those who die electrified make the next one stronger") {
    for (const int stars : {0, 10}) {
        CAPTURE(stars);
        const bool evolved = stars == 10;
        HeroTrial field(128, stars);
        // At x = 12 it stands outside the range that the thundercloud case below uses the same
        // spot for, so harm done here shows that the cage isn't bound to that range.
        EntityEnemy& far = field.Add(101, {12, 5.4f});
        const CombatEntity& arp = field.Arp().Combat();
        field.Hero().doSkill({0, 5});
        field.Run(1);
        CHECK(far.HP() < far.MaxHP());
        CHECK(far.Combat().HaveBuff("ElectrifiedChain") == evolved);
        CHECK(far.Combat().HaveBuff("ThunderCageReduceMoveSpeed") == evolved);
        CHECK_FALSE(arp.QuickHaveBuff("ThunderLandAddAtk"));

        Slay(field, 15);
        field.Run(2);
        field.Hero().doSkill({0, 5});
        field.Run(1);
        CHECK(arp.QuickHaveBuff("ThunderLandAddAtk"));
        CHECK(far.Combat().HaveBuff("ThunderLandAddDamage") == evolved);
        field.Fall();
        CHECK(field.Brought() == 0);
        CHECK_FALSE(arp.QuickHaveBuff("ThunderLandAddAtk"));
        CHECK_FALSE(far.Combat().HaveBuff("ThunderLandAddDamage"));
        CHECK_FALSE(far.Combat().HaveBuff("ThunderCageReduceMoveSpeed"));

        field.Rise();
        field.Hero().doSkill({0, 5});
        field.Run(1);
        CHECK(field.Brought() > 0);
        // The same cast that gave the buff after 15 deaths gives none now, so nothing of those
        // deaths outlives the fall.
        CHECK_FALSE(arp.QuickHaveBuff("ThunderLandAddAtk"));
        CHECK(field.log == "");
    }
}

TEST_CASE("A cloud of many deaths weakens who is in range") {
    HeroTrial field(128, 3);
    EntityEnemy& near = field.Add(101, {0, 5.4f});
    EntityEnemy& far = field.Add(101, {12, 5.4f});
    // The threshold is held from both sides: 59 deaths bring nothing, and one more, the sixtieth,
    // brings the buff.
    Slay(field, 59);
    field.Run(0.2f);
    CHECK_FALSE(near.Combat().HaveBuff("TaranisThundercloudExtra"));
    Slay(field, 1);
    field.Run(0.2f);
    CHECK(near.Combat().HaveBuff("TaranisThundercloudExtra"));
    CHECK_FALSE(far.Combat().HaveBuff("TaranisThundercloudExtra"));
    field.Fall();
    CHECK_FALSE(near.Combat().HaveBuff("TaranisThundercloudExtra"));
}

TEST_CASE("Hits on one electrified enemy reach the others, however far they are, also when it dies of them") {
    for (const bool dies : {false, true}) {
        CAPTURE(dies);
        HeroTrial field(128, 1, Casts::ByTest);
        field.Arp().OnDead(true);  // who might kill it first
        EntityEnemy& far = field.Add(101, {60, 5.4f});
        EntityEnemy& near = field.Bring();
        far.Combat().Attributes()->HealthPoint().SetBase(1e9);  // a share of one hit shows
        field.Run(1);
        // Nothing may have touched it before the electrified hit. Exact comparison works, as 1e9
        // is 1953125 * 512 and fits a float without rounding.
        CHECK(far.HP() == 1e9f);
        near.Combat().Attributes()->DeathResistance().SetBase(0);
        if (dies) near.Combat().Attributes()->HealthPoint().SetBase(1);
        near.ResetDamageBefore();
        Electrify(near);
        Electrify(far);
        CHECK(field.Until([&] { return far.HP() < 1e9f; }, false, 3) > 0);
        CHECK(near.IsDead() == dies);
    }
}

TEST_CASE("Whom the lightning kills at once doesn't wake Taranis") {
    const auto awake = [](HeroTrial& field) { return field.Hero().Combat().HaveBuff("ThunderAwakening3"); };
    HeroTrial field(128, 10, Casts::ByTest);
    field.Run(20, [&] {
        // Repeated all through the run, so that enemies who come later also have just 1 hit point.
        for (EntityEnemy* enemy : field.Enemies()) enemy->Combat().Attributes()->HealthPoint().SetBase(1);
    });
    CHECK_FALSE(awake(field));
    // The counterpart: an enemy that keeps its hit points does wake the hero, so the check above
    // can't pass merely because awakening never happens.
    field.Bring();
    CHECK(field.Until([&] { return awake(field); }) > 0);
}

TEST_CASE("Taranis gives hit points for attack, and softens heavy hits on the team") {
    HeroTrial field(128, 10);
    SlimAttribute numbers = field.Hero().Numbers();
    CHECK(field.Hero().MaxHp() == doctest::Approx(numbers.health * 0.8));
    CHECK(field.Hero().Attack() > static_cast<float>(numbers.attack));
    numbers.health *= 1.1;  // by a talent
    field.Hero().ApplyNumbers(numbers);
    // The new maximum is 0.8 * 1.1 = 0.88 of the old health number, and current hit points may not
    // end above it.
    CHECK(field.Hero().HP() <= field.Hero().MaxHp());

    EntityEnemy& enemy = field.Add(101, {0, 5.4f});
    const auto strike = [&](float share) {
        DamageActionEx::Create(&enemy.Combat(), &field.Arp().Combat(), share * field.Arp().MaxHp()).ApplyDamage();
    };
    strike(0.05f);
    CHECK_FALSE(field.Arp().Combat().HaveBuff("TaranisLightning"));
    strike(0.5f);
    CHECK(field.Arp().Combat().HaveBuff("TaranisLightning"));
    // From full health, 0.05 and 0.5 taken whole would leave 0.45 of the maximum. More than 0.55
    // means that at least a tenth was held back.
    CHECK(field.Arp().HP() > field.Arp().MaxHp() * 0.55f);
}
