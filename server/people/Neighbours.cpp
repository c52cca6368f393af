/*
 * Builds the cards of everybody whom one caller can meet: players from their snapshots and made-up
 * neighbours from the table, and then searches and ranks them. What a neighbour is and does is
 * worked out from the server's seed, their id and the clock, so it need not be stored and comes
 * out the same each time. A life gives the visits, visits give the growth day, and that gives
 * waves, power and team. The constructor therefore needs seed, snapshots and starting day before
 * the first neighbour's card, and lays guild badges over the finished cards.
 */
#include "server/people/Neighbours.h"

#include <array>
#include <limits>

#include "framework/encoding/StringHashUtility.h"
#include "server/Chance.h"
#include "server/Members.h"
#include "server/TableText.h"
#include "server/people/Growth.h"
#include "server/people/NeighbourRows.h"

namespace kelvrax::server {
namespace {

using std::chrono::days;
using std::chrono::minutes;

// One for each server, so that no two of them have the same neighbours.
std::string SeedOf(State& state) {
    constexpr const char* Name = "seed";
    auto seed = state.Load<std::int64_t>(0, Name);
    if (seed == 0) {
        // From 1, since 0 means that none is stored yet. Another seed would change the neighbours
        // of a running server.
        seed = Chance::Between(1, std::numeric_limits<int>::max());
        state.Store(0, Name, seed);
    }
    return std::to_string(seed);
}

DateTime DayOf(DateTime time) {
    return std::chrono::floor<days>(time);
}

const NeighbourRow& RowOf(std::int64_t memberId) {
    // The rows must be numbered from 1 without gaps, in the order of the file: the id is the
    // index.
    return NeighbourRows("player")[static_cast<std::size_t>(memberId - Neighbours::FirstId - 1)];
}

// Digits of one digest make several choices.
int Choice(double luck, int of) {
    return static_cast<int>(luck * of) % of;
}

std::string EmblemOf(int guild) {
    // No seed goes in, so a guild has the same emblem on all servers.
    const std::string id = std::to_string(guild);
    const auto choose = [&id](const char* what, int of) {
        return std::to_string(1 + Choice(Neighbours::Luck({"guild", id, what}), of));
    };
    return choose("pattern", 8) + "_" + choose("sign", 20) + "_" + choose("colour", 8);
}

}  // namespace

// He rests on one day of seven.
struct Neighbours::Life {
    DateTime arrival;  // the day
    int rest = 0;      // of his first week, from 1
    std::array<minutes, 4> hours;

    // Days count from 0 at arrival: with `rest` 1 he rests on days 6 and 13, with 7 on days 0 and
    // 7.
    bool Rests(std::int64_t day) const { return (day + rest) % 7 == 0; }
    std::int64_t Visits(DateTime until) const {
        const auto day = (DayOf(until) - arrival) / days(1);
        if (day < 0) return 0;
        // Four visits for each day before this one, without the rest days among them. With `rest`
        // 3 and day 10, one rest day has passed, which leaves 9 * 4 = 36. Of today only the hours
        // already reached are added.
        const std::int64_t before = 4 * (day - (day + rest - 1) / 7);
        return before + (Rests(day) ? 0 : std::ranges::count_if(hours, [&](minutes hour) {
                   return DayOf(until) + hour <= until;
               }));
    }
};

double Neighbours::Luck(std::initializer_list<std::string_view> words) {
    std::string text;
    for (const std::string_view word : words) text.append(text.empty() ? "" : ".").append(word);
    // Eight hex digits are 32 bits, divided by 2 to the 32nd: 80000000 gives 0.5, and 1 is never
    // reached. Indexes made from luck rely on that.
    const std::string digits = StringHashUtility::Byte2Hex(StringHashUtility::ComputeMd5(text)).substr(0, 8);
    return static_cast<double>(std::stoul(digits, nullptr, 16)) / 4294967296.0;
}

double Neighbours::Luck(const PlayerCard& who, std::initializer_list<std::string_view> words) const {
    std::string text = seed_ + "." + std::to_string(who.memberId);
    for (const std::string_view word : words) text.append(".").append(word);
    return Luck({text});
}

Neighbours::Neighbours(Caller& caller)
    : caller_(caller), seed_(SeedOf(caller.AllState())), snapshots_(Snapshots::All(caller.AllState())) {
    State& state = caller.AllState();
    // Stands for a caller without a snapshot; with one, the loop puts the full card in its place.
    me_ = {.memberId = caller.Member().id, .name = caller.Member().nickName};
    for (const auto& [member, snapshot] : snapshots_) {
        PlayerCard card = Snapshots::CardOf(state, member, snapshot, caller.Now());
        if (member == me_.memberId)
            me_ = std::move(card);
        else
            players_.push_back(std::move(card));
    }
    if (me_.power == 0) me_.power = Snapshots::PowerOf(state, me_.memberId);
    const server::Member first = Members(state).First();
    // Arrival days are reckoned from this, so it must be set before the neighbours are made.
    // Without a first member the caller's own start counts.
    since_ = first.id ? first.since : caller.Member().since;
    for (const NeighbourRow& row : NeighbourRows("player"))
        if (LifeOf(FirstId + row.id).arrival <= caller.Now()) neighbours_.push_back(CardOf(row));
    // A stored badge wins over the guild that the table gives, so this comes last.
    const auto badges = state.OfEverybody<GuildBadge>(GuildBadge::Stored);
    const auto wear = [&badges](PlayerCard& who) {
        const auto badge = badges.find(who.memberId);
        if (badge == badges.end()) return;
        who.guildId = badge->second.guildId;
        who.guildName = badge->second.name;
        who.guildLogo = badge->second.logo;
    };
    wear(me_);
    std::ranges::for_each(players_, wear);
    std::ranges::for_each(neighbours_, wear);
}

Neighbours::Life Neighbours::LifeOf(std::int64_t memberId) const {
    const DateTime first = DayOf(DateTime(std::chrono::milliseconds(since_)));
    const PlayerCard who{.memberId = memberId};
    // A positive lead puts the arrival before the server's first day, a negative one after it.
    Life life{first - days(std::lround(RowOf(memberId).lead)), 1 + Choice(Luck(who, {"rests"}), 7), {}};
    const double wakes = Luck(who, {"wakes"}), gap = Luck(who, {"gap"});
    // Wakes between 0:00 and 8:00 and returns every 200 to 300 minutes; halfway in both that is
    // 4:00, 8:10, 12:20 and 16:30. The latest possible visit is at 23:00, so all four stay within
    // the day, on which the counting of visits relies.
    for (std::size_t i = 0; i < life.hours.size(); ++i)
        life.hours[i] = minutes(std::lround(wakes * 480 + static_cast<double>(i) * (200 + gap * 100)));
    return life;
}

std::int64_t Neighbours::CameAt(std::int64_t neighbour) const {
    return LifeOf(neighbour).arrival.time_since_epoch().count();
}

PlayerCard Neighbours::CardOf(const NeighbourRow& row) const {
    PlayerCard card{.memberId = FirstId + row.id, .name = row.text, .countryCode = row.more};
    if (const int guild = row.Of()) {
        card.guildId = FirstGuild + guild;
        card.guildName = NeighbourRows("guild")[static_cast<std::size_t>(guild - 1)].text;
        card.guildLogo = EmblemOf(guild);
    }
    card.waves = static_cast<int>(Growth::On(GrowthDay(card, Skill::Waves)).waves);
    card.power = Growth::On(GrowthDay(card, Skill::Fights)).power;
    // After the waves, which FaceOf reads to tell which enemies are beaten.
    card.head.Avatar = FaceOf(card);
    const auto visits = Visits(card, caller_.Now() - minutes(20));
    card.online = !visits.empty();
    return card;
}

// As long as they have few slimes to choose from, half of them show an enemy that they have beaten.
int Neighbours::FaceOf(const PlayerCard& who) const {
    constexpr double HasSlimes = 9;  // growth days
    const int slime = Slimes(who, 1).front().towerId;
    if (GrowthDay(who) >= HasSlimes || Luck(who, {"face"}) < 0.5) return slime;
    std::vector<int> beaten;
    for (const TableText::Row& avatar : TableText::Of("Avatar")) {
        // World and wave in one number: 305 is wave 5 of world 3, which takes 65 waves to reach.
        const int wave = std::atoi(avatar.at("EntityId").c_str());
        if (avatar.at("Type") == "enemy" && Growth::WavesUpTo(wave / 100, wave % 100) <= who.waves)
            beaten.push_back(std::atoi(avatar.at("Id").c_str()));
    }
    const auto liked =
        std::ranges::max_element(beaten, {}, [taste = Taste(who)](int avatar) { return Liking(taste, avatar); });
    // Whoever has beaten none of them shows the slime after all.
    return liked == beaten.end() ? slime : *liked;
}

// Digits of one digest make several choices.
double Neighbours::Taste(const PlayerCard& who) const {
    return Luck(who, {"likes"});
}
double Neighbours::Liking(double taste, int what) {
    constexpr int Shuffles = 9973;
    // Multiplying brings the later digits of the one taste forward, and the fraction is kept:
    // taste 0.25 and `what` 2 give 0.25 * 9975 = 2493.75, so 0.75. The same pair always gives the
    // same liking.
    return std::fmod(taste * (Shuffles + what), 1.0);
}

double Neighbours::Strength(const PlayerCard& who) {
    return Growth::StrengthOf(who.power);
}

// What the weaker of them can bear.
double Neighbours::DuelStrength(const PlayerCard& one, const PlayerCard& other) {
    // Rises a little faster than strength itself: 1 gives 1.05, 10 gives about 12.6.
    return 1.05 * std::pow(std::min(Strength(one), Strength(other)), 1.08);
}

// One in five stops somewhere between the second day and the 260th, so whoever comes late still meets their like.
double Neighbours::GrowthDay(const PlayerCard& who, Skill skill) const {
    // The waves of a real player already tell the day, so the skill makes no difference.
    if (!IsMadeUp(who)) return Growth::DayOf(who.waves);
    constexpr double DaysEach = 7.0 / (6 * 4);  // a week's growth comes in the visits of six days
    const NeighbourRow& row = RowOf(who.memberId);
    // At pace 1 a week's 24 visits give 7 days. Those who stop do so by their row: number 150 at 2
    // * 130^0.5, about day 23.
    const double days = row.pace * DaysEach * static_cast<double>(LifeOf(who.memberId).Visits(caller_.Now())),
                 most = row.id % 5 == 0 ? 2 * std::pow(130, row.id / 300.0) : days;
    const double gifted = skill == Skill::Fights || skill == Skill::Waves ? 0.6 : 1.2;  // who is strong also wins
    // Applied after the limit, so skills still differ once growth has stopped. Fights and waves
    // range from 0.7 to 1.3 of the day, the others from 0.4 to 1.6.
    return std::min(days, most) * (1 + gifted * (Liking(Taste(who), static_cast<int>(skill)) - 0.5));
}

std::vector<DateTime> Neighbours::Visits(const PlayerCard& who, DateTime since) const {
    std::vector<DateTime> visits;
    if (!IsMadeUp(who)) return visits;
    const Life life = LifeOf(who.memberId);
    // Starts on the whole day of `since`; the check below then drops hours up to and including it.
    // The visits come out in order of time.
    for (DateTime day = std::max(DayOf(since), life.arrival); day <= caller_.Now(); day += days(1)) {
        if (life.Rests((day - life.arrival) / days(1))) continue;
        for (const minutes hour : life.hours)
            if (day + hour > since && day + hour <= caller_.Now()) visits.push_back(day + hour);
    }
    return visits;
}

const Snapshot* Neighbours::SnapshotOf(const PlayerCard& who) const {
    // The pointer leads into this object's own snapshots, so it must not outlive them.
    const auto found = snapshots_.find(who.memberId);
    return found == snapshots_.end() ? nullptr : &found->second;
}

std::vector<PlayerCard> Neighbours::All() const {
    std::vector<PlayerCard> all = players_;
    all.insert(all.end(), neighbours_.begin(), neighbours_.end());
    return all;
}

std::vector<PlayerCard> Neighbours::Near(double power, int count) const {
    const auto distance = [power](const PlayerCard& who) {
        // Real players come first, however far off. The logarithm measures by ratio, so 500 and
        // 2000 are equally far from 1000, and powers below 1 count as 1 to keep it finite.
        return std::pair(IsMadeUp(who), std::abs(std::log(std::max(who.power, 1.0) / std::max(power, 1.0))));
    };
    std::vector<PlayerCard> all = All();
    std::ranges::stable_sort(all, {}, distance);
    all.resize(std::min(all.size(), static_cast<std::size_t>(count)));
    return all;
}

std::optional<PlayerCard> Neighbours::Find(std::int64_t memberId) const {
    if (memberId == me_.memberId) return me_;
    for (const auto* people : {&players_, &neighbours_}) {
        const auto found = std::ranges::find(*people, memberId, &PlayerCard::memberId);
        if (found != people->end()) return *found;
    }
    return {};
}

Board Neighbours::Ranked(const std::function<double(const PlayerCard&)>& value, int rows) const {
    Board board{.mine = {.who = me_, .value = value(me_)}};
    std::vector<Board::Place> places;
    // A negative value means that somebody does not take part; the caller then gets no place.
    if (board.mine.value >= 0) places.push_back(board.mine);
    for (PlayerCard& who : All())
        if (const double reached = value(who); reached >= 0) places.push_back({0, std::move(who), reached});
    // Equal values go by power, and the caller, who was put in first, stays ahead of full equals.
    std::ranges::stable_sort(places, std::greater(),
                             [](const Board::Place& one) { return std::pair(one.value, one.who.power); });
    for (std::size_t i = 0; i < places.size(); ++i) {
        places[i].place = static_cast<int>(i) + 1;
        if (places[i].who.memberId == me_.memberId) board.mine.place = places[i].place;
    }
    // Cut only after the places are given, so a caller in place 57 still learns it from a board of
    // 50 rows.
    places.resize(std::min(places.size(), static_cast<std::size_t>(rows)));
    board.rows = std::move(places);
    return board;
}

}  // namespace kelvrax::server
