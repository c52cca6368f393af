/*
 * Works out which chests of a world can be taken, and hands them out. What was taken isn't stored
 * for each chest: each difficulty keeps one id, and every chest up to it counts as taken.
 * LastTaken and SetLastTaken choose where that id lives, IsReached compares a chest with the
 * player's furthest world, and OfWorld, CanClaim and Claim build on them. This holds only while
 * the ids rise in the order in which chests are to be taken.
 */
#include "home/worlds/LevelBoxes.h"
#include "data/tables/DataTableMaking.h"

#include "data/player/MemberInfo.h"
#include "data/player/Worlds.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/DataComponent.h"
#include "data/tables/rows/IdleRewardRows.h"
#include "data/tables/worlds/DataGameWorld.h"

namespace kelvrax {
namespace {

// The ids start at the value below which nothing is left to take: with 10000 a Hard chest with the
// id 10000 counts as taken and 10001 doesn't. Normal's id is in MemberInfo instead.
struct MaxLeaveBoxDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_MaxLeaveBoxDto";
    std::int32_t maxLevelHardBoxId = 10000, maxLevelHellBoxId = 20000;
    FIELDS_AFTER(StoredRecord, maxLevelHardBoxId, maxLevelHellBoxId)
};

class DataSettingLevelBox : public DataBase {
public:
    const std::vector<DRSettingLevelBox>& All() const { return rows_.GetAllDataRows(); }

private:
    Table<DRSettingLevelBox> rows_{*this};
};
REGISTER_DATA(DataSettingLevelBox);

// Must choose the same place as SetLastTaken for each mode, or a claim would be written where it
// is never read.
int LastTaken(const std::string& mode) {
    if (mode == "Hard") return Single<MaxLeaveBoxDto>::Get().maxLevelHardBoxId;
    if (mode == "Hell") return Single<MaxLeaveBoxDto>::Get().maxLevelHellBoxId;
    return MemberInfo::Get().MaxLevelBoxId;
}

void SetLastTaken(const std::string& mode, int id) {
    if (mode == "Hard")
        Single<MaxLeaveBoxDto>::Change([id](MaxLeaveBoxDto& last) { last.maxLevelHardBoxId = id; });
    else if (mode == "Hell")
        Single<MaxLeaveBoxDto>::Change([id](MaxLeaveBoxDto& last) { last.maxLevelHellBoxId = id; });
    else
        MemberInfo::Change([id](MemberInfoDto& member) { member.MaxLevelBoxId = id; });
}

// With the furthest world 5 at wave 12, each chest in world 4 is reached, and in world 5 one at
// wave 10 but not one at 15. The worlds are compared by WorldId, which has to rise with progress
// within a difficulty.
bool IsReached(const DRSettingLevelBox& row) {
    const GameWorldDto* furthest = MemberDataManager::GetUnlockMaxWorldByDifficultyMode(row.GameMode);
    return furthest &&
           (furthest->WorldId > row.WorldId || (furthest->WorldId == row.WorldId && furthest->MaxWave >= row.LevelId));
}

// In reviceType 2 means taken and 1 not yet; conditionType is 1 once the chest is reached. The two
// are independent here. A world missing from the table keeps its plain id as its number.
LevelBoxDto BoxOf(const DRSettingLevelBox& row) {
    const GameWorldData* world = GetData<DataGameWorld>().getGameWorldData(row.WorldId);
    return {.boxId = row.Id,
            .worldId = row.WorldId,
            .realWorldId = world ? world->Row.RealWorldId : row.WorldId,
            .levelId = row.LevelId,
            .rewards = RewardUtil::Read(row.Rewards),
            .reviceType = row.Id <= LastTaken(row.GameMode) ? 2 : 1,
            .conditionType = IsReached(row) ? 1 : 0};
}

}  // namespace

std::vector<LevelBoxDto> LevelBoxes::OfWorld(int worldId) {
    std::vector<LevelBoxDto> boxes;
    for (const DRSettingLevelBox& row : GetData<DataSettingLevelBox>().All())
        if (row.WorldId == worldId) boxes.push_back(BoxOf(row));
    return boxes;
}

bool LevelBoxes::CanClaim(const std::string& mode) {
    return std::ranges::any_of(GetData<DataSettingLevelBox>().All(), [&](const DRSettingLevelBox& row) {
        return row.GameMode == mode && row.Id > LastTaken(mode) && IsReached(row);
    });
}

// Takes every reached chest of the mode after the last taken one, up to this one: with 3 taken and
// box 5 chosen, 4 and 5 are given and 5 becomes the mark. The chests come from the table, not from
// the rewards in box. An unknown world gives nothing.
std::vector<RewardsDto> LevelBoxes::Claim(const LevelBoxDto& box) {
    const GameWorldData* world = GetData<DataGameWorld>().getGameWorldData(box.worldId);
    if (!world) return {};
    const std::string& mode = world->Row.GameMode;
    Grant grant({"get", "home_window", "world_box", "world_box", "material"});
    // Starts from the present mark, so it stays as it is when no row qualifies; max keeps it right
    // whatever the order of the rows.
    int last = LastTaken(mode);
    for (const DRSettingLevelBox& row : GetData<DataSettingLevelBox>().All()) {
        if (row.GameMode != mode || row.Id <= LastTaken(mode) || row.Id > box.boxId || !IsReached(row)) continue;
        grant.Add(RewardUtil::Read(row.Rewards));
        last = std::max(last, row.Id);
    }
    grant.With([&] { SetLastTaken(mode, last); });
    return RewardUtil::MergeRewards(grant.Commit());  // many boxes hold the same
}

}  // namespace kelvrax
