// What the current season of the league is for a player: its times and rules, and their own part in it.
#pragma once

#include "data/player/ranking/LocalRankings.h"
#include "server/league/LeagueGroup.h"

namespace kelvrax::server {

struct LeagueSeason {
    static constexpr int NotNow = 409;

    SeasonTimeDetailInfoResp told;
    std::optional<LeaguePart> part;

    static LeagueSeason Of(Caller& caller);
    void Keep(Caller& caller) const;  // the part

    const SeasonTimeInfoDto& Time() const { return *told.currentSeasonTime; }
    std::int64_t Id() const { return Time().championId; }
    // Runs begin as long as the places aren't being settled; who isn't in a group by the freeze stays out.
    bool CanPlay(const Caller& caller) const;
};

// What the caller may know of a player's league
ChampionMemberDetailDto LeagueLevels(Caller& caller, const Neighbours& people, const PlayerCard& who);

}  // namespace kelvrax::server
