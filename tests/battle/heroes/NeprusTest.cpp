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
        field.Hero().Combat().CurrentHealth().Reset();
        field.Run(13);
        CHECK_FALSE(Has(field.Hero(), "SSWaterAttackAdd"));
        CHECK(field.Hero().HP() <= field.Hero().MaxHp());
        CHECK(figure->GetSprite()->name == "hero.113");
        CHECK(Has(enemy, "SSWaterAttackSpeedReduce") == grown);

        field.Run(20);
        CHECK(field.arena->Allies().HaveAlliance(AllianceType::ElementalPuppet) == grown);
        CHECK(Has(field.Hero(), "WaterElementalPuppetTower") == grown);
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
    const float healthy = neprus.Attribute(AttributeType::CureRate);
    field.Strike(neprus, 0.5f);
    const float hurt = neprus.Attribute(AttributeType::CureRate);
    CHECK(hurt > healthy);
    CHECK(neprus.GetSetDamageRatio(neprus.Combat()) > field.Arp().GetSetDamageRatio(field.Arp().Combat()));
    neprus.Combat().CurrentHealth().Reset();
    field.Strike(neprus, 0.0001f);
    CHECK(neprus.Attribute(AttributeType::CureRate) < hurt);
}
