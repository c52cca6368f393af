/*
 * Asks dots by their full name and by a parent's name while counting how often the condition runs.
 * An answer is kept until a change has been dispatched.
 */
#include "data/player/Dots.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/materials/MaterialDataManager.h"
#include "engine/app/Events.h"

using namespace kelvrax;

TEST_CASE("a dot stands for all below its name, and is asked again only when something has changed") {
    const Player player;
    int asked = 0;
    bool due = false;
    const Dot quests("club.quests", [&] {
        ++asked;
        return due;
    });
    // Shares its first letters with "club" but isn't below it, so it mustn't light it.
    const Dot other("clubs", [] { return true; });
    CHECK_FALSE(Dot::IsDue("club"));
    due = true;
    CHECK_FALSE(Dot::IsDue("club.quests"));
    CHECK(asked == 1);
    MaterialDataManager::AddMaterialCount(4003, 1);
    MaterialDataManager::AddMaterialCount(4003, 1);
    engine::Events::Dispatch();
    CHECK(Dot::IsDue("club"));
    CHECK(Dot::IsDue("club.quests"));
    CHECK(asked == 2);
}
