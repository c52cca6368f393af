/*
 * Checks hero 114: his cannon, the critical hits of his shell and the trade of attack speed for
 * attack. The first and last cases steer him with doSkill and read buffs; the second listens to
 * the damage that an enemy receives, since the kind of a hit can't be read from hit points. Time
 * matters in the last case, where relief has to run out before the slowness is back.
 */
#include <doctest/doctest.h>

#include "HeroTrial.h"
#include "battle/combat/DamageAction.h"

using namespace kelvrax;

TEST_CASE("Vulcayen's cannon hurts all, ignites them if he has stars, and that makes him stronger") {
    for (const int stars : {0, 10}) {
        CAPTURE(stars);
        HeroTrial field(114, stars);
        CombatEntity& vulcayen = field.Hero().Combat();
        EntityEnemy& far = field.Add(101, {12, 5.4f});
        field.Hero().doSkill({});
        // Read with no Run in between, so the cast has to strike and ignite at once.
        CHECK(far.HP() < far.MaxHP() * 0.99f);
        CHECK(far.Combat().HaveBuff("VulcanCannonIgnited") == (stars > 0));
        CHECK(vulcayen.HaveBuff("VulcanCannonCritical") == (stars > 0));
        field.Hero().Hit(far, 1e15f);
        CHECK(vulcayen.HaveBuff("SSFireBleedAttackAdd") == (stars > 0));
        field.Fall();
        CHECK(field.Brought() == 0);
        field.Arp().OnDead(true);
        field.Run(0.1f);
        CHECK_FALSE(field.Arp().Combat().HaveBuff("SSFireHitAdd"));
        field.Arp().ReviveTower(1);
        field.Arp().ResetOnRevive();
        // He still lies fallen here, so a teammate who rises gets this buff without him.
        CHECK(field.Arp().Combat().HaveBuff("SSFireHitAdd"));
        field.Rise();
        CHECK(field.log == "");
    }
}

TEST_CASE("Vulcayen's shell may strike critically, whatever has hit since he fired it") {
    HeroTrial field(114, 10, Casts::ByTest);
    // A chance above 1 leaves nothing to luck, so a hit that isn't critical would be a real
    // failure.
    field.Hero().Combat().Attributes()->SkillCriticalChance().SetBase(2);
    EntityEnemy& enemy = field.Bring(3);
    std::set<EnumAttackEnemy> kinds;
    enemy.Combat().ListenActionPoint(ActionPointType::PostReceiveDamage, [&](ActionPointType, CombatAction* action) {
        // The cast isn't checked at run time: it relies on PostReceiveDamage handing over a
        // DamageAction.
        const auto& hit = static_cast<DamageAction&>(*action);
        if (hit.DamageSource == DamageSource::Skill) kinds.insert(hit.HurtType);
    });
    field.Cast(2);
    // Equality with a set of one also fails if no skill hit arrived at all.
    CHECK(kinds == std::set{EnumAttackEnemy::CRITICAL});
}

TEST_CASE("Vulcayen gives speed away for strength, and takes it back for a while when he casts or is in danger") {
    HeroTrial field(114, 10);
    CombatEntity& vulcayen = field.Hero().Combat();
    const auto slower = [&] { return vulcayen.HaveBuff("SSFireAttackSpeedReduce"); };
    const auto relieved = [&] { return vulcayen.HaveBuff("VulcanSacrificeRitual"); };
    field.Add(101, {-1, 5.4f});
    field.Run(12);  // he has cast by himself, and it is over
    CHECK(slower());
    CHECK(vulcayen.HaveBuff("SSFireAttackAdd"));
    for (int i = 0; i < 30; ++i) field.Hero().Hit(field.Add(101, {-1, 5.4f}), 1e15f);
    CHECK(relieved());
    field.Hero().doSkill({});
    field.Run(0.1f);
    CHECK_FALSE(slower());
    // The 30 kills had brought this relief, and the cast uses it up.
    CHECK_FALSE(relieved());
    field.Run(8.2f);  // as long as the relief would have lasted
    CHECK(slower());
    CHECK_FALSE(relieved());

    field.Fall();
    field.Rise();
    field.Run(9);
    CHECK(slower());
    // Leaves at most a fifth of his health, which must lift the slowness without a cast.
    vulcayen.CurrentHealth().Minus(field.Hero().MaxHp() * 0.8f);
    field.Run(0.1f);
    CHECK_FALSE(slower());
}
