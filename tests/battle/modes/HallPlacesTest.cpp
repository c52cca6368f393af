/*
 * Checks where enemies and slimes are placed in a hall, with numbers worked out by hand. Both
 * calculators choose by the name of a formation, in capitals or not, and fall back to fixed places
 * where there is no usable one or the hall's rectangle is empty.
 */
#include "battle/modes/HallPlaces.h"

#include <doctest/doctest.h>

using namespace kelvrax;
using engine::Vec3;

namespace {

bool Near(Vec3 one, Vec3 other) {
    return (one - other).Length() < 0.001f;
}

}  // namespace

TEST_CASE("Enemies fill a hall column by column from its right edge; without a grid each hall has one place") {
    const engine::Rect hall{0, 0, 10, 5};
    // With two to a column, index 3 is the second of the second column: 10 - 1.5 = 8.5 across, and
    // one above the first at 2.
    CHECK(Near(EnemyPositionCalculator::CalcEnemyPosition("GRID", 2, 3, hall, 0), {8.5f, 3}));
    CHECK(Near(EnemyPositionCalculator::CalcEnemyPosition("grid", 2, 0, hall, 0), {10, 2}));
    // An empty rectangle leaves no grid. The one place is 3.75 in hall 0 and 11 further with each
    // hall: 3.75 + 2 * 11 = 25.75.
    CHECK(Near(EnemyPositionCalculator::CalcEnemyPosition("grid", 2, 3, {}, 2), {25.75f, -2.8f}));
    CHECK(Near(EnemyPositionCalculator::CalcEnemyPosition("", 2, 3, hall, 0), {3.75f, -2.8f}));
}

TEST_CASE("Slimes stand in a line at a hall's left edge, or where they always do") {
    const auto line = SlimePositionCalculator::CalcPositions("Line", engine::Rect{0, 0, 10, 5}, 2, 1);
    REQUIRE(line.size() == 2);
    CHECK(Near(line[0].Position, {0.95f, 3.95f}));
    // One below the first.
    CHECK(Near(line[1].Position, {0.95f, 2.95f}));
    CHECK(line[1].SortingOrder == 4);
    const auto own = SlimePositionCalculator::CalcPositions("line", {}, 3, 1.5f);
    REQUIRE(own.size() == 3);
    CHECK(Near(own[2].Position, {-4.664f, 7}));
    CHECK(own[2].Scale.x == 1.5f);
    // Three slimes find a place, a fourth doesn't: the line throws, while the default places come
    // back empty.
    CHECK_THROWS(SlimePositionCalculator::CalcPositionsInLine({0, 0, 10, 5}, 4, 1));
    CHECK(SlimePositionCalculator::CalcDefaultPositions(4, 1).empty());
}
