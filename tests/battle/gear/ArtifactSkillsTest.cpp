// What artifacts add to the skills of their heroes.
#include <doctest/doctest.h>

#include "../heroes/HeroTrial.h"
#include "battle/combat/DamageAction.h"

using namespace kelvrax;

namespace {

constexpr int AllStars = 10, CandyParty = 3019, TrickOrTreat = 5033;

float Blessing(HeroTrial& field) {
    field.Cast();
    return field.Hero().Attribute(AttributeType::CriticalDamageFinalRate) -
           field.Arp().Attribute(AttributeType::CriticalDamageFinalRate);
}
float Curse(HeroTrial& field) {
    EntityEnemy& enemy = field.Bring();
    const float before = enemy.MaxHP();
    field.Run(0.5f);
    return 1 - enemy.MaxHP() / before;
}
float Blindness(HeroTrial& field) {
    EntityEnemy& enemy = field.Bring();
    field.Cast();
    return Has(enemy, "BeaconZhiMang");
}
float Stun(HeroTrial& field) {  // of whoever is on the field, also where the shell doesn't come down
    EntityEnemy& enemy = field.Bring(5, 4);
    field.Cast();
    return Has(enemy, "FlameImpactVertigo");
}
float Corona(HeroTrial& field) {  // how long it is left when flares have come
    field.Cast();
    for (int i = 0; i < 60; ++i) field.Hero().Hit(field.Bring(-1.5f), 1e15f);
    return field.Hero().Combat().GetBuffRemainDuration("SolaxNoCriticalDamageAdd");
}
float Storm(HeroTrial& field) {
    field.Run(20);
    EntityEnemy& enemy = field.Bring();
    const float before = enemy.Attack();
    field.Run(0.5f);
    return before - enemy.Attack();
}
float Push(HeroTrial& field) {  // of the wall of fire, where no shots reach
    field.Run(17.4f);
    EntityEnemy& enemy = field.Bring(5);
    float x = 5, pushed = 0;
    field.Run(3.5f, [&] {
        const float now = enemy.GetNode().WorldPosition().x;
        pushed = std::max(pushed, now - std::exchange(x, now));
    });
    return pushed;
}
float Altar(HeroTrial& field) {  // how much more those around it suffer
    EntityEnemy& enemy = field.Bring();
    field.Cast(0.3f);
    return -enemy.Attribute(AttributeType::AvoRate);
}
float Candies(HeroTrial& field) {  // of a single enemy
    int most = 0;
    for (int i = 0; i < 40; ++i) {
        const int before = field.counts[CandyParty];
        field.Slay(1);
        most = std::max(most, field.counts[CandyParty] - before);
    }
    return static_cast<float>(most);
}

}  // namespace

TEST_CASE("With their artifacts the skills of single heroes do more") {
    struct Bond {
        int hero, artifact;
        float (*measure)(HeroTrial&);
        int stars = AllStars;
    };
    for (const auto& [hero, artifact, measure, stars] : {Bond{119, 100018, Blessing},
                                                         {107, 100015, Curse},
                                                         {107, 100005, Blindness},
                                                         {114, 100014, Stun},
                                                         {120, 100019, Corona},
                                                         {124, 100024, Storm},
                                                         {125, 100025, Push},
                                                         {125, 100025, Altar, 0},
                                                         {115, 100022, Candies}}) {
        CAPTURE(artifact);
        const auto measured = [&, hero = hero, measure = measure, stars = stars](Trial::Numbered artifacts) {
            HeroTrial field(hero, stars, Casts::ByTest, {101}, std::move(artifacts));
            const float value = measure(field);
            CHECK(field.log == "");
            return value;
        };
        CHECK(measured({{artifact, 181}}) > measured({}) + 1e-4f);
    }
}

TEST_CASE("Whoever leaves candy to Hollis doesn't count for his prank") {
    HeroTrial field(115, AllStars, Casts::ByTest, {101}, {{100022, 181}});
    int candies = 0, tricks = 0;
    for (int i = 0; i < 20; ++i) {
        const int candiesBefore = field.counts[CandyParty], tricksBefore = field.counts[TrickOrTreat];
        field.Slay(1);
        const bool candy = field.counts[CandyParty] != candiesBefore;
        CHECK(field.counts[TrickOrTreat] - tricksBefore == !candy);
        candies += candy;
        tricks += !candy;
    }
    CHECK(candies > 0);
    CHECK(tricks > 0);
}

TEST_CASE("The phoenix crest saves each slime of fire once, and whoever falls makes the others' criticals harder") {
    constexpr int Fenicis = 130, Vulcayen = 114, Ysabelle = 105;
    EnemyField field(Trial{.team = {Fenicis, Vulcayen, Ysabelle}, .foes = {101}, .artifacts = {{100027, 181}}});
    const auto hero = [&](int id) -> EntityTower& { return *field.arena->Towers().GetEntityTower(id); };
    const auto stacks = [&] { return hero(Ysabelle).Combat().GetBuffStackCount("PhoenixCrestCritEmpower"); };
    field.Run(0.1f);
    field.arena->Casts().CastAtOnce();
    for (const auto& cast : field.arena->Casts().Casts()) cast->Release();
    CHECK(Has(hero(Ysabelle), "PhoenixCrestImmortal"));
    CHECK(!hero(Vulcayen).OnDead(false));
    CHECK(stacks() == 1);
    field.Run(0.1f);
    CHECK(hero(Vulcayen).OnDead(false));
    CHECK(stacks() == 2);
    hero(Fenicis).OnDead(true);
    CHECK(stacks() == 3);
    CHECK(!hero(Ysabelle).OnDead(false));
    field.Run(0.1f);
    CHECK(hero(Ysabelle).OnDead(false));
}

TEST_CASE("Who is in the great flower's mouth is out of reach for all others, and does nothing") {
    constexpr int GreatFlower = 5013;
    HeroTrial field(112, AllStars, Casts::ByTest, {101}, {{100012, 181}});
    for (const auto& cast : field.arena->Casts().Casts()) {
        cast->SetSilence(cast->SkillId != GreatFlower);
        cast->Release();
    }
    EntityEnemy& enemy = field.Bring(-0.5f, 4.8f);
    int acts = 0;
    enemy.Every(0.2f, [&acts] { ++acts; });
    const auto meant = [&] { return std::ranges::count(field.Arp().Enemies(), &enemy); };
    CHECK(meant() == 1);
    field.Run(2);
    CHECK(enemy.IsEaten);
    CHECK(meant() == 0);
    const int before = acts;
    field.Fall();
    field.Run(1);
    CHECK(enemy.IsEaten);
    CHECK(acts == before);
    field.Rise();
    CHECK(!enemy.IsEaten);
    CHECK(meant() == 1);
    field.Run(1);
    CHECK(acts > before);
}

TEST_CASE("Vulcayen's lava goes on where it was when he has risen") {
    HeroTrial field(114, AllStars, Casts::ByTest, {101}, {{100014, 181}});  // it falls every 12 seconds
    int hits = 0;
    field.Bring().Combat().ListenActionPoint(
        ActionPointType::PostReceiveDamage, [&](ActionPointType, CombatAction* hit) {
            hits += static_cast<DamageAction&>(*hit).DamageSource == DamageSource::Skill;
        });
    field.Run(9);
    field.Fall();
    field.Run(3);
    field.Rise();
    CHECK(hits == 0);
    field.Run(5);
    CHECK(hits > 0);
}

TEST_CASE("The great flower leaves alone who rides a sled") {
    constexpr int GreatFlower = 5013, SledRider = 403;
    HeroTrial field(112, AllStars, Casts::ByTest, {101}, {{100012, 181}});
    for (const auto& cast : field.arena->Casts().Casts()) {
        cast->SetSilence(cast->SkillId != GreatFlower);
        cast->Release();
    }
    const EntityEnemy& enemy = field.Bring(-0.5f, 4.8f);
    EntityEnemy& onSled = field.Add(SledRider, {});
    field.Run(2, [&] { onSled.GetNode().SetWorldPosition({-1.3f, 4.8f}); });  // it is nearer
    CHECK(enemy.IsEaten);
    CHECK_FALSE(onSled.IsEaten);
}

TEST_CASE("Nobody passes the great flower while it bites another") {
    constexpr int GreatFlower = 5013;
    HeroTrial field(112, AllStars, Casts::ByTest, {101}, {{100012, 181}});
    for (const auto& cast : field.arena->Casts().Casts()) {
        cast->SetSilence(cast->SkillId != GreatFlower);
        cast->Release();
    }
    const EntityEnemy& prey = field.Bring(-0.5f, 4.8f);
    while (!prey.IsEaten) field.Run(0.05f);
    const engine::Vec3 flower = field.arena->Allies().Allies().front()->GetNode().WorldPosition();
    const EntityEnemy& next = field.Bring(flower.x + 0.3f, flower.y);
    field.Run(0.5f);
    CHECK(next.GetNode().WorldPosition().x > flower.x);
}
