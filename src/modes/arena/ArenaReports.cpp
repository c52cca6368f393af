/*
 * Turns arena matchmaking and battles into statistics events, with lists sent as text joined by
 * slashes. arena_battle_start stores the shared parameters in the Challenge singleton, and
 * arena_battle_finish adds the result to them, so the start has to be reported first. The next
 * start overwrites that state; finishing does not clear it. The rating and league setters send no
 * event and write to the device's Preferences instead.
 */
#include "modes/arena/ArenaReports.h"

#include <fmt/ranges.h>

#include "battle/duel/Duel.h"
#include "battle/results/DuelReports.h"
#include "engine/app/Session.h"
#include "engine/device/Preferences.h"
#include "framework/Statistics.h"
#include "modes/arena/ArenaSeason.h"

namespace kelvrax::ArenaReports {
namespace {

struct Challenge : engine::Singleton<Challenge> {
    Parameters about;  // what its beginning and its end tell alike
    // The defender's points as the battle began, from which the finish reckons their new rating,
    // and the member id of the rival.
    std::int64_t rivalsPoints = 0, rival = 0;
};

// Powers 100, 250 and 90 become "100/250/90"; an empty list becomes an empty string.
template <class T, class F>
std::string Each(const std::vector<T>& items, F text) {
    std::vector<std::string> texts;
    for (const T& item : items) texts.push_back(fmt::format("{}", text(item)));
    return fmt::format("{}", fmt::join(texts, "/"));
}

std::string League(int rank) {
    return fmt::format("league_{}", rank);
}

// Names each element once, in the order the waves first bring it: A, B, A gives A/B. The linear
// search keeps that order, which a set would not.
std::string Elements(const DuelConfig& battle) {
    std::vector<EnumElement> met;
    for (const MonsterSpawnConfig& wave : battle.monsterSpawnConfigList)
        for (const MonsterCategoryAttributeDto& enemy : wave.monsterCategoryAttributeDtoList)
            if (!std::ranges::count(met, enemy.monsterElemet)) met.push_back(enemy.monsterElemet);
    return Each(met, [](EnumElement element) { return ReportText::Name(element); });
}

// A side without player info counts as power 0.
std::int64_t Power(const FightPlayerInfoDto* player) {
    return player ? player->combat : 0;
}

}  // namespace

void SetArenaRatingGlobal(std::int64_t rating) {
    engine::Preferences::Set("arena_rating", static_cast<float>(rating));
}
void SetArenaLeagueGlobal(int rankLevel) {
    engine::Preferences::Set("arena_league", League(rankLevel));
}

// The three lists run in the same order, so the second entry of each belongs to the second player
// offered.
void arena_matchmaking(const std::vector<MatchablePlayerInfo>& offered) {
    ReportEvent(
        "arena_matchmaking",
        {{"enemy_user_id",
          Each(offered, [](const auto& player) { return DuelReports::Account(player.googleUserId, player.memberId); })},
         {"enemy_power", Each(offered, [](const auto& player) { return player.cambatPower; })},
         {"enemy_rating", Each(offered, [](const auto& player) { return player.currentPoints; })},
         {"season_id", ArenaSeason::Instance().ArenaId()}});
}

void arena_battle_start(const PvpGameConfig& battle, const MatchablePlayerInfo& rival) {
    const ArenaSeason& arena = ArenaSeason::Instance();
    const ArenaSchedule& season = arena.CurrentSeasonInfo();
    // May be null; points and power are then reported as 0.
    const FightPlayerInfoDto* defender = battle.Player(PresetMode::Defense);
    Challenge& now = Challenge::Instance();
    now.rivalsPoints = defender ? static_cast<std::int64_t>(defender->curPoint) : 0;
    now.rival = rival.memberId;
    // Assigned as a whole, so nothing of an earlier battle remains.
    now.about = {
        {"battle_id", battle.battleRecordId},
        {"user_power", Power(battle.Player(PresetMode::Attack))},
        {"user_slime_id", DuelReports::Team(battle.presetAttacker)},
        {"enemy_power", Power(defender)},
        {"enemy_user_id", DuelReports::Account(rival.googleUserId, rival.memberId)},
        {"enemy_league", League(std::max(rival.currentRank, 1))},
        {"enemy_slime_id", DuelReports::Team(battle.presetDefender)},
        {"season_id ", season.arenaId},  // with its blank: so receivers know it
        {"start_end_date", ReportText::Dates(season.battleStartTime, season.battleEndTime)},
        {"enemy_element", Elements(battle)},
        {"weather_effect", battle.currentWeather ? ReportText::Name(battle.currentWeather->ParseWeatherEnum()) : ""},
        {"local_leaderboard_id", arena.GroupId()}};
    // Ratings and the player's league are left out of about because the battle changes them; the
    // finish reports its own values under the same names.
    ReportEvent("arena_battle_start", now.about + Parameters{{"user_rating", arena.CurrentPoints()},
                                                             {"user_league", League(arena.CurrentRankLevel())},
                                                             {"enemy_rating", now.rivalsPoints}});
}

void arena_battle_finish(DuelResult result, const Duel& duel, const UpdateBattleResultResp& answer) {
    const Challenge& now = Challenge::Instance();
    // Empty means that no start was reported, so there is nothing to complete.
    if (now.about.empty()) return;
    Statistics::Track("pvp_battle_settle", {{"target_player_id", std::to_string(now.rival)},
                                            {"battle_result", DuelReports::Named(result)},
                                            {"old_rank", answer.leaderboardBeforeChallenge},
                                            {"new_rank", answer.leaderboardAfterChallenge}});
    // The player's rating and league come from the server's answer. The rival's rating is reckoned
    // here, by taking the attacker's change from it: 1200 with a change of 25 gives 1175, with -10
    // it gives 1210, and it stops at 0.
    ReportEvent(
        "arena_battle_finish",
        now.about +
            Parameters{{"user_rating", answer.currentPoints},
                       {"user_league", League(answer.currentRank)},
                       {"enemy_rating", std::max<std::int64_t>(now.rivalsPoints - answer.attackerPointsChange, 0)}} +
            DuelReports::Outcome(duel, result, answer.attackerPointsChange) +
            Parameters{{"manual_skill_uses", duel.Attacker().Score().castsByHand}});
}

}  // namespace kelvrax::ArenaReports
