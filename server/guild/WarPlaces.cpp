// How guilds stand in the war: who meets whom on each day, and the rankings.
#include "server/Members.h"
#include "server/Serve.h"
#include "server/guild/War.h"

namespace kelvrax::server {
namespace {

// A win needs a rival and strictly more points, so neither side of a draw has won, nor has a guild
// with a free day.
WarScheduleMatchResp MatchOf(const War& war, const WarSide& side, int day) {
    const double points = war.round.Points(side, day);
    const WarSide* rival = war.round.Rival(side, day);
    return {side.guild, side.name, side.logo, points, rival && points > war.round.Points(*rival, day)};
}

// The own guild stands in front, of its battle and of all.
void AddMatch(const War& war, const WarSide& side, int day, WarScheduleDayResp& told) {
    // Addresses are compared, which works because the sides and their rivals are all elements of
    // the round's one list.
    const WarSide *own = &war.round.Own(), *rival = war.round.Rival(side, day);
    const bool isOwn = &side == own || rival == own;
    if (!rival) {
        told.byeDay = told.byeDay || isOwn;
        // Several guilds may be without a rival on a day. The first is shown, unless the own guild
        // is among them, which then takes its place.
        if (isOwn || !told.byeGuild) told.byeGuild = MatchOf(war, side, day);
        return;
    }
    // The pair may have been reached from the other guild's side; it is turned round then, so that
    // the own guild is the attacker.
    const bool swaps = rival == own;
    (isOwn ? told.attackerGuild : told.otherBattleAttackerGuild) = MatchOf(war, swaps ? *rival : side, day);
    (isOwn ? told.defenderGuild : told.otherBattleDefenderGuild) = MatchOf(war, swaps ? side : *rival, day);
}

std::vector<WarScheduleDayResp> Schedule(Caller& caller, const GuildWarAsk::Own&) {
    const War war(caller);
    const std::int64_t now = caller.Milliseconds();
    std::vector<WarScheduleDayResp> days;
    for (int day = 1; day <= WarRound::Days; ++day) {
        // Days are keyed by text, "1" and so on, and at throws if the season's times lack one.
        const GuildWarRoundBattleTimeInfo& times = war.round.Times().battleTimeInfo.at(std::to_string(day));
        WarScheduleDayResp& told = days.emplace_back();
        told.battleIndex = day;
        told.weekNum = times.weekNum;
        // 0 before the battles begin, 1 while they go on, 2 from the freeze on.
        told.battleFlag = now < times.battleStart ? 0 : now < times.freezeStart ? 1 : 2;
        std::set<const WarSide*> met;
        for (const WarSide& side : war.round.Sides()) {
            // Each pair would turn up twice, once from either side. When a side is handled its
            // rival is noted, and skipped here later. A missing rival adds a null, which matches
            // no side.
            if (met.contains(&side)) continue;
            met.insert(war.round.Rival(side, day));
            AddMatch(war, side, day, told);
        }
    }
    return days;
}

// Sorts by value, numbers the rows and picks out the own guild's. That happens before the list is
// cut to its first 100, so a guild in place 250 still learns its rank.
GuildWarGroupRankResp Ranked(const War& war, std::vector<GuildWarGroupRankItemDto> rows) {
    std::ranges::stable_sort(rows, std::greater(), &GuildWarGroupRankItemDto::value);
    GuildWarGroupRankResp told{.server = ZoneName};
    for (GuildWarGroupRankItemDto& row : rows) {
        // The place is the row's position in the vector, so rows must not be added or removed
        // inside this loop.
        row.rank = static_cast<std::int32_t>(&row - rows.data()) + 1;
        if (row.guildId != std::to_string(war.guild.record.id)) continue;
        told.mineRank = row.rank;
        told.mineRankInfo = row;
    }
    constexpr std::size_t Most = 100;
    rows.resize(std::min(rows.size(), Most));
    told.rankList = std::move(rows);
    return told;
}

GuildWarGroupRankResp GroupRank(Caller& caller, const GuildWarAsk::Rank&) {
    const War war(caller);
    std::vector<GuildWarGroupRankItemDto> rows;
    // The rank starts as 0 and is filled in by Ranked; the value is the sum over all days of the
    // round.
    for (const WarSide& side : war.round.Sides())
        rows.push_back({0, std::to_string(side.guild), side.name, side.logo, war.round.Points(side)});
    return Ranked(war, std::move(rows));
}

GuildWarGroupRankResp SeasonRank(Caller& caller, const GuildWarAsk::Rank&) {
    const War war(caller);
    std::vector<GuildWarGroupRankItemDto> rows;
    // StandingOf works each standing out up to the present round, so guilds that have nothing
    // stored yet are ranked, too.
    for (const Guild& guild : war.guilds.All())
        rows.push_back({0, std::to_string(guild.record.id), guild.record.name, guild.record.logo,
                        static_cast<double>(war.round.StandingOf(guild).points)});
    return Ranked(war, std::move(rows));
}

const Serve warPlaces[] = {
    {GuildWarApi::GetWarSchedule, Schedule},
    {GuildWarApi::getGuildGroupRank, GroupRank},
    {GuildWarApi::GetGuildWarRank, SeasonRank},
};

}  // namespace
}  // namespace kelvrax::server
