// The league: each season players of one level meet in groups of 30, and whoever comes further in endless waves stands
// higher. A group is reckoned from whoever opens it and kept, so all in it see the same rivals; players who come later
// take the places of neighbours. When the season is over, the first request of anybody in a group settles it.
#pragma once

#include "net/ChampionApi.h"
#include "server/people/Neighbours.h"

namespace kelvrax::server {

// A player's season, by the season's id.
struct LeaguePart {
    static constexpr const char* Stored = "league";

    std::int64_t group = 0;
    RankEnum level = RankEnum::Bronze;  // on which it was played
    std::string token;
    std::int32_t maxWave = 0;
    std::int64_t maxWaveTs = 0;  // ms
    std::int32_t playCount = 0, freeRuns = 0;
    std::int32_t advertDay = 0;                               // on which the last run for an advert began
    std::map<ChampionStartModeEnum, std::string> lastStarts;  // their codes: who came into no battle asks again
    std::int64_t startTs = 0;
    std::int32_t place = 0;  // once it is settled
    bool claimed = false;
    FIELDS(group, level, token, maxWave, maxWaveTs, playCount, freeRuns, advertDay, lastStarts, startTs, place, claimed)
};

struct LeagueRival {  // a neighbour
    PlayerCard who;
    std::int32_t lastWave = 0;  // at the season's end
    std::int64_t since = 0;     // ms; when he plays first
    FIELDS(who, lastWave, since)
};

struct LeagueGroup {
    static constexpr int Size = 30;

    std::int64_t season = 0, startTs = 0, settleAt = 0, rewardAt = 0;  // the latter in Unix seconds
    RankEnum level = RankEnum::Bronze;
    std::int32_t number = 0;
    double strength = 0;  // of its enemies
    std::vector<std::int64_t> players;
    std::vector<LeagueRival> rivals;
    bool settled = false;
    FIELDS(season, startTs, settleAt, rewardAt, level, number, strength, players, rivals, settled)

    static bool Has(State& state, std::int64_t id);
    static LeagueGroup Load(State& state, std::int64_t id);
    void Keep(State& state) const;
    static void Forget(State& state, std::int64_t player);  // who isn't on this server any more
    static double StrengthFor(const PlayerCard& who);       // of the enemies in a group that they open

    ChampionGroupDto Told(Caller& caller, const Neighbours& people, const LeaguePart& part) const;
    void Settle(Caller& caller);  // everybody gets their place, and with it the level of the next season

    std::int64_t Id() const { return season * 1000 + number; }
    std::int64_t ArrayId() const { return season * 10 + static_cast<int>(level); }
    int UpgradeCount() const { return level == RankEnum::Glory ? 0 : 8; }
    int DowngradeCount() const { return level == RankEnum::Bronze ? 0 : 5; }

private:
    std::vector<ChampionUserInfoDto> Rows(Caller& caller, const Neighbours& people) const;  // the furthest first
    int Result(int place) const;
};

RankEnum LeagueLevelOf(State& state, std::int64_t member);
ChampionUserInfoDto LeagueRow(const PlayerCard& who);  // before any wave
std::vector<SeasonRewardDto> LeagueRewards(const Caller& caller, RankEnum level);
std::string LeagueReward(const std::vector<SeasonRewardDto>& bands, int place);

}  // namespace kelvrax::server
