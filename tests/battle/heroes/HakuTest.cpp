#include <doctest/doctest.h>

#include "HeroTrial.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/GameSkillCastControl.h"

using namespace kelvrax;

TEST_CASE("Haku's skill changes his school, and he keeps it when he rises") {
    HeroTrial field(117, 10);
    CombatEntity& haku = field.Hero().Combat();
    const auto ninja = [&] { return field.EnemyHas("HukaShadowPFReduceDodge"); };
    CHECK(haku.HaveBuff("HukaEightGatesEscapeHp"));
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
            haku.Combat().RemoveBuff("SSHukaInvincible");
            DamageActionEx::CreateDirectHp(&field.First().Combat(), &haku.Combat(), 1e12f).ApplyDamage();
        };
        const auto slain = [&] {  // before they come so close that he changes his school
            for (EntityEnemy* enemy : field.Enemies()) haku.Hit(*enemy, 1e12f);
            return charged();
        };
        CHECK((field.Until(slain, false, 200) > 0) == (stars > 1));
        REQUIRE(field.Until([&] { return !field.Enemies().empty(); }) > 0);
        strike();
        CHECK(haku.IsDead == (stars == 1));
        strike();
        CHECK(haku.IsDead);
    }
}
