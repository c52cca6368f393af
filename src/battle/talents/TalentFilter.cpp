/*
 * Turns rows of three tables of limits into a TalentFilter. Each Create function picks its table
 * and the condition that a row must meet, and Limits gathers what the matching rows disable and
 * fix. When no row matches, the filter is empty and changes nothing.
 */
#include "battle/talents/TalentFilter.h"

#include "data/tables/DataComponent.h"
#include "data/tables/DataTableMaking.h"
#include "data/tables/heroes/DataTalents.h"
#include "data/tables/rows/DungeonRows.h"
#include "data/tables/rows/GuildRows.h"
#include "engine/base/Log.h"
#include "engine/record/Json.h"

namespace kelvrax {
namespace {

class DataTalentLimits : public DataBase {
public:
    const auto& Worlds() const { return worlds_.GetAllDataRows(); }
    const auto& Dungeons() const { return dungeons_.GetAllDataRows(); }
    const auto& Raids() const { return raids_.GetAllDataRows(); }

private:
    Table<DRTalentLimit> worlds_{*this};
    Table<DRSettingFbmTalentLimit> dungeons_{*this};
    Table<DRSettingGuildRaidTalentLimit> raids_{*this};
};
REGISTER_DATA(DataTalentLimits);

template <class T>
T Read(const std::string& json) {
    // A blank cell or a JSON null means an empty value and never reaches the parser; what the
    // parser throws for other text is caught in Limits.
    return json.find_first_not_of(" \t\r\n") == std::string::npos || json == "null" ? T() : rec::FromJson<T>(json);
}

std::vector<int> OfCategory(const std::string& category) {
    std::vector<int> ids;
    for (const DRTalents& talent : GetData<DataTalents>().GetAllTalents())
        if (!category.empty() && talent.TalentCategory == category) ids.push_back(talent.Id);
    return ids;
}

// The first row that fixes a talent wins.
template <class Row>
TalentFilter Limits(const std::vector<Row>& rows, const std::function<bool(const Row&)>& counts) {
    std::set<int> disabled;
    std::map<int, double> fixed;
    try {
        for (const Row& row : rows) {
            if (!counts(row)) continue;
            // merge leaves keys that are already there: after {1001: 5}, a later {1001: 8} changes
            // nothing. Disabled ids, by contrast, add up over all matching rows.
            fixed.merge(Read<std::map<int, double>>(row.FixedTalent));
            for (const int id : Read<std::vector<int>>(row.DisabledTalent)) disabled.insert(id);
            // Decided at compile time, as not every row type need have this column.
            if constexpr (requires { row.DisabledTalentCateGory; })
                for (const int id : OfCategory(row.DisabledTalentCateGory)) disabled.insert(id);
        }
    } catch (const std::exception& error) {
        engine::Log::Error("The limits of talents can't be read: {}", error.what());
        // One unreadable cell drops the limits of the rows before it as well, so a battle never
        // runs with half of them.
        return {};
    }
    return TalentFilter(std::move(disabled), std::move(fixed));
}

}  // namespace

TalentFilter TalentFilter::Create(int worldId) {
    return Limits<DRTalentLimit>(GetData<DataTalentLimits>().Worlds(),
                                 [=](const auto& row) { return row.WorldId == worldId; });
}

TalentFilter TalentFilter::Create4Fbm(int worldId, int dungeonId, int difficulty) {
    return Limits<DRSettingFbmTalentLimit>(GetData<DataTalentLimits>().Dungeons(), [=](const auto& row) {
        // Both ends are included, and an end of 0 leaves the range open: 5 to 10 takes in 10, 5 to
        // 0 everything from 5 up.
        return row.WorldId == worldId && row.DungeonsId == dungeonId && row.StartDifficulty <= difficulty &&
               (row.EndDifficulty == 0 || row.EndDifficulty >= difficulty);
    });
}

TalentFilter TalentFilter::Create4GuildRaid(int worldId) {
    return Limits<DRSettingGuildRaidTalentLimit>(GetData<DataTalentLimits>().Raids(),
                                                 [=](const auto& row) { return row.WorldId == worldId; });
}

}  // namespace kelvrax
