// What the talents of the element trees do in battle.
#include <doctest/doctest.h>

#include "../heroes/HeroTrial.h"
#include "battle/combat/CureAction.h"

using namespace kelvrax;

TEST_CASE("each enemy that falls heals a hero whose tree has the snack, and twenty are worth a shield") {
    struct Case {
        int layer, fallen;
        float healed, shield;  // shares of full health
    };
    for (const Case& expected :
         {Case{19, 10, 0, 0}, Case{20, 10, 0.1f, 0}, Case{50, 19, 0.19f, 0}, Case{50, 20, 0.2f, 0.1f}}) {
        CAPTURE(expected.layer);
        EnemyField field(Trial{.team = {101}, .foes = {101}, .elements = expected.layer});
        EntityTower& hero = field.Hero();
        std::vector<EntityEnemy*> enemies;
        for (int i = 0; i < expected.fallen; ++i) enemies.push_back(&field.Add(101, {4, 4}));
        auto& attributes = *hero.Combat().Attributes();
        attributes.HealthPoint().SetBase(hero.MaxHp() / 2);
        attributes.ShieldValue().SetBase(0);
        for (EntityEnemy* enemy : enemies) {
            enemy->Combat().Attributes()->DeathResistance().SetBase(0);
            hero.Hit(*enemy, 1e15f);
        }
        CHECK(hero.HP() / hero.MaxHp() - 0.5f == doctest::Approx(expected.healed).epsilon(0.01));
        const float most = hero.Attribute(AttributeType::ShieldValueMax);
        CHECK(hero.Attribute(AttributeType::ShieldValue) ==
              doctest::Approx(std::min(most, expected.shield * hero.MaxHp())).epsilon(0.01));
    }
}
