#include "battle/level/BattleTasks.h"

#include <utility>

#include "battle/LevelControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "data/TaskEnums.h"

namespace kelvrax {
namespace {

using enum TaskEnums;

}  // namespace

void BattleTasks::Killed(const EntityEnemy& enemy) {
    level_.Owner().Killed(enemy.EnemyId());
    if (enemy.IsBoss() && !enemy.isSummon)
        level_.Owner().Count(TaskRenewEventArgs{{{1, TotalKillBosses},
                                                 {1, WeeklyTotalKillBosses},
                                                 {1, NBKillBossEnemies, true},
                                                 {1, CarnivalY1W2KillBosses},
                                                 {1, HalloweenTotalKillBosses},
                                                 {1, ChristmasTotalKillBosses},
                                                 {1, RelicTotalKillBosses},
                                                 {1, GuildQuestTotalKillBosses}},
                                                true});
    normal_ += enemy.Data().EnemyType == "Ordinary";
    elite_ += enemy.Data().EnemyType == "Elite";
    ++all_;
}

void BattleTasks::AddKills(List& list) {
    const int normal = std::exchange(normal_, 0), elite = std::exchange(elite_, 0), all = std::exchange(all_, 0);
    for (const FireTaskConditionDto& kills : List{{normal, NBKillNormalEnemies, true},
                                                  {elite, NBKillEliteEnemies, true},
                                                  {elite, WeeklyTotalKillEliteEnemies},
                                                  {all, NewTodayKillEnemies},
                                                  {all, TotalKillEnemies},
                                                  {all, WeeklyTotalKillEnemies},
                                                  {all, CarnivalY1KillEnemies}})
        if (kills.condition > 0) list.push_back(kills);
}

void BattleTasks::WaveWon() {
    List list{{1, NewTodayPassWaves},
              {1, TotalPassWaves},
              {1, NBPassWaves, true},
              {1, CarnivalY1PassWaves},
              {1, HalloweenPassWaves}};
    const GameMode mode = level_.GetGameMode();
    if (mode == GameMode::Normal)
        for (const TaskEnums task : {ChristmasPassNormalWaves, RelicPassNormalWaves}) list.push_back({1, task});
    if (mode == GameMode::Hard || mode == GameMode::Hell)
        for (const TaskEnums task : {BingoPassHardHellWaves, DragonNestMagicOrbPassHardHellWaves, GolfPassHardHellWaves,
                                     IslandPassHardHellWaves, ChristmasPassHardHellWaves, RelicPassHardHellWaves})
            list.push_back({1, task});
    AddKills(list);
    level_.Owner().Count(TaskRenewEventArgs{std::move(list), true, false});
}

void BattleTasks::AddPlayed(List& list, int waves) const {
    if (level_.CurrentWorldId == 1) list.push_back({waves, NBPassChapter1Wave, true});
    if (level_.CurrentWorldId == 2) list.push_back({waves, NBPassChapter2Wave, true});
    list.insert(list.end(), {{1, NewTodayPlayGames}, {1, GalaPuzzlePlayGames}, {1, NBPlayGames, true}});
}

void BattleTasks::Won(bool newWorld) {
    List list;
    const GameMode mode = level_.GetGameMode();
    if (newWorld)
        list.push_back({1, mode == GameMode::Hard   ? TotalPassHardWorld
                           : mode == GameMode::Hell ? TotalPassHellWorld
                                                    : TotalUnlockChapter});
    AddPlayed(list, level_.CurrentWaveIndex() + 1);
    if (mode == GameMode::Normal) list.push_back({1, WeeklyPassNormalWorld});
    if (mode == GameMode::Hard || mode == GameMode::Hell) {
        list.push_back({1, WeeklyTotalUnlockChapterByGroup});
        list.push_back({1, mode == GameMode::Hard ? NewTodayPassHardChapter : NewTodayPassHellChapter});
    }
    level_.Owner().Count(TaskRenewEventArgs{std::move(list), true});
}

// Worlds count when the next one opens, so the last one would never do.
void BattleTasks::WonLastWorld(std::int64_t missing) {
    if (missing <= 0) return;
    const bool hard = level_.GetGameMode() == GameMode::Hard;
    level_.Owner().Count(TaskRenewEventArgs{{{missing, hard ? TotalPassHardWorld : TotalPassHellWorld},
                                             {missing, WeeklyTotalUnlockChapterByGroup},
                                             {1, hard ? NewTodayPassHardChapter : NewTodayPassHellChapter}},
                                            true});
}

void BattleTasks::Lost() {
    List list;
    AddKills(list);
    AddPlayed(list, level_.CurrentWaveIndex());
    level_.Owner().Count(TaskRenewEventArgs{std::move(list), true});
}

}  // namespace kelvrax
