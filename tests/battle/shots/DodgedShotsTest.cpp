/*
 * Lets single heroes shoot at enemies that dodge, and waits for the buff that their shots or
 * artifacts should still bring.
 */
#include <doctest/doctest.h>

#include "../enemies/EnemyField.h"

using namespace kelvrax;

TEST_CASE("what a hero's shots bring along comes also when all of them are dodged") {
    struct Case {
        int hero;
        const char* buff;
        std::vector<std::pair<int, int>> artifacts = {};
    };
    const Case cases[] = {{108, "Frost"},
                          {111, "DevilGunBreak"},
                          {112, "VenomousMissiles"},
                          {114, "VulcanCannonIgnited"},
                          {123, "MistyReduceATK"},
                          {124, "AuralisHuntingInstinct"},
                          {127, "CrystalImprint"},
                          {101, "GraspBinding", {{100002, 181}}},
                          {119, "DreamsAbyssHypnosis", {{100018, 181}}},
                          {119, "LucidDreaming", {{100018, 181}}}};
    for (const Case& each : cases) {
        CAPTURE(each.hero);
        CAPTURE(each.buff);
        EnemyField field(Trial{.team = {each.hero}, .foes = {101, 101, 101}, .stars = 10, .artifacts = each.artifacts});
        bool came = false;
        // Gives the buff up to 90 seconds to come and stops early once it has.
        for (int second = 0; second < 90 && !came; ++second)
            field.Run(1, [&] {
                for (EntityEnemy* enemy : field.Enemies()) {
                    // Set again on each call, so that enemies who join later dodge as well.
                    EnemyField::Harden(*enemy).Combat().Attributes()->DodgeRate().SetBase(1000);
                    // Looked at during the run and remembered, because a buff may have ended
                    // before the second is over.
                    came |= enemy->Combat().HaveBuff(each.buff);
                }
            });
        CHECK(came);
    }
}
