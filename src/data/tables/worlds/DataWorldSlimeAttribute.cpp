/*
 * Turns the text cells of a world's row into typed data. Each of the five element cells becomes a
 * list of buffs under that element's id, and the detail cell is read as JSON.
 */
#include "data/tables/worlds/DataWorldSlimeAttribute.h"

#include "data/tables/Cells.h"
#include "engine/record/Json.h"

namespace kelvrax {
namespace {

// A piece "7,15" becomes buff 7 with 0.15. A piece without exactly two numbers throws, which ends
// the building of the whole world.
std::vector<AttributeAddBuffData> BuffsOf(const std::string& cell) {
    std::vector<AttributeAddBuffData> buffs;
    for (const std::string_view item : Pieces(cell, ';')) {
        const std::vector<int> fields = Numbers(item, ',');
        if (fields.size() != 2) throw rec::FormatError(fmt::format("'{}' is no buff and percentage", item));
        // The cast comes before the division, since 15 / 100 in integers would be 0.
        buffs.push_back({fields[0], static_cast<float>(fields[1]) / 100});
    }
    return buffs;
}

}  // namespace

WorldSlimeAttributeData::WorldSlimeAttributeData(const DRWorldSlimeAttribute& row)
    : WorldId(row.Id),
      DicAttributeAddBuff{{4004, BuffsOf(row.FireAttributeAddBuff)},
                          {4005, BuffsOf(row.WaterAttributeAddBuff)},
                          {4006, BuffsOf(row.WindAttributeAddBuff)},
                          {4007, BuffsOf(row.GroundAttributeAddBuff)},
                          {4008, BuffsOf(row.SpecialAttributeAddBuff)}} {
    // An empty cell is not parsed and leaves the detail unset.
    if (!row.WorldAttributeDetail.empty())
        WorldAttributeDetail = rec::FromJson<WorldAttributeDetailData>(row.WorldAttributeDetail);
}

}  // namespace kelvrax
