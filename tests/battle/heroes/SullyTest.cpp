#include "HeroTrial.h"

using namespace kelvrax;

TEST_CASE("Sully's hammers hurt and heal, and fallen enemies store further ones") {
    for (const int stars : {0, 10}) {
        CAPTURE(stars);
        HeroTrial field(110, stars, Casts::ByTest);
        EntityTower& sully = field.Hero();
        CHECK(Has(field.Arp(), "LifeRegeneration"));
        field.Slay(40);
        CHECK(field.counts[3010] == (stars == 10 ? 6 : 0));

        sully.Combat().Attributes()->HealthPoint().SetBase(0.1f * sully.MaxHp());
        EntityEnemy& enemy = field.Bring();
        enemy.Combat().Attributes()->HealthPointMax().SetBase(1e13);  // the strongest
        field.Cast(1.5f);
        CHECK(field.counts[3010] == 0);
        CHECK(enemy.HP() < enemy.MaxHP());
        CHECK(sully.HP() > 0.2f * sully.MaxHp());

        field.FallAndRise();
        CHECK(Has(field.Arp(), "LifeRegeneration"));
    }
}
