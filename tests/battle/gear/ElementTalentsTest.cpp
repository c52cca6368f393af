// What the talents of the element trees do in battle.
#include <doctest/doctest.h>

#include "../heroes/HeroTrial.h"
#include "battle/combat/CureAction.h"
#include "battle/records/BulletAttribute.h"
#include "battle/talents/GameTalentControl.h"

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

TEST_CASE("A lucky finish comes with a main shot at an elite that may be killed at once, but not beside Nyx' chance") {
    constexpr int Guard = 101, Executioner = 105, Shots = 400, Nyx = 110;
    struct Case {
        int enemy;
        bool main, forbidden, kills;
        int nyx = 0;  // pieces
    };
    for (const Case& expected : {Case{Executioner, true, false, true}, Case{Executioner, true, true, false},
                                 Case{Executioner, false, false, false}, Case{Guard, true, false, false},
                                 Case{Executioner, true, false, true, 1}, Case{Executioner, true, false, false, 2}}) {
        CAPTURE(expected.enemy);
        CAPTURE(expected.main);
        CAPTURE(expected.forbidden);
        CAPTURE(expected.nyx);
        EnemyField field(
            Trial{.team = {101, 104}, .foes = {Guard}, .gear = Trial::Gear({{Nyx, expected.nyx}}, {}), .elements = 90});
        EntityEnemy& enemy = field.Add(expected.enemy, {4, 4});
        if (expected.forbidden) enemy.Combat().ActionControlTypeByDeadHit |= ActionControlType::ElementDeadHitForbid;
        int lucky = 0;
        for (EntityTower* hero : field.arena->Towers().All())
            for (int i = 0; i < Shots; ++i) {
                BulletAttribute shot{.isMainBullet = expected.main};
                field.arena->Towers().Tell(hero, [&](Perk& perk) { perk.OnBullet(*hero, enemy, shot); });
                lucky += shot.KillsAtOnce() && !shot.deadHitByNyx;
            }
        CHECK((lucky > 0) == expected.kills);
    }
}

TEST_CASE("What the trees add to shots is in those of their heroes, and great hits on them may be softened") {
    constexpr int Yana = 104, Yamilet = 106;  // of wind and ground
    struct Case {
        int hero;
        double BulletAttribute::*number;
        double expected;
    };
    const Case cases[] = {{Yana, &BulletAttribute::knockBackNumAddate, 0.3},
                          {Yana, &BulletAttribute::knockBackTenacityReductionRate, 0.2},
                          {Yana, &BulletAttribute::elementsStunTime, 0.3},
                          {Yamilet, &BulletAttribute::knockBackNumAddate, 0.3},
                          {Yamilet, &BulletAttribute::elementsStunTime, 0.3}};
    for (const int layers : {0, 90}) {
        CAPTURE(layers);
        EnemyField field(Trial{.team = {Yana, Yamilet}, .foes = {101}, .elements = layers});
        const GameTalentControl& talents = field.arena->Talents();
        const EntityEnemy& enemy = field.Add(101, {4, 4});
        for (const Case& now : cases) {
            CAPTURE(&now - cases);
            EntityTower& tower = *field.arena->Towers().GetEntityTower(now.hero);
            const auto shot = talents.FindBulletAttrite(tower, enemy, {}).BulletAttributes.front();
            CHECK((*shot).*now.number == (layers > 0 ? now.expected : 0));
        }
        const auto softened = [&](float share) {
            const double hit = share * field.Hero().MaxHp();
            const double usual = talents.CalculateDamageAfterReduction(field.Hero(), 1) * hit;
            int count = 0;
            for (int i = 0; i < 100; ++i)
                count += talents.CalculateDamageAfterReduction(field.Hero(), hit) < usual * 0.6;
            return count;
        };
        CHECK((softened(2) > 10) == (layers > 0));
        CHECK(softened(0.1f) == 0);
    }
}
