/*
 * Keeps which worlds the player has unlocked, how far they came in each and what that opens.
 * Changes to a world's record go through ChangeWorld, which refuses unknown worlds and fills in
 * chapter number and mode. Most questions start from the furthest unlocked world of a mode, and
 * asking for it can itself unlock the first one. WorldWaveUtil compares that world with a
 * condition from a caller or a text.
 */
#include "data/player/Worlds.h"

#include "data/TaskEnums.h"
#include "data/player/GameInfo.h"
#include "data/player/MemberInfo.h"
#include "data/player/analytics/AppMetricaDataManager.h"
#include "data/player/tasks/MemberTasks.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/player/unlocks/RestrictedModuleReleaseController.h"
#include "data/tables/worlds/DataGameWorld.h"
#include "data/tables/worlds/DataWorldLevel.h"
#include "engine/base/Log.h"
#include "framework/ServerTimeComponent.h"
#include "framework/StartStep.h"
#include "framework/storage/StoreNowOrLater.h"

namespace kelvrax {
namespace {

using Worlds = Records<&GameWorldDto::WorldId>;
using Repeats = Records<&AppMetricaLevelParamDto::WorldId>;

constexpr int FirstWorld = 1;

template <class F>
void ChangeWorld(int worldId, F change) {
    const GameWorldData* world = GetData<DataGameWorld>().getGameWorldData(worldId);
    // Thrown before anything is stored, so an unknown id leaves no record behind.
    if (!world) throw std::invalid_argument(fmt::format("There is no world {}", worldId));
    Worlds::Change(worldId, [&](GameWorldDto& stored) {
        // A RealWorldId of 0 marks a record that was just made or is from before chapters. Both
        // values are set ahead of the caller's change, which can rely on them.
        if (stored.RealWorldId == 0) {
            stored.RealWorldId = world->Row.RealWorldId;
            stored.DifficultyMode = world->Row.GameMode;
        }
        change(stored);
    });
}

// The one with the highest id.
const GameWorldDto* Furthest(const std::string& difficultyMode) {
    // Comes before the search, so that the search can find the first world. For the other modes
    // the callers decide whether to open one.
    if (difficultyMode == "Normal" && !Worlds::Find(FirstWorld).UnLocket)
        StoreToShow([] { MemberDataManager::UnLockWorld(FirstWorld); });
    const GameWorldDto* furthest = nullptr;
    for (const auto& [id, world] : Worlds::All()) {
        // With worlds 1, 2 and 3 unlocked in Normal and 101 in Hard, "Normal" gives 3 and "Hard"
        // gives 101.
        const bool fits = world.UnLocket && world.DifficultyMode == difficultyMode;
        if (fits && (!furthest || world.WorldId > furthest->WorldId)) furthest = &world;
    }
    return furthest;
}

const StartStep chapters(StartTurn::Records, "worlds from before they had chapters",
                         MemberDataManager::NumberOldWorlds);

}  // namespace

namespace MemberDataManager {

void NumberOldWorlds() {
    std::vector<int> old;
    // The ids are collected first because ChangeWorld writes to the records that this loop walks.
    // Worlds that the table doesn't know are left out, as ChangeWorld would throw for them.
    for (const auto& [id, world] : Worlds::All())
        if (world.RealWorldId == 0 && GetData<DataGameWorld>().getGameWorldData(world.WorldId))
            old.push_back(world.WorldId);
    DBComponent::Together([&] {
        // The change is empty because ChangeWorld does the numbering itself.
        for (const int world : old) ChangeWorld(world, [](GameWorldDto&) {});
    });
}

const GameWorldDto& GetGameWorldDto(int worldId) {
    return Worlds::Find(worldId);
}

const GameWorldDto* GetUnlockMaxWorld() {
    const std::string mode = MemberInfo::Get().DifficultyMode;
    if (const GameWorldDto* furthest = Furthest(mode)) return furthest;
    // The player has already chosen this mode, so its first world is opened without asking for
    // "SlimeHard". The search then runs again to find it.
    if (mode != "Hard" && mode != "Hell") return nullptr;
    UnLockWorldByGameMode(mode);
    return Furthest(mode);
}

const GameWorldDto* GetUnlockMaxWorldByDifficultyMode(const std::string& difficultyMode) {
    const GameWorldDto* furthest = Furthest(difficultyMode);
    // Here a mode is only asked about, so Hard opens just when "SlimeHard" is unlocked, and Hell
    // gives null until something else opens it.
    if (furthest || difficultyMode != "Hard" || !IsUnlocked("SlimeHard")) return furthest;
    UnLockWorldByGameMode(difficultyMode);
    return Furthest(difficultyMode);
}

// A world counts from wave 40 on; the first five of a difficulty from wave 30.
int GetPassWorldCount() {
    return static_cast<int>(std::ranges::count_if(Worlds::All(), [](const auto& entry) {
        const GameWorldDto& world = entry.second;
        // Chapter 5 counts with wave 30, chapter 6 with wave 39 doesn't yet.
        return world.UnLocket && world.MaxWave >= (world.RealWorldId <= 5 ? 30 : 40);
    }));
}

void UnLockWorld(int worldId) {
    DBComponent::Together([=] {
        ChangeWorld(worldId, [](GameWorldDto& world) { world.UnLocket = true; });
        // The mode is read back from the record, where ChangeWorld has put it even if the record
        // is new.
        AppMetricaDataManager::UpdateChapterInfoDto(GetGameWorldDto(worldId).DifficultyMode, worldId);
    });
}

bool UnLockNextWorld(const std::string& difficultyMode) {
    const GameWorldDto* furthest = GetUnlockMaxWorldByDifficultyMode(difficultyMode);
    if (!furthest) return false;
    const int waves = GetData<DataWorldLevel>().GetMaxWave(furthest->WorldId), next = furthest->WorldId + 1;
    const GameWorldData* world = GetData<DataGameWorld>().getGameWorldData(next);
    // The next id must exist and be of the same mode, since ids of different modes share one
    // table. A world without waves in the table never counts as finished. After all waves of
    // Normal world 13, world 14 still has to be released.
    if (waves == 0 || furthest->MaxWave < waves || !world || world->Row.GameMode != difficultyMode ||
        !BoolWorldOpen(difficultyMode, next))
        return false;
    UnLockWorld(next);
    return true;
}

void UnLockWorldByGameMode(const std::string& difficultyMode) {
    const GameWorldData* first = GetData<DataGameWorld>().GetGameWorldDtoByMode(difficultyMode, 1);
    if (!first) throw std::invalid_argument("There are no worlds of " + difficultyMode);
    UnLockWorld(first->WallId);
}

void SetMaxMave(int worldId, int maxWave) {
    ChangeWorld(worldId, [=](GameWorldDto& world) { world.MaxWave = maxWave; });
}

void CountUnlockedWorlds(const std::string& difficultyMode) {
    const bool isNormal = difficultyMode != "Hard" && difficultyMode != "Hell";
    const TaskEnums quest = isNormal                   ? TaskEnums::TotalUnlockChapter
                            : difficultyMode == "Hard" ? TaskEnums::TotalPassHardWorld
                                                       : TaskEnums::TotalPassHellWorld;
    const GameWorldDto* world = GetUnlockMaxWorldByDifficultyMode(difficultyMode);
    const TaskConditionDto* counted =
        MemberTaskDataManager::GetMemberTaskConditionRecord(std::string(rec::NameOf(quest)));
    if (!world || !counted) return;
    // With chapter 3 as the furthest, Normal has reached 3, but Hard has won 2. A first Hard world
    // gives 0 and fires nothing.
    const std::int64_t reached =
        isNormal ? world->RealWorldId : world->RealWorldId - 1;  // the others count what is won
    if (counted->conditionRes >= reached) return;
    // Quest events add to the count, so only the difference is sent: 3 counted and 5 reached sends
    // 2. Calling this again then changes nothing, and a count that is ahead is never lowered.
    engine::Events::FireNow(TaskRenewEventArgs{.FireTaskConditionDtos = {{reached - counted->conditionRes, quest}}});
}

int AddGameCount(int worldId) {
    ChangeWorld(worldId, [](GameWorldDto& world) { ++world.GameCount; });
    return GetGameWorldDto(worldId).GameCount;
}

bool BoolWorldOpen(const std::string& mode, int worldId) {
    // Normal world 13 is open from the start, 14 needs its release. Hell has no such worlds, so
    // each of its worlds needs one.
    const bool fromTheStart = (mode == "Normal" && worldId < 14) || (mode == "Hard" && worldId < 114);
    const bool chapters = mode == "Normal" || mode == "Hard" || mode == "Hell";
    return fromTheStart || !chapters || RestrictedModuleReleaseController::IsRelease(mode, std::to_string(worldId));
}

bool BoolRealWorldOpen(const std::string& mode, int realWorldId) {
    // The number within the mode is turned into the world's id, which BoolWorldOpen expects.
    if (const GameWorldData* world = GetData<DataGameWorld>().GetGameWorldDtoByMode(mode, realWorldId))
        return BoolWorldOpen(mode, world->Id);
    engine::Log::Error("世界不存在===>{}_{}", mode, realWorldId);
    return false;
}

int GetWorldRepeatsById(int worldId) {
    const AppMetricaLevelParamDto* repeats = Repeats::Get(worldId);
    return repeats ? repeats->WorldRepeats : 0;
}

void AddWorldRepeatsById(int worldId) {
    const int repeats = GetWorldRepeatsById(worldId) + 1;
    Repeats::Change(worldId, [=](AppMetricaLevelParamDto& world) { world.WorldRepeats = repeats; });
}

void CheckWorldGameEnemyEquipsDropCountReSet() {
    const std::string today = ServerTimeComponent::GetServerDateStr();
    const std::string last = GameInfo::Get().WorldGameEnemyEquipsDropCountRefreshDate;
    if (last == today) return;
    GameInfo::Change([&](GameInfoDto& game) {
        game.WorldGameEnemyEquipsDropCountRefreshDate = today;
        // Only the date is set back and the counts stay, so that turning the clock back doesn't
        // clear them. The next later day clears them as usual. The dates are compared as texts, so
        // their format must sort by time.
        if (last > today) return;  // the clock was ahead
        game.WorldGameEnemyEquipsDropCount = game.WorldGameRareEquipsDropCount =
            game.WorldGameEnemyMaterialRefinedStoneDropCount = 0;
    });
}

}  // namespace MemberDataManager

WorldWaveUtil::Progress WorldWaveUtil::IsAfterWorldWave(int worldId, int wave, const std::string& difficultyMode) {
    const GameWorldDto* furthest = MemberDataManager::GetUnlockMaxWorldByDifficultyMode(difficultyMode);
    // worldId is compared with the chapter number within the mode, not with the record's WorldId.
    // If the furthest is chapter 4 at wave 20, then chapter 3 gives Beyond for any wave, chapter 4
    // gives InThatWorld up to wave 20, and wave 21 or chapter 5 gives NotYet.
    if (!furthest || furthest->RealWorldId < worldId) return NotYet;
    if (furthest->RealWorldId > worldId) return Beyond;
    return furthest->MaxWave >= wave ? InThatWorld : NotYet;
}

WorldWaveUtil::Progress WorldWaveUtil::IsAfterWorldWave(std::string_view condition) {
    const std::size_t first = condition.find('#');
    // Without any '#', first + 1 wraps round to 0 and this search fails as well, so both can be
    // tested together afterwards.
    const std::size_t second = condition.find('#', first + 1);
    if (first == condition.npos || second == condition.npos) return NotYet;
    const auto number = [&](std::size_t from, std::size_t to) {
        int value = 0;
        rec::SetText(rec::TypeOf<int>(), &value, condition.substr(from, to - from));
        return value;
    };
    std::string mode(condition.substr(0, first));
    // Drops leading spaces, so that " Hard" still matches; a mode of nothing but spaces becomes
    // empty and then Normal.
    mode.erase(0, mode.find_first_not_of(' '));
    if (mode != "Hard" && mode != "Hell") mode = "Normal";
    // "Hard#3#20" asks for chapter 3, wave 20 in Hard. The wave ends at a third '#' or, when there
    // is none, at the end of the text, because substr cuts the length to what is left.
    return IsAfterWorldWave(number(first + 1, second), number(second + 1, condition.find('#', second + 1)), mode);
}

}  // namespace kelvrax
