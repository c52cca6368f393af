/*
 * Trials of hero 113: its crab form, puppets and lake at 0 and 10 stars, then how its healing and
 * damage follow its wounds, and how much a puppet endures. The form is read from the sprite's name
 * as well as from the buff, so that looks and effect have to change together.
 */
#include "HeroTrial.h"
#include "battle/controls/AllianceControl.h"

using namespace kelvrax;

TEST_CASE("Neprus is a crab for a while, its puppets stand before the wall, and its lake slows who comes") {
    for (const int stars : {0, 10}) {
        CAPTURE(stars);
        const bool grown = stars == 10;
        HeroTrial field(113, stars, Casts::ByTest);
        const auto* figure = field.Hero().Find<engine::Puppet>("imgIcon");
        field.Cast();
        CHECK(Has(field.Hero(), "SSWaterAttackAdd"));
        CHECK(figure->GetSprite()->name == "hero.113.crab");
        EntityEnemy& enemy = field.Bring();
        // Filled while the form lasts, so that the check of HP against MaxHp after 13 seconds
        // means something if the maximum shrinks with its end.
        field.Hero().Combat().CurrentHealth().Reset();
        field.Run(13);
        CHECK_FALSE(Has(field.Hero(), "SSWaterAttackAdd"));
        CHECK(field.Hero().HP() <= field.Hero().MaxHp());
        CHECK(figure->GetSprite()->name == "hero.113");
        CHECK(Has(enemy, "SSWaterAttackSpeedReduce") == grown);

        field.Run(20);
        CHECK(field.arena->Allies().HaveAlliance(AllianceType::ElementalPuppet) == grown);
        CHECK(Has(field.Hero(), "WaterElementalPuppetTower") == grown);
        // A second cast, so that death comes in the crab's form: the figure must change back and
        // the lake's slowness must leave the enemy.
        field.Cast();
        field.Hero().OnDead(true);
        field.Run(0.1f);
        CHECK(figure->GetSprite()->name == "hero.113");
        CHECK_FALSE(Has(enemy, "SSWaterAttackSpeedReduce"));
        field.FallAndRise();
    }
}

TEST_CASE("The more Neprus is hurt, the better it heals; who has suffered hits harder") {
    HeroTrial field(113, 10, Casts::ByTest);
    EntityTower& neprus = field.Hero();
    field.Unshield();
    const float healthy = neprus.Attribute(AttributeType::CureRate);
    field.Strike(neprus, 0.5f);
    const float hurt = neprus.Attribute(AttributeType::CureRate);
    CHECK(hurt > healthy);
    // Arp hasn't been struck, so it serves as the measure for who hasn't suffered.
    CHECK(neprus.GetSetDamageRatio(neprus.Combat()) > field.Arp().GetSetDamageRatio(field.Arp().Combat()));
    neprus.Combat().CurrentHealth().Reset();
    // After the refill so small a blow leaves Neprus almost whole, and the rate must be below that
    // of the half-dead one.
    field.Strike(neprus, 0.0001f);
    CHECK(neprus.Attribute(AttributeType::CureRate) < hurt);
}

TEST_CASE("Neprus' puppets are as tough as it is") {
    HeroTrial field(113, 10, Casts::ByTest);
    const auto own = static_cast<float>(field.Hero().Numbers().damageResistance);
    // With no resistance of its own the sum below couldn't show that the puppet shares it.
    CHECK(own > 0);
    // Serves twice: null tells Until to go on waiting, and later it gives the puppet itself.
    const auto puppet = [&]() -> EntityAllianceBase* {
        for (auto* ally : field.arena->Allies().Allies())
            if (ally->Type() == AllianceType::ElementalPuppet) return ally;
        return nullptr;
    };
    REQUIRE(field.Until(puppet) > 0);
    const CappedValue health = puppet()->Combat().CurrentHealth();
    const float before = health.Percent();
    field.arena->Allies().EnemyAttackAlly(field.Bring(5).Combat(), *puppet(), 0.5f * health.MaxValue());
    // The blow is half of full health, less the hero's resistance and 0.2 more. With 0.1 of its
    // own, the puppet would lose 0.5 * 0.7 = 35%.
    CHECK(before - puppet()->Combat().CurrentHealth().Percent() == doctest::Approx(0.5f * (1 - own - 0.2f)));
}
