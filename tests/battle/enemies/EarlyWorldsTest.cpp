// Each kind of enemy of the first worlds through a whole life, and what some of them do that others don't.
#include <doctest/doctest.h>

#include "EnemyField.h"

using namespace kelvrax;

TEST_CASE("Whoever comes in the first worlds walks, strikes and dies, and leaves nothing on the heroes") {
    LoadGameTables();
    const PlayerFile player;
    for (const EnemyData& kind : KindsOf({101, 707, 5002, 5006, 10101, 10702})) {
        CAPTURE(kind.Type);
        LiveThrough(kind.Id);
    }
}
