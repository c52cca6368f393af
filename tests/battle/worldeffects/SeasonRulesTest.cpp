// The rules of the league's seasons, each of which may come in any strength.
#include <doctest/doctest.h>

#include "WorldFight.h"
#include "battle/worldeffects/Haste.h"
#include "battle/worldeffects/season/WorldEffectChampion.h"
#include "data/tables/enemies/DataEnemyLevel.h"
#include "engine/base/Log.h"
#include "engine/record/Json.h"
#include "engine/text/Texts.h"

namespace kelvrax {
namespace {

using doctest::Approx;
using enum EnumElement;

ChampionWorldEffectConfig Read(const std::string& json) {
    return rec::FromJson<ChampionWorldEffectConfig>(json);
}
// A fight in which a season's rules, read from JSON, take the place of the world's own. The slimes
// may not attack, so that damage and kills come only from the test.
struct SeasonFight : WorldFight {
    explicit SeasonFight(const std::string& json, const std::vector<EnumElement>& team = {Fire, Water})
        : WorldFight(1, team, std::make_unique<WorldEffectChampion>(Read(json))) {
        for (EntityTower* slime : level->Towers().All())
            slime->Combat().AddActionControl("test", ActionControlType::AttackForbid);
    }
    WorldEffectChampion& World() const { return static_cast<WorldEffectChampion&>(level->World()); }
    // Hides the Pass of WorldFight and moves on the rules alone, not the battle. Steps are at most
    // one second long: 2.5 becomes 1, 1 and 0.5.
    void Pass(float seconds) const {
        for (; seconds > 0; --seconds) World().Update({.dt = std::min(seconds, 1.f)});
    }
};

TEST_CASE("Every rule of a season is explained with its numbers, and one that is off isn't there") {
    const char* rules[] = {
        R"({"DamageBoost": {"IsEnabled": true, "ElementIds": [4004, 4005], "TowerIds": [101], "BoostValue": 0.3}})",
        R"({"DamageReduce": {"IsEnabled": true, "ElementIds": [4006], "ReduceValue": 0.2}})",
        R"({"ElementRestriction": {"IsEnabled": true, "ElementIds": [4008]}})",
        R"({"TowerRestriction": {"IsEnabled": true, "TowerIds": [101, 103]}})",
        R"({"EnemyCurse": {"IsEnabled": true, "TriggerCount": 30, "Duration": 8, "AttackReduction": 0.05, "MaxStacks": 3}})",
        R"({"DragonEvolution": {"IsEnabled": true, "Chance": 0.1, "SizeIncrease": 0.3, "AttackBonus": 0.2}})",
        R"({"DeadHitForbid": {"IsEnabled": true}})",
        R"({"MoveSpeed": {"IsEnabled": true, "DeltaSec": 30, "SpeedRate": 0.03}})",
        R"({"PoisonDamage": {"IsEnabled": true, "DamageDeltaSec": 0.5, "DamageMaxHpRate": 0.01, "MaxBuffCount": 3}})",
        R"({"ShieldForbid": {"IsEnabled": true}})",
        R"({"ForcedDodge": {"IsEnabled": true, "InitialChance": 0.1, "IncreasePerFail": 0.05}})",
        R"({"ImmuneAllControl": {"IsEnabled": true}})",
        R"({"ShieldFirstBrokenAttackBoost": {"IsEnabled": true, "ShieldHpRate": 0.2, "ShieldBrokenAttackBoost": 0.15}})",
        R"({"HpFirstBelowThreshold": {"IsEnabled": true, "HpThreshold": 0.5, "ShieldIncrease": 0.2}})"};
    LoadGameTables();
    for (const std::string json : rules) {
        CAPTURE(json);
        // Reading a rule, turning it into rows and filling in the texts are checked together, so a
        // misspelt field, a missing text or an unfilled placeholder is found here.
        const auto rows = SeasonRows(Read(json), {}).All();
        CHECK(!rows.empty());
        for (const WorldEffectRow& row : rows) {
            const std::string text = engine::Texts::Fill(engine::Texts::Get(row.term), row.values);
            CAPTURE(text);
            CHECK(engine::Texts::Has(row.term));
            CHECK(text.find('{') == std::string::npos);
            CHECK(std::ranges::none_of(row.icons, &std::string::empty));
            CHECK(!row.icons.empty());
        }
        // IsEnabled holds the only "true" in each of these rules, so replacing the first one
        // switches the rule off.
        std::string off = json;
        off.replace(off.find("true"), 4, "false");
        CHECK(SeasonRows(Read(off), {}).All().empty());
    }
    // The number of slimes and the ban on blessings give a row each, even without any season rule.
    CHECK(SeasonRows({}, {.slimes = 3, .noPassingBlessings = true}).All().size() == 2);
}

TEST_CASE("An interrupted run goes on as fast as its enemies were") {
    // The saved state says that three steps of 0.05 have been taken and that the timer stood at
    // 4.5 seconds.
    SeasonFight fight(R"({"MoveSpeed": {"IsEnabled": true, "DeltaSec": 10, "SpeedRate": 0.05},
                          "StatusData": {"EnemyMoveSpeed.multiple": "3", "EnemyMoveSpeed.timer": "4.5"}})");
    EntityEnemy& enemy = fight.Enemy();
    const float speed = enemy.MoveOldSpeed();
    // Three steps are added up, not multiplied: 1 + 3 * 0.05 = 1.15.
    CHECK(enemy.MoveSpeed() == Approx(speed * 1.15f));
    const float left = fight.World().Hurry()->Left();
    // Half a second past the next step, so exactly one more is taken, and the state to be saved
    // counts it.
    fight.Pass(left + 0.5f);
    CHECK(enemy.MoveSpeed() == Approx(speed * 1.2f));
    CHECK(fight.World().GetStatusData().at("EnemyMoveSpeed.multiple") == "4");
}

TEST_CASE("Each so many kills curse the slimes once, up to a number of stacks") {
    SeasonFight fight(R"({"EnemyCurse": {"IsEnabled": true, "TriggerCount": 2, "Duration": 60, "AttackReduction": 0.1,
                          "HealthReduction": 0.1, "MaxStacks": 2}})");
    const EnemyElement kind = fight.Enemy().Element();
    constexpr int Skipped = 5;  // a quick start counts those before as killed
    // The dying enemy counts on top of kills, and two make a curse: 1 gives the second kill and
    // the first stack, 3 the fourth and the second stack. 5 would make three stacks, but MaxStacks
    // holds them at 2. A count that comes twice must not curse again.
    for (const auto& [kills, expected] : {std::pair{0, 0}, {0, 0}, {1, 1}, {1, 1}, {2, 1}, {3, 2}, {5, 2}}) {
        fight.level->Purse().KillEnemyCount = Skipped + kills;
        fight.level->Waves().CurrentWaveEnemyControl().CreateEnemy(kind)->DieNow();
        CHECK(fight.Slime().Combat().GetBuffStackCount("MummyCurseAttack") == expected);
        // The curse lowers full health too, so the hit points have to follow it down.
        CHECK(fight.Slime().HP() <= fight.Slime().MaxHp());
    }
}

TEST_CASE("Enemies gain a shield when they first fall below a share of their health") {
    SeasonFight fight(R"({"HpFirstBelowThreshold": {"IsEnabled": true, "HpThreshold": 0.7, "ShieldIncrease": 0.5}})");
    EntityEnemy& enemy = fight.Enemy();
    const auto shield = [&enemy] { return enemy.Combat().CurrentExtraHp().Value(); };
    // Leaves 0.8 of the health, still above the threshold of 0.7. The next blow leaves 0.6 and
    // brings the shield, worth half of full health.
    enemy.ReceiveShare(enemy.MaxHP() * 0.2f, false);
    CHECK(shield() == 0);
    enemy.ReceiveShare(enemy.MaxHP() * 0.2f, false);
    CHECK(shield() == Approx(enemy.MaxHP() * 0.5f));
    // 0.6 of full health is more than the shield of 0.5, so it is used up, and the blow after it
    // must not bring a new one.
    enemy.ReceiveShare(enemy.MaxHP() * 0.6f, false);
    enemy.ReceiveShare(enemy.MaxHP() * 0.1f, false);
    CHECK(shield() == 0);  // only once

    constexpr int King = 106;  // bosses have none
    const EnemySpawnTimeData row(*GetData<DataEnemyLevel>().GetEnemyLevelData(King * 1000 + 1));
    EntityEnemy& boss = *fight.level->Waves().CurrentWaveEnemyControl().CreateEnemy(
        EnemyElement::Create(row, GetData<DataEnemy>().GetEnemyData(King)));
    // Half of the health is well below the threshold, so only being a boss can keep the shield
    // away.
    boss.ReceiveShare(boss.MaxHP() * 0.5f, false);
    CHECK(boss.HP() < boss.MaxHP() * 0.7f);
    CHECK(boss.Combat().CurrentExtraHp().Value() == 0);
}

TEST_CASE("Enemies that grow up are stronger, and the loss of a shield makes them angry") {
    // Starts a fresh fight under the given rules and hands its enemy to the check, so nothing
    // carries over from one set of rules to the next.
    const auto first = [](const char* rules, auto check) {
        SeasonFight fight(rules);
        check(fight.Enemy());
    };
    float health = 0, attack = 0;
    // Without rules, the enemy gives the plain numbers that the others are measured against.
    first("{}", [&](EntityEnemy& enemy) { health = enemy.MaxHP(), attack = enemy.Attack(); });
    // A chance of 1 leaves nothing to luck.
    first(R"({"DragonEvolution": {"IsEnabled": true, "Chance": 1, "AttackBonus": 0.2, "HealthBonus": 0.5}})",
          [&](EntityEnemy& enemy) {
              CHECK(enemy.HP() == Approx(health * 1.5f));
              CHECK(enemy.Attack() == Approx(attack * 1.2f));
          });
    first(
        R"({"ShieldFirstBrokenAttackBoost": {"IsEnabled": true, "ShieldHpRate": 0.2, "ShieldBrokenAttackBoost": 0.15}})",
        [&](EntityEnemy& enemy) {
            // The shield is worth 0.2 of the health. 0.19 doesn't break it, so the attack stays
            // the same.
            enemy.ReceiveShare(health * 0.19f, false);
            CHECK(enemy.Attack() == Approx(attack));
            // 0.21 in all is more than the shield held, yet health stays full: the breaking hit
            // loses its rest, and the anger begins.
            enemy.ReceiveShare(health * 0.02f, false);
            CHECK(enemy.HP() == Approx(health));
            CHECK(enemy.Attack() == Approx(attack * 1.15f));
        });
}

TEST_CASE("Enemies whom nothing holds, whom nothing kills at once, whom attacks miss; slimes without shields") {
    // An initial chance of 1 makes the first strike miss for certain.
    SeasonFight fight(R"({"ImmuneAllControl": {"IsEnabled": true}, "DeadHitForbid": {"IsEnabled": true},
                          "ForcedDodge": {"IsEnabled": true, "InitialChance": 1}, "ShieldForbid": {"IsEnabled": true}})");
    CombatEntity &enemy = fight.Enemy().Combat(), &slime = fight.Slime().Combat();
    const float health = enemy.CurrentHealth().Value();
    // As strong as the whole health, so any hit that landed would show.
    WorldFight::Strike(slime, enemy, health);
    CHECK(enemy.CurrentHealth().Value() == health);
    for (const char* held : {"Vertigo", "Frost"}) {
        CAPTURE(held);
        enemy.AddBuff({.BuffName = held, .Value1 = -50, .Duration = 9}, &slime);
        CHECK(!enemy.HaveBuff(held));
    }
    // Instant kills can come from talents, equipment or elements, and each source has to be barred
    // by itself.
    for (const auto how : {ActionControlType::TalentDeadHitForbid, ActionControlType::EquipDeadHitForbid,
                           ActionControlType::ElementDeadHitForbid})
        CHECK(Shares(enemy.ActionControlTypeByDeadHit, how));
    slime.RemoveAllDeBuffs();  // a cleansing doesn't lift the rule
    // Elsewhere Reset fills a shield to its maximum, here 100. Under this rule it must stay at 0,
    // for each of the three kinds.
    for (CappedValue shield : {slime.CurrentShield(), slime.CurrentGoldShield(), slime.CurrentEyeShield()}) {
        shield.SetMaxValue(100);
        shield.Reset();
        CHECK(shield.Value() == 0);
    }
}

TEST_CASE("Who is both raised and lowered is lowered") {
    // The raise names both elements of the team, the reduction only the second slime's.
    const std::string rules = R"({"DamageBoost": {"IsEnabled": true, "ElementIds": [4004, 4005], "BoostValue": 0.3},
                                  "DamageReduce": {"IsEnabled": true, "ElementIds": [4005], "ReduceValue": 0.2}})";
    const SeasonFight fight(rules);
    const auto damage = [&fight](int slime) { return fight.Slime(slime).Attribute(AttributeType::ExtraDamageRate); };
    CHECK(damage(0) == Approx(0.3f));
    // The reduction replaces the raise. Added up, they would give 0.1.
    CHECK(damage(1) == Approx(-0.2f));
}

}  // namespace
}  // namespace kelvrax
