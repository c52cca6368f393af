/*
 * Plays a small seeded battle and compares the hashes of its state along the way, to show that it
 * depends on the seed and not on the frame length. The seed is set before the fighters are
 * created, and every run builds its own fight, so nothing carries over from the run before.
 */
#include "battle/combat/BattleHash.h"

#include <doctest/doctest.h>

#include "../../data/tables/GameTables.h"
#include "Fight.h"
#include "battle/combat/MasterEntity.h"
#include "engine/base/Random.h"

using namespace kelvrax;
using enum AttributeType;

namespace {

// One hero shoots for ten seconds at enemies that may dodge; its hits slow them, and some are poisoned.
std::vector<std::uint32_t> Battle(std::uint64_t seed, int speed, bool poison) {
    engine::Random::Seed(seed);
    Fight fight;
    std::vector<CombatEntity*> enemies{&fight.enemy};
    for (int i = 0; i < 9; ++i) enemies.push_back(&Fight::Fighter(EntityType::Monster));
    for (CombatEntity* enemy : enemies) fight.Set(*enemy, DodgeRate, 0.3f);
    fight.Set(fight.hero, Attack, 60);
    fight.hero.ListenerCondition(ConditionEventType::WhenIntervalTime, 0.125f, [&] {
        // Ten enemies, at indexes 0 to 9.
        CombatEntity& enemy = *enemies[engine::Random::Range(0, 10)];
        const float done = DamageActionEx::Create(&fight.hero, &enemy, AttackTargetType::PrimaryTarget).ApplyDamage();
        if (done > 0) enemy.AddBuff({.BuffName = "BingAttackAdd", .Value1 = 20, .Duration = 0.625f});
        if (done > 0 && poison)
            enemy.AddBuff({.BuffName = "PoisonDoctorDamage", .Value1 = 3, .Duration = 2, .Interval1 = 0.3f},
                          &fight.hero);
    });
    std::vector<std::uint32_t> states;
    for (int step = 0; step < 640; step += speed) {
        // A tick is 1/64 second, which floats hold exactly, as they do 0.125 and 0.625; the sums
        // of steps are therefore the same at both speeds.
        MasterEntity::Update(static_cast<float>(speed) / 64);
        // A hash is taken every five ticks whatever the speed, so both speeds yield 128 that can
        // be compared one by one.
        if ((step + speed) % 5 == 0) states.push_back(BattleHash());
    }
    return states;
}

}  // namespace

TEST_CASE("a battle repeats itself exactly from the same seed") {
    LoadGameTables();
    const auto first = Battle(7, 1, true);
    CHECK(Battle(7, 1, true) == first);
    const auto other = Battle(8, 1, true);
    // The first hash is taken after 5 ticks and the first shot falls at 8, so the state has to
    // differ by seed before anything is hit.
    CHECK(other.front() != first.front());
    CHECK(std::set(first.begin(), first.end()).size() > 60);  // each step with a hit is another state
}

TEST_CASE("a battle at five times the speed is the same battle") {
    LoadGameTables();
    CHECK(Battle(7, 5, false) == Battle(7, 1, false));
}
