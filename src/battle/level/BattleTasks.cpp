/*
 * Turns what happens in a battle into lists of quest counts and hands them to the battle's owner.
 * The free functions build such lists from plain numbers, and BattleTasks feeds them with what it
 * has seen. Kills are tallied in three counters until a wave is won or the battle is lost, while
 * bosses are told at once. Wins and defeats add the waves passed and the game played.
 */
#include "battle/level/BattleTasks.h"

#include <utility>

#include "battle/LevelControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "data/TaskEnums.h"

namespace kelvrax {
namespace {

using enum TaskEnums;

void Append(BattleDeeds& all, const BattleDeeds& more) {
    all.insert(all.end(), more.begin(), more.end());
}

}  // namespace

// Five bosses in one call give 5 to seven of the tasks but 1 to the guild's; five calls with one
// boss would give the guild 5.
BattleDeeds BossesKilled(int bosses) {
    if (bosses < 1) return {};
    return {{bosses, TotalKillBosses},        {bosses, WeeklyTotalKillBosses},    {bosses, NBKillBossEnemies, true},
            {bosses, CarnivalY1W2KillBosses}, {bosses, HalloweenTotalKillBosses}, {bosses, ChristmasTotalKillBosses},
            {bosses, RelicTotalKillBosses},   {1, GuildQuestTotalKillBosses}};
}
BattleDeeds EnemiesKilled(int normal, int elite, int all) {
    BattleDeeds kills{
        {normal, NBKillNormalEnemies, true}, {elite, NBKillEliteEnemies, true}, {elite, WeeklyTotalKillEliteEnemies},
        {all, NewTodayKillEnemies},          {all, TotalKillEnemies},           {all, WeeklyTotalKillEnemies},
        {all, CarnivalY1KillEnemies}};
    // Tasks with nothing to count are dropped: 3 normal, 0 elite and 3 in all leave five of the
    // seven entries.
    std::erase_if(kills, [](const FireTaskConditionDto& kill) { return kill.condition < 1; });
    return kills;
}
BattleDeeds WavesWon(GameMode mode, int waves) {
    BattleDeeds won{{waves, NewTodayPassWaves},
                    {waves, TotalPassWaves},
                    {waves, NBPassWaves, true},
                    {waves, CarnivalY1PassWaves},
                    {waves, HalloweenPassWaves}};
    if (mode == GameMode::Normal) Append(won, {{waves, ChristmasPassNormalWaves}, {waves, RelicPassNormalWaves}});
    // Hard and Hell share these tasks; a mode that is neither Normal nor one of them keeps just
    // the five above.
    if (mode == GameMode::Hard || mode == GameMode::Hell)
        for (const TaskEnums task : {BingoPassHardHellWaves, DragonNestMagicOrbPassHardHellWaves, GolfPassHardHellWaves,
                                     IslandPassHardHellWaves, ChristmasPassHardHellWaves, RelicPassHardHellWaves})
            won.push_back({waves, task});
    return won;
}
BattleDeeds Played() {
    return {{1, NewTodayPlayGames}, {1, GalaPuzzlePlayGames}, {1, NBPlayGames, true}};
}

void BattleTasks::Killed(const EntityEnemy& enemy) {
    level_.Owner().Killed(enemy.EnemyId());
    // A summoned boss is no boss for quests, but it still raises the tally of all kills below.
    if (enemy.IsBoss() && !enemy.isSummon) level_.Owner().Count(TaskRenewEventArgs{BossesKilled(1)});
    normal_ += enemy.Data().EnemyType == "Ordinary";
    elite_ += enemy.Data().EnemyType == "Elite";
    // Counts enemies of other types too, so it can be more than normal and elite together.
    ++all_;
}

BattleDeeds BattleTasks::Kills() {
    // Reading a tally also sets it to zero, so no kill is told twice; a second call right after
    // gives an empty list.
    return EnemiesKilled(std::exchange(normal_, 0), std::exchange(elite_, 0), std::exchange(all_, 0));
}

void BattleTasks::WaveWon() {
    BattleDeeds list = WavesWon(level_.GetGameMode(), 1);
    Append(list, Kills());
    level_.Owner().Count(TaskRenewEventArgs{std::move(list)});
}

BattleDeeds BattleTasks::PlayedHere(int waves) const {
    BattleDeeds list;
    if (level_.CurrentWorldId == 1) list.push_back({waves, NBPassChapter1Wave, true});
    if (level_.CurrentWorldId == 2) list.push_back({waves, NBPassChapter2Wave, true});
    Append(list, Played());
    return list;
}

void BattleTasks::Won(bool newWorld) {
    BattleDeeds list;
    const GameMode mode = level_.GetGameMode();
    if (newWorld)
        list.push_back({1, mode == GameMode::Hard   ? TotalPassHardWorld
                           : mode == GameMode::Hell ? TotalPassHellWorld
                                                    : TotalUnlockChapter});
    // The index starts at 0 and the current wave is won as well: index 19 makes 20 waves. Kills
    // aren't in this list, since WaveWon and Lost empty the tallies.
    Append(list, PlayedHere(level_.CurrentWaveIndex() + 1));
    if (mode == GameMode::Normal) list.push_back({1, WeeklyPassNormalWorld});
    if (mode == GameMode::Hard || mode == GameMode::Hell) {
        list.push_back({1, WeeklyTotalUnlockChapterByGroup});
        list.push_back({1, mode == GameMode::Hard ? NewTodayPassHardChapter : NewTodayPassHellChapter});
    }
    level_.Owner().Count(TaskRenewEventArgs{std::move(list)});
}

// Worlds count when the next one opens, so the last one would never do.
void BattleTasks::WonLastWorld(std::int64_t missing) {
    if (missing <= 0) return;
    // Whatever isn't Hard is taken for Hell here, so callers must check the mode first.
    const bool hard = level_.GetGameMode() == GameMode::Hard;
    // With 2 missing, the first two tasks get 2 each, and the chapter task still gets 1.
    level_.Owner().Count(TaskRenewEventArgs{{{missing, hard ? TotalPassHardWorld : TotalPassHellWorld},
                                             {missing, WeeklyTotalUnlockChapterByGroup},
                                             {1, hard ? NewTodayPassHardChapter : NewTodayPassHellChapter}}});
}

void BattleTasks::Lost() {
    // The wave that was lost never comes to WaveWon, so its kills are told here.
    BattleDeeds list = Kills();
    // The current wave wasn't won, so the index itself is the number of waves passed: a defeat at
    // index 19 counts 19.
    Append(list, PlayedHere(level_.CurrentWaveIndex()));
    level_.Owner().Count(TaskRenewEventArgs{std::move(list)});
}

}  // namespace kelvrax
