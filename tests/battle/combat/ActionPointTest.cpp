/*
 * Pins down the order in which listeners and bodies hear of hits and deaths. Everyone appends a
 * word to one shared log, so a single string comparison checks both who was told and when. Bodies
 * hold a reference to that log, which therefore has to outlive them.
 */
#include <doctest/doctest.h>

#include "Fight.h"

using namespace kelvrax;

namespace {

struct Body final : CombatBody {
    explicit Body(std::string& log) : log(log) {}
    void OnReceiveDamage(CombatAction&) override { log += "body "; }
    void OnReceiveDead(const EntityDeadEvent&) override { log += "dead "; }
    void OnReceiveExtraHpClear() override { log += "bare "; }
    void OnSlimeKillEnemy(CombatAction&) override { log += "kill "; }
    std::string& log;
};

}  // namespace

TEST_CASE("the newest hear of a hit first and the body last; of a death the body hears first") {
    Fight fight;
    std::string log;
    Body body(log), killer(log);
    fight.enemy.SetBody(&body);
    fight.hero.SetBody(&killer);
    const auto listen = [&](const char* name) {
        return fight.enemy.ListenActionPoint(ActionPointType::PostReceiveDamage,
                                             [&log, name](ActionPointType, CombatAction*) { log += name; });
    };
    listen("a ");
    int once = 0;
    // The id is captured by reference because it is known only after this call returns. The
    // listener removes itself and adds another during the hit; the new one isn't heard until the
    // next hit.
    once = fight.enemy.ListenActionPoint(ActionPointType::PostReceiveDamage, [&](ActionPointType, CombatAction*) {
        fight.enemy.UnListenActionPoint(once);
        listen("new ");
        log += "once ";
    });
    const int c = listen("c ");
    fight.enemy.ListenDead([&](const EntityDeadEvent&) { log += "first "; });
    fight.enemy.ListenDead([&](const EntityDeadEvent&) { log += "second "; });
    fight.Hit(1);
    CHECK(log == "c once a body ");
    fight.enemy.UnListenActionPoint(c);
    log.clear();
    fight.Hit(1000);
    CHECK(log == "new a body dead first second kill ");

    // The enemy is dead already: its listeners hear of the death again, but the killer gets no
    // second kill.
    fight.enemy.SetBody(nullptr);
    log.clear();
    fight.Hit(1);
    CHECK(log == "new a first second ");
}

TEST_CASE("damage without an action is shown before others hear what has come of it") {
    Fight fight;
    std::string log;
    Body body(log);
    fight.enemy.SetBody(&body);
    fight.Set(fight.enemy, AttributeType::ExtraHealthPoint, 20);
    const auto hurt = [&](float amount) {
        log.clear();
        fight.enemy.ReceiveRangeDamage(
            amount, [&] { log += "shown "; }, [&] { log += "alive "; });
        return log;
    };
    // The 20 extra hit points swallow the whole 50, and the other 30 are not taken from health.
    // That is why 999 of 1000 still leaves one hit point, and the last hit of 1 kills.
    CHECK(hurt(50) == "shown bare alive ");
    CHECK(hurt(999) == "shown alive ");
    CHECK(hurt(1) == "shown dead ");
}
