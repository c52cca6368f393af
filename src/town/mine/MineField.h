// The cells of the mine, six in a row, and the way that leads down between them. The line is how deep the player has
// come; the rows far above it are open air. One flood from there through all that was dug tells the rest: what a
// pickaxe reaches, what lies in the dark, and how far the line can sink.
#pragma once

#include <array>
#include <compare>
#include <cstdint>
#include <deque>
#include <vector>

#include "data/player/mine/MineRecords.h"

namespace kelvrax {

class MineField {
public:
    static constexpr int Columns = 6;
    static constexpr int Air = 8;  // rows between the open air and the line

    struct Place {
        std::int64_t row = 0;  // from the top of the mine
        int column = 0;
        auto operator<=>(const Place&) const = default;
        Place By(int rows, int columns) const { return {row + rows, column + columns}; }
    };
    using Places = std::vector<Place>;

    MineField() = default;
    MineField(std::int64_t line, const std::vector<OreDto>& ores);  // whole rows, from the top

    std::int64_t Line() const { return line_; }
    std::int64_t Top() const { return top_; }
    std::int64_t End() const { return top_ + static_cast<std::int64_t>(rows_.size()); }  // behind the last row

    const OreDto* Find(Place place) const;  // none: there is no such row or column
    bool IsSolid(Place place) const;
    bool IsReached(Place place) const;  // dug, and open from above
    bool CanBeDug(Place place) const;   // with a pickaxe: it touches what is reached
    bool IsDark(Place place) const { return IsSolid(place) && !CanBeDug(place); }
    int Depth() const;  // by how many rows the line can sink

    // What a tool breaks, in its order, also where nothing is left to break.
    Places Column(int column) const;  // from below the line up to the open air, then both sides at the bottom
    Places Around(Place place) const;

    void Hit(Place place);  // once with a pickaxe
    void Empty(const Places& places);
    int Sink();  // as far as it can; by how many rows
    void SinkTo(std::int64_t line);
    void Append(const std::vector<OreDto>& ores);  // whole rows, below the last one
    void DropAbove(std::int64_t row);

private:
    using Row = std::array<OreDto, Columns>;
    using Reached = std::vector<std::array<bool, Columns>>;  // by the rows that there are

    OreDto* At(Place place);
    Reached Flood(std::int64_t line) const;
    void Refresh() { reached_ = Flood(line_); }

    std::int64_t line_ = 0, top_ = 0;
    std::deque<Row> rows_;
    Reached reached_;
};

}  // namespace kelvrax
