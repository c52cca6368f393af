/*
 * Serves the requests for arena opponents: the standing offers, a fresh set, and one member by id.
 * A choice picks up to five players for rising targets of strength, and its result passes through
 * Offer, which stores their ids before it prices them. The order of those ids is shared state:
 * Priced reads it back to learn which entry of the table of offers applies to a player. NoteBeaten
 * removes the stored ids and remembers the winner's victim, so that the next request makes a new
 * choice without him.
 */
#include "server/arena/ArenaRivals.h"

#include "server/Members.h"
#include "server/Serve.h"
#include "server/arena/ArenaDefences.h"
#include "server/people/Describe.h"

namespace kelvrax::server {
namespace {

// Both hold member ids: the offers from the weakest to the strongest, the beaten from the latest
// to the oldest.
constexpr const char *OffersRecord = "arenaOffers", *BeatenRecord = "arenaBeaten";

// The more daring a challenge is, the more it brings.
struct Challenger {
    // A factor: 0.45 looks for somebody with 45% of the caller's strength, 1.9 for nearly twice as
    // much.
    double strength;  // of the caller's
    // What is moved between two with equal points. Priced scales both by the difference.
    std::int64_t victory, defeat;
};
// Keep these in rising strength. Choose sorts its players that way, and Priced uses a player's
// place among them as the index here.
constexpr Challenger Offers[] = {{0.45, 12, 14}, {0.75, 16, 11}, {1, 20, 9}, {1.3, 25, 7}, {1.9, 32, 5}};

int FaceOf(const PlayerCard& who) {
    return who.head.Avatar;
}

// 0 means that the member isn't on the board.
int PlaceIn(const Board& world, std::int64_t member) {
    const auto place = std::ranges::find(world.rows, member, [](const auto& row) { return row.who.memberId; });
    return place == world.rows.end() ? 0 : place->place;
}

std::vector<MatchablePlayerInfo> Matchable(Caller& caller, const PvpGameApi::Known& ask) {
    const ArenaPlaces arena(caller);
    const ArenaRivals rivals(caller, arena);
    // Of the caller's list it only matters whether it is empty. Which players were offered comes
    // from the stored ids, so a client can't name its own.
    const std::vector<PlayerCard> known =
        ask.localCachedMatchablePlayers.empty() ? std::vector<PlayerCard>() : rivals.Offered();
    return rivals.Offer(known.empty() ? rivals.Choose() : known);
}
// The players on the caller's screen are left out as well as the beaten ones, so a refresh brings
// others.
std::vector<MatchablePlayerInfo> OtherMatchable(Caller& caller, const PvpGameApi::Known& ask) {
    const ArenaPlaces arena(caller);
    const ArenaRivals rivals(caller, arena);
    return rivals.Offer(rivals.Choose(ask.localCachedMatchablePlayers));
}

std::optional<MatchablePlayerInfo> ArenaMember(Caller& caller, const PvpGameApi::Who& ask) {
    const ArenaPlaces arena(caller);
    const auto who = arena.People().Find(ask.memberId);
    // An unknown member and one without a defence get the same refusal.
    if (!who || !ArenaDefences::Has(caller.AllState(), *who))
        throw Refusal(PvpGameApi::HasNoDefence, "They have no defence");
    MatchablePlayerInfo told = ArenaRivals(caller, arena).Told(*who);
    // With no limit on rows, a place is found however far down it is.
    told.leaderboard = PlaceIn(arena.World(INT32_MAX), ask.memberId);
    return told;
}

const Serve matchable(PvpGameApi::GetMatchablePlayers, Matchable),
    otherMatchable(PvpGameApi::RefreshMatchablePlayers, OtherMatchable),
    arenaMember(PvpGameApi::GetPvpMemberInfo, ArenaMember);

}  // namespace

MatchablePlayerInfo ArenaRivals::Told(const PlayerCard& who) const {
    auto told = Described<MatchablePlayerInfo>(who);
    told.server = ZoneName;
    told.presetDefender = ArenaDefences::Of(caller_.AllState(), arena_, who);
    // The rank is looked up from this value, so a negative one is raised to 0 first.
    told.currentPoints = std::max<std::int64_t>(arena_.PointsOf(who), 0);
    const ArenaConfigRank& rank = arena_.RankOf(told.currentPoints);
    told.currentRank = rank.rankLevel;
    told.currentRankConfig = rank;
    // The larger of the two is taken so that the best rank doesn't fall behind the current one.
    const ArenaConfigRank& best = arena_.RankOf(std::max(arena_.HighestOf(who), told.currentPoints));
    told.bestRank = best.rankLevel;
    told.bestRankConfig = best;
    told.historicalMaxCombatPower = told.cambatPower;
    return told;
}

// The list is taken by value because the beaten ones are added to it.
std::vector<PlayerCard> ArenaRivals::Choose(std::vector<std::int64_t> without) const {
    const auto beaten = caller_.Load<std::vector<std::int64_t>>(BeatenRecord);
    without.insert(without.end(), beaten.begin(), beaten.end());
    std::vector<PlayerCard> all = arena_.People().All();
    std::erase_if(all, [&](const PlayerCard& who) {
        return !ArenaDefences::Has(caller_.AllState(), who) || std::ranges::count(without, who.memberId) > 0;
    });
    const double mine = Neighbours::Strength(arena_.People().Me());
    std::vector<PlayerCard> chosen;
    for (const Challenger& offer : Offers) {
        if (all.empty()) break;
        // Players of this server meet, as far as they are about as strong. Another face is worth some difference.
        const auto distance = [&](const PlayerCard& who) {
            // The logarithm makes too weak and too strong count alike: half and twice the target
            // are both 0.69 away. The limit of 0.2 admits about 82% to 122% of the target.
            const double far = std::abs(std::log(Neighbours::Strength(who) / (mine * offer.strength)));
            const bool isSeen = std::ranges::count(chosen, who.head.Avatar, FaceOf) > 0;
            // Pairs compare their first part first, so a real player within 0.2 comes before all
            // made-up ones, however close those are. Real players further off compete with the
            // made-up ones by distance. A face already chosen adds 0.15: one at 0.05 then counts
            // as 0.2 and loses to a new face at 0.18.
            return std::pair(Neighbours::IsMadeUp(who) || far > 0.2, isSeen ? far + 0.15 : far);
        };
        const auto best = std::ranges::min_element(all, {}, distance);
        chosen.push_back(*best);
        // Copied before it is erased, as erasing invalidates the iterator. Nobody is chosen twice.
        all.erase(best);
    }
    std::ranges::sort(chosen, {}, &Neighbours::Strength);  // the strongest there are may be too weak for their offer
    return chosen;
}

// There are others to choose from then, and he comes again after some victories.
void ArenaRivals::NoteBeaten(std::int64_t member) const {
    constexpr std::size_t Spared = 10;
    auto beaten = caller_.Load<std::vector<std::int64_t>>(BeatenRecord);
    beaten.insert(beaten.begin(), member);
    // The newest is in front, so this drops the oldest. Without the minimum a short list would be
    // filled up with zeros.
    beaten.resize(std::min(beaten.size(), Spared));
    caller_.Store(BeatenRecord, beaten);
    caller_.Remove(OffersRecord);
}

std::vector<MatchablePlayerInfo> ArenaRivals::Offer(const std::vector<PlayerCard>& players) const {
    std::vector<std::int64_t> ids;
    for (const PlayerCard& who : players) ids.push_back(who.memberId);
    // This has to come before the loop, because Priced loads these ids to find each player's
    // place.
    caller_.Store(OffersRecord, ids);
    std::vector<MatchablePlayerInfo> told;
    const Board world = arena_.World(INT32_MAX);
    for (const PlayerCard& who : players) {
        told.push_back(Priced(who));
        told.back().leaderboard = PlaceIn(world, who.memberId);
    }
    return told;
}

std::vector<std::int64_t> ArenaRivals::OfferedIds() const {
    return caller_.Load<std::vector<std::int64_t>>(OffersRecord);
}

std::vector<PlayerCard> ArenaRivals::Offered() const {
    std::vector<PlayerCard> players;
    for (const std::int64_t member : OfferedIds())
        if (const auto who = arena_.People().Find(member)) players.push_back(*who);
    return players;
}

// Empty for anybody who isn't on offer now, even if such a member exists.
std::optional<PlayerCard> ArenaRivals::Offered(std::int64_t member) const {
    return std::ranges::count(OfferedIds(), member) > 0 ? arena_.People().Find(member) : std::nullopt;
}

// Who beats somebody with more points wins more, and with far fewer hardly any. So all come to where they belong.
MatchablePlayerInfo ArenaRivals::Priced(const PlayerCard& who) const {
    constexpr double TenToOne = 400;  // such a difference says that the one wins ten times as often
    const std::vector<std::int64_t> offered = OfferedIds();
    // For a member who isn't on offer this is the number of offers, and the minimum below keeps
    // the index inside the table.
    const auto place = static_cast<std::size_t>(std::ranges::find(offered, who.memberId) - offered.begin());
    const Challenger& offer = Offers[std::min(place, std::size(Offers) - 1)];
    MatchablePlayerInfo told = Told(who);
    const std::int64_t mine = std::max<std::int64_t>(arena_.PointsOf(arena_.People().Me()), 0);
    const auto ahead = static_cast<double>(mine - told.currentPoints);
    // With 1000 points against 1400, ahead is -400 and this is 1 / 11, about 0.09. An offer of 20
    // and 9 then brings 36 for a victory and costs 2 for a defeat. With equal points it is 0.5,
    // and the offer stands as written.
    const double expected = 1 / (1 + std::pow(10, -ahead / TenToOne));  // that the caller wins
    told.victoryPoints = std::max(1L, std::lround(2 * (1 - expected) * static_cast<double>(offer.victory)));
    const std::int64_t lost = std::max(1L, std::lround(2 * expected * static_cast<double>(offer.defeat)));
    // What would really be lost, since PointsAfter stops at 0 and at the edge of a protected
    // arena. With 1 point left and 2 to lose, this says 1.
    told.defeatPoints = mine - arena_.PointsAfter(mine, -lost);
    return told;
}

}  // namespace kelvrax::server
