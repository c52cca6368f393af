/*
 * Works out where players and neighbours stand in the arena: their points, ranks and places, and
 * the prizes when a season is over. Mine loads the player's part of the season once, or makes it
 * from the latest one before; changes are made on that copy and last once Keep stores it. A
 * neighbour's points are calculated from strength, luck and time, plus what battles have moved,
 * which is stored at once.
 */
#include "server/arena/ArenaPlaces.h"

#include "server/Calendar.h"
#include "server/Letters.h"
#include "server/Restored.h"

namespace kelvrax::server {
namespace {

constexpr const char* Moved = "arenaMoved";  // points of a neighbour, by battles with players

// When a player's state goes back, points and ranks stay, while claims and free battles return to
// what they were.
const Restored taken(
    ArenaPlaces::Name, +[](ArenaPart& now, const ArenaPart& then) {
        now.claimed = then.claimed;
        // A claim belongs to its day: if day 10 was claimed then and the last victory is now on
        // day 12, that one is unclaimed.
        now.victoryClaimed = then.victoryClaimed && then.victoryDay == now.victoryDay;
        now.freeDay = then.freeDay;
        now.freeBattles = then.freeBattles;
    });

const PvpRewardDto* PrizeFor(const std::vector<PvpRewardDto>& prizes, int place) {
    // Bands include both their ends; a place in none of them gives null, and SendPrizes then
    // writes no letter.
    const auto found = std::ranges::find_if(
        prizes, [place](const PvpRewardDto& prize) { return prize.StartRank <= place && place <= prize.EndRank; });
    return found == prizes.end() ? nullptr : &*found;
}

const LettersDue arenaPrizes([](Caller& caller) { ArenaPlaces(caller).SendPrizes(); });

}  // namespace

ArenaPlaces::ArenaPlaces(Caller& caller)
    : caller_(caller),
      people_(caller),
      season_(caller.Configured<ArenaSchedule>("pvpArena.season.getCurrentSeasonInfo")),
      ranks_(caller.Configured<std::vector<ArenaConfigRank>>("pvpArena.config.rank.majorRanks", {},
                                                             {{"businessCode", "Arena"}})) {}

bool ArenaPlaces::IsOn() const {
    return season_.battleStartTime <= caller_.Milliseconds() && caller_.Milliseconds() < season_.battleEndTime;
}

double ArenaPlaces::Share() const {
    const auto passed = static_cast<double>(caller_.Milliseconds() - season_.battleStartTime),
               whole = static_cast<double>(season_.battleEndTime - season_.battleStartTime);
    return std::clamp(passed / whole, 0.0, 1.0);
}

// Seasons follow each other without a gap.
DateTime ArenaPlaces::EndOf(std::int64_t season) const {
    return DateTime(std::chrono::milliseconds(season_.battleEndTime)) -
           (season_.arenaId - season) * Calendar::Get().Length("arena");
}

// ---- the player's own

ArenaPart& ArenaPlaces::Mine() {
    if (mine_) return *mine_;
    const std::string season = std::to_string(season_.arenaId);
    if (caller_.Has(Name, season)) return mine_.emplace(caller_.Load<ArenaPart>(Name, season));
    mine_.emplace();
    std::int64_t last = 0;
    for (const auto& [id, part] : caller_.LoadAll<ArenaPart>(Name)) {
        // Keys sort as text, 10 before 9, so the numbers are compared to find the latest season.
        const std::int64_t each = std::atoll(id.c_str());
        if (each < last || each > season_.arenaId) continue;
        last = each;
        const int begins = RankOf(part.points).rankLevelReset;
        // Levels count from 1: a rankLevelReset of 4 takes ranks_[3], and the season begins with
        // the fewest points of that rank.
        mine_->points = ranks_[static_cast<std::size_t>(begins - 1)].minPoints;
        mine_->victoryDay = part.victoryClaimed ? 0 : part.victoryDay;  // its chest still waits
    }
    mine_->highest = mine_->points;
    mine_->reached = RankOf(mine_->points).rankLevel;
    mine_->attacksUntil = caller_.Day();
    Keep();
    return *mine_;
}

void ArenaPlaces::Keep() {
    // Needs Mine to have been called, as mine_ is empty until then.
    caller_.Store(Name, *mine_, std::to_string(season_.arenaId));
}

int ArenaPlaces::FreeLeft() {
    return FreeBattles - (Mine().freeDay == caller_.Day() ? Mine().freeBattles : 0);
}

std::int64_t ArenaPlaces::PointsAfter(std::int64_t points, std::int64_t by) const {
    const ArenaConfigRank& rank = RankOf(points);
    // In a protected rank from 1000, 1003 - 8 gives 1000; without protection it gives 995, with 0
    // as the floor.
    return std::max(points + by, rank.rankProtection ? rank.minPoints : 0);
}

std::int64_t ArenaPlaces::Move(ArenaPart& part, std::int64_t by) const {
    // The result is the change that was really made; the caller has to store the part. highest and
    // reached don't fall with the points.
    const std::int64_t before = std::exchange(part.points, PointsAfter(part.points, by));
    part.highest = std::max(part.highest, part.points);
    part.reached = std::max(part.reached, RankOf(part.points).rankLevel);
    return part.points - before;
}

void ArenaPlaces::MoveNeighbour(std::int64_t member, std::int64_t by) const {
    const std::string season = std::to_string(season_.arenaId);
    State& state = caller_.AllState();
    state.Store(member, Moved, state.Load<std::int64_t>(member, Moved, season) + by, season);
}

// ---- everybody

const ArenaConfigRank& ArenaPlaces::RankOf(std::int64_t points) const {
    // Needs ranks_ in ascending order of minPoints. With 0, 100 and 200, both 150 points and
    // exactly 100 give the rank from 100; fewer than the first rank asks for still give the first.
    const auto above = std::ranges::upper_bound(ranks_, points, {}, &ArenaConfigRank::minPoints);
    return above == ranks_.begin() ? ranks_.front() : above[-1];
}

const ArenaConfigRank* ArenaPlaces::After(const ArenaConfigRank& rank) const {
    const auto next = std::ranges::find(ranks_, rank.rankLevel + 1, &ArenaConfigRank::rankLevel);
    return next == ranks_.end() ? nullptr : &*next;
}

std::int64_t ArenaPlaces::PointsIn(std::int64_t season, double share, const PlayerCard& who) const {
    const std::string key = std::to_string(season);
    State& state = caller_.AllState();
    if (Neighbours::IsMadeUp(who)) {
        // A neighbour grows from 60 to 100 percent of this value over the season. Strength 999 and
        // luck 0.5 give 300 * ln(1000) * 1.0, about 2072; halfway through it is 80 percent of
        // that, 1658, before moved points are added.
        const double last =
            300 * std::log(1 + Neighbours::Strength(who)) * (0.7 + 0.6 * people_.Luck(who, {"arena", key}));
        return std::max<std::int64_t>(
            std::llround(last * (0.6 + 0.4 * share)) + state.Load<std::int64_t>(who.memberId, Moved, key), 0);
    }
    // -1 tells a player who hasn't taken part from one with 0 points.
    return state.Has(who.memberId, Name, key) ? state.Load<ArenaPart>(who.memberId, Name, key).points : -1;
}

std::int64_t ArenaPlaces::HighestOf(const PlayerCard& who) const {
    const std::string season = std::to_string(season_.arenaId);
    State& state = caller_.AllState();
    return state.Has(who.memberId, Name, season) ? state.Load<ArenaPart>(who.memberId, Name, season).highest
                                                 : PointsOf(who);
}

Board ArenaPlaces::WorldIn(std::int64_t season, double share, int rows) const {
    return people_.Ranked([&](const PlayerCard& who) { return static_cast<double>(PointsIn(season, share, who)); },
                          rows);
}

Board ArenaPlaces::GroupIn(std::int64_t season, double share) const {
    constexpr std::size_t Size = 100;
    Board board = WorldIn(season, share, INT32_MAX);
    // Takes those nearest in points to the player; -1 puts the player first, so that the cut to
    // 100 can't drop them. Then the group is sorted by place again and numbered from 1, so 30
    // better ones in it make the player 31st.
    std::ranges::stable_sort(board.rows, {}, [&](const Board::Place& one) {
        return one.who.memberId == board.mine.who.memberId ? -1 : std::abs(one.value - board.mine.value);
    });
    board.rows.resize(std::min(board.rows.size(), Size));
    std::ranges::sort(board.rows, {}, &Board::Place::place);
    for (std::size_t i = 0; i < board.rows.size(); ++i) {
        board.rows[i].place = static_cast<int>(i) + 1;
        if (board.rows[i].who.memberId == board.mine.who.memberId) board.mine.place = board.rows[i].place;
    }
    return board;
}

void ArenaPlaces::SendPrizes() {
    for (auto& [id, part] : caller_.LoadAll<ArenaPart>(Name)) {
        const std::int64_t season = std::atoll(id.c_str());
        const bool isOver = season < season_.arenaId || caller_.Milliseconds() >= season_.settlementEndTime;
        const bool isToCome = season > season_.arenaId;  // it was seen by a clock that was ahead
        if (part.settled || !isOver || isToCome) continue;
        const auto prizes =
            caller_.Configured<AllTypePvpRewardConfigDto>("pvpArena.config.leaderboardRewards.allRankType");
        Caller then = caller_.At(EndOf(season));  // what neighbours have learned since doesn't count
        const ArenaPlaces ended(then);
        const auto send = [&, season = season](const char* kind, const std::vector<PvpRewardDto>& bands, int place) {
            if (const PvpRewardDto* prize = PrizeFor(bands, place))
                Letters::Send(caller_.AllState(), caller_.Member().id, kind, {season, place}, prize->Rewards,
                              fmt::format("{}.{}", kind, season));
        };
        send("arenaGroup", prizes.GroupRankRewards, ended.GroupIn(season, 1).mine.place);
        send("arenaWorld", prizes.WorldRankRewards, ended.WorldIn(season, 1, 0).mine.place);
        part.settled = true;
        // Stored under its own season, as Keep would write the player's part of the current one.
        // With settled set, the next call skips it and sends no second letter.
        caller_.Store(Name, part, id);
    }
}

}  // namespace kelvrax::server
