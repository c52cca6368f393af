/*
 * Turns the JSON cells of the area table into lists by skill and battle mode when the table loads,
 * and answers lookups from those lists. Scale and offset arrive as text and become vectors, with a
 * default where the text doesn't parse. Lookups hand out pointers into the lists, which the next
 * load clears, so callers mustn't keep them across a reload.
 */
#include "data/tables/skills/DataBattleArea.h"

#include "data/tables/Cells.h"
#include "engine/base/Log.h"
#include "engine/record/Json.h"
#include "framework/text/InvariantCulture.h"

namespace kelvrax {
namespace {

// isMask is optional so that OnLoad can tell a missing value, which becomes true, from a written
// false.
struct BattleAreaData {  // as a cell holds it
    int worldId = 0;
    std::string scale, offSetPos;
    std::optional<bool> isMask;
    FIELDS(worldId, scale, offSetPos, isMask)
};

// "1.5", "1,2,3": so many numbers, each count in its own way.
std::optional<std::vector<float>> Floats(const std::string& text, const char* what) {
    std::vector<float> numbers;
    for (const std::string_view piece : Pieces(text, ',')) {
        // The slot is added first and parsed into; one bad piece discards the whole list, so no
        // half-read vector gets out.
        if (!InvariantCulture::Float::TryParse(piece, numbers.emplace_back())) {
            engine::Log::Error("Parse {} failed: {}", what, text);
            return std::nullopt;
        }
    }
    return numbers;
}

// One number scales all axes: "2" gives {2, 2, 2}. Three are taken as x, y, z; two, or more than
// three, are logged and give {1, 1, 1}.
engine::Vec3 ParseScale(const std::string& text) {
    const auto numbers = Floats(text, "scale");
    if (!numbers || numbers->empty()) return {1, 1, 1};
    if (numbers->size() == 1) return {(*numbers)[0], (*numbers)[0], (*numbers)[0]};
    if (numbers->size() == 3) return {(*numbers)[0], (*numbers)[1], (*numbers)[2]};
    engine::Log::Error("Parse scale failed: {}", text);
    return {1, 1, 1};
}

engine::Vec3 ParseOffsetPos(const std::string& text) {
    auto numbers = Floats(text, "offsetPos");
    if (!numbers) return {};
    if (numbers->size() > 3) {
        engine::Log::Error("Parse offsetPos failed: {}", text);
        return {};
    }
    // Missing numbers become 0, so "1.5" gives {1.5, 0, 0}, where a scale would repeat it. The
    // three reads below rely on this size.
    numbers->resize(3);
    return {(*numbers)[0], (*numbers)[1], (*numbers)[2]};
}

}  // namespace

void DataBattleArea::OnLoad() {
    areas_.clear();
    for (const DRBattleAreaConfig& row : rows_) {
        const std::pair<GameMode, const std::string&> cells[] = {{GameMode::Normal, row.Normal},
                                                                 {GameMode::Hard, row.Hard},
                                                                 {GameMode::Hell, row.Hell},
                                                                 {GameMode::Champion, row.Champion},
                                                                 {GameMode::Dungeons, row.Dungeons},
                                                                 {GameMode::GuildRaid, row.GuildRaid},
                                                                 {GameMode::BossChallenge, row.BossChallenge},
                                                                 {GameMode::Pvp, row.Pvp},
                                                                 {GameMode::GuildWar, row.GuildWar}};
        for (const auto& [mode, cell] : cells) {
            if (cell.empty()) continue;
            for (const BattleAreaData& area : rec::FromJson<std::vector<BattleAreaData>>(cell)) {
                // The map entry is created only here, for an actual area, so a cell of "[]" leaves
                // the mode absent just as an empty cell does.
                areas_[row.Id][mode].push_back(
                    {area.worldId, ParseScale(area.scale), ParseOffsetPos(area.offSetPos), area.isMask.value_or(true)});
            }
        }
    }
}

const BattleAreaDto* DataBattleArea::GetSkillConfig(GameMode mode, int skillId, int worldId) const {
    const auto skill = areas_.find(skillId);
    if (skill == areas_.end()) return nullptr;
    auto areas = skill->second.find(mode);
    // Normal steps in only when the mode has no list at all. A list that has neither this world
    // nor world 0 gives null, even if Normal would have a match.
    if (areas == skill->second.end()) areas = skill->second.find(GameMode::Normal);
    if (areas == skill->second.end()) return nullptr;
    const BattleAreaDto* general = nullptr;
    for (const BattleAreaDto& area : areas->second) {
        if (area.worldId == worldId) return &area;
        // The loop goes on after a general entry, since one for the exact world may follow. With
        // entries for worlds 0 and 3, world 3 gets its own and world 5 gets the one for 0.
        if (area.worldId == 0 && !general) general = &area;
    }
    return general;
}

}  // namespace kelvrax
