/*
 * Reports the start and end of dungeon battles and of their rounds. Begin stores a record with two
 * flags for what is still to be told; RoundBegins, RoundWon and End read it back, report, and
 * update or remove it. A step at the start of the game calls End too, which closes a battle that
 * was left running. Swept needs no record, as it reports an end at once.
 */
#include "battle/results/DungeonReports.h"

#include <algorithm>
#include <cmath>

#include "data/player/MemberInfo.h"
#include "data/player/Value.h"
#include "data/player/analytics/ReportCounters.h"
#include "data/player/analytics/ReportText.h"
#include "data/player/dungeons/DungeonsManager.h"
#include "data/player/slimes/Slimes.h"
#include "framework/StartStep.h"
#include "framework/storage/StoreNowOrLater.h"

namespace kelvrax::DungeonReports {
namespace {

struct DungeonFinishDto {
    bool IsFire = false, IsFireStage = false;  // the end of the battle, and of its round, is still to be told
    std::int32_t DungeonId = 0, DifficultyId = 0, LevelNumber = 0, RoundNumber = 0;
    std::string SlimeId;
    double SlimePower = 0;
    FIELDS(IsFire, IsFireStage, DungeonId, DifficultyId, LevelNumber, RoundNumber, SlimeId, SlimePower)
};
const Value<DungeonFinishDto> Running{"appMetrica.dungeonFinishDto"};

// If neither flag is set, End reports nothing, so this step is silent when no battle was left
// open.
const StartStep closed(StartTurn::Settling, "the report of the last battle in a dungeon", [] { End("game_closed"); });

using Games = Collection<DungeonDifficultyDto>;
const DungeonDifficultyDto* GamesIn(int dungeonId, int difficulty) {
    for (const auto& [id, games] : Games::All())
        if (games.DungeonId == dungeonId && games.Difficulty == difficulty) return &games;
    return nullptr;
}
// Returns the number of this battle, the first being 1; after four it is 5. The number is worked
// out before storing, which may happen later.
int CountGame(int dungeonId, int difficulty) {
    const DungeonDifficultyDto* before = GamesIn(dungeonId, difficulty);
    const int games = before ? before->GameCount + 1 : 1;
    StoreNowOrLater([=] {
        // Looked up again, since the entry may have been added between the count and the storing.
        if (const DungeonDifficultyDto* known = GamesIn(dungeonId, difficulty))
            Games::Change(known->_id, [games](DungeonDifficultyDto& counted) { counted.GameCount = games; });
        else
            Games::Add({.DungeonId = dungeonId, .Difficulty = difficulty, .GameCount = games});
    });
    return games;
}

// Not a mere reading: each call counts one more battle, so it may be called only once for each.
// Without an equipped slime the id stays empty.
DungeonFinishDto Now(int dungeonId, int difficulty) {
    const TowerDataDto* slime = MemberDataManager::GetEquipSlime();
    return {.DungeonId = dungeonId,
            .DifficultyId = difficulty,
            .LevelNumber = CountGame(dungeonId, difficulty),
            .SlimeId = slime ? ReportText::Slime(slime->TowerId) : "",
            .SlimePower = std::nearbyint(MemberInfo::Get().FightingCapacity)};
}
Parameters About(const DungeonFinishDto& battle) {
    return {{"difficulty", battle.DifficultyId},
            {"slime_id", battle.SlimeId},
            {"slime_power", battle.SlimePower},
            {"level_number", battle.LevelNumber}};
}
void TellRound(const DungeonFinishDto& battle, const char* result) {
    ReportEvent("dungeon_stage_finish",
                About(battle) + Parameters{{"round_number", battle.RoundNumber}, {"result", result}});
}
void TellEnd(const DungeonFinishDto& battle, const char* result, const char* type) {
    ReportEvent("dungeon_level_finish", About(battle) + Parameters{{"result", result}, {"finish_type", type}});
}
void Keep(const DungeonFinishDto& battle) {
    StoreNowOrLater([battle] { Running.Set(battle); });
}

}  // namespace

void OpenWindow(int dungeonId) {
    const SettingDungeonsDto* dungeon = GetData<DataSettingDungeons>().GetSettingById(dungeonId);
    ReportEvent("open_window", {{"window_id", dungeon ? ReportText::Name(dungeon->DungeonName) : "dungeon"}});
}

void Begin(int dungeonId, int difficulty) {
    DungeonFinishDto battle = Now(dungeonId, difficulty);
    // Both ends are open from now on, so leaving early reports the round as well as the battle.
    battle.IsFire = battle.IsFireStage = true;
    Keep(battle);
    ReportEvent("dungeon_level_start", About(battle));
}
void RoundBegins(int round) {
    DungeonFinishDto battle = Running.Get();
    battle.IsFireStage = true;
    battle.RoundNumber = round;
    Keep(battle);
    ReportEvent("dungeon_stage_start", About(battle) + Parameters{{"round_number", round}});
}
void RoundWon() {
    DungeonFinishDto battle = Running.Get();
    TellRound(battle, "win");
    // Cleared after the report, so that End doesn't tell this round again: after a won last round,
    // End("win") sends only the end of the battle.
    battle.IsFireStage = false;
    Keep(battle);
}
void End(const char* result) {
    const DungeonFinishDto battle = Running.Get();
    // The round is told before the battle that contains it, and both get the same result.
    if (battle.IsFireStage) TellRound(battle, result);
    if (battle.IsFire) TellEnd(battle, result, "regular");
    if (battle.IsFire || battle.IsFireStage) StoreNowOrLater([] { Running.Remove(); });
}

void Swept(int dungeonId, int difficulty) {
    // One call counts as one battle, and the running record is not touched.
    TellEnd(Now(dungeonId, difficulty), "win", "sweep");
}

}  // namespace kelvrax::DungeonReports
