/*
 * Reads the packed cells of a material's row.
 */
#include "data/tables/catalogue/DataMaterials.h"

#include "data/tables/Cells.h"
#include "engine/record/Json.h"

namespace kelvrax {

std::vector<std::string> DRMaterials::Sources() const {
    if (Source.empty()) return {};
    return rec::FromJson<std::vector<std::string>>(Source);
}

// Throws without a slime or with a '#' in Child; otherwise the id is the piece before the first
// '&', 12 in "12&5".
int DRMaterials::GetSlimeId() const {
    if (!ContainsSlime() || Child.find('#') != Child.npos)
        throw std::logic_error("暂时只支持当Child就只有一个Slime的情况");
    return Number(Pieces(Child, '&')[0]);
}

}  // namespace kelvrax
