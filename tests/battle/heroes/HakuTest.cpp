/*
 * Checks Haku, hero 117, who changes between two schools with each cast, and what each one gives
 * him. The school is read from its traces: a buff on himself for one, a weakness on enemies for
 * the other. Several cases build a shot by hand, pass it to the perks and deal its damage
 * directly, so that neither aim nor chance decides. In the cases without automatic casts, the
 * single cast at the start is what brings him to ninjutsu.
 */
#include <doctest/doctest.h>

#include "HeroTrial.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/GameSkillCastControl.h"

using namespace kelvrax;

TEST_CASE("Haku's skill changes his school, and he keeps it when he rises") {
    HeroTrial field(117, 10);
    CombatEntity& haku = field.Hero().Combat();
    // Seen only through enemies, so it also reads false when none is on the field.
    const auto ninja = [&] { return field.EnemyHas("HukaShadowPFReduceDodge"); };
    CHECK(haku.HaveBuff("HukaEightGatesEscapeHp"));
    CHECK(haku.CurrentHealth().IsFull());  // the additional hit points, too
    CHECK_FALSE(field.arena->Casts().ShowsPassive(11704));
    REQUIRE(field.Until(ninja) > 0);  // he has cast
    CHECK_FALSE(haku.HaveBuff("HukaEightGatesEscapeHp"));
    CHECK(field.arena->Casts().ShowsPassive(11704));
    CHECK_FALSE(field.arena->Casts().ShowsPassive(11702));
    CHECK(field.Brought() > 0);
    field.Fall();
    CHECK_FALSE(ninja());
    CHECK(field.Brought() == 0);
    field.Rise();
    CHECK(ninja());
    CHECK_FALSE(haku.HaveBuff("HukaEightGatesEscapeHp"));
    const auto body = [&] { return !ninja() && haku.HaveBuff("HukaEightGatesEscapeHp"); };
    CHECK(field.Until(body, false, 10) > 0);  // who has risen casts at once
    CHECK(field.log == "");
}

TEST_CASE("Charged with thunder, Haku survives one deadly hit; his first form is never charged") {
    for (const int stars : {1, 10}) {
        CAPTURE(stars);
        HeroTrial field(117, stars);
        EntityTower& haku = field.Hero();
        const auto charged = [&] { return haku.Combat().HaveBuff("SSHukaThunderBody"); };
        const auto strike = [&] {
            // Taken off before each blow, so that only the charge can save him.
            haku.Combat().RemoveBuff("SSHukaInvincible");
            DamageActionEx::CreateDirectHp(&field.First().Combat(), &haku.Combat(), 1e12f).ApplyDamage();
        };
        const auto slain = [&] {  // before they come so close that he changes his school
            for (EntityEnemy* enemy : field.Enemies()) haku.Hit(*enemy, 1e12f);
            return charged();
        };
        // With one star this waits the full 200 seconds to show that the charge never comes.
        CHECK((field.Until(slain, false, 200) > 0) == (stars > 1));
        // The kills above may have emptied the field, and the blow needs an enemy to come from.
        REQUIRE(field.Until([&] { return !field.Enemies().empty(); }) > 0);
        strike();
        // With ten stars the charge is spent on the first blow, so the second one kills.
        CHECK(haku.IsDead() == (stars == 1));
        strike();
        CHECK(haku.IsDead());
    }
}

TEST_CASE(
    "With ninjutsu criticals grow with each second since an enemy was first hit, up to a half, also when he lies") {
    HeroTrial field(117, 10, Casts::ByTest);
    field.Cast();  // he changes his school
    CHECK(field.arena->Casts().ShowsPassive(11704));
    // Lying down, he must still make Arp's criticals grow.
    field.Fall();
    const auto critical = [&](EntityEnemy& enemy) {
        EntityTower& arp = field.Arp();
        const auto shot = std::make_shared<BulletAttribute>();
        shot->damage = 1e6;
        shot->critical = true;
        // The perks mark the shot here as they would a real one, before its damage is worked out.
        field.arena->Towers().Tell(&arp, [&](Perk& perk) { perk.OnBullet(arp, enemy, *shot); });
        // Cleared, since damage added on top would spoil the ratio between old and fresh.
        shot->passiveSkillDamage = 0;
        // The damage finds the shot by its id, so the two must match.
        arp.Combat().BulletAttributeCompoent.AddBulletAttribute({-1, 0}, shot);
        return DamageActionEx::Create(&arp.Combat(), &enemy.Combat(), ShotId{-1, 0}).ApplyDamage();
    };
    constexpr engine::Vec3 OutOfReach{8, 0};
    EntityEnemy& old = field.Add(101, OutOfReach);
    old.Combat().Attributes()->MoveSpeed().SetBase(0);
    // This first hit starts the clock for the old enemy.
    CHECK(critical(old) > 0);
    // After 3.7 seconds three whole ones have passed, a tenth for each: 1.3. After 9.9 it would be
    // 1.9, but growth stops at 1.5.
    for (const auto& [seconds, more] : {std::pair(3.5f, 1.3f), std::pair(6.f, 1.5f)}) {
        field.Run(seconds);
        // Never hit before, so its critical is the plain one to compare with.
        EntityEnemy& fresh = field.Add(101, OutOfReach);
        field.Run(0.2f);  // what weakens all enemies has reached it as well
        CHECK(critical(old) == doctest::Approx(critical(fresh) * more));
    }
}

TEST_CASE("An instant kill with ninjutsu takes one enemy only") {
    HeroTrial field(117, 10, Casts::ByTest);
    EntityTower& haku = field.Hero();
    // Only half a unit from the one to be killed, where a kill that spread would reach it.
    EntityEnemy& near = field.Bring(0.5f);
    EntityEnemy& killed = field.Bring(0);
    field.Cast();  // he changes his school
    const auto shot = std::make_shared<BulletAttribute>();
    shot->isMainBullet = shot->deadHit = true;
    haku.Combat().BulletAttributeCompoent.AddBulletAttribute({-1, 0}, shot);
    DamageActionEx hit = DamageActionEx::Create(&haku.Combat(), &killed.Combat(), ShotId{-1, 0});
    hit.ApplyDamage();
    // The hit is reported after its damage, when the enemy is already down; the half second below
    // gives anything that follows from it time to happen.
    field.arena->Towers().Tell(&haku, [&](Perk& perk) { perk.OnHit(haku, killed, hit); });
    CHECK(killed.IsDead());
    field.Run(0.5f);
    CHECK_FALSE(near.IsDead());
}

TEST_CASE("Haku's ninjutsu makes criticals grow also where only the captain may fight") {
    EnemyField field(Trial{.team = {101, 117}, .world = 110});
    // Set before the revival, since the form is taken up on rising.
    field.arena->Owner().KeepForm(117, 1);
    field.arena->Towers().ReviveTower(1);  // who rises takes it up
    for (int i = 0; i < 100 && field.Enemies().empty(); ++i) field.Run(0.1f);
    BulletAttribute shot;
    field.arena->Towers().Tell(&field.Hero(), [&](Perk& perk) { perk.OnBullet(field.Hero(), field.First(), shot); });
    // The shot starts out blank, so the flag can only have been set by a perk.
    CHECK(shot.needCriticalDamageByTime);
}
