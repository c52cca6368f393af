/*
 * Copies a chest's prices from its row and parses the chances from JSON; an empty cell leaves
 * Probabilities empty.
 */
#include "data/tables/store/DataChest.h"

#include "engine/record/Json.h"

namespace kelvrax {

ChestData::ChestData(const DRChest& row)
    : Id(row.Id), Gems(row.Gems), GemsTen(row.GemsTen), KeyNum(row.KeyNum), KeyTenNum(row.KeyTenNum) {
    if (!row.ProbData.empty()) Probabilities = rec::FromJson<std::vector<ProbData>>(row.ProbData);
}

}  // namespace kelvrax
