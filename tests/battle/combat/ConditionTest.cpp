/*
 * Checks conditions that call back after a quiet time or at intervals, with time driven by hand
 * through MasterEntity::Update.
 */
#include <doctest/doctest.h>

#include "Fight.h"
#include "battle/combat/MasterEntity.h"

using namespace kelvrax;

TEST_CASE("a fighter left alone hears of it once, and again after the next hit") {
    Fight fight;
    int calls = 0;
    fight.enemy.ListenerCondition(ConditionEventType::WhenInTimeNoDamage, 3, [&] { ++calls; });
    const auto wait = [](int seconds) {
        for (int i = 0; i < seconds; ++i) MasterEntity::Update(1);
    };
    // Ten seconds pass, but each hit comes after two and starts the three seconds anew.
    for (int i = 0; i < 5; ++i) {
        wait(2);
        fight.Hit(1);
    }
    CHECK(calls == 0);
    wait(9);
    CHECK(calls == 1);
    fight.Hit(1);
    wait(3);
    CHECK(calls == 2);
}

TEST_CASE("a call at intervals makes up for long frames, and stops at once") {
    Fight fight;
    int calls = 0;
    engine::Ref<Entity> condition = fight.enemy.ListenerCondition(ConditionEventType::WhenIntervalTime, 1.5f, [&] {
        if (++calls == 5) condition->Destroy();
    });
    MasterEntity::Update(1.4f);
    CHECK(calls == 0);
    // 4.6 seconds have passed, so the calls due at 1.5, 3 and 4.5 come in one update.
    MasterEntity::Update(3.2f);
    CHECK(calls == 3);
    // Twenty more calls would be due, but the fifth destroys the condition and the rest are
    // dropped.
    MasterEntity::Update(30);
    MasterEntity::Update(30);
    CHECK(calls == 5);
}
