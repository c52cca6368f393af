/*
 * Follows a player's progress through the worlds: which are unlocked, how far each was played and
 * what depends on it. World ids carry the difficulty, with 1 as the first of Normal and 101 as the
 * first of Hard. Unlocking a world also updates the chapter told to analytics, and progress
 * decides on conditions, passed worlds and the faster speed. The last test covers flags that stay
 * and counts that end with the day.
 */
#include "data/player/Worlds.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/GameInfo.h"
#include "data/player/MemberInfo.h"
#include "data/player/analytics/ReportCounters.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/player/unlocks/UnlockSpeedController.h"
#include "data/tables/GameTables.h"
#include "data/tables/unlocks/DataSettingUnlockSpeed.h"
#include "framework/ServerTimeComponent.h"

using namespace kelvrax;
using namespace kelvrax::MemberDataManager;

namespace {

// Gives 0 when no world of that difficulty is unlocked, so that the checks can compare plain ids.
int Furthest(const std::string& mode) {
    const GameWorldDto* world = GetUnlockMaxWorldByDifficultyMode(mode);
    return world ? world->WorldId : 0;
}

}  // namespace

TEST_CASE("a new player has the first world; the first of a harder difficulty opens when it is entered") {
    Player player;
    CHECK(Furthest("Normal") == 1);
    CHECK(GetGameWorldDto(1).RealWorldId == 1);
    CHECK(Furthest("Hard") == 0);
    MemberInfo::Change([](MemberInfoDto& member) { member.DifficultyMode = "Hard"; });
    // Asking for the furthest world in the newly chosen difficulty is what opens 101. Before, Hard
    // had none.
    CHECK(GetUnlockMaxWorld()->WorldId == 101);
    UnLockWorld(2);
    player.Reopen();
    CHECK(Furthest("Normal") == 2);
    CHECK(Furthest("Hard") == 101);
    CHECK(Furthest("Hell") == 0);
    CHECK_THROWS(UnLockWorld(99999));
}

TEST_CASE("worlds of old files learn their chapter and difficulty") {
    const Player player;
    // Added directly to the collection, without chapter or difficulty, as UnLockWorld would fill
    // these in.
    for (const int id : {1, 6, 101}) {
        GameWorldDto world;
        world.WorldId = id;
        world.UnLocket = true;
        world.MaxWave = 35;
        Collection<GameWorldDto>::Add(world);
    }
    NumberOldWorlds();
    CHECK(Furthest("Normal") == 6);
    CHECK(Furthest("Hard") == 101);
    CHECK(GetGameWorldDto(6).RealWorldId == 6);
    // At wave 35 worlds 1 and 101 count as passed, but world 6 asks for more waves.
    CHECK(GetPassWorldCount() == 2);
}

TEST_CASE("the analytics know the furthest world of each difficulty") {
    const Player player;
    UnLockWorld(3);
    ChapterInfos::Change("Normal", [](ChapterInfoDto& chapter) { chapter.LastWave = 12; });
    // Unlocking a lower world afterwards must neither take the chapter back from 3 nor clear its
    // last wave.
    UnLockWorld(2);
    UnLockWorldByGameMode("Hard");
    CHECK(ChapterInfos::Find("Normal").ChapterNumber == 3);
    CHECK(ChapterInfos::Find("Normal").LastWave == 12);
    CHECK(ChapterInfos::Find("Hard").ChapterNumber == 101);
    UnLockWorld(4);
    // A new furthest world starts its waves afresh, so the 12 of world 3 is gone.
    CHECK(ChapterInfos::Find("Normal").LastWave == 0);
}

TEST_CASE("progress is compared with the conditions that tables write") {
    const Player player;
    for (const int world : {2, 3, 4}) UnLockWorld(world);
    SetMaxMave(4, 12);
    // Written as difficulty, world and wave. The player stands in world 4 at wave 12: 1 means that
    // the wave is reached there, 2 that the world is already behind, whatever its wave, and 0 that
    // neither holds. A condition without its wave gives 0, while a leading space does no harm.
    const std::pair<const char*, int> conditions[] = {{"Normal#4#10", 1}, {"Normal#4#12", 1}, {"Normal#4#13", 0},
                                                      {"Normal#3#50", 2}, {"Normal#5#1", 0},  {"Hard#1#1", 0},
                                                      {"Normal#4", 0},    {" Normal#x#50", 2}};
    for (const auto& [condition, progress] : conditions) {
        CAPTURE(std::string(condition));
        CHECK(WorldWaveUtil::IsAfterWorldWave(condition) == progress);
    }
}

TEST_CASE("worlds count as passed from their last waves on") {
    const Player player;
    // Pairs of world and wave around the limits: 30 is enough in worlds 2 and 5, and 40 in world
    // 7. World 1 with 29 and world 6 with 39 are one short, which leaves three.
    const std::pair<int, int> reached[] = {{1, 29}, {2, 30}, {5, 30}, {6, 39}, {7, 40}};
    for (const auto& [world, wave] : reached) {
        UnLockWorld(world);
        SetMaxMave(world, wave);
    }
    CHECK(GetPassWorldCount() == 3);
    CHECK(BoolWorldOpen("Normal", 13));
    CHECK(BoolWorldOpen("Champion", 900));
    AddWorldRepeatsById(3);
    AddWorldRepeatsById(3);
    CHECK(GetWorldRepeatsById(3) == 2);
    CHECK(GetWorldRepeatsById(4) == 0);
}

TEST_CASE("the faster speed unlocks after its wave or with the second world, once") {
    const Player player;
    // Taken from the table, so that the test keeps working when the wave is changed there.
    const int wave = GetData<DataSettingUnlockSpeed>().GetDetail().Wave;
    CHECK_FALSE(UnlockSpeedController::SetSpeedUnlock(wave));
    CHECK_FALSE(UnlockSpeedController::SetSpeedUnlockWorldId(1));
    // The wave itself must be over: reaching it isn't enough, the one after it is.
    CHECK(UnlockSpeedController::SetSpeedUnlock(wave + 1));
    CHECK(GameInfo::Get().FreeSpeed3Count == 1);
    // Sets the gift back to 0 to see whether the second way of unlocking would hand it out again.
    // It answers true but gives nothing.
    GameInfo::Change([](GameInfoDto& game) { game.FreeSpeed3Count = 0; });
    CHECK(UnlockSpeedController::SetSpeedUnlockWorldId(3));
    CHECK(GameInfo::Get().FreeSpeed3Count == 0);
    // For an owner of the 5x speed goods there is nothing left to unlock.
    GameInfo::Change([](GameInfoDto& game) { game.HaveGameplay5xSpeedGoods = true; });
    CHECK_FALSE(UnlockSpeedController::SetSpeedUnlock(wave + 1));
}

TEST_CASE("modules stay unlocked, and each day begins with no drops") {
    Player player;
    CHECK_FALSE(IsGameGuideCompleted());
    SetGameGuideCompleted();
    SetGameGuideCompleted();
    player.Reopen();
    CHECK(IsGameGuideCompleted());
    CHECK_FALSE(IsUnlocked("no such module"));

    GameInfo::Change([](GameInfoDto& game) { game.WorldGameRareEquipsDropCount = 3; });
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2024-05-01 23:59:59"));
    CheckWorldGameEnemyEquipsDropCountReSet();
    CHECK(GameInfo::Get().WorldGameRareEquipsDropCount == 0);
    GameInfo::Change([](GameInfoDto& game) { game.WorldGameRareEquipsDropCount = 3; });
    // Neither a second check on the same day nor a date before the last reset may clear the count.
    for (const char* same : {"2024-05-01 23:59:59", "2024-04-30 12:00:00"}) {  // the clock was ahead
        ServerTimeComponent::SetServerTime(DateTimeUtility::Parse(same));
        CheckWorldGameEnemyEquipsDropCountReSet();
        CHECK(GameInfo::Get().WorldGameRareEquipsDropCount == 3);
    }
    // The check on 30 April must have moved the remembered day back. Otherwise 1 May, already
    // reset once above, would not count as a new day.
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2024-05-01 00:00:00"));
    CheckWorldGameEnemyEquipsDropCountReSet();
    CHECK(GameInfo::Get().WorldGameRareEquipsDropCount == 0);
}
