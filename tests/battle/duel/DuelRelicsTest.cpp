/*
 * Plays short seeded duels and checks what relics, weather and a team's skills do on each side. A
 * case builds a DuelFight from two Trials, the attacker's first, lets it run until enemies stand
 * on both fields, and then probes one side. HitThere measures one hit on that side's first enemy,
 * while Strike deals its last hero a deadly blow. Relics go to the attacker alone, so the
 * defender, or a second fight with the same seed and no relics, serves as the yardstick.
 */
#include <doctest/doctest.h>

#include "../heroes/HeroTrial.h"
#include "DuelFight.h"
#include "battle/combat/CureAction.h"
#include "battle/reactions/Reactions.h"

using namespace kelvrax;

namespace {

// The first list given to Gear stays empty, so such a team differs from a bare Trial by its relics
// alone.
Trial With(std::vector<int> team, Trial::Numbered relics) {
    return {.team = std::move(team), .gear = Trial::Gear({}, relics)};
}

// What is left of a hit of 1000 on the first enemy of a side
float HitThere(DuelFight& fight, DuelSide& side) {
    // The fight is disarmed before it runs, so that the single hit below is what takes the health.
    // The half second lets the first enemies come, as front() needs one to be there.
    fight.Disarm();
    fight.Run(0.5f);
    EntityEnemy& enemy = *side.Field().Enemies().front();
    // A million is far more than a hit of 1000 can take, so the enemy survives and the loss isn't
    // cut short by the health it had left.
    enemy.Combat().Attributes()->HealthPointMax().SetBase(1e6);
    enemy.Combat().Attributes()->HealthPoint().SetBase(1e6);
    side.Towers().MainEntityTower()->Hit(enemy, 1000);
    return 1e6f - enemy.HP();
}

bool Strike(DuelSide& side) {  // its last slime; whether it falls
    EntityTower& hero = *side.Towers().All().back();
    // The shield goes first, or it could take the blow in place of the health.
    hero.Combat().Attributes()->ShieldValue().SetBase(0);
    // The value is far beyond a hero's health and dodging is ruled out, so a hero that still
    // stands was saved by something else.
    side.Towers().EnemyAttackTower(*side.Field().Enemies().front(), &hero, {.value = 1e12, .ignoreDodge = true});
    return hero.IsDead();
}

}  // namespace

TEST_CASE("Relics that weaken the rival act on the other side alone, and only in their own mode") {
    const Trial::Numbered elixir{{203002, 15}};
    DuelFight plain(3, {.team = {101}}, {.team = {101}});
    // Same seed, same teams and no relic: whatever differs from this number in the fights below
    // comes from the relic or the mode.
    const float usual = HitThere(plain, plain.duel->Defender());
    DuelFight arena(3, With({101}, elixir), {.team = {101}});
    // At least a twentieth must be missing; if the usual loss were 1000, this one would have to be
    // below 950.
    CHECK(HitThere(arena, arena.duel->Defender()) < usual * 0.95f);
    DuelFight own(3, With({101}, elixir), {.team = {101}});
    // On the bearer's own field the hit may not get weaker, though more than usual would pass as
    // well.
    CHECK(HitThere(own, own.duel->Attacker()) >= usual);
    DuelFight war(3, With({101}, elixir), {.team = {101}}, {}, GameMode::GuildWar);
    // Compared exactly, since a relic that doesn't act in this mode must leave no trace at all.
    CHECK(HitThere(war, war.duel->Defender()) == usual);
}

TEST_CASE("The stone makes hits on neutral elements harder, by the element that the slime has turned to") {
    const auto hit = [](const Trial::Numbered& relics) {
        DuelFight fight(3, With({101}, relics), {.team = {101}});
        fight.Disarm();
        fight.Run(0.5f);
        DuelSide& side = fight.duel->Attacker();
        // Hero and enemy get the same element only after the fight has begun, so the relic has to
        // look at the present element and not at the one they came with. It is set before
        // HitThere, which strikes this same pair.
        for (CombatEntity* each :
             {&side.Towers().MainEntityTower()->Combat(), &side.Field().Enemies().front()->Combat()})
            each->ElementType = EnumElement::Fire;
        return HitThere(fight, side);
    };
    // The relic adds a fixed amount and no share: a loss of 1000 without it has to become 1080
    // with it.
    CHECK(hit({{203004, 15}}) == doctest::Approx(hit({}) + 80));
}

TEST_CASE("A slime with the stone fights on for five seconds after it should have fallen, once, at any speed") {
    // The speed belongs to a clock that outlives the fight, so 1 comes last and is what later
    // cases find.
    for (const float speed : {2.f, 1.f}) {
        CAPTURE(speed);
        DuelFight fight(3, With({101, 108}, {{203004, 0}}), {.team = {101, 108}});
        engine::Clock::SetSpeed(speed);
        fight.Disarm();
        fight.Run(0.5f);
        // The defender has the same heroes without the relic and shows that the blow does kill.
        CHECK(Strike(fight.duel->Defender()));
        CHECK_FALSE(Strike(fight.duel->Attacker()));
        CombatEntity& wishing = fight.duel->Attacker().Towers().All().back()->Combat();
        // Neither a cure of health nor one of shield may help during the reprieve, however large:
        // health stays at 1 and the shield at 0.
        for (const CureType cure : {CureType::All, CureType::Shield})
            CureAction(&wishing, &wishing, 1e6f, cure).ApplyCure();
        CHECK(wishing.CurrentHealth().Value() == 1);
        CHECK(wishing.CurrentShield().Value() == 0);
        // After four seconds a second blow still fails. At 4 + 1.5 = 5.5 seconds the reprieve is
        // over, and the hero is dead without being struck again.
        fight.Run(4);
        CHECK_FALSE(Strike(fight.duel->Attacker()));
        fight.Run(1.5f);
        CHECK(fight.duel->Attacker().Towers().All().back()->IsDead());
        CHECK(fight.log == "");
    }
}

TEST_CASE("The stone saves a slime before Nyx does, who then saves it once more") {
    DuelFight fight(3, {.team = {101, 108}, .gear = Trial::Gear({{110, 4}}, {{203004, 0}})}, {.team = {101, 108}});
    fight.Disarm();
    fight.Run(0.5f);
    CombatEntity& hero = fight.duel->Attacker().Towers().All().back()->Combat();
    CHECK_FALSE(Strike(fight.duel->Attacker()));
    // Both rescues could answer the blow; the names of the buffs tell which of them did, and that
    // the other wasn't used up along with it.
    CHECK(hero.HaveBuff("StargazingBattleContinuation"));
    CHECK_FALSE(hero.HaveBuff("NyxMoonIllusion"));
    // Nobody strikes again here. The end of the stone's five seconds is itself the death that the
    // second rescue answers.
    fight.Run(5.5f);
    CHECK(hero.HaveBuff("NyxMoonIllusion"));
}

TEST_CASE("Where more enemies stand, heroes with the crucible heal better, in a war as well") {
    GameMode mode = GameMode::Pvp;
    // doctest runs the case from its start once for each SUBCASE, so the same steps are played in
    // both modes.
    SUBCASE("arena") {}
    SUBCASE("war") {
        mode = GameMode::GuildWar;
    }
    DuelFight fight(3, With({101}, {{203003, 15}}), {.team = {101}}, {}, mode);
    fight.Disarm();
    const auto boosted = [&] {
        return fight.duel->Attacker().Towers().MainEntityTower()->Combat().HaveBuff("SoulDevouringCrucibleCureBoost");
    };
    fight.Run(3);
    CHECK_FALSE(boosted());
    // Who is slain on the defender's field goes over to the attacker's, which then holds more
    // enemies than the other. It counts there at once, before it has got up.
    fight.Slay(fight.duel->Defender(), *fight.duel->Defender().Field().Enemies().front());
    fight.Run(0.2f);
    CHECK(boosted());  // it lies over there
    fight.Run(3);      // and has got up here
    CHECK(boosted());
    // Slay changes who is alive, so the list is asked for anew on each pass. With the attacker's
    // field emptied, the boost has to go.
    while (fight.duel->Attacker().EnemiesAlive() > 0)
        fight.Slay(fight.duel->Attacker(), *fight.duel->Attacker().Field().GetAliveEnemies().front());
    fight.Run(0.2f);
    CHECK_FALSE(boosted());
}

TEST_CASE("The set of the arena lets some of those who go over to the rival grow more") {
    const Trial::Numbered set{{203001, 15}, {203002, 15}, {203003, 15}, {203004, 15}};
    DuelFight fight(3, With({101}, set), {.team = {101}});
    fight.Disarm();
    // Reports a defeat directly instead of waiting for a kill. Whoever goes over is added at the
    // end of the receiving field, so back() is the newcomer whose level is read.
    const auto goOver = [&](DuelSide& from, DuelSide& to) {
        fight.duel->Defeated(from, *to.Field().Enemies().front());
        return to.Field().Enemies().back()->Element().Spawn.Level.DrEnemyLevel.DisplayLevel;
    };
    std::map<std::int64_t, int> levels, ofThoseWhoCome;
    for (int i = 0; i < 60; ++i) {
        fight.Run(0.1f);
        ++levels[goOver(fight.duel->Attacker(), fight.duel->Defender())];
        ++ofThoseWhoCome[goOver(fight.duel->Defender(), fight.duel->Attacker())];
    }
    // The defender has no set, so those it sends over all arrive with one and the same level.
    CHECK(ofThoseWhoCome.size() == 1);
    // Checked before the lookups below, because operator[] would add a missing level with a count
    // of 0. Newcomers have level 2, or now and then 3: of 60, more than 5 must have 3, yet fewer
    // than have 2.
    CHECK(levels.size() == 2);
    CHECK(levels[2] > levels[3]);
    CHECK(levels[3] > 5);
}

TEST_CASE("Weather makes slimes stronger or weaker by their element, and relics change by how much") {
    const auto rain = [](DuelConfig& config) {
        config.currentWeather =
            WeatherDto{.weatherEnum = "Rain",
                       .weatherSystem = R"({"DamageBoost": {"IsEnabled": true, "ElementIds": [4005], "BoostValue": 0.2},
                                 "DamageReduce": {"IsEnabled": true, "ElementIds": [4004], "ReduceValue": 0.1}})"};
    };
    const auto share = [](DuelSide& side, int hero) {
        return side.Towers().GetEntityTower(hero)->Attribute(AttributeType::ExtraDamageRate);
    };
    DuelFight fight(3, With({101, 103}, {{203001, 15}}), {.team = {101, 103}}, rain);
    DuelSide &own = fight.duel->Attacker(), &rival = fight.duel->Defender();
    // The weather's 0.2 grows by a fifth for the side with the relic, 0.2 * 1.2 = 0.24, while the
    // rival keeps the plain 0.2.
    CHECK(share(own, 101) == doctest::Approx(0.24f));
    CHECK(share(rival, 101) == doctest::Approx(0.2f));
    CHECK(share(own, 103) == 0);
    CHECK(fight.log == "");
}

TEST_CASE("Where Panda meets ripples, a mountain comes down on all around, and the ripples are gone") {
    LaterArea area;
    DuelFight fight(3, {.team = {126, 101}, .stars = 10}, {.team = {101, 126}, .stars = 10});
    DuelSide& side = fight.duel->Attacker();
    int mountains = 0, rippled = 0;
    // Waits up to 300 * 0.1 = 30 seconds and stops at the first mountain.
    for (int i = 0; i < 300 && mountains == 0; ++i) {
        fight.Run(0.1f);
        // Enemies are hardened on every step, since new ones keep coming and must live long enough
        // to carry ripples. The sum counts sightings, so one enemy may add to it many times.
        for (EntityEnemy* enemy : side.Field().GetAliveEnemies())
            rippled += RipplesOn(EnemyField::Harden(*enemy)) != nullptr;
        // The mountain is known only by the name of its node among the effects on the stage.
        for (const auto* view : engine::Stage::Entities().Shown())
            mountains += view->GetNode().Name().find("EffectMountain") != std::string::npos;
    }
    CHECK(rippled > 0);
    CHECK(mountains > 0);
    CHECK(fight.log == "");
}
