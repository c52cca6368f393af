/*
 * Gathers the counts of a battle and passes them on in two ways: as events, and as a stored
 * LevelFinish record. Begin raises the record's flags, WaveBegins and WaveEnds switch the one for
 * the stage, and End lowers both. Begin comes first, and WaveBegins before the wave's other
 * reports, because it sets the waveGames_ that they send. If toldAtTheEnd is set, its values
 * replace the level's own in the events.
 */
#include "battle/results/BattleReport.h"

#include <algorithm>
#include <map>

#include "battle/LevelControl.h"
#include "battle/results/ResultReport.h"
#include "battle/talents/GameTalentControl.h"
#include "battle/talents/TalentSummary.h"
#include "data/player/analytics/AppMetricaDataManager.h"
#include "data/player/analytics/ReportCounters.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "engine/base/Clock.h"
#include "framework/storage/StoreNowOrLater.h"

namespace kelvrax {
namespace {

// Takes the number counted from 1, not the index: waves 10 and 20 are "boss".
const char* WaveType(int wave) {
    return wave % 10 == 0 ? "boss" : "normal";
}
// Copies the team's parameters into the record's fields by name. A name that isn't in the map, or
// a value that isn't a string, is passed over and leaves its field as it was.
void StoreTeam(LevelFinishDto& report, const AppMetricaUtility::Parameters& team) {
    static const std::map<std::string_view, std::string LevelFinishDto::*> members = {
        {"slime_id", &LevelFinishDto::SlimeId},     {"hp", &LevelFinishDto::Hps},
        {"shield_hp", &LevelFinishDto::ShieldHps},  {"battle_t", &LevelFinishDto::BattleT},
        {"slime_t", &LevelFinishDto::SlimeT},       {"gold_t", &LevelFinishDto::GoldT},
        {"currency_t", &LevelFinishDto::CurrencyT}, {"aid_t", &LevelFinishDto::AidT},
        {"battle_t_2", &LevelFinishDto::BattleT2},  {"slime_t_2", &LevelFinishDto::SlimeT2},
        {"battle_t_3", &LevelFinishDto::BattleT3},  {"slime_t_3", &LevelFinishDto::SlimeT3}};
    for (const auto& [name, value] : team) {
        const auto member = members.find(name);
        const auto* text = value.Get<std::string>();
        if (member != members.end() && text) report.*member->second = *text;
    }
    // T2 and T3 depend on the name alone, whatever its value.
    const auto has = [&](std::string_view name) {
        return std::ranges::any_of(team, [&](const auto& part) { return part.first == name; });
    };
    report.T2 = has("battle_t_2");
    report.T3 = has("battle_t_3");
}

Parameters ToldPlace(const LevelControl& level, int games) {
    const auto& outside = toldAtTheEnd;
    return {{"chapter_number", outside ? outside->chapter : level.CurrentWorldId},
            {"level_number", outside ? outside->games : games}};
}

// How far the player has come in the difficulty's highest chapter
void ReachWave(const std::string& mode, int world, int wave) {
    AppMetricaDataManager::UpdateChapterInfoDto(mode, world);
    const ChapterInfoDto& reached = ChapterInfos::Find(mode);
    // LastWave only rises, and only in the chapter that the record stands at: with 7 reached,
    // beginning again at 5 changes nothing.
    if (reached.ChapterNumber != world || reached.LastWave >= wave) return;
    ChapterInfos::Change(mode, [wave](ChapterInfoDto& chapter) { chapter.LastWave = wave; });
}

// How often it was begun
using Waves = Collection<GameWorldWaveDto>;
// Null if this wave was never begun. CountWave then adds a row with a count of 1.
const GameWorldWaveDto* FindWave(int world, int wave) {
    for (const auto& [id, row] : Waves::All())
        if (row.WorldId == world && row.Wave == wave) return &row;
    return nullptr;
}
void CountWave(int world, int wave) {
    if (const GameWorldWaveDto* known = FindWave(world, wave))
        Waves::Change(known->_id, [](GameWorldWaveDto& changed) { ++changed.GameCount; });
    else
        Waves::Add({{}, world, wave, 1});
}

}  // namespace

bool BattleReport::Tells() const {
    const GameMode mode = level_.GetGameMode();
    const bool isChapter = mode == GameMode::Normal || mode == GameMode::Hard || mode == GameMode::Hell;
    return isChapter && level_.Owner().IsReported();
}
// Each hit loses its fraction before it is added: two of 1.9 make 2. Both sums take every hit, but
// only the wave's is set back, in WaveEnds.
void BattleReport::AddHurt(float damage) {
    levelHurt_ += static_cast<std::int64_t>(damage);
    waveHurt_ += static_cast<std::int64_t>(damage);
}

// With the battle as it stands. It may be stored when the battle has long gone.
void BattleReport::Store(const std::function<void(LevelFinishDto&)>& change) {
    // Everything is copied at the call, the purse, rewards and team included, and the closure
    // holds neither this nor the level. Later changes, such as WaveEnds clearing its counters,
    // therefore don't reach a record that is still waiting to be stored.
    const auto reckon = [purse = level_.Purse(), seconds = static_cast<int>(level_.LevelSpendTime),
                         talents = TalentUpCount, ofWave = TalentUpWaveCount, casts = SkillCount,
                         faster = ThreeMultipleSpeed, isFast = engine::Clock::Speed() == 3, rewards = Rewards(),
                         team = Team(), waveHurt = waveHurt_, levelHurt = levelHurt_](LevelFinishDto& report) {
        report.CoinsBalance = purse.SilverNum;
        report.CoinsIncome = purse.SilverWaveIncomeNum;
        report.CoinsSpend = purse.SilverWaveSpendNum;
        report.Soft = purse.WaveCoinNum;
        report.EnemyKill = purse.KillEnemyCount;
        report.BossKill = purse.KillBossEnemyCount;
        report.Time = seconds;
        report.UpgrCount = talents;
        report.UpgrWCount = ofWave;
        report.Ability = casts;
        report.ThreeMultipleSpeed = faster;
        report.ActiveX3 = isFast;
        report.Rewards = rewards;
        StoreTeam(report, team);
        report.WaveTd = report.WaveHp = waveHurt;
        report.LevelTd = report.LevelHp = levelHurt;
    };
    // The caller's change runs after the common fields are filled, so it may overwrite them. It
    // must hold copies as well, since it can run just as late.
    StoreNowOrLater([reckon, change] {
        LevelFinish::Change([&](LevelFinishDto& report) {
            reckon(report);
            change(report);
        });
    });
}

// LootReport follows the coins directly, so any separator has to come from it.
std::string BattleReport::Rewards() const {
    const Purse& purse = level_.Purse();
    return fmt::format("soft:{}{}", purse.CoinNum + purse.MonthlyCardCoinNum, LootReport(level_.Won()));
}

// ---- the level

void BattleReport::Begin(int gamesInWorld, int bestWave) {
    games_ = gamesInWorld;
    best_ = bestWave;
    if (!Tells()) return;
    // The result is written at the start and End doesn't replace it; End only lowers the two
    // flags. Whether the record still speaks of a broken battle therefore depends on those flags.
    Store([world = level_.CurrentWorldId, games = games_, best = best_](LevelFinishDto& report) {
        report.IsFire = report.IsFireStage = true;
        report.ChapterNumber = world;
        report.LevelNumber = games;
        report.LevelName = LevelName(world);
        report.LastWave = 0;
        report.BestWave = best;
        report.Result = "game_closed";
    });
    if (!MemberDataManager::IsGameGuideCompleted())
        ReportEvent("tutorial", {{"step_name", "01_start_level"}, {"step_number", 1}});
    const Parameters level{{"chapter_number", level_.CurrentWorldId},
                           {"level_number", games_},
                           {"level_name", LevelName(level_.CurrentWorldId)}};
    ReportEvent("level_start", level + Team());
}

// The current wave is closed first, then the level. At index 4 the stage event names wave 5, while
// last_wave says 4.
void BattleReport::End(const char* result) {
    const auto& outside = toldAtTheEnd;
    // With toldAtTheEnd set the events go out even for a battle that Tells refuses. The record
    // isn't touched then, as Begin and the waves wrote nothing for it.
    if (!Tells() && !outside) return;
    TellStage(level_.CurrentWaveIndex() + 1, result);
    FirstFight::Over();
    const Parameters level{{"level_name", outside ? outside->name : LevelName(level_.CurrentWorldId)},
                           {"last_wave", level_.CurrentWaveIndex()},
                           {"best_wave", outside ? outside->best : best_},
                           {"result", result},
                           {"enemy_kill", level_.Purse().KillEnemyCount},
                           {"boss_kill", level_.Purse().KillBossEnemyCount},
                           {"active_x3", engine::Clock::Speed() == 3 ? 1 : 0},
                           {"reward", Rewards()},
                           {"dmg_income", levelHurt_},
                           {"hp_spend", levelHurt_}};
    ReportEvent("level_finish", ToldPlace(level_, games_) + level + Team() +
                                    Spent(static_cast<int>(level_.LevelSpendTime), SkillCount));
    if (!Tells()) return;
    Store([](LevelFinishDto& report) { report.IsFire = report.IsFireStage = false; });
}

// ---- its waves

AppMetricaUtility::Parameters BattleReport::Team() const {
    const TeamFortress& team = level_.Talents().Team();
    return GetSlimeInfo(team) + GetGameTalentInfo(team);
}
// The part that all stage events share. The count of games is the one from WaveBegins, so start
// and finish of a wave carry the same number.
AppMetricaUtility::Parameters BattleReport::Where(int wave) const {
    const auto& outside = toldAtTheEnd;
    return Team() + ToldPlace(level_, games_) +
           Parameters{{"wave_number", wave},
                      {"wave_type", WaveType(wave)},
                      {"wave_cnt", outside ? outside->waveGames : waveGames_}};
}
// The caller chooses the span of time and casts: the level's for End, the wave's for TellStage.
// The rest comes from the purse and the level's counters in both cases.
AppMetricaUtility::Parameters BattleReport::Spent(int seconds, int casts) const {
    const Purse& purse = level_.Purse();
    return {{"coins_balance", purse.SilverNum},
            {"upgr_count", TalentUpCount},
            {"coins_income", purse.SilverWaveIncomeNum},
            {"coins_spend", purse.SilverWaveSpendNum},
            {"time", seconds},
            {"ability", casts},
            {"soft", purse.WaveCoinNum},
            {"x3", ThreeMultipleSpeed}};
}

void BattleReport::WaveBegins(int waveIndex) {
    if (!Tells()) return;
    const int world = level_.CurrentWorldId, wave = waveIndex + 1;
    const GameWorldWaveDto* before = FindWave(world, wave);
    // The row is raised only by CountWave further down, so this game is added by hand: a stored
    // count of 2 is told as 3.
    waveGames_ = before ? before->GameCount + 1 : 1;
    // Held in a variable to the end of the method, so that it spans both stores below.
    const StoreTogether begun;
    // best_ and waveGames_ are copied by name here; using them inside the closure would capture
    // this. best_ itself doesn't change, so End still tells the best from before the battle.
    Store([=, best = std::max(best_, waveIndex), games = waveGames_](LevelFinishDto& report) {
        report.LastWave = waveIndex;
        report.BestWave = best;
        report.WaveNumber = wave;
        report.WaveCnt = games;
        report.IsFireStage = true;
    });
    StoreNowOrLater([=, mode = std::string(rec::NameOf(level_.GetGameMode()))] {
        CountWave(world, wave);
        // Gets the index, which is the number of waves already behind the player: beginning wave 5
        // stores 4.
        ReachWave(mode, world, waveIndex);
    });
    ReportEvent("stage_start",
                Where(wave) + Parameters{{"coins_balance", level_.Purse().SilverNum}, {"upgr_count", TalentUpCount}});
}
// The index of the next wave is the number, counted from 1, of the one that ends: if index 5 is
// next, wave 5 is told as won.
void BattleReport::WaveEnds(int next) {
    if (Tells()) {
        TellStage(next, "win");
        Store([](LevelFinishDto& report) { report.IsFireStage = false; });
    }
    // Only after the reports, which read these counters, and also in battles that tell nothing, so
    // that no wave inherits from the one before.
    TalentUpWaveCount = SkillWaveCount = 0;
    waveHurt_ = 0;
}
// Reads the wave's own counters, so it has to run before WaveEnds clears them.
void BattleReport::TellStage(int wave, const char* result) {
    const Parameters stage{
        {"upgr_w_count", TalentUpWaveCount}, {"result", result}, {"dmg_income", waveHurt_}, {"hp_spend", waveHurt_}};
    ReportEvent("stage_finish", Where(wave) + Spent(static_cast<int>(level_.WaveSpendTime), SkillWaveCount) + stage);
}

}  // namespace kelvrax
