/*
 * Sorts the level rows by part and quality at load and answers questions about levels from those
 * groups. OnLoad has to run before a lookup can find anything. The three lookups on levels differ
 * only in the range that they hand to Between, and what they return points at the table's own
 * rows.
 */
#include "data/tables/equipment/DataSettingEquipLv.h"

namespace kelvrax {

int DataSettingEquipLv::FindMaxLevel(int equipmentQualityId) {
    static constexpr int limits[] = {20, 30, 40, 50, 60, 70, 100, 180, 300, 450, 600, 800};  // from COMMON to FANTASY2
    // The last two digits are the quality: 1011103 gives 3 and so limits[2], which is 40. An id
    // that ends in 00 or in more than 12 gives 0.
    const int quality = equipmentQualityId % 100;
    return quality >= 1 && quality <= static_cast<int>(std::size(limits)) ? limits[quality - 1] : 0;
}

void DataSettingEquipLv::OnLoad() {
    levels_.clear();
    for (const DRSettingEquipLv& row : rows_) {
        const bool added = levels_[row.EquipmentPartId * 100 + row.Quality].emplace(row.EquipmentLv, &row).second;
        if (!added) throw rec::FormatError(fmt::format("{} has a level twice, in row {}", rows_.Name(), row.Id));
    }
}

const DRSettingEquipLv* DataSettingEquipLv::FindSettingEquipmentLvDto(int level, int equipmentQualityId) const {
    // A range of one level holds one row at most, since OnLoad refuses a level that comes twice.
    const Levels found = Between(level, level, equipmentQualityId);
    return found.empty() ? nullptr : found.front();
}

DataSettingEquipLv::Levels DataSettingEquipLv::FindEquipmentLvDtos(int level, int equipmentQualityId) const {
    return Between(level, FindMaxLevel(equipmentQualityId), equipmentQualityId);
}

DataSettingEquipLv::Levels DataSettingEquipLv::FindSettingEquipmentLvDtoLowLevel(int level,
                                                                                 int equipmentQualityId) const {
    return Between(0, level - 1, equipmentQualityId);
}

DataSettingEquipLv::Levels DataSettingEquipLv::Between(int first, int last, int equipmentQualityId) const {
    Levels found;
    // Dropping the set leaves the key that OnLoad builds: 1011103 becomes 1103, part 11 and
    // quality 3.
    const auto levels = levels_.find(equipmentQualityId % 10000);
    if (levels == levels_.end()) return found;
    // A range whose last level lies below its first, as when FindMaxLevel gives 0, ends at once
    // and finds nothing.
    for (auto at = levels->second.lower_bound(first); at != levels->second.end() && at->first <= last; ++at)
        found.push_back(at->second);
    return found;
}

}  // namespace kelvrax
