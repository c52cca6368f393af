/*
 * Checks the arithmetic of shots without a battlefield: what a hero's bullets carry, how a
 * critical hit is worked out, and what a hero's talents leave of an enemy's blow. Fight supplies a
 * hero with known attributes and a fixed random seed. Chances are mostly set to 0, 1 or more, so
 * that results can be compared with exact numbers; the last test measures the random draw itself.
 */
#include "battle/talents/CombatRolls.h"

#include <doctest/doctest.h>

#include "battle/combat/CombatContext.h"
#include "battle/combat/CombatEntity.h"
#include "battle/talents/FortressAttributeUtil.h"
#include "framework/RandomUtils.h"

using namespace kelvrax;
using doctest::Approx;

namespace {

// An attack of 100 lets results be read as percentages. The certain multiple attack with two
// targets makes three bullets, the main one and two more. The hero is a member with an
// initialiser, so it exists before the constructor sets its attributes.
struct Fight {
    Fight() {
        engine::Random::Seed(7);
        AttributeComponent& attributes = *hero->Attributes();
        attributes.Attack().SetBase(100);
        attributes.MultiAttackChance().SetBase(1);
        attributes.MultiAttackTargetNumber().SetBase(2);
        attributes.SplashChance().SetBase(1);
    }
    ~Fight() { hero->Leave(); }
    std::vector<std::shared_ptr<BulletAttribute>> Shoot(const MemberFortressDto& numbers, ShotRules rules,
                                                        const ShotTarget& target = {}) {
        return FindBulletAttrite(numbers, *hero, target, {}, rules).BulletAttributes;
    }
    engine::Ref<CombatEntity> hero = CombatContext::NewCombatEntity(EntityType::Hero, "");
};

}  // namespace

TEST_CASE("in chapters the first bullet carries what a shot does; in championships each one does; bosses stand firm") {
    Fight fight;
    MemberFortressDto strong;
    strong.deadHit = 1e9;
    strong.knockBackChance = strong.lifeSteal = strong.splashDamageMultiplier = 1;
    // The fraction is dropped: 2.7 targets give two splash models.
    strong.splashTargetNumber = 2.7;
    const struct {
        ShotRules rules;
        bool kills, killsAgain, knocks;
        std::size_t splash, splashAgain;
        double steals, stealsAgain;
    } cases[] = {{ShotRules::Chapter, true, false, true, 2, 0, 100, 0},
                 {ShotRules::Champion, true, true, true, 2, 2, 100, 100},
                 {ShotRules::Boss, false, false, false, 0, 0, 100, 100}};
    // Bullets 0 and 2 stand for the first and the later ones. Life steal of 1 with an attack of
    // 100 gives 100. Knock back is read from the last bullet, so in chapters it isn't kept for the
    // first one.
    for (const auto& expected : cases) {
        CAPTURE(static_cast<int>(expected.rules));
        const auto bullets = fight.Shoot(strong, expected.rules);
        REQUIRE(bullets.size() == 3);
        CHECK(bullets[0]->deadHit == expected.kills);
        CHECK(bullets[2]->deadHit == expected.killsAgain);
        CHECK((bullets[2]->knockBackNum == 1) == expected.knocks);
        CHECK(bullets[0]->splashModels.size() == expected.splash);
        CHECK(bullets[2]->splashModels.size() == expected.splashAgain);
        CHECK(bullets[0]->suckBlood == expected.steals);
        CHECK(bullets[2]->suckBlood == expected.stealsAgain);
    }
    // The target can forbid the deadly hit, even where the rules allow it and the chance is
    // overwhelming.
    CHECK_FALSE(fight.Shoot(strong, ShotRules::Chapter, {.deadHitForbid = true})[0]->deadHit);
}

TEST_CASE("what strengthens or weakens a hero for a while counts for how much its shots gain on their way") {
    Fight fight;
    FloatNumeric& gain = fight.hero->Attributes()->RangeDamageMultiplier();
    gain.SetBase(0.5);
    CHECK(fight.Shoot({}, ShotRules::Chapter)[0]->rangeDamageMultiplier == 0.5);
    // The passing change is added to the base: 0.5 - 0.4 = 0.1. With -0.8 the sum would be -0.3,
    // and the gain stops at 0 so that distance never weakens a shot.
    gain.SetFinalAdd(-0.4);
    CHECK(fight.Shoot({}, ShotRules::Chapter)[0]->rangeDamageMultiplier == Approx(0.1));
    gain.SetFinalAdd(-0.8);
    CHECK(fight.Shoot({}, ShotRules::Chapter)[0]->rangeDamageMultiplier == 0);
}

TEST_CASE("resistance and tenacity take from critical hits") {
    Fight fight;
    // A critical hit is 100 × (1 + 1) = 200, and 0 means that none happened. Resistance and
    // tenacity shrink only the extra part: tenacity 0.4 leaves 100 + 60 = 160, and the resistance
    // beside it is then not counted. The second chance helps a hero with even a small first
    // chance, but not one with none.
    const struct {
        BulletUtil::Critical critical;
        double damage;
    } cases[] = {{{.chance = 1, .multiplier = 1}, 200},
                 {{.chance = 2, .multiplier = 1, .resistance = 1000}, 166.67},
                 {{.chance = 2, .multiplier = 1, .resistance = 1000, .tenacityIgnored = 1}, 200},
                 {{.chance = 1, .multiplier = 1, .resistance = 1000, .tenacity = 0.4, .useTenacity = true}, 160},
                 {{.chance = 0.001, .multiplier = 1, .secondChance = 1}, 200},
                 {{.chance = 0, .multiplier = 1, .secondChance = 1}, 0},
                 {{.chance = 1, .multiplier = 0}, 0}};
    for (const auto& [critical, damage] : cases) {
        CAPTURE(damage);
        CHECK(BulletUtil::FindCriticalAttack(critical, 100) == Approx(damage).epsilon(0.001));
    }
}

TEST_CASE("a hero's talents take from an enemy's hit, one after the other") {
    Fight fight;
    MemberFortressDto hero;
    // Reads hero by reference, so each change to it below applies to the calls that follow.
    const auto damage = [&](const EnemyBlow& blow, const HitHero& hit) {
        return FindFortressAttribute(hero, blow, hit).damage;
    };
    const EnemyBlow critical{.damage = 100, .dto = {.CriticalMultiplier = 1}, .mustCritical = true};
    CHECK(damage({.damage = 100}, {}) == 100);
    CHECK(damage(critical, {}) == 200);
    // Again only the extra 100 shrinks: to 50 by resistance, to 75 by tenacity in the next check.
    // A forced critical without a multiplier adds nothing.
    CHECK(damage(critical, {.criticalResistance = 2000}) == 150);
    CHECK(damage(critical, {.tenacity = 0.25, .useTenacity = true}) == 175);
    CHECK(damage({.damage = 100, .mustCritical = true}, {}) == 100);

    hero.damageResistance = 0.5;
    // Penetration is taken from resistance: 0.5 - 0.25 leaves 0.25, so 75 gets through. A
    // penetration above the resistance counts as none left and doesn't raise the damage over 100.
    CHECK(damage({.damage = 100, .dto = {.ArmorPenetration = 0.25}}, {}) == 75);
    CHECK(damage({.damage = 100, .dto = {.ArmorPenetration = 0.75}}, {}) == 100);
    hero.shieldHP = 10;
    hero.shieldDamageResistance = 0.2;
    // The shield works on what resistance left: 100 × 0.5 × 0.8 = 40. With the gold shield its
    // share is skipped, which gives 50.
    CHECK(damage({.damage = 100}, {.mainShield = 5}) == 40);
    CHECK(damage({.damage = 100}, {.goldShield = true, .mainShield = 5}) == 50);
    hero.shieldDamageResistance = 1.2;
    // A shield resistance above 1 doesn't turn damage into healing; a hundredth of the 50 remains.
    CHECK(damage({.damage = 100}, {.mainShield = 5}) == 0.5);

    // The assignment also clears the resistances set before. The limit is 0.1 × 1000 = 100 and
    // must be exceeded: a blow of 100 stays whole, one of 102 is halved to 51.
    hero = {.elementsHPLos = 0.1, .elementsTriggerRate = 1, .elementsReductionRate = 0.5};
    CHECK(damage({.damage = 100}, {.mainMaxHealth = 1000}) == 100);
    CHECK(damage({.damage = 102}, {.mainMaxHealth = 1000}) == 51);
    hero = {.damageReturnMultiplier = 0.5};
    // What is returned comes from the enemy's attack, 0.5 × 80 = 40, and not from the damage of 1.
    // A dodged blow returns nothing.
    CHECK(FindFortressAttribute(hero, {.damage = 1, .attack = 80}, {}).damageReturn == 40);
    const FortressAttribute missed = FindFortressAttribute(hero, {.damage = 1, .attack = 80}, {.dodge = 1});
    CHECK(missed.dodge);
    CHECK(missed.damageReturn == 0);
    CHECK_FALSE(FortressAttributeUtil::FindDodge(0.5, 1.5));
}

TEST_CASE("A chance wins as often as it says, half percents too") {
    engine::Random::Seed(7);
    constexpr int Rolls = 200'000;
    // The tolerance is relative: 0.005 should win about 1000 of 200,000 rolls, give or take 5
    // percent. Rounded to whole percents it would win none or about 2000, and fail.
    for (const float chance : {0.005f, 0.06f, 0.15f, 0.295f}) {
        CAPTURE(chance);
        int passed = 0;
        for (int i = 0; i < Rolls; ++i) passed += RandomUtils::Chance(chance);
        CHECK(passed == Approx(chance * Rolls).epsilon(0.05));
    }
}
