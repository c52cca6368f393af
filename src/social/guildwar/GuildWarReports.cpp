/*
 * Sends one event when a guild war battle starts and one when it finishes. The start gathers three
 * groups of parameters, for the own side, the rival and the season, and keeps them in a singleton
 * together with the rival's points. The finish reads them from there, puts in the points after the
 * battle and adds the duel's outcome. So the start has to run first, or the finish sends nothing.
 * The groups stay until the next start replaces them.
 */
#include "social/guildwar/GuildWarReports.h"

#include "battle/results/DuelReports.h"
#include "engine/app/Session.h"
#include "social/guildwar/GuildWarDataManage.h"

namespace kelvrax::GuildWarReports {
namespace {

// The end tells the same as the beginning, with new points of both guilds.
struct Begun : engine::Singleton<Begun> {
    Parameters own, rival, season;
    int rivalsPoints = 0;

    // Both events are put together here, so their shared keys stay the same and only the two point
    // values differ.
    Parameters With(int points, int itsPoints) const {
        return own + Parameters{{"war_points", points}} + rival + Parameters{{"enemy_war_points", itsPoints}} + season;
    }
};

// The power of the player set up for this mode comes first; the member's card serves when the
// battle has none.
std::int64_t Power(const GuildWarGameConfig& battle, PresetMode mode, const ChallengeMemberInfoResp& card) {
    const FightPlayerInfoDto* player = battle.Player(mode);
    return player ? player->combat : card.combatPower;
}

std::string BuildEnemyGuildLevel(const std::optional<ChallengeInfo>& today) {  // gold_3
    if (!today || !today->defenderArchive || today->defenderArchive->rankGuildWarEnum.empty()) return "";
    const GuildArchive& guild = *today->defenderArchive;
    return fmt::format("{}_{}", ReportText::Name(guild.rankGuildWarEnum), guild.rankLevel);
}

}  // namespace

void guild_war_battle_start(const GuildWarGameConfig& battle) {
    // Without a season or round the defaults are sent, so the event still goes out.
    const GuildWarSchedule season = GuildWarDataManage::Instance().CurrentSeasonInfo.value_or(GuildWarSchedule{});
    const GuildWarRoundTimeInfo round = season.roundTimeInfo.value_or(GuildWarRoundTimeInfo{});
    const auto power = static_cast<std::int32_t>(Power(battle, PresetMode::Attack, battle.attackerMember));
    Begun& now = Begun::Instance();
    // Kept because the finish is told what the defender was awarded, not its new total.
    now.rivalsPoints = static_cast<int>(battle.defenderGuildWarPoint);
    now.own = {{"battle_id", std::to_string(battle.battleRecordId)}, {"user_power", power}};
    now.rival = {
        {"user_slime_id", DuelReports::Team(battle.presetAttacker)},
        {"enemy_power", Power(battle, PresetMode::Defense, battle.defenderMember)},
        {"enemy_user_id", DuelReports::Account(battle.defenderMember.googleUserId, battle.defenderMember.memberId)},
        {"enemy_guild_id", battle.defenderMember.guildId},
        {"enemy_guild_level", BuildEnemyGuildLevel(season.challengeInfo)},
        {"enemy_slime_id", DuelReports::Team(battle.presetDefender)}};
    now.season = {{"season_id", std::to_string(round.seasonId)},
                  {"war_round", round.roundNum},
                  {"start_end_date", ReportText::Dates(season.seasonStartTime, season.seasonEndTime)}};
    ReportEvent("guild_war_battle_start", now.With(static_cast<int>(battle.attackerGuildWarPoint), now.rivalsPoints));
}

void guild_war_battle_finish(DuelResult result, const Duel& duel, const GuildWarUpdateBattleResultResp& answer) {
    const Begun& begun = Begun::Instance();
    if (begun.own.empty()) return;
    // The own points arrive as a total, the rival's as a change: 120 at the start and -150 awarded
    // give -30, which is sent as 0.
    const int points = std::max(static_cast<int>(answer.currentGuildWarPointsAfterUpdate), 0),
              rivals = std::max(begun.rivalsPoints + static_cast<int>(answer.defenderWarPointAwarded), 0);
    ReportEvent("guild_war_battle_finish",
                begun.With(points, rivals) +
                    DuelReports::Outcome(duel, result, static_cast<std::int64_t>(answer.guildWarWarPointsDelta)));
}

}  // namespace kelvrax::GuildWarReports
