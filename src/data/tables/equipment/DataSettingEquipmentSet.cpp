/*
 * Tells whether a set's two bonuses work in a mode, by reading the modes in which the table shuts
 * them off, and can overwrite the set's two variables in the loaded table.
 */
#include "data/tables/equipment/DataSettingEquipmentSet.h"

#include <algorithm>

#include "data/tables/Cells.h"
#include "engine/base/TextParts.h"

namespace kelvrax {
namespace {

std::optional<GameMode> ModeNamed(std::string_view name) {
    // A name that matches no enumerator gives nullopt, on which ConvertToGameModes gives up the
    // whole list.
    for (const auto& mode : rec::TypeOf<GameMode>().enumerators)
        if (engine::SameLetters(mode.name, name)) return static_cast<GameMode>(mode.value);
    return std::nullopt;
}

}  // namespace

std::vector<GameMode> DataSettingEquipmentSet::ConvertToGameModes(std::string_view names) {
    std::vector<GameMode> modes;
    if (engine::Trimmed(names).empty()) return modes;
    for (const std::string_view name : Pieces(names, ',')) {
        const auto mode = ModeNamed(engine::Trimmed(name));
        if (!mode) return {};
        modes.push_back(*mode);
    }
    return modes;
}

std::pair<bool, bool> DataSettingEquipmentSet::GetMechanicStatus(int setId, GameMode mode) const {
    const DRSettingEquipmentSet* set = GetSetInfoById(setId);
    const auto works = [&](const std::string& inactive) {
        // A bonus works unless the mode is listed, so a cell that yields no modes leaves it
        // working everywhere.
        return inactive.empty() || std::ranges::count(ConvertToGameModes(inactive), mode) == 0;
    };
    // The first is for two pieces, the second for four. An unknown set counts as working in both.
    return set ? std::pair(works(set->Inactive2GameMode), works(set->Inactive4GameMode)) : std::pair(true, true);
}

void DataSettingEquipmentSet::UpdateSkillGrowth(int setId, const std::string& variable2, const std::string& variable4) {
    sets_.Set(setId, "Variable2", variable2);
    sets_.Set(setId, "Variable4", variable4);
}

}  // namespace kelvrax
