/*
 * Works out a skill's parameters at a level from growth rows that exist only for some levels. The
 * public lookups differ in which rows they admit and how they settle a tie within a level; Choose
 * finds the row and Grown raises its parameters to the level asked for. The isNewServer flag
 * selects which of two growth tables is read. Results are built anew on each call, as JSON text.
 */
#include "data/tables/skills/DataSkillConfig.h"

#include "data/tables/Cells.h"
#include "engine/base/Log.h"
#include "engine/base/TextParts.h"
#include "engine/record/Json.h"

namespace kelvrax {
namespace {

using Numbers = std::map<std::string, float>;

bool IsBlank(std::string_view text) {
    return engine::Trimmed(text).empty();
}

// The row's parameters, grown to a higher level: each by its growth for every interval of levels above the row's.
std::string Grown(const SkillLevelGrowthData& row, int level) {
    // Without growth the text is returned as it stands, unparsed.
    if (IsBlank(row.SkillGrowth)) return row.SkillParams;
    try {
        auto params = rec::FromJson<Numbers>(row.SkillParams);
        const auto growth = rec::FromJson<Numbers>(row.SkillGrowth);
        const auto intervals = IsBlank(row.GrowthInterval) ? Numbers() : rec::FromJson<Numbers>(row.GrowthInterval);
        for (auto& [name, value] : params) {
            const auto more = growth.find(name);
            // A parameter without growth keeps its value, and a growth for a name that the
            // parameters lack adds nothing.
            if (more == growth.end()) continue;
            const auto found = intervals.find(name);
            // A missing interval means every level. The cast drops fractions, so 2.5 counts as 2.
            const int interval = found == intervals.end() ? 1 : static_cast<int>(found->second);
            // An interval of 0 means no growth and must not reach the division. Only whole
            // intervals count: from row level 10 to level 17 with interval 3 and growth 2, 7 / 3
            // is 2, which adds 4.
            if (interval != 0) value += more->second * static_cast<float>((level - row.SkillLevel) / interval);
        }
        return rec::ToJson(params);
    } catch (const rec::FormatError& error) {
        engine::Log::Error("Handle skill growth data failed with error {}", error.what());
        // The error goes on to whoever asked for the level, after it is logged.
        throw;
    }
}

// The last row that isn't above the level and that `fits`; of the same level the one that `isBetter`, else the first.
template <class Fits, class IsBetter>
std::optional<SkillLevelConfig> Choose(const DataSkillConfig::Growth& growth, int level, Fits fits, IsBetter isBetter) {
    const SkillLevelGrowthData* chosen = nullptr;
    for (const SkillLevelGrowthData* row : growth) {
        if (row->SkillLevel > level || !fits(*row)) continue;
        // isBetter is asked whenever the row isn't above the chosen one, so it is the ascending
        // order of the rows that keeps a lower level from winning.
        if (!chosen || row->SkillLevel > chosen->SkillLevel || isBetter(*row, *chosen)) chosen = row;
    }
    if (!chosen) return std::nullopt;
    // Carries the level asked for, not the level of the row it was grown from.
    return SkillLevelConfig{level, Grown(*chosen, level), chosen->SkillStarLevelDesc, chosen->Type, chosen->SkillId};
}

constexpr auto Any = [](const SkillLevelGrowthData&) { return true; };

}  // namespace

std::optional<SkillLevelConfig> DataSkillConfig::GetSkillLevelByLevel(int skillId, int level, bool isNewServer) const {
    return Choose(GrowthOf(skillId, isNewServer), level, Any, [](const auto&, const auto&) { return false; });
}

std::optional<SkillLevelConfig> DataSkillConfig::GetSkillLevel(int growethSkillId, int skillLevel,
                                                               bool isNewServer) const {
    // On a tie the lowest star level wins.
    return Choose(GrowthOf(growethSkillId, isNewServer), skillLevel, Any,
                  [](const auto& row, const auto& chosen) { return row.SkillStarLevel < chosen.SkillStarLevel; });
}

std::optional<SkillLevelConfig> DataSkillConfig::GetSkillLevel4ElementReaction(int skillId, int level, int starLevel,
                                                                               bool isNewServer) const {
    // On a tie the highest star level within reach wins: with stars 0, 2 and 4 at one level and
    // starLevel 3, the row with 2 is taken.
    return Choose(
        GrowthOf(skillId, isNewServer), level, [&](const auto& row) { return row.SkillStarLevel <= starLevel; },
        [](const auto& row, const auto& chosen) { return row.SkillStarLevel > chosen.SkillStarLevel; });
}

std::vector<SkillLevelConfig> DataSkillConfig::GetSkillLevelConfigs(std::string_view condition, int slimeLevel,
                                                                    bool isNewServer) const {
    std::vector<SkillLevelConfig> levels;
    for (const std::string_view item : Pieces(condition, ',')) {
        const std::vector<std::string_view> pieces = Pieces(item, '#');
        // An item without '#' and a skill number is an error in the table and stops the whole
        // call.
        if (pieces.size() < 2) throw rec::FormatError(fmt::format("'{}' names no skill", item));
        auto level = GetSkillLevelByLevel(Number(pieces[1]), slimeLevel, isNewServer);
        // Skills without parameters at this level are left out, so the result can be shorter than
        // the condition and positions needn't match.
        if (level) levels.push_back(std::move(*level));
    }
    return levels;
}

DataSkillConfig::Growth DataSkillConfig::GetSkillLevelGrowthWithStar(int skillId, bool isNewServer) const {
    // A copy, so that the erasing leaves the shared group whole; the rows pointed to are still the
    // table's.
    Growth growth = GrowthOf(skillId, isNewServer);
    std::erase_if(growth, [](const auto* row) { return row->SkillStarLevel <= 0; });
    return growth;
}

const DRSkillLevelEvolution4NewServer* DataSkillConfig::GetSkillLevelEvolution4NewServer(int skillId) const {
    const auto* own = evolutions_.Find(skillId);
    // The row for skill 0 serves every skill without one of its own; null only if that is missing
    // too.
    return own ? own : evolutions_.Find(0);
}

void DataSkillConfig::UpdateSkillGrowth(int skillLevelGrowthId, std::string_view skillParams, bool isNewServer) {
    auto& rows = isNewServer ? newGrowthRows_ : growthRows_;
    // An id that the selected table lacks is ignored.
    if (rows.HasDataRow(skillLevelGrowthId)) rows.Set(skillLevelGrowthId, "SkillParams", skillParams);
}

}  // namespace kelvrax
