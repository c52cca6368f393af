// What the arena shows a player of their season: how they stand, what they can claim, the rankings and the shop.
#include "server/Members.h"
#include "server/Serve.h"
#include "server/arena/ArenaBattles.h"
#include "server/arena/ArenaDefences.h"
#include "server/people/Describe.h"
#include "server/store/EventShops.h"

namespace kelvrax::server {
namespace {

// With the player's defence, which outlives seasons.
ArenaSchedule SeasonOf(Caller& caller, const ArenaPlaces& arena) {
    // A copy, since the arena's own season is const and the defence belongs to this one player.
    ArenaSchedule season = arena.Season();
    const auto defence = ArenaDefences::Own(caller);
    season.presetEquipDefender = defence.presetEquipDefender;
    season.presetRuneDefender = defence.presetRuneDefender;
    season.presetSlimeDefender = defence.presetSlimeDefender;
    return season;
}

// This calls Mine(), which begins the player's part if there is none. Who must not begin one has
// to check before calling, as SeasonInfo does.
ArenaSchedule ScheduleFor(Caller& caller, ArenaPlaces& arena) {
    ArenaSchedule season = SeasonOf(caller, arena);
    season.points = arena.Mine().points;
    season.passPoint = arena.Mine().passPoints;
    season.remainingFreeBattleCount = arena.FreeLeft();
    season.highestClaimedRankLevel = arena.Mine().claimed;
    season.availableRankLevel = arena.Mine().reached;
    return season;
}

// Who hasn't been in the arena yet only learns when it is open.
std::optional<ArenaSchedule> SeasonInfo(Caller& caller, const Nothing&) {
    ArenaPlaces arena(caller);
    // Asked of the record itself, under the season's id, because Mine() would begin a part just by
    // being called.
    if (!caller.Has(ArenaPlaces::Name, std::to_string(arena.Season().arenaId))) {
        ArenaSchedule season = SeasonOf(caller, arena);
        // Nothing has been used up yet, so the full number is told without FreeLeft.
        season.remainingFreeBattleCount = ArenaPlaces::FreeBattles;
        return season;
    }
    return ScheduleFor(caller, arena);
}
const Serve seasonInfo(PvpGameApi::GetCurrentSeasonInfo, SeasonInfo);

// Its coins can be spent until the next season.
std::optional<EventShopRun> ArenaShop(Caller& caller) {
    // The season's id also names the run of the shop, which opens with the battles and stays open
    // through the settlement after them.
    const ArenaSchedule season = ArenaPlaces(caller).Season();
    return EventShopRun{season.Shop(), season.arenaId, season.battleStartTime, season.settlementEndTime};
}
REGISTER_EVENT_SHOP(pvp, ArenaShop);

std::optional<InitUserArchiveResp> Archive(Caller& caller, const PvpGameApi::Power& ask) {
    Snapshots::NotePower(caller, static_cast<double>(ask.combatPower));  // opponents are chosen by it
    ArenaPlaces arena(caller);
    // Old seasons are settled and the neighbours' attacks are made before anything is read below.
    // The rank is looked up once from the points, so whatever can move them has to come before
    // that.
    arena.SendPrizes();
    ArenaBattles::AttackPlayer(caller, arena);
    const ArenaPart& mine = arena.Mine();
    const ArenaConfigRank& rank = arena.RankOf(mine.points);
    // The configured answer is the base, and the player's own values are written over it. What
    // isn't set below stays as configured.
    auto told = caller.Configured<InitUserArchiveResp>("pvpArena.userArchive.initUserArchive");
    told.arenaSchedule = ScheduleFor(caller, arena);
    ArenaUserArchive& own = told.arenaUserArchive.emplace();
    own.id = own.memberId = caller.Member().id;
    own.arenaId = arena.Season().arenaId;
    own.arenaGroupId = 1;
    own.rank = rank.rankLevel;
    own.points = mine.points;
    own.highestPoints = mine.highest;
    own.SetDefence(ArenaDefences::Own(caller));
    told.rankConfig = rank;
    // In the last arena there is no next one, and the configured value stays.
    if (const ArenaConfigRank* next = arena.After(rank)) told.nextRankConfig = *next;
    told.highestClaimedRankLevel = mine.claimed;
    told.availableRankLevel = mine.reached;
    // The highest power told so far is kept: with 5000 stored and 4200 asked, the answer and the
    // record stay at 5000.
    told.cambatPower = std::max(caller.Load<std::int64_t>("arenaPower"), ask.combatPower);
    caller.Store("arenaPower", told.cambatPower);
    told.remainingFreeBattleCount = arena.FreeLeft();
    // For a victory on day 100, this is 1 on day 103 if it is still unclaimed. Once claimed, it is
    // 2 during day 100 and 0 from day 101.
    told.firstVictoryClaimStatus = mine.VictoryOn(caller.Day());
    // The day is counted from the start of 1970, so 86,400 seconds each give its time. Without a
    // victory it is 0, which gives the first day of 1970.
    told.firstVictoryDate =
        DateTimeUtility::GetUtcYearMonthDay(DateTimeUtility::FromUnixTimeSeconds(mine.victoryDay * 86'400ll));
    told.passPoint = mine.passPoints;
    return told;
}
const Serve archive(PvpGameApi::InitUserArchive, Archive);

BatchClaimPointsRewardsResp ClaimArenas(Caller& caller, const PvpGameApi::Season& ask) {
    ArenaPlaces arena(caller);
    ArenaPart& mine = arena.Mine();
    // A client may still show a season that has ended. Its claim is refused before anything
    // changes, so it doesn't count for the new one.
    if (ask.arenaId != arena.Season().arenaId) throw Refusal(PvpGameApi::HasChanged, "That season is over");
    // Made before claimed moves up, as it needs the old value: with 2 claimed and 5 reached it
    // holds 3 and 5. If nothing is left to claim, the first is one above the second.
    const BatchClaimPointsRewardsResp claimed{mine.claimed + 1, mine.reached};
    mine.claimed = mine.reached;
    // Mine() gives a reference to what the arena holds in memory, and this stores the change.
    arena.Keep();
    return claimed;
}
Nothing ClaimVictory(Caller& caller, const Nothing&) {
    ArenaPlaces arena(caller);
    ArenaPart& mine = arena.Mine();
    // Only 1 can be claimed. A second request finds 2 or 0 and is refused.
    if (mine.VictoryOn(caller.Day()) != 1) throw Refusal(PvpGameApi::HasChanged, "There is no victory to claim");
    // The day of the victory stays, so VictoryOn can still tell a claimed one from none for the
    // rest of that day.
    mine.victoryClaimed = true;
    arena.Keep();
    return {};
}
const Serve claimArenas(PvpGameApi::BatchClaimPointsRewards, ClaimArenas),
    claimVictory(PvpGameApi::ClaimFirstWinReward, ClaimVictory);

// ---- the rankings

PvpRankItemDto ArenaRow(const Neighbours& people, const Board::Place& place) {
    const PlayerCard& who = place.who;
    auto row = Described<PvpRankItemDto>(who);
    row.Rank = place.place;
    // Boards hold their values as doubles. The fraction is cut off, and a negative value is shown
    // as 0.
    row.Points = static_cast<std::int64_t>(std::max(place.value, 0.0));
    // One slime is asked for and taken with front(), so the list must not be empty.
    DescribeSlime(row, people.Slimes(who, 1).front());
    return row;
}

PvpRankDto ArenaRanks(Caller& caller, const Nothing&) {
    ArenaPlaces arena(caller);
    // The world board is cut to 100 rows, but the caller's own place comes apart from them in
    // mine, so it can lie further down.
    const Board group = arena.Group(), world = arena.World(100);
    PvpRankDto told{.WorldRankSelfLimit = 300, .Server = ZoneName};
    for (const Board::Place& place : group.rows) told.PersonalRankList.push_back(ArenaRow(arena.People(), place));
    for (const Board::Place& place : world.rows) told.GlobalRankInfos.push_back(ArenaRow(arena.People(), place));
    // Place 0 means that the caller isn't on this board, and the field is then left unset.
    if (group.mine.place > 0) told.Mine = ArenaRow(arena.People(), group.mine);
    if (world.mine.place > 0) told.GlobalMine = ArenaRow(arena.People(), world.mine);
    return told;
}
const Serve arenaRanks(PvpGameApi::GetPvpRank, ArenaRanks);

}  // namespace
}  // namespace kelvrax::server
