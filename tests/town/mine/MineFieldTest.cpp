/*
 * Checks the mine's field against a slow search that is simple enough to trust by reading. Rows()
 * makes random ore, WaysFromAir() finds the dug cells connected to the open top, and RowsToSink()
 * derives from them how far the line must go down. The first test compares these answers with the
 * field's own after each random dig; the second has fixed shapes for drills and bombs.
 */
#include "town/mine/MineField.h"

#include <doctest/doctest.h>

#include <set>

#include "engine/base/Random.h"

using namespace kelvrax;
using Place = MineField::Place;

namespace {

// Gives the rows from `from` up to but without `end`. Rows above Air are open, and so is column 1
// of row Air, which gives a first way in; elsewhere about solidOfTen cells of ten are solid.
std::vector<OreDto> Rows(std::int64_t from, std::int64_t end, int solidOfTen) {
    std::vector<OreDto> ores;
    for (std::int64_t row = from; row < end; ++row)
        for (int column = 0; column < MineField::Columns; ++column) {
            OreDto ore;
            ore.Row = row;
            ore.Column = column;
            const bool isOpen = row < MineField::Air || (row == MineField::Air && column == 1);
            if (!isOpen && engine::Random::Range(0, 10) < solidOfTen) {
                ore.OreEnum = Ore::Earth;
                ore.Hp = 1 + engine::Random::Range(0, 3);
            }
            ores.push_back(ore);
        }
    return ores;
}

// Step by step from cell to cell until nothing new is found.
std::set<Place> WaysFromAir(const MineField& field, std::int64_t line) {
    std::set<Place> reached;
    const auto isDug = [&](Place place) { return field.Find(place) && !field.IsSolid(place); };
    // std::exchange reads the flag and clears it, so another pass follows only if the last one
    // added a cell. Several passes are needed because a way may lead up again.
    for (bool isNew = true; std::exchange(isNew, false);)
        for (std::int64_t row = field.Top(); row < field.End(); ++row)
            for (int column = 0; column < MineField::Columns; ++column) {
                const Place here{row, column};
                // Dug cells seven rows or more above the line count as open air: with the line at
                // 8, these are row 1 and those above. Other cells need a reached neighbour.
                const bool leadsHere = row <= line - 7 || reached.contains(here.By(1, 0)) ||
                                       reached.contains(here.By(-1, 0)) || reached.contains(here.By(0, 1)) ||
                                       reached.contains(here.By(0, -1));
                if (isDug(here) && leadsHere) isNew |= reached.insert(here).second;
            }
    return reached;
}

// Tries deeper lines without changing the field. With the line at 20, a way into row 21 makes it
// look for row 22 with the line at 21, and so on. It ends at the latest below the last row, where
// Find() has no cell.
int RowsToSink(const MineField& field) {
    for (int rows = 0;; ++rows) {
        const auto reached = WaysFromAir(field, field.Line() + rows);
        const auto isBelow = [&](Place place) { return place.row == field.Line() + rows + 1; };
        if (std::ranges::none_of(reached, isBelow)) return rows;
    }
}

}  // namespace

TEST_CASE("After thousands of random digs a plain search finds the same ways, and the line is as deep") {
    for (const int solid : {6, 9}) {
        CAPTURE(solid);
        MineField field(MineField::Air, Rows(0, 27, solid));
        for (int dig = 0; dig < 1200; ++dig) {
            const Place at{field.Line() - 6 + engine::Random::Range(0, 12), engine::Random::Range(0, 6)};
            const auto reached = WaysFromAir(field, field.Line());
            const auto touches = [&](Place place) {
                // One row higher than where the search begins: a solid cell seven rows above the
                // line still needs a reached neighbour.
                return place.row <= field.Line() - 8 || reached.contains(place.By(1, 0)) ||
                       reached.contains(place.By(-1, 0)) || reached.contains(place.By(0, 1)) ||
                       reached.contains(place.By(0, -1));
            };
            // Together with the next check: a solid cell is either open to digging or dark, never
            // both, and a dug one is neither.
            REQUIRE(field.CanBeDug(at) == (field.IsSolid(at) && touches(at)));
            REQUIRE(field.IsDark(at) == (field.IsSolid(at) && !touches(at)));
            switch (engine::Random::Range(0, 20)) {
                case 0:
                    field.Empty(field.Column(at.column));
                    break;
                case 1:
                    field.Empty(field.Around(at));
                    break;
                default:
                    if (field.CanBeDug(at)) field.Hit(at);
            }
            // Has to be found before Sink(), which moves the line that the search starts from.
            const int rows = RowsToSink(field);
            const std::int64_t before = field.Line();
            REQUIRE(field.Sink() == rows);
            REQUIRE(field.Line() == before + rows);
            while (field.End() - field.Line() < 16) field.Append(Rows(field.End(), field.End() + 9, solid));
            // Keeps a window around the line: at least 16 rows below were ensured just before, and
            // those more than 14 above go.
            field.DropAbove(field.Line() - 14);
        }
        CHECK(field.Line() > 60);
    }
}

TEST_CASE("Drills clear their column and both sides below the line, bombs a diamond; neither leaves the field") {
    MineField field(20, Rows(6, 26, 10));
    const auto column = field.Column(0);
    CHECK(column.size() == 10 + 2);
    CHECK(column.front() == Place{20, 0});
    CHECK(std::ranges::count(column, Place{11, 0}) == 1);
    CHECK(std::ranges::count(column, Place{21, 1}) == 1);
    CHECK(field.Around({15, 3}).size() == 13);
    // The full diamond has 1 + 3 + 5 + 3 + 1 = 13 cells. In the corner of the last row and last
    // column only 1 + 2 + 3 = 6 of them lie in the field.
    CHECK(field.Around({25, 5}).size() == 6);
    CHECK_FALSE(field.CanBeDug({16, 3}));
    field.Empty(column);
    CHECK(field.CanBeDug({16, 1}));
    // The emptied cells lead into row 21 but not into row 22, so the line goes from 20 to 21.
    CHECK(field.Sink() == 1);
}
