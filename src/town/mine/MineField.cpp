/*
 * Keeps a moving window of the mine's rows, where top_ is the row at index 0, and works out what
 * can be dug and how far the line may sink. Whatever opens cells, moves the line, or adds or drops
 * rows ends in Refresh, so reached_ has the same rows as rows_. Find checks the bounds for the
 * other methods, which index only after it has found a cell.
 */
#include "town/mine/MineField.h"

#include <algorithm>
#include <stdexcept>

namespace kelvrax {
namespace {

constexpr std::pair<int, int> Beside[] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}};

}  // namespace

MineField::MineField(std::int64_t line, const std::vector<OreDto>& ores)
    : line_(line), top_(ores.empty() ? 0 : ores.front().Row) {
    Append(ores);
}

const OreDto* MineField::Find(Place place) const {
    if (place.row < top_ || place.row >= End() || place.column < 0 || place.column >= Columns) return nullptr;
    return &rows_[static_cast<std::size_t>(place.row - top_)][static_cast<std::size_t>(place.column)];
}
OreDto* MineField::At(Place place) {
    return const_cast<OreDto*>(std::as_const(*this).Find(place));
}

bool MineField::IsSolid(Place place) const {
    const OreDto* ore = Find(place);
    return ore && !ore->IsDug();
}
bool MineField::IsReached(Place place) const {
    return Find(place) && reached_[static_cast<std::size_t>(place.row - top_)][static_cast<std::size_t>(place.column)];
}
bool MineField::CanBeDug(Place place) const {
    if (!IsSolid(place)) return false;
    // With the line at 20, solid cells down to row 12 can be dug without an open neighbour. From
    // row 13 on, one of the four sides has to be reached.
    return place.row <= line_ - Air ||
           std::ranges::any_of(Beside, [&](auto step) { return IsReached(place.By(step.first, step.second)); });
}

// The first row below the open air is reached from there wherever it was dug.
MineField::Reached MineField::Flood(std::int64_t line) const {
    Reached reached(rows_.size());
    Places open;
    const auto reach = [&](Place place) {
        const OreDto* ore = Find(place);
        if (!ore || !ore->IsDug()) return;
        bool& here = reached[static_cast<std::size_t>(place.row - top_)][static_cast<std::size_t>(place.column)];
        // A cell is marked when it is put on the list, so it gets there once at most and the flood
        // comes to an end.
        if (!std::exchange(here, true)) open.push_back(place);
    };
    for (std::int64_t row = top_; row <= line - Air + 1; ++row)
        for (int column = 0; column < Columns; ++column) reach({row, column});
    while (!open.empty()) {
        const Place from = open.back();
        open.pop_back();
        for (const auto& [down, right] : Beside) reach(from.By(down, right));
    }
    return reached;
}

// Tries one row at a time, flooding as if the line were already there. From 20 it goes on to 21 if
// a cell of row 21 is reached, then asks about 22. The last row stops it.
int MineField::Depth() const {
    const auto leadsBelow = [this](std::int64_t line) {
        if (line + 1 >= End() || line + 1 < top_) return false;
        const Reached reached = Flood(line);
        return std::ranges::count(reached[static_cast<std::size_t>(line + 1 - top_)], true) > 0;
    };
    int rows = 0;
    while (leadsBelow(line_ + rows)) ++rows;
    return rows;
}

MineField::Places MineField::Column(int column) const {
    // With the line at 20 this gives rows 20 up to 11, then the cell in row 21 and its left and
    // right neighbours.
    const Place bottom{line_ + 1, column};
    Places places;
    for (int up = 1; up <= Air + 2; ++up) places.push_back(bottom.By(-up, 0));
    for (const int side : {0, -1, 1}) places.push_back(bottom.By(0, side));
    std::erase_if(places, [this](Place place) { return !Find(place); });
    return places;
}

MineField::Places MineField::Around(Place middle) const {
    static constexpr std::pair<int, int> blast[] = {{0, 0},  {-1, -1}, {0, -1}, {1, -1}, {-1, 1}, {0, 1}, {1, 1},
                                                    {-1, 0}, {1, 0},   {0, -2}, {0, 2},  {-2, 0}, {2, 0}};
    Places places;
    for (const auto& [down, right] : blast)
        if (Find(middle.By(down, right))) places.push_back(middle.By(down, right));
    return places;
}

void MineField::Hit(Place place) {
    OreDto* ore = At(place);
    // The last blow goes to Empty, which clears the kind of ore along with its Hp. A blow that
    // only lowers Hp opens nothing and needs no new flood.
    if (ore && ore->Hp > 1)
        --ore->Hp;
    else
        Empty({place});
}

void MineField::Empty(const Places& places) {
    for (const Place place : places)
        if (OreDto* ore = At(place)) {
            ore->OreEnum = Ore::Default;
            ore->Hp = 0;
        }
    Refresh();
}

int MineField::Sink() {
    const int rows = Depth();
    if (rows > 0) SinkTo(line_ + rows);
    return rows;
}
void MineField::SinkTo(std::int64_t line) {
    line_ = line;
    Refresh();
}

void MineField::Append(const std::vector<OreDto>& ores) {
    if (ores.size() % Columns != 0) throw std::invalid_argument("A row of the mine isn't whole.");
    for (std::size_t at = 0; at < ores.size(); ++at) {
        const OreDto& ore = ores[at];
        if (at % Columns == 0) rows_.emplace_back();
        // The row was just added, so End() - 1 is the one being filled. The cells must come sorted
        // by row and column, without gaps.
        if (ore.Row != End() - 1 || ore.Column != static_cast<int>(at % Columns))
            throw std::invalid_argument("A cell of the mine isn't where it belongs.");
        rows_.back()[at % Columns] = ore;
    }
    Refresh();
}

void MineField::DropAbove(std::int64_t row) {
    while (!rows_.empty() && top_ < row) {
        rows_.pop_front();
        ++top_;
    }
    Refresh();
}

}  // namespace kelvrax
