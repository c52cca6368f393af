/*
 * Runs fights under the rules of single worlds and measures what these do to slimes and enemies. A
 * fight is set up from a world number and the elements of a team; the cases then strike, create or
 * kill enemies, let time pass and compare attributes with the values from before. Values to
 * compare with have to be taken before the effect sets in. One case goes through all the listed
 * worlds and looks for logged errors, broken numbers and incomplete texts.
 */
#include <doctest/doctest.h>

#include <cmath>

#include "WorldFight.h"
#include "battle/buffs/Buff.h"
#include "battle/screens/DebuffDetail.h"
#include "battle/worldeffects/Haste.h"
#include "battle/worldeffects/WorldEffectHard7.h"
#include "data/tables/enemies/DataEnemy.h"
#include "data/tables/enemies/DataEnemyLevel.h"
#include "engine/base/Log.h"
#include "engine/text/Texts.h"

namespace kelvrax {
namespace {

using doctest::Approx;
using enum EnumElement;

// The numbers of the three ranges, both ends included: 10, 20 and 20, so 50 worlds.
std::vector<int> WorldsWithRules() {
    std::vector<int> worlds;
    for (const auto& [from, to] : {std::pair{11, 20}, {101, 120}, {201, 220}})
        for (int world = from; world <= to; ++world) worlds.push_back(world);
    return worlds;
}
// Whether the main attributes are finite and not negative. Rules that multiply or divide could
// otherwise spoil a fighter unnoticed.
bool Sound(CombatEntity& fighter) {
    for (const AttributeType type : {AttributeType::HealthPoint, AttributeType::HealthPointMax, AttributeType::Attack,
                                     AttributeType::AttackSpeed, AttributeType::MoveSpeed, AttributeType::ShieldValue})
        if (!std::isfinite(fighter.AttributeValue(type)) || fighter.AttributeValue(type) < 0) return false;
    return true;
}

TEST_CASE("Every world's rules hold through a fight, and are explained with their numbers") {
    std::string errors;
    // Gathers errors logged while this object lives, so it has to stand before the first fight.
    const engine::Log::Listening listening([&](engine::LogLevel level, std::string_view text) {
        if (level >= engine::LogLevel::Error) errors += std::string(text) + "\n";
    });
    for (const int world : WorldsWithRules()) {
        CAPTURE(world);
        // The two teams cover five elements between them, as many rules ask who is in the team.
        const std::vector<EnumElement> teams[] = {{Wind, Fire, Special}, {Water, Earth}};
        for (const auto& team : teams) {
            WorldFight fight(world, team);
            EntityEnemy& first = fight.Enemy();
            // One hit in each direction sets off rules that wait for a hit. 0.6 of the health also
            // takes the enemy below half, where some rules begin.
            WorldFight::Strike(first.Combat(), fight.Slime().Combat(), 1);
            WorldFight::Strike(fight.Slime().Combat(), first.Combat(), first.MaxHP() * 0.6f);
            fight.Pass(3);
            for (const EntityTower* slime : fight.level->Towers().All()) CHECK(Sound(slime->Combat()));
            for (const EntityEnemy* enemy : fight.Enemies()) CHECK(Sound(enemy->Combat()));
        }
        const auto rules = WorldEffectFactory::Describe(world).All();
        CHECK(rules.size() >= 1);
        for (const WorldEffectRow& rule : rules) {
            const std::string text = engine::Texts::Fill(engine::Texts::Get(rule.term), rule.values);
            CAPTURE(text);
            CHECK(engine::Texts::Has(rule.term));
            CHECK(text.find('{') == std::string::npos);
            // Each number named by a rule must really appear in its text, not just be handed over.
            for (const auto& number : rule.numbers) CHECK(text.find(number.value) != std::string::npos);
        }
    }
    CHECK(errors == "");
    CHECK(WorldEffectFactory::Describe(10).All().empty());
}

TEST_CASE("What a world gives to the slimes depends on the elements of the team") {
    using enum AttributeType;
    // The value is always read from the first slime; the others are there for what their elements
    // do to it. In world 114 water alone has 0, but beside wind it has 0.6.
    const struct {
        int world;
        std::vector<EnumElement> team;
        AttributeType attribute;
        float value;
    } cases[] = {
        {101, {Fire}, ExtraDamageRate, 0.2f},
        {101, {Water}, ExtraDamageRate, 0},
        {102, {Water}, AvoRate, -0.2f},
        {202, {Water}, AvoRate, -0.12f},
        {103, {Earth}, ExtraDamageRate, -0.4f},
        {106, {Water, Fire}, ExtraDamageRate, 0.5f},
        {106, {Water}, ExtraDamageRate, -0.5f},
        {11, {Wind}, ExtraDamageRate, 0.2f},
        {111, {Earth}, ExtraDamageRate, -0.5f},
        {111, {Special}, ExtraDamageRate, 0},
        {13, {Fire}, CriticalDamageFinalRate, 1.4f},
        {114, {Water}, ExtraDamageRate, 0},
        {114, {Water, Wind}, ExtraDamageRate, 0.6f},
        {116, {Wind}, AvoRate, -0.8f},
        {216, {Water, Wind, Special}, ExtraDamageRate, 0.4f},
        {18, {Water}, CureRate, 0.2f},
        {18, {Fire, Water, Wind}, CureRate, 2},
    };
    for (const auto& [world, team, attribute, value] : cases) {
        CAPTURE(world);
        CAPTURE(team.size());
        const WorldFight fight(world, team);
        // Approx adds 1 to the size it scales by, so the tolerance also works where 0 is expected.
        CHECK(fight.Slime().Attribute(attribute) == Approx(value).epsilon(0.001));
    }
}

TEST_CASE("In world 3 each of the dead leaves a curse behind, up to five") {
    for (const auto& [world, share] : {std::pair{103, 0.06f}, {203, 0.12f}}) {
        CAPTURE(world);
        WorldFight fight(world, {Fire});
        EntityTower& slime = fight.Slime();
        const EnemyElement kind = fight.Enemy().Element();
        // Taken before the first death, as the curses lower both.
        const float attack = slime.Attack(), health = slime.MaxHp();
        // Two more deaths than there can be curses.
        for (int i = 0; i < 7; ++i) fight.level->Waves().CurrentWaveEnemyControl().CreateEnemy(kind)->DieNow();
        const auto cursed = [&] { return slime.Combat().GetBuffStackCount("MummyCurseHp"); };
        // The curses take a while to arrive. The wait ends with the first one seen, after four
        // seconds at most, and by then all five must be there.
        for (int i = 0; i < 40 && cursed() == 0; ++i) fight.Pass(0.1f);
        CHECK(cursed() == 5);
        // Shares add up: five times 0.06 leaves 0.7, five times 0.12 leaves 0.4.
        CHECK(slime.Attack() == Approx(attack * (1 - 5 * share)));
        CHECK(slime.MaxHp() == Approx(health * (1 - 5 * share)));
        CHECK(slime.HP() <= slime.MaxHp());
    }
}

TEST_CASE("World 6 hurts more for every 20 seconds of a wave, up to 80 %") {
    const WorldFight fight(106, {Fire});
    // Only full spans of 20 seconds count: 19.9 gives nothing, 95 holds four of them and gives
    // 0.8. Back at 0, as in a new wave, the extra damage has to go again.
    for (const auto& [seconds, hurt] : {std::pair{19.9f, 0.f}, {20.f, 0.2f}, {95.f, 0.8f}, {0.f, 0.f}}) {
        fight.level->World().SetWorld6SlimeWaveIncreasedDamage(seconds);
        CHECK(fight.Slime().Attribute(AttributeType::SelfDamageRate) == Approx(hurt));
    }
}

TEST_CASE("In world 7 what the wheel draws helps all slimes at once, but only enemies who are still to come") {
    WorldFight fight(107, {Fire});
    // Throws if world 107 is run by another class, which ends the case at once.
    auto& world = dynamic_cast<WorldEffectHard7&>(fight.level->World());
    EntityEnemy& early = fight.Enemy();
    const float slime = fight.Slime().Attack(), enemy = early.Attack();
    world.AddRandomBuff({.BuffOwner = "Tower", .BuffName = "WorldEffectAtk", .BuffValue = 5});
    world.AddRandomBuff({.BuffOwner = "Tower", .BuffName = "WorldEffectAtk", .BuffValue = 5});
    world.AddRandomBuff({.BuffOwner = "Enemy", .BuffName = "WorldEffectAtk", .BuffValue = 30});
    // Two draws of 5 percent add up to 1.1; multiplied they would be 1.1025.
    CHECK(fight.Slime().Attack() == Approx(slime * 1.1f));
    // The enemy already on the field keeps its attack. Only one created after the draw gets the 30
    // percent.
    CHECK(early.Attack() == enemy);
    EntityEnemy* late = fight.level->Waves().CurrentWaveEnemyControl().CreateEnemy(early.Element());
    CHECK(late->Attack() == Approx(late->Combat().Attributes()->Attack().BaseValue() * 1.3f));
}

TEST_CASE("In world 7 the field is seen before the first wheel comes down, at any speed of the game") {
    WorldFight fight(107, {Fire});
    bool seen = false;
    dynamic_cast<WorldEffectHard7&>(fight.level->World()).showWheel = [&](const auto&, const auto&) { seen = true; };
    engine::Clock::SetSpeed(3);  // the screen opens when the battle has begun
    // The wheel has to appear between 0.7 and 0.9 seconds. If the threefold speed shortened the
    // wait, it would be seen too early.
    fight.Pass(0.7f);
    CHECK_FALSE(seen);
    fight.Pass(0.2f);
    CHECK(seen);
    // The speed belongs to the whole program and would otherwise carry over into later cases.
    engine::Clock::SetSpeed(1);
}

TEST_CASE("Where a world raises hit points, slimes begin with all of them, and hits and cures count as ever") {
    for (const int world : {104, 109}) {
        CAPTURE(world);
        const WorldFight fight(world, {Water});
        EntityTower& slime = fight.Slime();
        const float full = slime.MaxHp();
        CHECK(full > slime.Numbers().health * 1.1f);
        // Raising the maximum alone would leave the slime wounded from the start.
        CHECK(slime.HP() == full);
        slime.Combat().ReceiveOtherDamage(100, EnumTowerId::None);
        CHECK(slime.HP() == Approx(full - 100));
        // More than was lost, so the cure has to stop at full health.
        slime.Combat().AddHP(1000);
        CHECK(slime.HP() == full);
    }
}

TEST_CASE("In world 7 of hell, slimes that are cursed reach less far until it is over") {
    WorldFight fight(207, {Water});
    fight.Enemy();  // the wheel comes first
    const EntityPlayer& wall = *fight.level->Towers().entityPlayer();
    const float reach = wall.GetRangePointX();
    // The curse lasts one second: it is looked at after 0.7 and again after 1.7, when the reach
    // must be exactly what it was.
    fight.Slime().Combat().AddBuff({.BuffName = "WorldHell7Effect1", .Value1 = -10, .Duration = 1});
    fight.Pass(0.7f);
    CHECK(wall.GetRangePointX() < reach);
    fight.Pass(1);
    CHECK(wall.GetRangePointX() == reach);
}

TEST_CASE("In world 8 poison does half as much to a team with an earth slime, also that of the duke") {
    std::vector<float> dukes;
    for (const auto& [element, share] : {std::pair{Fire, 0.1f}, {Earth, 0.05f}}) {
        WorldFight fight(108, {element});
        EntityTower& slime = fight.Slime();
        // A dodged strike would plant no poison.
        slime.Combat().Attributes()->DodgeRate().SetBase(0);
        WorldFight::Strike(fight.Enemy().Combat(), slime.Combat(), 1);
        // The poison is a share of full health: 0.1, or 0.05 with an earth slime.
        CHECK(slime.Combat().GetBuffsByName("WorldEffectPoisonDamage").at(0)->GetValue() ==
              Approx(slime.MaxHp() * share));
        const EnemySpawnTimeData duke(*GetData<DataEnemyLevel>().GetEnemyLevelData(10806001));
        // Creating the duke is enough to poison the slime; no time has to pass.
        fight.level->Waves().CurrentWaveEnemyControl().CreateEnemy(
            EnemyElement::Create(duke, GetData<DataEnemy>().GetEnemyData(806)));
        // Kept as a share of full health, since the two slimes may differ in it.
        dukes.push_back(slime.Combat().GetBuffsByName("PoisonDukeDamage").at(0)->GetValue() / slime.MaxHp());
    }
    CHECK(dukes[1] == Approx(dukes[0] / 2));
}

TEST_CASE("In world 8 each enemy plants one parasite in a slime, which dies with it") {
    for (const bool firstDies : {true, false}) {
        CAPTURE(firstDies);
        WorldFight fight(108, {Fire});
        EntityEnemy& first = fight.Enemy();
        EntityEnemy& second = *fight.level->Waves().CurrentWaveEnemyControl().CreateEnemy(first.Element());
        CombatEntity& slime = fight.Slime().Combat();
        slime.Attributes()->DodgeRate().SetBase(0);
        // The first enemy strikes twice but may plant only one parasite, so two are expected, not
        // three.
        for (EntityEnemy* enemy : {&first, &first, &second}) WorldFight::Strike(enemy->Combat(), slime, 1);
        CHECK(slime.GetBuffStackCount("WorldEffectPoisonDamage") == 2);
        CHECK(first.Combat().HaveBuff("WorldEffectCure"));
        (firstDies ? first : second).DieNow();
        // The parasite is cleared away as time moves on, not necessarily at the moment of death.
        fight.Pass(0.1f);
        const auto left = slime.GetBuffsByName("WorldEffectPoisonDamage");
        REQUIRE(left.size() == 1);
        // Counting isn't enough: the parasite left must be that of the enemy who is still alive.
        // That is why the case runs with either one dying.
        CHECK(left[0]->GetSource() == &(firstDies ? second : first).Combat());
    }
}

TEST_CASE("In world 9 a first bar takes the hits, and its loss makes enemies angry") {
    WorldFight fight(109, {Water});
    EntityEnemy& enemy = fight.Enemy();
    const float health = enemy.HP(), attack = enemy.Attack();
    WorldFight::Strike(fight.Slime().Combat(), enemy.Combat(), 1);
    // A fifth of the health goes into the bar alone, and as long as the bar holds there is no
    // anger either.
    enemy.Combat().ReceiveOtherDamage(health * 0.2f, EnumTowerId::None);
    CHECK(enemy.HP() == health);
    CHECK(enemy.Attack() == attack);
    // Of 0.2, 0.5 and 0.1 dealt in all, only 0.1 gets through to the health, and 0.9 is left.
    for (const float share : {0.5f, 0.1f}) enemy.Combat().ReceiveOtherDamage(health * share, EnumTowerId::None);
    CHECK(enemy.HP() == Approx(health * 0.9f));
    CHECK(enemy.Attack() == Approx(attack * 1.2f).epsilon(0.01));  // soldiers also grow with their number
}

TEST_CASE("In world 10 the first slime fights alone, with the strength of all") {
    const WorldFight fight(110, {Water, Fire, Special});
    const EntityTower &main = fight.Slime(), &fire = fight.Slime(1), &special = fight.Slime(2);
    CHECK(main.Stands());
    CHECK((fire.IsSeal && special.IsSeal));
    // The sealed slimes keep their own numbers, which are added to those of the one that fights.
    CHECK(main.Attack() == Approx(main.Numbers().attack + fire.Attack() + special.Attack()));
    CHECK(main.HP() == Approx(main.Numbers().health + fire.MaxHp() + special.MaxHp()));
    CHECK(main.Attribute(AttributeType::ExtraDamageRate) == Approx(0.6f));
}

TEST_CASE("In world 12 enemies become faster with every minute, also those who come later") {
    WorldFight fight(12, {Wind});
    WorldEffectBase& world = fight.level->World();
    EntityEnemy& early = fight.Enemy();
    const float speed = early.MoveSpeed();
    // 58 seconds in all, just short of the first minute.
    for (const float seconds : {30.f, 28.f}) world.Update({.dt = seconds});
    CHECK(early.MoveSpeed() == speed);
    // 61 seconds bring the first step, a frame without time brings none, and 121 the second.
    for (const float seconds : {3.f, 0.f, 60.f}) world.Update({.dt = seconds});
    CHECK(world.Hurry()->Steps() == 2);
    // Each step adds 0.05 of the original speed, so two give 1.1.
    CHECK(early.MoveSpeed() == Approx(speed * 1.1f));
    EntityEnemy* late = fight.level->Waves().CurrentWaveEnemyControl().CreateEnemy(early.Element());
    CHECK(late->MoveSpeed() == Approx(speed * 1.1f));
}

TEST_CASE("In world 17 slimes without an earth slime lose 30 % of their health a second, however strong they are") {
    for (const float stronger : {0.f, 1.f}) {
        WorldFight fight(17, {Fire});
        EntityTower& slime = fight.Slime();
        // Whoever deals more final damage must not hurt itself more by it: the loss has to be the
        // same with 0 and with 1.
        slime.Combat().AddBuff({.BuffName = "SolaxFinalDamageAdd", .Value1 = stronger});
        CHECK(slime.HP() == slime.MaxHp());
        // Long enough for one loss, too short for a second.
        fight.Pass(1.1f);
        CHECK(slime.HP() == Approx(slime.MaxHp() * 0.7f).epsilon(0.01));
    }
}

TEST_CASE("In world 20 an enemy that has lost half of its health wins most of it back, once") {
    // The whole case runs once for each subcase, since a splash reaches the enemy by another way
    // than a hit.
    bool splash = false;
    SUBCASE("by a hit") {}
    SUBCASE("by a splash") {
        splash = true;
    }
    WorldFight fight(20, {Water});
    EntityEnemy& enemy = fight.Enemy();
    CombatEntity& slime = fight.Slime().Combat();
    // Keeps the slimes from shooting, so that the enemy loses health only through the wounds
    // below.
    for (EntityTower* tower : fight.level->Towers().All())
        tower->Combat().DirectActionControlType = ActionControlType::MoveForbid;
    // Takes the enemy down to 0.05 of its full health and returns the share that is left.
    const auto wound = [&] {
        const float more = enemy.HP() - enemy.MaxHP() * 0.05f;
        if (splash)
            enemy.ReceiveShare(more, false);
        else
            DamageActionEx::Create(&slime, &enemy.Combat(), more / 0.8f).ApplyDamage();
        return enemy.HP() / enemy.MaxHP();
    };
    CHECK(wound() == Approx(0.05f).epsilon(0.05));
    fight.Pass(4);
    // From 0.05 to 0.95, so 0.9 of full health has come back within four seconds.
    CHECK(enemy.HP() / enemy.MaxHP() == Approx(0.95f).epsilon(0.02));
    // The same wound again. This time the health must stay low.
    wound();
    fight.Pass(4);
    CHECK(enemy.HP() / enemy.MaxHP() < 0.1f);
}

TEST_CASE("In hell direct hits curse a slime, up to five times") {
    WorldFight fight(201, {Water});
    CombatEntity &enemy = fight.Enemy().Combat(), &slime = fight.Slime().Combat();
    // Tells the world of sixty hits directly, without damage being dealt, and returns the stacks.
    // That is far more than the five allowed, so the limit is reached for certain if such hits
    // count.
    const auto hits = [&](AttackTargetType type) {
        for (int i = 0; i < 60; ++i) {
            DamageAction hit(&enemy, &slime);
            hit.AttackTargetType = type;
            fight.level->World().WorldAttributeWhenSlimeBeHarmed(hit, fight.Slime());
        }
        return slime.GetBuffStackCount("WorldHellEffectCureReduce");
    };
    CHECK(hits(AttackTargetType::SplashTarget) == 0);
    CHECK(hits(AttackTargetType::PrimaryTarget) == 5);
    // Five curses of 0.05 each bring the cure rate from 1 down to 0.75.
    CHECK(slime.AttributeValue(AttributeType::CureRate) == Approx(0.75f));
    const std::vector<DebuffData> told = DebuffsOf(slime);
    // The player is shown one entry with a count of 5, not five entries.
    REQUIRE(told.size() == 1);
    CHECK(told.front().count == 5);
    CHECK(told.front().Picture() == "status.cursed");
    // By now the curses have run out, and the cure rate must be back at its old value.
    fight.Pass(5.5f);
    CHECK(slime.AttributeValue(AttributeType::CureRate) == Approx(1));
}

}  // namespace
}  // namespace kelvrax
