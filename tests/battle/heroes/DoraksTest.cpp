/*
 * Checks Doraks, hero 118: the burning ground of his cast, the might he gathers from deaths, the
 * longer burning after a dragon's breath, and the scales that save an ally. Casts come only when a
 * test asks for them, so effects can be timed from a known moment. Arp stands in for the team, as
 * the one who receives what he lends.
 */
#include "HeroTrial.h"
#include "battle/allies/BattleDragons.h"
#include "battle/talents/GameTalentControl.h"

using namespace kelvrax;

TEST_CASE("Doraks' ground burns three times after a cast, and spares bosses") {
    HeroTrial field(118, 10, Casts::ByTest);
    EntityEnemy& enemy = field.Bring(4);
    field.Run(2);
    CHECK(enemy.HP() == enemy.MaxHP());  // nothing before the first cast
    field.Cast();
    CHECK(Has(enemy, "DoraksAttackReduce"));
    field.Run(1.5f);
    CHECK(enemy.HP() < enemy.MaxHP());
    CHECK(HeroTrial::Brought() == 1);
    field.Run(2);
    // The ground is gone 3.6 seconds after the cast: 0.1 in Cast, then 1.5 and 2.
    CHECK(HeroTrial::Brought() == 0);
    // Cast again, so that he falls with ground still burning; FallAndRise checks that it is gone
    // when he rises.
    field.Cast();
    field.FallAndRise();
}

TEST_CASE("Deaths make Doraks mightier up to a point, and dragons are stronger for the whole battle") {
    HeroTrial field(118, 10, Casts::ByTest);
    AttributeComponent& arp = *field.Arp().Combat().Attributes();
    // With a base of 1, anything above 1 in the value is what Doraks adds.
    arp.DragonFlameDamage().SetBase(1);
    const double stronger = arp.DragonFlameDamage().Value;
    CHECK(stronger > 1);
    const float health = field.Hero().MaxHp();
    field.Slay(200);
    // Two hundred deaths, yet ten stacks: the rest no longer count.
    CHECK(field.Hero().Combat().GetBuffStackCount("DoraksZengshang") == 10);
    CHECK(field.Hero().MaxHp() > health);
    field.FallAndRise();
    CHECK_FALSE(Has(field.Hero(), "DoraksZengshang"));
    // Equal, not just greater: a rise that granted the bonus again would raise it.
    CHECK(arp.DragonFlameDamage().Value == stronger);
    field.Hero().OnDead(true);
    CHECK(arp.DragonFlameDamage().Value == stronger);
}

TEST_CASE("With Doraks in the team enemies burn longer after a dragon's breath") {
    HeroTrial field(118, 10, Casts::ByTest);
    EntityEnemy& enemy = field.Bring(3);
    CallDragon(*field.arena, 1);
    REQUIRE(field.Until([&] { return Has(enemy, "DragonHuoDamage"); }, false, 5) > 0);
    const float promised = static_cast<float>(field.arena->Talents().FindAllianceAttribute().burningTime);
    // The time is taken from the first sight of the burning. If ten seconds are promised, it must
    // last more than eleven.
    CHECK(field.Until([&] { return !Has(enemy, "DragonHuoDamage"); }) > promised * 1.1f);
}

TEST_CASE("Reverse scales save who is nearly down, once in a while") {
    HeroTrial field(118, 10, Casts::ByTest);
    EntityTower& arp = field.Arp();
    // It would last for 60 seconds, so if it is gone below, the scale has removed it.
    arp.Combat().AddBuff({.BuffName = "Weak", .Value1 = -1, .Duration = 60});
    field.Strike(arp, 0.5f);
    CHECK_FALSE(Has(arp, "DoraksReverseScale"));
    // Leaves exactly a fifth of the maximum: with 480 of 1000 left, 280 are taken and 200 remain.
    // The small blow after it then sets off the scale.
    arp.Combat().CurrentHealth().Minus(arp.HP() - arp.MaxHp() * 0.2f);
    field.Strike(arp);
    field.Run(0.1f);
    CHECK(Has(arp, "DoraksReverseScale"));
    CHECK_FALSE(Has(arp, "Weak"));
    field.Run(8);
    // Health is still low, but the first scale has run out and the next is not ready.
    field.Strike(arp);
    CHECK_FALSE(Has(arp, "DoraksReverseScale"));
    field.Fall();
    field.Strike(arp);
    CHECK_FALSE(Has(arp, "DoraksReverseScale"));
    field.Rise();  // with new ones for all
    arp.Combat().CurrentHealth().Minus(arp.HP() - arp.MaxHp() * 0.2f);
    field.Strike(arp);
    CHECK(Has(arp, "DoraksReverseScale"));
}
