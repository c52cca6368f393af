// A round of the guild war for the four guilds of a group: who has signed up, who fights, and each battle. It is made
// by whoever asks first, and kept, so that all four see the same. Neighbours sign up and fight by the clock, as strong
// as they were when the round was made, so no battle changes afterwards.
//   const WarRound round(caller, guilds, guild);      round.Rival(round.Own(), round.Day());
#pragma once

#include "net/guild/GuildWarApi.h"
#include "server/guild/Guilds.h"

namespace kelvrax::server {

struct WarFighter {
    std::int64_t member = 0, since = 0;  // ms; when they signed up
    double power = 0;
    FIELDS(member, since, power)
};

struct WarBattle {  // of an attacker
    enum : std::int32_t { Won = 1, Lost, Left };

    std::int64_t id = 0, attacker = 0, defender = 0, start = 0,
                 end = 0;              // ms; end 0: it goes on. Neighbours' have no id
    std::int32_t day = 0, result = 0;  // day 0: it goes on since an earlier round
    double points = 0;
    FIELDS(id, attacker, defender, start, end, day, result, points)
};

struct WarSide {  // a guild of the group
    std::int64_t guild = 0, power = 0;
    std::string name, logo;
    std::vector<WarFighter> fighters;
    std::vector<std::int64_t> chosen;  // by its leaders; none: who is proposed
    std::vector<WarBattle> battles;    // of its players
    FIELDS(guild, power, name, logo, fighters, chosen, battles)
};

struct WarGroup {
    std::int64_t round = 0;  // of all seasons
    GuildWarRoundTimeInfo times;
    std::vector<WarSide> sides;
    bool settled = false;
    FIELDS(round, times, sides, settled)
};

struct WarStanding {  // of a guild in a season
    std::int64_t season = 0, points = 0;
    std::int32_t next = 1, wins = 0;  // the round that doesn't count yet; first places in a row
    std::int32_t came = 0;            // 1: it has risen a tier, -1: it has fallen
    std::string before;               // from that tier
    std::int64_t best = 0;            // points of its best tier, of all seasons
    FIELDS(season, points, next, wins, came, before, best)
};

class WarRound {
public:
    static constexpr int Days = 3;

    WarRound(Caller& caller, const Guilds& guilds, const Guild& own);
    static void SendPrizes(Caller& caller);  // when a round is over, also of the guild that the player has left
    static GuildWarMajorRankDto TierOf(Caller& caller, const Guilds& guilds, const Guild& guild);  // as it stands now

    const GuildWarSchedule& Season() const { return season_; }  // as it is for everybody
    const GuildWarRoundTimeInfo& Times() const { return group_.times; }
    std::int64_t Id() const { return group_.round; }
    bool IsWithin(std::int64_t from, std::int64_t to) const { return from <= Now() && Now() < to; }
    int Day() const;        // of battles, 1 to 3; 0: there are none today
    bool IsLocked() const;  // they rest

    WarSide& Own() { return group_.sides[own_]; }
    const WarSide& Own() const { return group_.sides[own_]; }
    const std::vector<WarSide>& Sides() const { return group_.sides; }
    void Store() const;

    void SignUp(const WarFighter& who);                           // for the own guild, and no other one any more
    std::vector<WarFighter> SignedUp(const WarSide& side) const;  // by now
    std::vector<WarFighter> Deployed(const WarSide& side) const;
    bool TakesPart(const WarSide& side) const;
    const WarSide* Rival(const WarSide& side, int day) const;  // null: nobody to fight on that day

    std::vector<WarBattle> Battles(const WarSide& side, int day) const;  // that it began
    double Points(const WarSide& side, int day) const;
    double Points(const WarSide& side) const;    // of the round
    std::vector<const WarSide*> Places() const;  // the best first
    GuildArchive Archive(const WarSide& side) const;

    WarStanding StandingOf(const Guild& guild) const;
    const GuildWarMajorRankDto& TierOf(std::int64_t points) const;

private:
    WarRound(Caller& caller, const Guilds& guilds, std::int64_t guild);  // its last one, settled when that is over
    std::int64_t Now() const { return caller_.Milliseconds(); }
    void Open(const Guild& own);
    WarSide SideOf(const Guild& guild) const;
    std::vector<WarBattle> GoingOn(std::int64_t guild) const;
    void Settle();
    void Reward(const WarSide& side, const Guild& guild, int place);
    void RewardCharging(const Guild& guild) const;
    const GuildWarRankReward* PrizeOf(std::int64_t points, int place) const;
    const GuildWarRoundBattleTimeInfo& TimesOf(int day) const;

    Caller& caller_;
    const Guilds& guilds_;
    const GuildWarSchedule season_;
    const std::vector<GuildWarMajorRankDto> tiers_;
    const std::vector<GuildWarRankReward> prizes_;
    WarGroup group_;
    std::size_t own_ = 0;
};

}  // namespace kelvrax::server
