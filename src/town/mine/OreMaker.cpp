/*
 * Fills new rows of the mine, drawing most cells at random by the weights of the minerals found at
 * their depth. Rows makes ordinary stretches, GuideRows a beginning with a fixed shaft. Both
 * return the cells row by row and column by column, and Draw finishes its choice through Make.
 */
#include "town/mine/OreMaker.h"

#include "data/tables/town/DataMineral.h"
#include "engine/base/Random.h"
#include "town/mine/MineField.h"

namespace kelvrax {

OreDto OreMaker::Make(std::int64_t row, int column, Ore kind) {
    OreDto ore;
    ore.Row = row;
    ore.Column = column;
    ore.OreEnum = kind;
    // Ore::Default has no health looked up and keeps what a new OreDto starts with.
    if (kind != Ore::Default) ore.Hp = GetData<DataMineral>().GetOreMaxHP(static_cast<int>(kind));
    return ore;
}

// By their weights, of those that occur so deep.
OreDto OreMaker::Draw(std::int64_t row, int column, bool canBeEmpty) {
    std::vector<const MineralKind*> kinds;
    int weights = 0;
    // Kinds that begin deeper than this row are left out, and kind 0 too unless the cell may be
    // empty.
    for (const MineralKind& kind : GetData<DataMineral>().All())
        if (kind.MineralDeep <= row && (canBeEmpty || kind.OreEnumValue != 0)) {
            kinds.push_back(&kind);
            weights += kind.MineralRatio;
        }
    int drawn = engine::Random::Range(0, weights);
    // Takes off one weight after another until the number falls below 0: with weights 50, 30 and
    // 20, a drawn 60 becomes 10, then -20, and the second kind is chosen.
    for (const MineralKind* kind : kinds)
        if ((drawn -= kind->MineralRatio) < 0) return Make(row, column, static_cast<Ore>(kind->OreEnumValue));
    throw std::logic_error(fmt::format("No ore lies at {} m.", row));
}

// Above the first line there is air. One cell of that line is open, and nothing is below it.
std::vector<OreDto> OreMaker::Rows(std::int64_t from, std::int64_t end) {
    std::vector<OreDto> ores;
    for (std::int64_t row = from; row < end; ++row)
        for (int column = 0; column < MineField::Columns; ++column) {
            const bool isOpen = row < MineField::Air || (row == MineField::Air && column == 1);
            // The empty kind can be drawn from row Air + 2 on, not in the two rows above that.
            ores.push_back(isOpen ? Make(row, column) : Draw(row, column, row > MineField::Air + 1));
        }
    return ores;
}

std::vector<OreDto> OreMaker::GuideRows() {
    constexpr int shaft = 1, coins = 8, gems = 11, end = 18;
    std::vector<OreDto> ores;
    for (std::int64_t row = 0; row < end; ++row)
        for (int column = 0; column < MineField::Columns; ++column) {
            // Used for the shaft alone; the other columns are drawn, but never empty.
            const Ore inShaft = row == coins ? Ore::Coin : row == gems ? Ore::Diamond : Ore::Earth;
            if (row < MineField::Air)
                ores.push_back(Make(row, column));
            else
                ores.push_back(column == shaft ? Make(row, column, inShaft) : Draw(row, column, false));
        }
    return ores;
}

}  // namespace kelvrax
