/*
 * Runs a round of the guild war: it groups guilds, takes sign-ups, works out battles, points and
 * places, and at the end moves standings and sends prizes. Making a WarRound already does work: a
 * round that is over gets settled, and the constructor for an own guild then opens the present
 * round if needed. The group is stored once under each of its guilds, so changes must go through
 * Store to reach all copies. Fights of visiting members aren't stored but worked out anew from
 * their visits and luck, while other battles are kept in their side.
 */
#include "server/guild/WarRound.h"

#include <numeric>

#include "server/Letters.h"
#include "server/guild/WarTree.h"

namespace kelvrax::server {
namespace {

// Both are stored under member 0, with the guild's id as the further key, because they belong to
// guilds and not to a player.
constexpr const char *Group = "warGroup", *Standing = "warStanding";

std::string KeyOf(std::int64_t number) {
    return std::to_string(number);
}
DateTime TimeAt(std::int64_t ms) {
    return DateTime(std::chrono::milliseconds(ms));
}
// Season 7, round 3 gives 703. Numbers stay distinct as long as a season has fewer than 100
// rounds.
std::int64_t RoundOf(const GuildWarRoundTimeInfo& times) {
    return times.seasonId * 100 + times.roundNum;
}
// It is over, and its prizes haven't been sent.
bool IsRoundDue(const WarGroup& group, const Caller& caller) {
    // Round 0 is a group that was never opened, so there is nothing to settle.
    return group.round != 0 && !group.settled && caller.Milliseconds() >= group.times.battleEnd;
}

struct Streaks {  // what first places in a row bring on top
    // Its field names have to match the JSON in a prize's Rule, from which Reward reads the steps.
    struct Step {
        std::int32_t Wins = 0;
        std::int64_t Points = 0;
        FIELDS(Wins, Points)
    };
    std::vector<Step> Streak;
    FIELDS(Streak)
};

}  // namespace

// Settling stands in the body because it needs the tiers, the prizes and the group loaded above.
// This constructor doesn't look for the own side, so nothing that it calls may use Own.
WarRound::WarRound(Caller& caller, const Guilds& guilds, std::int64_t guild)
    : caller_(caller),
      guilds_(guilds),
      season_(caller.Configured<GuildWarSchedule>("guildWar.season.getCurrentSeasonInfo")),
      tiers_(caller.Configured<std::vector<GuildWarMajorRankDto>>("pvpArena.config.rank.majorRanks", {},
                                                                  {{"businessCode", "GuildWar"}})),
      prizes_(caller.Configured<std::vector<GuildWarRankReward>>("guildWar.config.guildRank.listValid")),
      group_(caller.AllState().Load<WarGroup>(0, Group, KeyOf(guild))) {
    if (IsRoundDue(group_, caller)) Settle();
}

WarRound::WarRound(Caller& caller, const Guilds& guilds, const Guild& own) : WarRound(caller, guilds, own.record.id) {
    // The constructor it delegates to has already settled an ended round; only then may Open
    // replace the group.
    if (group_.round != RoundOf(*season_.roundTimeInfo)) Open(own);
    const auto side = std::ranges::find(group_.sides, own.record.id, &WarSide::guild);
    own_ = static_cast<std::size_t>(side - group_.sides.begin());
    // Changes just the copy in memory; it is stored with the next Store.
    Own().name = own.record.name;  // its leaders change both whenever they like
    Own().logo = own.record.logo;
}

// Looks at the stored group first, so that a full round is only made where one is due. That object
// is dropped at once: its constructor has done the settling by then.
void WarRound::SendPrizes(Caller& caller) {
    for (const std::int64_t guild : Guilds::OwnAndLeft(caller))
        if (IsRoundDue(caller.AllState().Load<WarGroup>(0, Group, KeyOf(guild)), caller))
            WarRound(caller, Guilds(caller), guild);
}

GuildWarMajorRankDto WarRound::TierOf(Caller& caller, const Guilds& guilds, const Guild& guild) {
    WarRound round(caller, guilds, guild.record.id);
    // The stored group may be of an earlier round. With the present times StandingOf brings the
    // guild up to this season and round; the changed group isn't stored.
    round.group_.times = *round.season_.roundTimeInfo;
    return round.TierOf(round.StandingOf(guild).points);
}

// Each of the four has it, so that it is found from any.
void WarRound::Store() const {
    for (const WarSide& side : group_.sides) caller_.AllState().Store(0, Group, group_, KeyOf(side.guild));
}

// Makes a guild's side for the round that is being opened. Only neighbours are entered here, while
// players sign up by themselves. It reads the group's round and times, so Open has to set those
// first.
WarSide WarRound::SideOf(const Guild& guild) const {
    constexpr double Comes = 0.7;
    WarSide side{.guild = guild.record.id,
                 .power = guild.power,
                 .name = guild.record.name,
                 .logo = guild.record.logo,
                 .battles = GoingOn(guild.record.id)};
    std::vector<std::pair<double, WarFighter>> all;
    for (const GuildMemberInfoDto& who : guild.members) {
        const PlayerCard card = guilds_.CardOf(who.memberId);
        if (!Neighbours::IsMadeUp(card)) continue;
        constexpr double Within = 20 * 3'600'000;  // ms
        // A luck of 0.5 signs up 10 hours after the start. The round is part of the key, so the
        // time is drawn anew for each one.
        const double after = Within * guilds_.People().Luck(card, {"signs", KeyOf(group_.round)});
        all.push_back({guilds_.People().Luck(card, {"war", KeyOf(group_.round)}),
                       {who.memberId, group_.times.roundStart + static_cast<std::int64_t>(after), card.power}});
    }
    // Lowest luck first, so that those below 0.7 come in before anybody who merely fills up the
    // number. If 10 are needed and only 6 of 12 are below, the next 4 in order join them.
    std::ranges::sort(all, {}, [](const auto& one) { return one.first; });
    const auto least = static_cast<std::size_t>(GuildRules::Get().war.signUps);
    for (const auto& [luck, fighter] : all)
        if (luck < Comes || side.fighters.size() < least) side.fighters.push_back(fighter);
    return side;
}

// Who has paid for a battle can fight it later, and then it counts in that round.
std::vector<WarBattle> WarRound::GoingOn(std::int64_t guild) const {
    // Reads the stored group, not group_, which Open has already replaced with the new round. It
    // therefore has to run before Store writes over the old one.
    const auto last = caller_.AllState().Load<WarGroup>(0, Group, KeyOf(guild));
    const auto side = std::ranges::find(last.sides, guild, &WarSide::guild);
    if (side == last.sides.end()) return {};
    std::vector<WarBattle> battles = side->battles;
    // An end of 0 marks a battle that hasn't been fought to its end; finished ones stay behind.
    std::erase_if(battles, [](const WarBattle& battle) { return battle.end != 0; });
    // No real day has the number 0, so the battle brings no points until it is given one.
    for (WarBattle& battle : battles) battle.day = 0;
    return battles;
}

// With the three that are about as strong, free, and enough to fight.
void WarRound::Open(const Guild& own) {
    // Round and times come first because SideOf and the search for free guilds use them.
    group_ = {.round = RoundOf(*season_.roundTimeInfo), .times = *season_.roundTimeInfo};
    group_.sides.push_back(SideOf(own));
    std::vector<Guild> others = guilds_.All();
    std::erase_if(others, [&](const Guild& guild) {
        // A guild whose stored group is of this round already has its rivals.
        return guild.record.id == own.record.id ||
               caller_.AllState().Load<WarGroup>(0, Group, KeyOf(guild.record.id)).round == group_.round;
    });
    std::ranges::stable_sort(others, {}, [&](const Guild& guild) {
        // The logarithm makes twice and half as strong equally far off: 2000 and 500 against 1000
        // are both about 0.69. Adding 1 keeps it finite for a guild without power.
        return std::abs(std::log(static_cast<double>(guild.power + 1) / static_cast<double>(own.power + 1)));
    });
    const auto size = static_cast<std::size_t>(GuildRules::Get().war.group),
               fighters = static_cast<std::size_t>(GuildRules::Get().war.signUps);
    for (const Guild& guild : others) {
        if (group_.sides.size() >= size) break;
        WarRound(caller_, guilds_, guild.record.id);  // settles its last one, which this one replaces
        WarSide side = SideOf(guild);
        // Guilds with too few fighters are passed over, so the group can end up smaller than
        // planned. The own guild is in it however few it has.
        if (side.fighters.size() >= fighters) group_.sides.push_back(std::move(side));
    }
    Store();
}

// ---- days

const GuildWarRoundBattleTimeInfo& WarRound::TimesOf(int day) const {
    // Throws for a day that isn't in the times, so day 0 must never get here.
    return group_.times.battleTimeInfo.at(KeyOf(day));
}
// The freeze after the battles still belongs to its day; between days and outside the battles it
// is 0.
int WarRound::Day() const {
    for (int day = 1; day <= Days; ++day)
        if (IsWithin(TimesOf(day).battleStart, TimesOf(day).freezeEnd)) return day;
    return 0;
}
// Day 0 has to be asked first, since TimesOf would throw for it.
bool WarRound::IsLocked() const {
    return Day() == 0 || Now() >= TimesOf(Day()).freezeStart;
}

// ---- who fights

void WarRound::SignUp(const WarFighter& who) {
    // Taken out of all sides, not just the own one, so that a member who moved to another guild of
    // the group fights for one guild only.
    for (WarSide& side : group_.sides)
        std::erase_if(side.fighters, [&who](const WarFighter& other) { return other.member == who.member; });
    Own().fighters.push_back(who);
    Store();
}

std::vector<WarFighter> WarRound::SignedUp(const WarSide& side) const {
    std::vector<WarFighter> fighters = side.fighters;
    // Neighbours are entered with times that may lie ahead, so they appear one after another as
    // the hours pass.
    std::erase_if(fighters, [this](const WarFighter& who) { return who.since > Now(); });
    return fighters;
}

// Neighbours who lead let players fight first, then the strongest.
std::vector<WarFighter> WarRound::Deployed(const WarSide& side) const {
    std::vector<WarFighter> fighters = SignedUp(side);
    // An empty choice means that nobody has chosen, and then all who signed up are considered.
    if (!side.chosen.empty())
        std::erase_if(fighters, [&](const WarFighter& who) { return !std::ranges::count(side.chosen, who.member); });
    std::ranges::stable_sort(
        fighters, {}, [](const WarFighter& who) { return std::pair(who.member >= Neighbours::FirstId, -who.power); });
    // The minimum matters: resizing to more than there are would add blank fighters.
    fighters.resize(std::min(fighters.size(), static_cast<std::size_t>(GuildRules::Get().war.deployed)));
    return fighters;
}

bool WarRound::TakesPart(const WarSide& side) const {
    return static_cast<std::int32_t>(SignedUp(side).size()) >= GuildRules::Get().war.signUps;
}

// On three days everybody meets everybody.
const WarSide* WarRound::Rival(const WarSide& side, int day) const {
    // Flipping the bits of the day pairs the places 0 to 3: day 1 gives 0-1 and 2-3, day 2 gives
    // 0-2 and 1-3, day 3 gives 0-3 and 1-2. The side must be an element of the group's list, not a
    // copy, as its index comes from its address.
    const auto other = static_cast<std::size_t>(&side - group_.sides.data()) ^ static_cast<std::size_t>(day);
    // Day 0 would make a side its own rival, and a small group may have nobody at the other place.
    if (day == 0 || other >= group_.sides.size()) return nullptr;
    // Both need enough sign-ups; otherwise each of them has a free day.
    return TakesPart(side) && TakesPart(group_.sides[other]) ? &group_.sides[other] : nullptr;
}

// ---- battles

std::vector<WarBattle> WarRound::Battles(const WarSide& side, int day) const {
    std::vector<WarBattle> battles;
    for (const WarBattle& battle : side.battles)
        if (battle.day == day) battles.push_back(battle);
    const WarSide* rival = Rival(side, day);
    // Stored battles count even without a rival or before the day has begun; visits only bring
    // fights after that.
    if (!rival || Now() < TimesOf(day).battleStart) return battles;
    const GuildRules::Wars& rules = GuildRules::Get().war;
    const std::vector<WarFighter> targets = Deployed(*rival);
    const Neighbours& people = guilds_.People();
    for (const WarFighter& who : Deployed(side)) {
        const PlayerCard card{.memberId = who.member};
        int fights = 0;
        for (const DateTime at : people.Visits(card, TimeAt(TimesOf(day).battleStart))) {
            constexpr std::int64_t Lasts = 90'000;  // ms
            const std::int64_t ms = at.time_since_epoch().count();
            // Leaving the loop here relies on visits coming in order of time. Only those before
            // the freeze use up a challenge: with 3 a day, the fourth visit ends it.
            if (ms >= TimesOf(day).freezeStart || fights++ >= rules.challengesPerDay) break;
            const double whom = people.Luck(card, {"rival", KeyOf(ms)});
            // Luck has to stay below 1: with 20 targets, 0.5 picks index 10, while 1 would point
            // past the end.
            const WarFighter& target = targets[static_cast<std::size_t>(whom * static_cast<double>(targets.size()))];
            // Powers of 300 against 100 win about three times in four, 300 / 401. The added 1
            // avoids dividing by zero when neither has any power.
            const bool wins = people.Luck(card, {"duel", KeyOf(ms)}) < who.power / (who.power + target.power + 1);
            battles.push_back({.attacker = who.member,
                               .defender = target.member,
                               .start = ms,
                               .end = ms + Lasts,
                               .day = day,
                               .result = wins ? WarBattle::Won : WarBattle::Lost,
                               .points = wins ? rules.win : rules.loss});
        }
    }
    return battles;
}

double WarRound::Points(const WarSide& side, int day) const {
    const std::vector<WarBattle> battles = Battles(side, day);
    return std::accumulate(battles.begin(), battles.end(), 0.0,
                           [](double sum, const WarBattle& battle) { return sum + battle.points; });
}
double WarRound::Points(const WarSide& side) const {
    double points = 0;
    // Starts at 1, so battles that were carried over and still have day 0 add nothing.
    for (int day = 1; day <= Days; ++day) points += Points(side, day);
    return points;
}

std::vector<const WarSide*> WarRound::Places() const {
    std::vector<std::pair<double, const WarSide*>> sides;
    // Negated so that most points come first. Equal sides keep their order in the group.
    for (const WarSide& side : group_.sides) sides.emplace_back(-Points(side), &side);
    std::ranges::stable_sort(sides, {}, [](const auto& side) { return side.first; });
    std::vector<const WarSide*> places;
    for (const auto& [points, side] : sides) places.push_back(side);
    return places;
}

// ---- the season

const GuildWarMajorRankDto& WarRound::TierOf(std::int64_t points) const {
    // Needs tiers in rising order of their minimum, and at least one. With minimums of 0, 100 and
    // 200, 150 points find 200 as the first above and take the one before it, 100. Fewer points
    // than the first minimum still give the first tier.
    const auto above = std::ranges::upper_bound(tiers_, points, {}, [](const auto& tier) { return *tier.minPoints; });
    return above == tiers_.begin() ? tiers_.front() : above[-1];
}

// The prize depends on the tier that these points give as well as on the place. Place 0 stands for
// a guild that didn't take part, and null means that nothing is set for the pair.
const GuildWarRankReward* WarRound::PrizeOf(std::int64_t points, int place) const {
    const auto prize = std::ranges::find_if(prizes_, [&](const GuildWarRankReward& each) {
        return each.Rank == place && each.RankArenaEnum == TierOf(points).rankArenaEnum;
    });
    return prize == prizes_.end() ? nullptr : &*prize;
}

// Rounds of neighbours that nobody has seen went as luck wanted.
WarStanding WarRound::StandingOf(const Guild& guild) const {
    constexpr int EachLevel = 60, FirstLevel = 3;
    const std::string key = KeyOf(guild.record.id);
    auto standing = caller_.AllState().Load<WarStanding>(0, Standing, key);
    const GuildWarRoundTimeInfo& now = group_.times;  // an earlier round's while that is settled
    if (standing.season != now.seasonId) {
        // A new season starts from the bottom of the old tier or from the guild's level, whichever
        // is more. With 150 points in a tier from 100 and level 5, that is 100 against 60 * (5 -
        // 3) = 120, so 120. Season 0 means that there was no standing before.
        const std::int64_t kept = standing.season ? *TierOf(standing.points).minPoints : 0;
        standing.points = std::max<std::int64_t>(kept, EachLevel * std::max(guild.level - FirstLevel, 0));
        standing.season = now.seasonId;
        standing.next = 1;
        standing.wins = 0;
    }
    for (; standing.next < now.roundNum; ++standing.next) {
        // For a guild with a founding time, missed rounds are just passed over and its points
        // stay.
        if (guild.record.founded != 0) continue;
        const double luck = Neighbours::Luck({"war", key, KeyOf(now.seasonId), KeyOf(standing.next)});
        // A luck of 0.6 gives place 1 + 2 = 3. Guild, season and round are all in the key, so
        // every round has a draw of its own.
        const GuildWarRankReward* prize = PrizeOf(standing.points, 1 + static_cast<int>(4 * luck));
        // Noted before the round's points are added, since a prize can also take some away.
        standing.best = std::max(standing.best, standing.points);
        standing.points = std::max<std::int64_t>(standing.points + (prize ? prize->Point : 0), 0);
    }
    standing.best = std::max(standing.best, standing.points);
    return standing;
}

GuildArchive WarRound::Archive(const WarSide& side) const {
    GuildArchive archive{.guildId = side.guild,
                         .guildName = side.name,
                         .guildLogo = side.logo,
                         .fightingCapacity = side.power,
                         .groupNum = static_cast<std::int32_t>(group_.sides.front().guild),
                         .warPoints = Points(side)};
    const std::optional<Guild> guild = guilds_.Find(side.guild);
    // A guild that can't be found any more is still shown with what its side holds, but without
    // standing, tier and tree.
    if (!guild) return archive;
    archive.points = StandingOf(*guild).points;
    const GuildWarMajorRankDto& tier = TierOf(archive.points);
    archive.rankLevel = tier.rankLevel.value_or(1);
    archive.rankGuildWarEnum = tier.rankArenaEnum;
    archive.rankGuildWarName = tier.rankArenaName;
    archive.talentTreeLevel = WarTree(caller_, guilds_, *this, *guild).Layers();
    return archive;
}

// ---- the end of a round

void WarRound::Settle() {
    // Rewards all sides at once, whichever guild's visit brought it about. A side that didn't take
    // part is rewarded as place 0 but still uses up its number, so the others don't move up.
    int place = 0;
    for (const WarSide* side : Places()) {
        ++place;
        if (const std::optional<Guild> guild = guilds_.FindEmptyToo(side->guild))
            Reward(*side, *guild, TakesPart(*side) ? place : 0);
    }
    // Marked and stored in every side's copy, so that the other guilds don't settle the same round
    // again.
    group_.settled = true;
    Store();
}

void WarRound::Reward(const WarSide& side, const Guild& guild, int place) {
    WarStanding standing = StandingOf(guild);
    // Taken before the points change, to tell below how far the guild has come.
    const GuildWarMajorRankDto& before = TierOf(standing.points);
    const GuildWarRankReward* prize = PrizeOf(standing.points, place);
    // Without a prize the standing stays as it is, and no letters go out, not even for charging.
    if (!prize) return;
    // Any place but the first ends the streak.
    standing.wins = place == 1 ? standing.wins + 1 : 0;
    std::int64_t extra = 0;
    // The last step reached counts, not the sum, so steps must be in rising order: with 10 points
    // for 2 wins and 20 for 3, the third win brings 20. Empty text isn't valid JSON, hence the
    // braces.
    for (const Streaks::Step& step : rec::FromJson<Streaks>(prize->Rule.empty() ? "{}" : prize->Rule).Streak)
        if (standing.wins >= step.Wins) extra = step.Points;
    standing.points = std::max<std::int64_t>(standing.points + prize->Point + extra, 0);
    const GuildWarMajorRankDto& now = TierOf(standing.points);
    standing.came = now.rankLevel.value_or(0) - before.rankLevel.value_or(0);
    standing.before = before.rankArenaName;
    // Moves past the settled round, so that StandingOf doesn't let luck decide it a second time.
    if (standing.season == group_.times.seasonId) standing.next = std::max(standing.next, group_.times.roundNum + 1);
    caller_.AllState().Store(0, Standing, standing, KeyOf(side.guild));

    // Letters go to all players who signed up, whether deployed or not. Neighbours have nobody to
    // read them.
    for (const WarFighter& who : side.fighters) {
        if (who.member >= Neighbours::FirstId) continue;
        const bool leads = guild.RoleOf(who.member) != GuildRoleEnum::member;
        Letters::Send(caller_.AllState(), who.member, place ? "warRank" : "warMissed", {group_.times.roundNum, place},
                      leads ? prize->RewardAdmin : prize->RewardOther, fmt::format("war.{}", group_.round));
    }
    RewardCharging(guild);
}

// Rewards members for their place among all who charged, not only today. Neighbours get no letter
// but keep their places, so a player behind two of them is third.
void WarRound::RewardCharging(const Guild& guild) const {
    const auto prizes = caller_.Configured<GuildWarRankRewardsResp>("pvpArena.config.leaderboardRewards.allBusiness");
    const std::vector<WarTree::Charged> places = WarTree(caller_, guilds_, *this, guild).Places(false);
    for (std::size_t i = 0; i < places.size(); ++i) {
        const int place = static_cast<int>(i) + 1;
        const auto prize = std::ranges::find_if(prizes.chargeRankRewards, [place](const WarRankRewardDto& each) {
            // Both ends belong to the range, and the first range that fits is taken.
            return each.StartRank <= place && place <= each.EndRank;
        });
        if (places[i].member < Neighbours::FirstId && prize != prizes.chargeRankRewards.end())
            Letters::Send(caller_.AllState(), places[i].member, "chargeRank", {place}, prize->Rewards,
                          fmt::format("charge.{}", group_.round));
    }
}

}  // namespace kelvrax::server
