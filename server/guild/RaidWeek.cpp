/*
 * Keeps a guild's raid week as one stored record and works out the rest from it whenever it is
 * asked. Only players' battles are written down; what neighbours do is replayed from their visits
 * and luck up to a given moment, and damage, the standing boss and the places follow from that. A
 * week that is over has to be settled before the next one is opened, since opening replaces the
 * record and takes the new league from what settling has found.
 */
#include "server/guild/RaidWeek.h"

#include <cmath>

#include "server/Calendar.h"
#include "server/Letters.h"
#include "server/people/Describe.h"

namespace kelvrax::server {
namespace {

using std::chrono::days;

constexpr const char* Stored = "raidWeek";
constexpr double Comes = 0.8;  // the chance that a neighbour fights on a day when he plays
constexpr int Rivals = 9, MostRows = 100;

std::string Digits(std::int64_t number) {
    return std::to_string(number);
}
DateTime Moment(std::int64_t ms) {
    return DateTime(std::chrono::milliseconds(ms));
}
std::int64_t DayOf(std::int64_t ms) {
    return std::chrono::floor<days>(Moment(ms)).time_since_epoch().count();
}
// It is over, and its prizes haven't been sent.
bool IsWeekDue(const RaidRecord& week, const Caller& caller) {
    // Settle fills in goes, and 0 is a value too, so a guild that stays in its league counts as
    // settled. Week 0 is a record that was never opened.
    return week.week != 0 && !week.goes && caller.Milliseconds() >= week.end;
}

// An estimate for comparing guilds, not what DeedsOf finds: neighbours of 1000 and 2000 with 3
// fights a day give 3000 * 3 * 0.8 * 6 = 43200. Players' battles aren't in it.
double InAWeek(const RaidSide& side) {
    double damage = 0;
    for (const RaidFighter& who : side.fighters) damage += who.damage;
    return damage * GuildRules::Get().raid.fightsPerDay * Comes * 6;  // everybody rests on one day
}

std::vector<GuildRaidBossDto> BossesOf(const Caller& caller, int level) {
    struct Bosses {
        std::vector<GuildRaidBossDto> bossConfig;
        FIELDS(bossConfig)
    };
    return caller.Configured<Bosses>("guildRaid.getCanStart", {{"raidLevel", level}}).bossConfig;
}

double StrengthOf(const Guilds& guilds, std::int64_t member) {
    return Neighbours::Strength(guilds.CardOf(member));
}

// How many rise and fall in a league, and what places bring.
GuildRaidRankDto LeagueOf(const Caller& caller, int level) {
    return caller.Configured<GuildRaidRankDto>("guildRaid.getGuildRaidDamageRank", {{"raidLevel", level}},
                                               {{"raid league", std::to_string(level)}});
}

}  // namespace

// ---- from week to week

RaidWeek::RaidWeek(Caller& caller, const Guilds& guilds, std::int64_t guild)
    : caller_(caller), guilds_(guilds), record_(caller.AllState().Load<RaidRecord>(0, Stored, Digits(guild))) {
    // Here and not in Open, so that SendPrizes can settle a week by making a RaidWeek and dropping
    // it, without opening a new one.
    if (IsWeekDue(record_, caller)) Settle();
}

RaidWeek::RaidWeek(Caller& caller, const Guilds& guilds, const Guild& guild)
    : RaidWeek(caller, guilds, guild.record.id) {
    const Calendar& calendar = Calendar::Get();
    const int week = calendar.Id("raid", calendar.Current("raid", caller.Now()));
    if (record_.week != week)
        Open(guild, week);
    else if (FollowMembers(guild, Unit(), caller.Milliseconds()))
        Store();
    record_.own.name = guild.record.name;  // its leaders change both whenever they like
    record_.own.logo = guild.record.logo;
}

void RaidWeek::SendPrizes(Caller& caller) {
    for (const std::int64_t guild : Guilds::OwnAndLeft(caller))
        if (IsWeekDue(caller.AllState().Load<RaidRecord>(0, Stored, Digits(guild)), caller))
            RaidWeek(caller, Guilds(caller), guild);
}
const LettersDue raidPrizes(RaidWeek::SendPrizes);

void RaidWeek::Store() const {
    caller_.AllState().Store(0, Stored, record_, Digits(record_.own.guild));
}

void RaidWeek::Open(const Guild& guild, std::int32_t week) {
    const GuildRules::Raids& rules = GuildRules::Get().raid;
    // Has to be taken before the exchange below, which empties the battles that it is worked out
    // from.
    const double unit = Unit();
    const DateTime now = caller_.Now();
    const RaidRecord last = std::exchange(record_, {});
    record_.week = week;
    record_.start = Calendar::Get().Moment("raid", now).time_since_epoch().count();
    record_.end = Calendar::Get().Moment("raid.close", now).time_since_epoch().count();
    record_.own = {guild.record.id, guild.record.name, guild.record.logo, {}};
    // Fighters count from the start of the week, even if it is opened days later. This must
    // precede InAWeek and FindRivals, which need the own side's fighters.
    FollowMembers(guild, unit, record_.start);
    constexpr std::int64_t Months = 60 * 86'400'000LL;      // then the neighbours have outgrown their league's bosses
    const std::int64_t since = record_.start - last.start;  // less than 0: by a clock that was ahead
    if (last.week != 0 && std::abs(since) < Months) {
        record_.came = last.goes;
        record_.level = std::clamp(last.level + last.goes.value_or(0), 1, rules.levels);
        record_.fallenBefore = last.fallen;
    } else {
        // Each league needs levelStep times as much as the one below. With a base of 1000 and a
        // step of 2, 5000 gives 1 + floor(2.32) = 3. The max keeps the logarithm from falling
        // below 0, also for a guild without neighbours.
        const double expected = std::max(InAWeek(record_.own), rules.levelBase);
        const double level = 1 + std::floor(std::log(expected / rules.levelBase) / std::log(rules.levelStep));
        // After a long break a guild doesn't start below its old league, but a record from the
        // future has no say.
        record_.level = std::clamp(static_cast<int>(level), since < 0 ? 1 : last.level, rules.levels);
    }
    FindRivals(unit);
    Store();
}

// Those that are about as strong. In a league all do what is usual there, so a guild that does more rises until it
// meets its like; only below the first league and above the last one there is no other.
void RaidWeek::FindRivals(double unit) {
    // Takes the nearest guilds, then multiplies all their damage by one factor, so that their
    // usual result lands in the middle of the league while they keep their differences. The level
    // has to be set before.
    const GuildRules::Raids& rules = GuildRules::Get().raid;
    std::vector<std::pair<double, RaidSide>> near;
    const double mine = std::max(InAWeek(record_.own), 1.0);
    for (const Guild& guild : guilds_.All()) {
        if (guild.record.id == record_.own.guild) continue;
        RaidSide side{guild.record.id, guild.record.name, guild.record.logo, {}};
        for (const GuildMemberInfoDto& who : guild.members)
            if (who.memberId >= Neighbours::FirstId)
                side.fighters.push_back({.member = who.memberId, .damage = unit * StrengthOf(guilds_, who.memberId)});
        const double does = InAWeek(side);
        // By the ratio, so half as strong is as far off as twice as strong: both 0.69. Guilds that
        // do nothing are dropped, as 0 has no logarithm.
        if (does > 0) near.emplace_back(std::abs(std::log(does / mine)), std::move(side));
    }
    std::ranges::stable_sort(near, {}, [](const auto& each) { return each.first; });
    near.resize(std::min<std::size_t>(near.size(), Rivals));
    double usual = 0;
    // The mean of logarithms, so one giant doesn't pull it up as far as it would a plain mean.
    // With no rivals the loop doesn't run and nothing is divided by 0.
    for (const auto& [distance, side] : near) usual += std::log(InAWeek(side)) / static_cast<double>(near.size());
    // With a base of 1000 and a step of 2, league 3 spans 4000 to 8000, and its middle is 1000 *
    // 2^2.5, about 5657.
    const double wanted = std::log(rules.levelBase) + (record_.level - 0.5) * std::log(rules.levelStep);
    double factor = std::exp(wanted - usual);
    // In the first league rivals are never made stronger than they are, in the last never weaker.
    if (record_.level == 1) factor = std::min(factor, 1.0);
    if (record_.level == rules.levels) factor = std::max(factor, 1.0);
    for (auto& [distance, side] : near) {
        for (RaidFighter& who : side.fighters) who.damage *= factor;
        record_.rivals.push_back(std::move(side));
    }
}

// Who comes fights from then on; what somebody has done stays when they go.
bool RaidWeek::FollowMembers(const Guild& guild, double unit, std::int64_t since) {
    bool isNews = false;
    auto& fighters = record_.own.fighters;
    for (const GuildMemberInfoDto& who : guild.members) {
        if (who.memberId < Neighbours::FirstId) continue;
        // Only an open stay counts as known: who left and returns gets a second entry, and
        // DeedsOf(member) adds up both.
        const auto known = std::ranges::find_if(
            fighters, [&](const RaidFighter& fighter) { return fighter.member == who.memberId && fighter.until == 0; });
        if (known != fighters.end()) continue;
        const auto seat = std::ranges::find(guild.record.seats, who.memberId, &GuildSeat::member);
        const std::int64_t joined = seat == guild.record.seats.end() ? 0 : seat->joined;
        fighters.push_back({.member = who.memberId,
                            .damage = unit * StrengthOf(guilds_, who.memberId),
                            .since = std::max(since, joined)});
        isNews = true;
    }
    for (RaidFighter& fighter : fighters) {
        if (fighter.until != 0 || guild.Find(fighter.member)) continue;
        fighter.until = caller_.Milliseconds();
        isNews = true;
    }
    return isNews;
}

// May run long after the end and still find the same blows of neighbours, as DeedsOf stops at
// record_.end. Store comes last: until goes is stored, the week stays due.
void RaidWeek::Settle() {
    const GuildRaidRankDto ranking = Ranking();
    const int place = ranking.myGuildRaidRank->rank;
    // With 10 guilds, 2 up and 2 down, places 1 and 2 rise, 9 and 10 fall. If the counts overlap,
    // rising wins.
    const bool rises = place <= ranking.upgradeCount.value_or(0),
               falls = place > ranking.groupMemberCount - ranking.downgradeCount.value_or(0);
    record_.goes = rises ? 1 : falls ? -1 : 0;
    record_.fallen = Boss().fallen;
    const auto reward = std::ranges::find_if(ranking.guildRaidRewards, [place](const GuildRaidRankRewardsDto& each) {
        return each.minRank <= place && place <= each.maxRank;
    });
    // Goes by battles, so players who have left since are included, and neighbours get no letters.
    // All battles of a player lead to the same key, made of the week's id.
    if (reward != ranking.guildRaidRewards.end())
        for (const RaidBattle& battle : record_.battles)
            Letters::Send(caller_.AllState(), battle.member, "raidRank", {place}, reward->rewards,
                          fmt::format("raid.{}", record_.week));
    Store();
}

// What players have done by strength is what neighbours do; a few lost battles don't cripple the whole guild.
double RaidWeek::Unit() const {
    // Strength is added for each battle, not each player: 4000 and 6000 by players of strength 100
    // give 10000 / 200 = 50.
    double damage = 0, strength = 0;
    for (const RaidBattle& battle : record_.battles) {
        damage += static_cast<double>(battle.damage);
        strength += StrengthOf(guilds_, battle.member);
    }
    const double usual = GuildRules::Get().raid.unit;
    return damage > 0 && strength > 0 ? std::max(damage / strength, usual / 10) : usual;
}

// ---- blows

void RaidWeek::Add(const RaidBattle& battle) {
    record_.battles.push_back(battle);
    Store();
}

// Replays a neighbour's fights up to a moment instead of storing them. The usual damage is fixed
// in the record, and luck goes by the day, so a later question finds the same blows.
RaidDeeds RaidWeek::DeedsOf(const RaidFighter& who, std::int64_t until) const {
    until = std::min(until, who.until ? std::min(who.until, record_.end) : record_.end);
    const PlayerCard card{.memberId = who.member};
    const Neighbours& people = guilds_.People();
    RaidDeeds deeds;
    std::int64_t day = 0;
    int visit = 0;
    for (const DateTime at : people.Visits(card, Moment(std::max(record_.start, who.since)))) {
        const std::int64_t ms = at.time_since_epoch().count(), its = DayOf(ms);
        // Relies on visits coming in order of time.
        if (ms >= until) break;
        // Counts from 0 within a day: with 3 fights a day, visits 0 to 2 can fight and later ones
        // can't.
        visit = its == day ? visit + 1 : 0;
        day = its;
        // Luck is asked by the day and not by the visit, so it decides about all fights of a day
        // at once.
        if (visit >= GuildRules::Get().raid.fightsPerDay || people.Luck(card, {"fights", Digits(day)}) >= Comes)
            continue;
        // Luck of 0.5 gives just the usual damage, 0 gives 0.8 of it. All fights of one day hit
        // equally hard.
        const std::int64_t damage = std::llround(who.damage * (0.8 + 0.4 * people.Luck(card, {"raid", Digits(day)})));
        deeds.damage += damage;
        ++deeds.count;
        if (day != caller_.Day()) continue;
        deeds.damageToday += damage;
        ++deeds.countToday;
    }
    return deeds;
}

RaidDeeds RaidWeek::DeedsOf(std::int64_t member) const {
    RaidDeeds deeds;
    for (const RaidFighter& fighter : record_.own.fighters) {
        if (fighter.member != member) continue;
        const RaidDeeds more = DeedsOf(fighter, caller_.Milliseconds());
        deeds = {deeds.damage + more.damage, deeds.damageToday + more.damageToday, deeds.count + more.count,
                 deeds.countToday + more.countToday};
    }
    for (const RaidBattle& battle : record_.battles) {
        if (battle.member != member) continue;
        const bool isToday = DayOf(battle.at) == caller_.Day();
        deeds.damage += battle.damage;
        deeds.damageToday += isToday ? battle.damage : 0;
        ++deeds.count;
        deeds.countToday += isToday;
    }
    return deeds;
}

std::int64_t RaidWeek::DamageOf(const RaidSide& side, std::int64_t until) const {
    std::int64_t damage = 0;
    for (const RaidFighter& who : side.fighters) damage += DeedsOf(who, until).damage;
    return damage;
}
std::int64_t RaidWeek::DamageWith(std::int64_t neighboursUntil) const {
    std::int64_t damage = DamageOf(record_.own, neighboursUntil);
    for (const RaidBattle& battle : record_.battles) damage += battle.damage;
    return damage;
}

// Bosses fall in the configured order, and damage beyond one goes on to the next: with 1000, 2000
// and 3000 hp, 2500 leaves the second 500, and fallen is 1. Once all are down, boss is the last
// one with hp 0.
RaidBoss RaidWeek::BossAfter(std::int64_t damage) const {
    RaidBoss now;
    for (const GuildRaidBossDto& boss : BossesOf(caller_, record_.level)) {
        now.boss = boss;
        now.hp = std::max<std::int64_t>(boss.hp - damage, 0);
        if (now.hp > 0) break;
        damage -= boss.hp;
        ++now.fallen;
    }
    return now;
}

// ---- places

GuildRaidRankDto RaidWeek::Ranking() const {
    GuildRaidRankDto ranking = LeagueOf(caller_, record_.level);
    ranking.raidLevel = record_.level;
    ranking.yearWeekNum = record_.week;
    RankGuilds(ranking);
    RankMembers(ranking);
    return ranking;
}

void RaidWeek::RankGuilds(GuildRaidRankDto& ranking) const {
    auto& rows = ranking.guildRaidRankList;
    const auto add = [&](const RaidSide& side, std::int64_t damage) {
        rows.push_back({.guildId = side.guild, .name = side.name, .logo = side.logo, .totalDamage = damage});
    };
    // First in the list, so the stable sort puts the own guild ahead of rivals with equal damage.
    add(record_.own, Damage());
    for (const RaidSide& side : record_.rivals) add(side, DamageOf(side, caller_.Milliseconds()));
    std::ranges::stable_sort(rows, std::greater(), &GuildRaidRankItemDto::totalDamage);
    for (std::size_t i = 0; i < rows.size(); ++i) rows[i].rank = static_cast<std::int32_t>(i) + 1;
    ranking.groupMemberCount = static_cast<std::int32_t>(rows.size());
    ranking.myGuildRaidRank = *std::ranges::find(rows, record_.own.guild, &GuildRaidRankItemDto::guildId);
}

void RaidWeek::RankMembers(GuildRaidRankDto& ranking) const {
    auto& rows = ranking.personalRaidRankList;
    const auto add = [&](std::int64_t member, const RaidSide& side, std::int64_t damage) {
        // DeedsOf(member) already holds all of somebody's deeds, so a second battle or stay must
        // not add another row.
        if (damage > 0 && !std::ranges::count(rows, member, &GuildRaidRankPersonalItemDto::memberId))
            rows.push_back({.memberId = member,
                            .raidDamage = damage,
                            .guildId = side.guild,
                            .guildName = side.name,
                            .guildLogo = side.logo});
    };
    for (const RaidBattle& battle : record_.battles) add(battle.member, record_.own, DeedsOf(battle.member).damage);
    for (const RaidFighter& who : record_.own.fighters) add(who.member, record_.own, DeedsOf(who.member).damage);
    for (const RaidSide& side : record_.rivals)
        for (const RaidFighter& who : side.fighters) add(who.member, side, DeedsOf(who, caller_.Milliseconds()).damage);
    std::ranges::stable_sort(rows, std::greater(), &GuildRaidRankPersonalItemDto::raidDamage);
    for (std::size_t i = 0; i < rows.size(); ++i) rows[i].rank = static_cast<std::int32_t>(i) + 1;
    // Before the cut, so that somebody in place 150 still gets their row.
    const auto mine = std::ranges::find(rows, caller_.Member().id, &GuildRaidRankPersonalItemDto::memberId);
    if (mine != rows.end()) ranking.myPersonalRaidRank = *mine;
    rows.resize(std::min<std::size_t>(rows.size(), MostRows));
    const auto describe = [this](GuildRaidRankPersonalItemDto& row) {
        // Copies, as Describe may overwrite both from the card.
        const auto [guildName, guildLogo] = std::pair(row.guildName, row.guildLogo);  // as the week has them
        Describe(rec::TypeOf<GuildRaidRankPersonalItemDto>(), &row, guilds_.CardOf(row.memberId));
        row.guildName = guildName;
        row.guildLogo = guildLogo;
    };
    for (GuildRaidRankPersonalItemDto& row : rows) describe(row);
    if (ranking.myPersonalRaidRank) describe(*ranking.myPersonalRaidRank);
}

}  // namespace kelvrax::server
