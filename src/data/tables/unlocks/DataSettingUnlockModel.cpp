/*
 * Sorts pointers to the module rows once per load and searches that list by name or by group, so
 * its order decides which of several matches is returned. Lookups by id go to the table instead,
 * and findDesc builds a tip's text from the row it gets there.
 */
#include "data/tables/unlocks/DataSettingUnlockModel.h"

#include "engine/text/Texts.h"
#include "framework/text/StringUtility.h"

namespace kelvrax {

void DataSettingUnlockModel::OnLoad() {
    modules_.clear();
    for (const DRSettingUnlockModel& row : rows_) modules_.push_back(&row);
    std::stable_sort(modules_.begin(), modules_.end(), [](const auto* a, const auto* b) {
        // IsForcePop weighs more than Sequence: (0, 9) comes before (1, 2). Equal pairs keep the
        // table's order, as the sort is stable.
        return std::pair(a->IsForcePop, a->Sequence) < std::pair(b->IsForcePop, b->Sequence);
    });
}

const DRSettingUnlockModel* DataSettingUnlockModel::GetUnlockModelByName(std::string_view name) const {
    const auto found =
        std::find_if(modules_.begin(), modules_.end(), [&](const auto* row) { return row->ModelEnum == name; });
    return found == modules_.end() ? nullptr : *found;
}

int DataSettingUnlockModel::GetUnlockModelIdByName(std::string_view name) const {
    const DRSettingUnlockModel* row = GetUnlockModelByName(name);
    return row ? row->Id : -1;
}

bool DataSettingUnlockModel::GetIsForcePopByName(std::string_view name) const {
    const DRSettingUnlockModel* row = GetUnlockModelByName(name);
    // An unknown name counts as not forced.
    return row && row->IsForcePop == 1;
}

const DRSettingUnlockModel* DataSettingUnlockModel::FindByGroup(std::string_view group, int groupParam) const {
    const auto found = std::find_if(modules_.begin(), modules_.end(), [&](const auto* row) {
        return row->Group == group && row->GroupParam == groupParam;
    });
    return found == modules_.end() ? nullptr : *found;
}

std::optional<std::string> DataSettingUnlockModel::findDesc(int id) const {
    const DRSettingUnlockModel* row = GetUnlockModelById(id);
    // Callers get no text both for an unknown id and for a module without a tip.
    if (!row || row->TipDesr.empty()) return std::nullopt;
    return UnlockTip(row->TipDesr, row->Wave, row->WorldId);
}

std::string UnlockTip(const std::string& term, int wave, int worldId) {
    std::string text = engine::Texts::Get("Tip/" + term);
    // The term's text marks the place of the wave with #1001# and that of the world with #2002#.
    StringUtility::Replace(text, "#1001#", std::to_string(wave), 1);
    StringUtility::Replace(text, "#2002#", std::to_string(worldId), 1);
    return text;
}

}  // namespace kelvrax
