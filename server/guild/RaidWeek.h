// One guild's week against the bosses: who has fought and how hard, what still stands, and where the guild is among the
// ten of its league. Players fight themselves. Neighbours fight by the clock, as hard as they could when the week
// began, so that no blow changes afterwards.
//   RaidWeek week(caller, guilds, guild);      week.Boss().hp;      week.Add({.member = 7, .key = 1, .damage = 4000});
#pragma once

#include "net/guild/GuildRaidApi.h"
#include "server/guild/Guilds.h"

namespace kelvrax::server {

struct RaidFighter {  // a neighbour
    std::int64_t member = 0;
    double damage = 0;                  // of a usual fight
    std::int64_t since = 0, until = 0;  // ms; in the guild; until 0: still
    FIELDS(member, damage, since, until)
};

struct RaidBattle {  // of a player
    std::int64_t member = 0, key = 0;
    std::int64_t at = 0;  // ms; when it began
    std::int64_t damage = 0;
    FIELDS(member, key, at, damage)
};

struct RaidSide {  // a guild of the league
    std::int64_t guild = 0;
    std::string name, logo;
    std::vector<RaidFighter> fighters;
    FIELDS(guild, name, logo, fighters)
};

struct RaidRecord {
    std::int32_t week = 0;             // its id; 0: there was none yet
    std::int64_t start = 0, end = 0;   // ms; what is done after the end doesn't count
    std::int32_t level = 1;            // the league, 1 to 8
    std::optional<std::int32_t> came;  // 1: it has risen to it, 0: it has stayed, -1: it has fallen
    std::optional<std::int32_t> goes;  // the same for the next week, once places are certain
    std::int32_t fallen = 0;           // bosses, once that is certain
    std::int32_t fallenBefore = 0;     // in the week before: some may ask for their boxes late
    RaidSide own;
    std::vector<RaidSide> rivals;
    std::vector<RaidBattle> battles;
    FIELDS(week, start, end, level, came, goes, fallen, fallenBefore, own, rivals, battles)
};

struct RaidDeeds {  // of a member
    std::int64_t damage = 0, damageToday = 0;
    std::int32_t count = 0, countToday = 0;
};

struct RaidBoss {  // that stands
    GuildRaidBossDto boss;
    std::int64_t hp = 0;      // 0: all have fallen
    std::int32_t fallen = 0;  // before it
};

class RaidWeek {
public:
    // Opens the guild's week if nobody has yet. The places of one that is over are settled, with a letter for each
    // player who has fought.
    RaidWeek(Caller& caller, const Guilds& guilds, const Guild& guild);
    static void SendPrizes(Caller& caller);  // when a week is over, also of the guild that the player has left

    const RaidRecord& Record() const { return record_; }
    void Add(const RaidBattle& battle);

    RaidDeeds DeedsOf(std::int64_t member) const;
    std::int64_t Damage() const { return DamageWith(caller_.Milliseconds()); }
    RaidBoss Boss() const { return BossAfter(Damage()); }
    // To who began a battle then: neighbours don't take a player's boss away meanwhile, other players do.
    RaidBoss BossSince(std::int64_t begun) const { return BossAfter(DamageWith(begun)); }

    GuildRaidRankDto Ranking() const;

private:
    RaidWeek(Caller& caller, const Guilds& guilds, std::int64_t guild);
    void Store() const;
    void Open(const Guild& guild, std::int32_t week);
    void FindRivals(double unit);
    bool FollowMembers(const Guild& guild, double unit, std::int64_t since);  // whether somebody has come or gone
    void Settle();
    double Unit() const;

    RaidDeeds DeedsOf(const RaidFighter& who, std::int64_t until) const;
    std::int64_t DamageOf(const RaidSide& side, std::int64_t until) const;
    std::int64_t DamageWith(std::int64_t neighboursUntil) const;
    RaidBoss BossAfter(std::int64_t damage) const;
    void RankGuilds(GuildRaidRankDto& ranking) const;
    void RankMembers(GuildRaidRankDto& ranking) const;

    Caller& caller_;
    const Guilds& guilds_;
    RaidRecord record_;
};

}  // namespace kelvrax::server
