// What the statistics hear at each sign-in: battles that ended with the game, and who plays.
#include "data/player/CurrentUserInfoManager.h"
#include "data/player/MemberInfo.h"
#include "data/player/analytics/BattleReports.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/tables/catalogue/DataAvatar.h"
#include "framework/AppMetricaUtility.h"
#include "framework/StartStep.h"
#include "framework/text/StringUtility.h"
#include "net/RankApi.h"

namespace kelvrax {
namespace {

constexpr int BeyondTheRanking = 101;

Parameters Fight(const LevelFinishDto& level) {
    return {{"slime_id", level.SlimeId},
            {"battle_t", level.BattleT},
            {"slime_t", level.SlimeT},
            {"gold_t", level.GoldT},
            {"currency_t", level.CurrencyT},
            {"aid_t", level.AidT},
            {"hp", level.Hps},
            {"shield_hp", level.ShieldHps},
            {"coins_balance", level.CoinsBalance},
            {"upgr_count", level.UpgrCount}};
}

Parameters Spent(const LevelFinishDto& level) {
    return {{"coins_income", level.CoinsIncome},
            {"coins_spend", level.CoinsSpend},
            {"time", level.Time},
            {"ability", level.Ability},
            {"soft", level.Soft}};
}

Parameters Splits(const LevelFinishDto& level) {
    Parameters splits;
    if (level.T2) splits.insert(splits.end(), {{"battle_t_2", level.BattleT2}, {"slime_t_2", level.SlimeT2}});
    if (level.T3) splits.insert(splits.end(), {{"battle_t_3", level.BattleT3}, {"slime_t_3", level.SlimeT3}});
    return splits;
}

void Report(const std::string& event, const std::vector<Parameters>& parts) {
    Parameters all;
    for (const Parameters& part : parts) all.insert(all.end(), part.begin(), part.end());
    AppMetricaUtility::ReportEvent(event, all);
}

void ReportStage(const LevelFinishDto& level) {
    Report("stage_finish", {{{"chapter_number", level.ChapterNumber},
                             {"level_number", level.LevelNumber},
                             {"wave_number", level.WaveNumber},
                             {"wave_type", level.WaveNumber % 10 == 0 ? "boss" : "normal"},
                             {"wave_cnt", level.WaveCnt}},
                            Fight(level),
                            {{"upgr_w_count", level.UpgrWCount}},
                            Spent(level),
                            {{"x3", level.ThreeMultipleSpeed},
                             {"result", level.Result},
                             {"dmg_income", level.WaveTd},
                             {"hp_spend", level.WaveHp}},
                            Splits(level)});
}

void ReportLevel(const LevelFinishDto& level) {
    Report("level_finish", {{{"chapter_number", level.ChapterNumber},
                             {"level_number", level.LevelNumber},
                             {"level_name", level.LevelName},
                             {"last_wave", level.LastWave},
                             {"best_wave", level.BestWave}},
                            Fight(level),
                            Spent(level),
                            {{"result", level.Result},
                             {"enemy_kill", level.EnemyKill},
                             {"boss_kill", level.BossKill},
                             {"x3", level.ThreeMultipleSpeed},
                             {"active_x3", level.ActiveX3},
                             {"reward", level.Rewards},
                             {"dmg_income", level.LevelTd},
                             {"hp_spend", level.LevelHp}},
                            Splits(level)});
}

void ReportBoss(const GigasBattleDto& battle) {
    const auto place = [](int rank) { return rank == 0 ? BeyondTheRanking : rank; };
    AppMetricaUtility::ReportEvent("gigas_battle", {{"action", "finish"},
                                                    {"gig_id", battle.GigId},
                                                    {"start_type", battle.StartType},
                                                    {"rewards", battle.Rewards},
                                                    {"slime_attacks", battle.SlimeAttacks},
                                                    {"gig_attacks", battle.GigAttacks},
                                                    {"dmg", battle.Damage},
                                                    {"talant_uses", battle.TalentUses},
                                                    {"event_chests", battle.EventChests},
                                                    {"time_left", battle.RemainTime},
                                                    {"time_left_battle", battle.BattleRemainTime},
                                                    {"gig_battle_cnt", battle.GigBattleCnt},
                                                    {"place_global", place(battle.PlaceGlobal)},
                                                    {"place_country", place(battle.PlaceCountry)}});
}

// What fails stays to be reported at the next start.
void Reportbufa() {
    if (const LevelFinishDto level = LevelFinish::Get(); level.IsFireStage) {
        ReportStage(level);
        LevelFinish::Change([](LevelFinishDto& told) { told.IsFireStage = false; });
    }
    if (const LevelFinishDto level = LevelFinish::Get(); level.IsFire) {
        ReportLevel(level);
        LevelFinish::Change([](LevelFinishDto& told) { told.IsFire = false; });
    }
    if (const GigasBattleDto battle = GigasBattle::Get(); battle.IsFire) {
        ReportBoss(battle);
        GigasBattle::Change([](GigasBattleDto& told) { told.IsFire = false; });
    }
}

engine::Task<> ReportLogin() {
    const auto& user = CurrentUserInfoManager::Instance();
    const RankAsk ask{user.UserId, user.Channel};
    const auto answer = co_await GetCapabilitiesRank(ask);
    std::optional<LeaderBoardDataItemDto>& own = NewPlaces::Instance().capabilitiesown;
    if (answer && *answer) own = **answer;
    if (!own) {
        if (const auto board = MemberDataManager::getLocalLeaderBoardData("World")) own = board->capabilitiesown;
    }
    const MemberInfoDto& member = MemberInfo::Get();
    AppMetricaUtility::ReportEvent("login",
                                   {{"action", "login"},
                                    {"country", member.CountryCode},
                                    {"nickname", member.Name},
                                    {"avatar_id", StringUtility::CamelCaseSpaceToSnakeCase(
                                                      GetData<DataAvatar>().getDrAvatar(member.Avatar)->Name)},
                                    {"backpack", MaterialDataManager::getBackPack()},
                                    {"place", own ? std::min(own->rankId, BeyondTheRanking) : BeyondTheRanking}},
                                   false);
}

const StartStep battles(StartTurn::Settling, "the report of the last battle", Reportbufa);
const StartStep login(StartTurn::Loads, "the report of the login", ReportLogin);

}  // namespace
}  // namespace kelvrax
