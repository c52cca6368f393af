/*
 * Feeds damage and healing into the battle's counters and reads the totals that they give for a
 * second. Some tests call the counters directly, others go through combat entities and action
 * points to see that the counters listen there. GameDataNormalController is one shared instance,
 * so each test that uses it starts with InitGameDataInfo to drop earlier numbers.
 */
#include "battle/statistics/GameDataController.h"

#include <doctest/doctest.h>

#include "../enemies/EnemyField.h"
#include "battle/combat/CombatContext.h"
#include "battle/combat/CureAction.h"
#include "battle/combat/DamageAction.h"

using namespace kelvrax;

TEST_CASE("damage is told for the last second and on average, and endless blows don't spoil it") {
    PeriodSum sum;
    const double seconds[][3] = {{100, 100, 100}, {0, 0, 50}, {50, 50, 50}};
    // Close ends a second. After the second one the average is (100 + 0) / 2 = 50, and after the
    // third (100 + 0 + 50) / 3 = 50. The infinite blow must be left out, as a sum that took it in
    // would stay infinite.
    for (const auto& [added, last, average] : seconds) {
        sum.Add(added);
        sum.Add(HUGE_VAL);
        sum.Close();
        CHECK(sum.Last() == last);
        CHECK(sum.PerSecond() == average);
    }
}

TEST_CASE("hits on enemies count by their kind, those on heroes don't, and only hit points count as healing") {
    auto& battle = GameDataNormalController::Instance();
    battle.InitGameDataInfo();
    CombatEntity& hero = CombatContext::NewCombatEntity(EntityType::Hero, "");
    CombatEntity& enemy = CombatContext::NewCombatEntity(EntityType::Monster, "");
    const auto hit = [](CombatEntity& target, EnumAttackEnemy type, float value) {
        DamageAction damage(nullptr, &target);
        damage.HurtType = type;
        damage.DamageValue = value;
        target.ReceiveDamage(damage);
    };
    hit(enemy, EnumAttackEnemy::ATTACK, 10.7f);
    hit(enemy, EnumAttackEnemy::CRITICAL, 40);
    hit(enemy, EnumAttackEnemy::MISS, 500);
    hit(hero, EnumAttackEnemy::ATTACK, 900);
    enemy.ReceiveRangeDamage(5);
    const CureAction health(&hero, &hero, 30), shield(&hero, &hero, 70, CureType::Shield);
    battle.AddCure(&health);
    battle.AddCure(&shield);
    battle.AddCure(nullptr);
    const GameDataNormalInfo second = battle.GetAndRefreshGameData();
    // 10.7 counts as 10, and the range damage adds 5. The critical 40 is kept apart, and neither
    // the miss nor the hit on the hero appears anywhere.
    CHECK(second.Dps == 15);
    CHECK(second.CritDps == 40);
    // Only the 30 hit points count, not the shield of 70; the null action is passed over.
    CHECK(second.Regen == 30);
    CombatContext::Clear();
}

TEST_CASE("a hero's wounds and its healing are told") {
    EnemyField field({101});
    auto& battle = GameDataNormalController::Instance();
    battle.InitGameDataInfo();
    CombatEntity& hero = field.Hero().Combat();
    DamageAction hit(&field.Add(101, {1, 5}).Combat(), &hero);
    hit.DamageValue = 5;
    // The wound is reported through the action point alone, without dealing damage, which shows
    // that the counter listens there.
    hero.TriggerActionPoint(ActionPointType::PostReceiveDamage, &hit);
    CureAction(&hero, &hero, 3).ApplyCure();
    const GameDataNormalInfo second = battle.GetAndRefreshGameData();
    CHECK(second.Td == 5);
    CHECK(second.Regen == 3);
}

TEST_CASE("the training ground brings one slayer at most, and counts while its enemies are out") {
    EnemyField field({101});
    const auto out = [&field](int kind) {
        return std::ranges::count(field.Enemies(), kind, [](const EntityEnemy* enemy) { return enemy->EnemyId(); });
    };
    GameDataController training;
    // No enemies are out yet, so this 100 is ignored, and the later reading is 7 and not 107.
    training.AddDamage(100);
    training.AddMonster(*field.arena, {.slayer = 2, .grunt = 2});
    CHECK(out(1006) == 1);
    CHECK(out(1001) == 2);
    training.AddDamage(7);
    CHECK(training.GetAndRefreshGameData().Dps == 7);
    // Clearing the enemies also stops the counting, so the 100 that follows leaves 0.
    training.DelAllAndResetMonsters(*field.arena);
    CHECK(field.Enemies().empty());
    training.AddDamage(100);
    CHECK(training.GetAndRefreshGameData().Dps == 0);
}
