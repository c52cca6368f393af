/*
 * Finds the row that a piece is merged into next, and the rows that pass a filter, both as
 * pointers to the table's own rows.
 */
#include "data/tables/equipment/DataSettingEquipmentQuality.h"

namespace kelvrax {

const DRSettingEquipmentQuality* DataSettingEquipmentQuality::FindNextLevelQuality(int equipmentQualityId) const {
    const DRSettingEquipmentQuality* current = FindDtoById(equipmentQualityId);
    if (!current) return nullptr;
    const auto& rows = FindDtoByEquipId(current->EquipmentId);
    // Takes the first greater id in the group's order, so this relies on a piece's rows standing
    // by rising id.
    const auto next = std::ranges::find_if(rows, [=](const auto* row) { return row->Id > equipmentQualityId; });
    return next == rows.end() ? nullptr : *next;
}

std::vector<const DRSettingEquipmentQuality*> DataSettingEquipmentQuality::FindEquips(const Filter& filter) const {
    std::vector<const DRSettingEquipmentQuality*> found;
    for (const DRSettingEquipmentQuality& row : rows_) {
        // A criterion left unset passes every row, so a default Filter finds the whole table.
        // EquipmentId 10111 splits into set 101 and part 11.
        const bool fits =
            (!filter.Quality || row.EquipmentQuality == rec::NameOf(*filter.Quality)) &&
            (!filter.SuperLevel || row.SuperLevel == static_cast<int>(*filter.SuperLevel)) &&
            (filter.Part == EquipPartEnum::None || row.EquipmentId % 100 == static_cast<int>(filter.Part)) &&
            (filter.SetId == 0 || row.EquipmentId / 100 == filter.SetId);
        if (fits) found.push_back(&row);
    }
    return found;
}

}  // namespace kelvrax
