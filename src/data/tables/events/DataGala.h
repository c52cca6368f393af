// The gala's events: what fireworks cost and hold, the islands, and the rewards of the guild's puzzles.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/GalaRows.h"

namespace kelvrax {

// Those with the same value keep the table's order.
template <class Row, class Column>
std::vector<const Row*> OrderedRows(const Table<Row>& table, Column column) {
    // Only the pointers are sorted, and the table stays as it is. They hold as long as the table's
    // rows stay in place.
    std::vector<const Row*> rows;
    for (const Row& row : table) rows.push_back(&row);
    std::ranges::stable_sort(rows, {}, column);
    return rows;
}

class DataSettingGalaFireworkCost : public DataBase {
public:
    // Counted from 1 since the prizes were last filled up. Beyond the table a draw costs its number.
    int GetCostForDrawIndex(int drawIndexInRound) const {
        // The number of the draw is the id of the row. The fallback also covers a gap in the ids:
        // if 7 had no row, the seventh draw would cost 7.
        const DRSettingGalaFireworkCost* row = rows_.GetDataRow(drawIndexInRound);
        return row ? row->Cost : drawIndexInRound;
    }

private:
    Table<DRSettingGalaFireworkCost> rows_{*this};
};
REGISTER_DATA(DataSettingGalaFireworkCost);

// Sorted by the coins needed, so that a walk from the front can stop at the first milestone out of
// reach.
class DataSettingGalaFireworkMilestone : public DataBase {
public:
    auto GetAllOrdered() const { return OrderedRows(rows_, &DRSettingGalaFireworkMilestone::RequiredCoinCount); }

private:
    Table<DRSettingGalaFireworkMilestone> rows_{*this};
};
REGISTER_DATA(DataSettingGalaFireworkMilestone);

class DataSettingGalaFireworkPool : public DataBase {
public:
    // The order comes from the Sort column, while GetById goes by the row's id; the two need not
    // agree.
    auto GetAllBySort() const { return OrderedRows(rows_, &DRSettingGalaFireworkPool::Sort); }
    const DRSettingGalaFireworkPool* GetById(int id) const { return rows_.GetDataRow(id); }

private:
    Table<DRSettingGalaFireworkPool> rows_{*this};
};
REGISTER_DATA(DataSettingGalaFireworkPool);

class DataSettingGalaIslandPoint : public DataBase {
public:
    // Sorting by id makes the order independent of where the rows stand in the table.
    auto GetAllOrdered() const { return OrderedRows(rows_, &DRSettingGalaIslandPoint::Id); }

private:
    Table<DRSettingGalaIslandPoint> rows_{*this};
};
REGISTER_DATA(DataSettingGalaIslandPoint);

// The ordered list is built anew at each call, while the lookups by puzzle and by difficulty go
// through structures kept beside the table.
class DataSettingPuzzleReward : public DataBase {
public:
    auto GetAllOrdered() const { return OrderedRows(rows_, &DRSettingPuzzleReward::PuzzleIndex); }
    const DRSettingPuzzleReward* GetByPuzzleIndex(int puzzleIndex) const { return byIndex_.Find(puzzleIndex); }
    const auto& GetByDifficulty(int difficulty) const { return byDifficulty_[difficulty]; }

private:
    Table<DRSettingPuzzleReward> rows_{*this};
    // Members are constructed in the order of their declaration, so rows_ has to stay above the
    // index and the groups that take it.
    Index<&DRSettingPuzzleReward::PuzzleIndex> byIndex_{rows_, Repeated::FirstCounts};
    // The second column sets the order within a difficulty.
    Groups<&DRSettingPuzzleReward::Difficulty, &DRSettingPuzzleReward::PuzzleIndex> byDifficulty_{rows_};
};
REGISTER_DATA(DataSettingPuzzleReward);

}  // namespace kelvrax
