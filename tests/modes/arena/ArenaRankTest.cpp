/*
 * Runs pairs of ranks through RankSeen::StepTo and checks the direction, both ends and the flags
 * of the step. Level 0 means that no rank was seen before.
 */
#include <doctest/doctest.h>

#include "modes/arena/ArenaRankViews.h"

using namespace kelvrax;
using enum RankArenaEnum;

TEST_CASE("The emblem tells how the player's arena has changed since they saw it last") {
    struct {
        RankSeen last, now;
        int way;  // 0: nothing to tell
        RankArenaEnum from;
        bool isNext;
    } cases[] = {{{}, {BronzeArena, 3}, 1, BronzeArena, false},
                 {{SteelArena, 4}, {SilverArena, 5}, 1, SteelArena, true},
                 {{SilverArena, 5}, {SteelArena, 4}, -1, SilverArena, true},
                 {{CrystalArena, 7}, {SilverArena, 5}, -1, SilverArena, false},
                 {{SilverArena, 5}, {JadeArena, 8}, 1, JadeArena, false},
                 {{SilverArena, 8}, {SilverArena, 9}, 1, SilverArena, true},
                 {{SilverArena, 8}, {SilverArena, 6}, 0, {}, false},
                 {{SilverArena, 5}, {SilverArena, 5}, 0, {}, false}};
    for (const auto& one : cases) {
        CAPTURE(&one - cases);
        const auto step = one.last.StepTo(one.now);
        REQUIRE(step.has_value() == (one.way != 0));
        if (!step) continue;
        CHECK(step->isUp == (one.way > 0));
        CHECK(step->from == one.from);
        CHECK(step->to == one.now.arena);
        CHECK(step->isNext == one.isNext);
        CHECK(step->isFirst == (one.last.level == 0));
    }
}
