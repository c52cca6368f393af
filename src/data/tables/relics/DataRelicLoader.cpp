/*
 * Works out relic prices, base stats, the highest star and the draw pool from the rows the loader
 * holds. Prices and stats share one path: a star finds a row, a quality finds that quality's three
 * columns, and Cell reads the number where the two meet, or 0 where either is missing. The highest
 * star and the draw pool are worked out by a fresh scan on each call.
 */
#include "data/tables/relics/DataRelicLoader.h"

namespace kelvrax {

namespace {

using Row = DRRelicStarProgressConfig;

struct Columns {
    int Row::*atk, Row::*hp, Row::*cost;
};
// A quality that is not a key here, such as OTHER, has no columns and so reads as 0. A new quality
// needs its line here as well as its value in RelicQualityEnum.
const std::map<RelicQualityEnum, Columns> ByQuality = {
    {RelicQualityEnum::EPIC, {&Row::EpicAtk, &Row::EpicHp, &Row::EpicCost}},
    {RelicQualityEnum::LEGEND, {&Row::LegendAtk, &Row::LegendHp, &Row::LegendCost}},
    {RelicQualityEnum::MYTH, {&Row::MythAtk, &Row::MythHp, &Row::MythCost}}};

// There are two steps of member pointers: column picks the kind of number in Columns, and that
// entry picks the member of the row. For quality 50 and &Columns::hp the result is row->LegendHp.
int Cell(const Row* row, int quality, int Row::*Columns::*column) {
    const auto columns = ByQuality.find(static_cast<RelicQualityEnum>(quality));
    return row && columns != ByQuality.end() ? row->*(columns->second.*column) : 0;
}

}  // namespace

int DataRelicLoader::GetMaxStar() const {
    int most = 0;
    for (const Row& row : starRows_) most = std::max(most, row.Star);
    return most;
}

int DataRelicLoader::GetUnlockCost(int quality) const {
    return Cell(byStar_.Find(0), quality, &Columns::cost);
}

int DataRelicLoader::GetNextUpgradeCost(int quality, int star) const {
    // At star 3 this reads the cost on star 4's row. Past the last star there is no such row and
    // the answer is 0, so 0 does not mean that the upgrade is free.
    return Cell(byStar_.Find(star + 1), quality, &Columns::cost);
}

std::pair<int, int> DataRelicLoader::GetBaseAtkAndHp(int quality, int star) const {
    const Row* row = byStar_.Find(star);
    return {Cell(row, quality, &Columns::atk), Cell(row, quality, &Columns::hp)};
}

std::vector<const DRRelicBaseConfig*> DataRelicLoader::ListCanRandomByQuality(int quality) const {
    // Points into relics_ instead of copying rows, so the result must not outlive them. It keeps
    // the table's order and is empty when nothing matches.
    std::vector<const DRRelicBaseConfig*> drawn;
    for (const DRRelicBaseConfig& relic : relics_)
        if (relic.Quality == quality && relic.ExtractState == 1) drawn.push_back(&relic);
    return drawn;
}

}  // namespace kelvrax
