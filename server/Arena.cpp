// The arena: whom a player can challenge, with which team they defend, and what each battle changes.
#include "server/ArenaPlaces.h"
#include "server/Assets.h"
#include "server/Describe.h"
#include "server/EventShops.h"
#include "server/Growth.h"
#include "server/Members.h"
#include "server/Serve.h"

namespace kelvrax::server {
namespace {

constexpr const char *DefenceRecord = "arenaDefence", *BattleRecord = "arenaBattle", *ResultRecord = "arenaResult",
                     *NumberRecord = "arenaBattles", *TicketCode = "mt.50146";
// A battle that is lost or left still brings the smaller amount.
constexpr std::int64_t PassForBattle = 10, PassForVictory = 20;
constexpr std::int64_t Defended = 8;  // points that an attack moves at its target

using Record = ArenaUserBattleRecord;

// ---- defences

struct StoredDefence {
    PresetAAllDataDto preset;
    FIELDS(preset)
};

// A made-up neighbour gets a team as large as the caller's own rank allows. Another player has
// only the defence they stored, and an empty result means that they can't be challenged.
std::optional<PresetAAllDataDto> DefenceOf(ArenaPlaces& arena, State& state, const PlayerCard& who) {
    if (Neighbours::IsMadeUp(who))
        return arena.People().Team(who, arena.RankOf(arena.PointsOf(arena.People().Me())).deployableSlimeCount);
    if (!state.Has(who.memberId, DefenceRecord)) return {};
    return state.Load<StoredDefence>(who.memberId, DefenceRecord).preset;
}

// Loads the whole record, changes one piece and stores it again, so the other parts of the defence
// survive. The store also creates the record, and Choose takes its presence as being able to
// defend.
void ChangeDefence(Caller& caller, const std::function<void(PresetAAllDataDto&)>& change) {
    auto defence = caller.Load<StoredDefence>(DefenceRecord);
    change(defence.preset);
    caller.Store(DefenceRecord, defence);
}

Nothing KeepDefence(Caller& caller, const PvpGameApi::Defence& ask) {
    caller.Store(DefenceRecord, StoredDefence{ask.presetDefender});
    return {};
}
Nothing KeepPower(Caller& caller, const PvpGameApi::DefencePower& ask) {
    ChangeDefence(caller, [&](PresetAAllDataDto& preset) { preset.presetCombatPower = ask.presetCombatPower; });
    return {};
}
// One body serves all the parts of a defence: Part points to the optional member of the preset
// that an endpoint changes, and its value type tells how to read the text.
template <auto Part>
Nothing KeepPart(Caller& caller, const PvpGameApi::DefencePart& ask) {
    ChangeDefence(caller, [&](PresetAAllDataDto& preset) {
        // The part is emplaced anew before the text is read into it, so nothing of the former part
        // remains.
        rec::SetText(rec::TypeOf<typename std::remove_reference_t<decltype(preset.*Part)>::value_type>(),
                     &(preset.*Part).emplace(), ask.dataStr);
        // An unset power leaves the stored one as it was.
        if (ask.presetCombatPower) preset.presetCombatPower = ask.presetCombatPower;
    });
    return {};
}
const Serve keepDefence(PvpGameApi::UpdatePresetDefender, KeepDefence),
    keepPower(PvpGameApi::UpdateDefenderPresetCombatPower, KeepPower),
    keepBonus(PvpGameApi::UpdateDefenderBonusValue, KeepPart<&PresetAAllDataDto::presetBonusValueDefender>),
    keepRelics(PvpGameApi::UpdateDefenderRelic, KeepPart<&PresetAAllDataDto::presetRelicDefender>),
    keepBuffs(PvpGameApi::UpdateDefenderBuff, KeepPart<&PresetAAllDataDto::presetBuffDefender>),
    keepEquip(PvpGameApi::UpdateDefenderEquip, KeepPart<&PresetAAllDataDto::presetEquipDefender>),
    keepRunes(PvpGameApi::UpdateDefenderInscription, KeepPart<&PresetAAllDataDto::presetRuneDefender>),
    keepTalents(PvpGameApi::UpdateDefenderTalent, KeepPart<&PresetAAllDataDto::presetTalentDefender>),
    keepTowers(PvpGameApi::UpdateDefenderTower, KeepPart<&PresetAAllDataDto::presetSlimeDefender>);

// ---- players to challenge

MatchablePlayerInfo InArena(ArenaPlaces& arena, State& state, const PlayerCard& who) {
    auto told = Described<MatchablePlayerInfo>(who);
    told.server = ZoneName;
    told.presetDefender = DefenceOf(arena, state, who);
    // Held at 0 or above before the rank is looked up, so that the points and the rank told always
    // agree.
    told.currentPoints = std::max<std::int64_t>(arena.PointsOf(who), 0);
    const ArenaConfigRank& rank = arena.RankOf(told.currentPoints);
    told.currentRank = rank.rankLevel;
    told.currentRankConfig = rank;
    // The larger of both figures is used, so the best rank can't be behind the current one.
    const ArenaConfigRank& best = arena.RankOf(std::max(arena.HighestOf(who), told.currentPoints));
    told.bestRank = best.rankLevel;
    told.bestRankConfig = best;
    told.historicalMaxCombatPower = told.cambatPower;
    return told;
}

// From an easy one to one that only luck beats. The more daring a challenge is, the more it brings.
struct Challenger {
    double power;  // of the caller's
    std::int64_t victory, defeat;
};
// An equally strong player, the third offer, brings 20 points for a victory and costs 9 for a
// defeat. One of 1.6 times the strength brings 32 and costs 5.
constexpr Challenger Offers[] = {{0.55, 12, 14}, {0.8, 16, 11}, {1, 20, 9}, {1.2, 25, 7}, {1.6, 32, 5}};

// The price follows from the position in the list alone, not from the player's real strength.
// Positions past the fifth get the price of the last offer.
void Price(MatchablePlayerInfo& player, std::size_t offer) {
    player.victoryPoints = Offers[std::min(offer, std::size(Offers) - 1)].victory;
    player.defeatPoints = Offers[std::min(offer, std::size(Offers) - 1)].defeat;
}

// Picks one player for each offer, in the order of Offers, so that the position can serve as the
// price later. There are fewer than five when the candidates run out.
std::vector<PlayerCard> Choose(ArenaPlaces& arena, State& state, const std::vector<std::int64_t>& without) {
    std::vector<PlayerCard> all = arena.People().All();
    std::erase_if(all, [&](const PlayerCard& who) {
        // Players without a stored defence are left out, as a battle against them would have no
        // team.
        const bool canDefend = Neighbours::IsMadeUp(who) || state.Has(who.memberId, DefenceRecord);
        return !canDefend || std::ranges::find(without, who.memberId) != without.end();
    });
    const double mine = arena.Strength(arena.People().Me());
    std::vector<PlayerCard> chosen;
    for (const Challenger& offer : Offers) {
        if (all.empty()) break;
        // Players of this server meet, as far as they are about as strong.
        const auto distance = [&](const PlayerCard& who) {
            // The logarithm makes too strong and too weak count alike: for a wanted strength of
            // 1000, both 1250 and 800 are about 0.22 away.
            const double far = std::abs(std::log(arena.Strength(who) / (mine * offer.power)));
            // False sorts before true, so a real player within 0.2, roughly 0.82 to 1.22 times the
            // wanted strength, goes before any made-up one, however close. Real players further
            // off compete with the made-up ones by distance.
            return std::pair(Neighbours::IsMadeUp(who) || far > 0.2, far);
        };
        const auto best = std::ranges::min_element(all, {}, distance);
        chosen.push_back(*best);
        // Taken out of the candidates so that nobody fills two offers.
        all.erase(best);
    }
    return chosen;
}

// Turns the chosen players into priced offers and remembers their ids in the same order.
// ChallengePlayer accepts only members of this list and finds the price by their position, so the
// order must not change between the two.
std::vector<MatchablePlayerInfo> OfferPlayers(Caller& caller, ArenaPlaces& arena,
                                              const std::vector<PlayerCard>& chosen) {
    std::vector<MatchablePlayerInfo> players;
    for (const PlayerCard& who : chosen) {
        players.push_back(InArena(arena, caller.AllState(), who));
        Price(players.back(), players.size() - 1);
    }
    std::vector<std::int64_t> ids;
    for (const PlayerCard& who : chosen) ids.push_back(who.memberId);
    // Replaces the former list: whoever was only in that one can't be challenged any more.
    caller.Store("arenaOffers", ids);
    return players;
}

// A client that still holds players gets the remembered offers again with fresh data. If it holds
// none, or none of the remembered members is found, new ones are chosen.
std::vector<MatchablePlayerInfo> Matchable(Caller& caller, const PvpGameApi::Known& ask) {
    ArenaPlaces arena(caller);
    std::vector<PlayerCard> known;
    for (const std::int64_t member : caller.Load<std::vector<std::int64_t>>("arenaOffers"))
        if (const auto who = arena.People().Find(member); who && !ask.localCachedMatchablePlayers.empty())
            known.push_back(*who);
    return OfferPlayers(caller, arena, known.empty() ? Choose(arena, caller.AllState(), {}) : known);
}
// Chooses anew each time and leaves out the members the client already shows, so a refresh brings
// other faces.
std::vector<MatchablePlayerInfo> OtherMatchable(Caller& caller, const PvpGameApi::Known& ask) {
    ArenaPlaces arena(caller);
    return OfferPlayers(caller, arena, Choose(arena, caller.AllState(), ask.localCachedMatchablePlayers));
}
const Serve matchable(PvpGameApi::GetMatchablePlayers, Matchable),
    otherMatchable(PvpGameApi::RefreshMatchablePlayers, OtherMatchable);

std::optional<MatchablePlayerInfo> ArenaMember(Caller& caller, const PvpGameApi::Who& ask) {
    ArenaPlaces arena(caller);
    const auto who = arena.People().Find(ask.memberId);
    // The defence is only tested here; InArena fetches it again for the answer.
    if (!who || !DefenceOf(arena, caller.AllState(), *who))
        throw Refusal(PvpGameApi::HasNoDefence, "They have no defence");
    MatchablePlayerInfo told = InArena(arena, caller.AllState(), *who);
    // The widest limit is asked for, so that a member far down the board is found too. One without
    // a row gets no place.
    const Board world = arena.World(INT32_MAX);
    const auto place = std::ranges::find(world.rows, ask.memberId, [](const auto& row) { return row.who.memberId; });
    if (place != world.rows.end()) told.leaderboard = place->place;
    return told;
}
const Serve arenaMember(PvpGameApi::GetPvpMemberInfo, ArenaMember);

// ---- battles

std::int64_t NewBattle(State& state) {
    // The counter lies under member 0 and is shared by all players, so both sides can keep a
    // battle under the same number. Counting up before use keeps 0 free to mean that no battle is
    // running.
    const auto number = state.Load<std::int64_t>(0, NumberRecord) + 1;
    state.Store(0, NumberRecord, number);
    return number;
}

// Each side has its own copy under its own member id, so the attacker's and the defender's may
// show different opponents.
void KeepBattle(State& state, std::int64_t member, const Record& battle) {
    state.Store(member, BattleRecord, battle, std::to_string(battle.id));
}

// Points never fall below 0, nor out of an arena that protects its players.
std::int64_t Moved(const ArenaPlaces& arena, std::int64_t points, std::int64_t by) {
    // The rank before the move decides the floor. In a protected rank that starts at 1000, 1004
    // points less 9 stay at 1000; in an unprotected one, 5 less 9 gives 0.
    const ArenaConfigRank& rank = arena.RankOf(points);
    return std::max(points + by, rank.rankProtection ? rank.minPoints : 0);
}

// The highest points and the reached rank only grow. A rank once reached can therefore still be
// claimed in ClaimArenas after the points have fallen again.
void MovePoints(const ArenaPlaces& arena, ArenaPart& part, std::int64_t by) {
    part.points = Moved(arena, part.points, by);
    part.highest = std::max(part.highest, part.points);
    part.reached = std::max(part.reached, arena.RankOf(part.points).rankLevel);
}

// A challenged player of this server sees the same battle from the other side.
void TellDefender(Caller& caller, ArenaPlaces& arena, Record battle) {
    State& state = caller.AllState();
    const std::string season = std::to_string(battle.arenaId);
    // Ids from FirstId on belong to made-up neighbours, who keep no records. A player without a
    // place in this season is passed over too, so no points are moved for them.
    if (battle.defenderMemberId >= Neighbours::FirstId ||
        !state.Has(battle.defenderMemberId, ArenaPlaces::Name, season))
        return;
    auto part = state.Load<ArenaPart>(battle.defenderMemberId, ArenaPlaces::Name, season);
    // The result is told from the attacker's side, so a won battle takes points from the defender.
    MovePoints(arena, part, battle.battleResult == Record::Won ? -Defended : Defended);
    state.Store(battle.defenderMemberId, ArenaPlaces::Name, part, season);
    // In the defender's list the opponent is the attacker, who is the caller here.
    battle.matchablePlayerDto = InArena(arena, state, arena.People().Me());
    KeepBattle(state, battle.defenderMemberId, battle);
}

// Closes a battle for both sides, whether it was reported by EndBattle or left for another one.
// The stored battle must hold its matchablePlayerDto, since the prices agreed at the challenge are
// read from there.
UpdateBattleResultResp SettleBattle(Caller& caller, ArenaPlaces& arena, Record battle, int result) {
    ArenaPart& mine = arena.Mine();
    const bool won = result == Record::Won;
    // The points and the place must be read before MovePoints, or the answer would show no change.
    const std::int64_t before = mine.points;
    UpdateBattleResultResp told{.battleResult = result, .defenseMemberId = battle.defenderMemberId};
    told.leaderboardBeforeChallenge = arena.World(0).mine.place;
    const MatchablePlayerInfo& other = *battle.matchablePlayerDto;
    MovePoints(arena, mine, won ? other.victoryPoints : -other.defeatPoints);
    mine.passPoints += won ? PassForVictory : PassForBattle;
    // Only the first victory of a day opens the claim. Later ones that day leave victoryClaimed
    // alone, or the reward could be claimed again after each.
    if (won && mine.victoryDay != caller.Day()) {
        mine.victoryDay = caller.Day();
        mine.victoryClaimed = false;
    }
    // Ends the running battle in the same save as its points, so LeaveBattle won't settle it a
    // second time.
    mine.battle = 0;
    arena.Keep();

    // Tells what really moved, not the price: with 3 points in an unprotected rank, a defeat
    // priced at 9 gives -3.
    told.attackerPointsChange = mine.points - before;
    const std::int64_t theirs = won ? -Defended : Defended;
    told.defensePointsChange = theirs;
    told.currentPoints = mine.points;
    const ArenaConfigRank& rank = arena.RankOf(mine.points);
    told.currentRank = rank.rankLevel;
    told.attackerRankConfig = rank;
    if (const ArenaConfigRank* next = arena.After(rank)) told.nextRankConfig = *next;
    // 0 means no victory today, 1 a victory still to claim, 2 one already claimed.
    told.firstVictoryClaimStatus = mine.victoryDay != caller.Day() ? 0 : mine.victoryClaimed ? 2 : 1;
    told.passPoint = mine.passPoints;
    told.leaderboardAfterChallenge = arena.World(0).mine.place;

    battle.battleResult = result;
    battle.battleEndTime = caller.Milliseconds();
    battle.pointsAwardedAttacker = told.attackerPointsChange;
    battle.pointsAwardedDefender = theirs;
    KeepBattle(caller.AllState(), caller.Member().id, battle);
    TellDefender(caller, arena, battle);
    // Kept under the battle's number, so that EndBattle can repeat the same answer.
    caller.Store(ResultRecord, told, std::to_string(battle.id));
    return told;
}

// Who begins another battle has left the one before.
void LeaveBattle(Caller& caller, ArenaPlaces& arena) {
    const std::string id = std::to_string(arena.Mine().battle);
    // A left battle costs the same points as a defeat and still brings the pass points of a
    // battle.
    if (arena.Mine().battle != 0) SettleBattle(caller, arena, caller.Load<Record>(BattleRecord, id), Record::Left);
}

// Uses up a free battle while there is one, whatever entry was asked for, and takes a ticket only
// after that. The changes to the arena part are in memory until ChallengePlayer keeps them.
void PayBattle(Caller& caller, ArenaPlaces& arena, std::int64_t battle, ChallengeResp& told, int entry) {
    ArenaPart& mine = arena.Mine();
    if (arena.FreeLeft() > 0) {
        // The count belongs to one day, so the first free battle of another day starts it again
        // from 0.
        if (mine.freeDay != caller.Day()) mine.freeBattles = 0;
        mine.freeDay = caller.Day();
        ++mine.freeBattles;
    } else {
        // A player who expected a free battle is refused instead of being charged a ticket
        // unasked.
        if (entry == PvpGameApi::ChallengeReq::Free) throw Refusal(PvpGameApi::NoFreeBattle, "No battle is free now");
        // The code carries the battle's number, "arena.17" for battle 17, which ties the change to
        // this one battle.
        AssetChangeHisDto ticket{.assetCode = TicketCode, .uniqueCode = fmt::format("arena.{}", battle)};
        ticket.changedCount = -1;
        // Checked before the change, so a refusal takes nothing.
        if (Assets::Get(caller, TicketCode).leftInTime < 1) throw Refusal(PvpGameApi::NoTicket, "There is no ticket");
        Assets::Change(caller, ticket);
        told.subtractTicketCount = 1;
    }
    told.remainingFreeBattleCount = arena.FreeLeft();
}

ChallengeResp ChallengePlayer(Caller& caller, const PvpGameApi::ChallengeReq& ask) {
    ArenaPlaces arena(caller);
    if (!arena.IsOn()) throw Refusal(PvpGameApi::IsOver, "The season is being settled");
    const auto who = arena.People().Find(ask.defenderMemberId);
    const auto offers = caller.Load<std::vector<std::int64_t>>("arenaOffers");
    const auto offer = std::ranges::find(offers, ask.defenderMemberId);
    // Both are needed: the member must still exist and must be in the list offered last, as the
    // position there sets the price.
    if (!who || offer == offers.end()) throw Refusal(PvpGameApi::HasChanged, "They can't be challenged any more");
    // The earlier battle is settled first, because its number in the arena part is overwritten
    // below and because its lost points must count in the rank and points recorded for this one.
    LeaveBattle(caller, arena);

    const double weaker = std::min(arena.Strength(*who), arena.Strength(arena.People().Me()));
    // The weaker side sets the value, and the exponent above 1 lets it grow faster than strength:
    // 1000 gives about 1825.
    auto told =
        caller.Configured<ChallengeResp>("pvpArena.season.challenge", {{"duel", 1.05 * std::pow(weaker, 1.08)}});
    told.battleRecordId = NewBattle(caller.AllState());
    told.matchablePlayerDto = InArena(arena, caller.AllState(), *who);
    Price(*told.matchablePlayerDto, static_cast<std::size_t>(offer - offers.begin()));
    told.presetDefender = told.matchablePlayerDto->presetDefender;
    PayBattle(caller, arena, told.battleRecordId, told, ask.entryType);
    arena.Mine().battle = told.battleRecordId;
    arena.Keep();

    const std::int64_t points = arena.Mine().points;
    // A snapshot of both sides at the start. SettleBattle takes the prices from it, so offers that
    // change during the battle don't alter the stake.
    Record battle{.id = told.battleRecordId,
                  .arenaId = arena.Season().arenaId,
                  .attackerMemberId = caller.Member().id,
                  .matchablePlayerDto = told.matchablePlayerDto,
                  .presetAttacker = rec::ToJson(ask.presetAttacker),
                  .rankAttacker = arena.RankOf(points).rankLevel,
                  .pointsAttacker = points,
                  .defenderMemberId = who->memberId,
                  .presetDefender = told.presetDefender};
    battle.rankDefender = told.matchablePlayerDto->currentRank;
    battle.pointsDefender = told.matchablePlayerDto->currentPoints;
    battle.battleStartTime = caller.Milliseconds();
    // Records how the battle was really paid for, which may differ from the entry asked for.
    battle.entryType = told.subtractTicketCount > 0 ? PvpGameApi::ChallengeReq::Ticket : PvpGameApi::ChallengeReq::Free;
    // It has no result yet, so Battles doesn't list it until it is settled.
    KeepBattle(caller.AllState(), caller.Member().id, battle);
    return told;
}
const Serve challenge(PvpGameApi::Challenge, ChallengePlayer);

UpdateBattleResultResp EndBattle(Caller& caller, const UpdateBattleResultReq& ask) {
    const std::string id = std::to_string(ask.battleRecordId);
    // A report sent twice gets the first answer again and moves no points. The same goes for a
    // late report of a battle that was settled as left.
    if (caller.Has(ResultRecord, id)) return caller.Load<UpdateBattleResultResp>(ResultRecord, id);
    ArenaPlaces arena(caller);
    // 0 is refused on its own, since it would match the 0 that stands for no running battle.
    if (ask.battleRecordId == 0 || arena.Mine().battle != ask.battleRecordId)
        throw Refusal(PvpGameApi::IsOver, "There is no such battle");
    // Brings a number outside the known results to the nearer end of their range. This needs Won
    // to be no greater than Left.
    const int result = std::clamp<int>(ask.battleResult, Record::Won, Record::Left);
    return SettleBattle(caller, arena, caller.Load<Record>(BattleRecord, id), result);
}
const Serve endBattle(PvpGameApi::UpdateBattleResult, EndBattle);

// A neighbour a day may try the player's wall.
void AttackPlayer(Caller& caller, ArenaPlaces& arena) {
    ArenaPart& mine = arena.Mine();
    // Catches up on the days since the last visit, at most 15 with today. If attacks are done
    // until day 50 and today is day 100, it starts at 86; if they are done until today, the loop
    // doesn't run.
    const int first = std::max(mine.attacksUntil + 1, caller.Day() - 14);
    for (int day = first; day <= caller.Day(); ++day) {
        std::vector<PlayerCard> rivals = Choose(arena, caller.AllState(), {});
        // Only made-up neighbours attack here; real players do so through ChallengePlayer.
        std::erase_if(rivals, [](const PlayerCard& who) { return !Neighbours::IsMadeUp(who); });
        if (rivals.empty()) break;
        const std::string date = std::to_string(day);
        // The number of the day picks the rival, so neighbouring days bring different ones as long
        // as there is more than one.
        const PlayerCard& who = rivals[static_cast<std::size_t>(day) % rivals.size()];
        if (arena.People().Luck(who, {"attack", date}) >= 0.5) continue;
        const double his = arena.Strength(who), my = arena.Strength(arena.People().Me());
        // The chance follows from the two strengths: 300 against 100 wins below 0.75.
        const bool won = arena.People().Luck(who, {"attack", date, "wins"}) < his / (his + my);
        Record battle{.id = NewBattle(caller.AllState()),
                      .arenaId = arena.Season().arenaId,
                      .attackerMemberId = who.memberId,
                      .matchablePlayerDto = InArena(arena, caller.AllState(), who),
                      .defenderMemberId = caller.Member().id};
        const DateTime at = DateTime(std::chrono::days(day)) + std::chrono::hours(6);
        // An attack belongs to six o'clock of its day, but today's is held back to now so that it
        // never lies in the future.
        battle.battleStartTime = battle.battleEndTime = std::min(at, caller.Now()).time_since_epoch().count();
        battle.battleResult = won ? Record::Won : Record::Lost;
        // As in a challenge, the result and the attacker's points are told from the attacker's
        // side; the player here is the defender and gets the opposite.
        battle.pointsAwardedAttacker = won ? Defended : -Defended;
        battle.pointsAwardedDefender = -battle.pointsAwardedAttacker;
        MovePoints(arena, mine, battle.pointsAwardedDefender);
        KeepBattle(caller.AllState(), caller.Member().id, battle);
    }
    // Marks all days as done, also those without an attack or without rivals, so another call
    // today adds nothing.
    mine.attacksUntil = caller.Day();
    arena.Keep();
}

GetBattleRecordsResp Battles(Caller& caller, const PvpGameApi::GetBattleRecordsReq& ask) {
    std::vector<Record> battles;
    for (auto& [id, battle] : caller.LoadAll<Record>(BattleRecord))
        if (battle.battleResult) battles.push_back(std::move(battle));
    // The newest come first, and the higher number decides between equal times, which keeps the
    // pages in a steady order.
    std::ranges::sort(battles, std::greater(),
                      [](const Record& one) { return std::pair(one.battleStartTime, one.id); });
    // Pages count from 1. With 50 battles and 20 rows, page 3 starts at 40 and holds ten; page 9
    // is cut to 50 and comes out empty.
    const auto rows = static_cast<std::size_t>(std::clamp(ask.rows, 1, 100)),
               from = std::min(battles.size(), rows * static_cast<std::size_t>(std::max(ask.page, 1) - 1));
    GetBattleRecordsResp page;
    for (std::size_t i = from; i < std::min(from + rows, battles.size()); ++i) page.list.push_back(battles[i]);
    return page;
}
const Serve battles(PvpGameApi::GetBattleRecords, Battles);

// ---- the player's own place

ArenaSchedule ScheduleFor(Caller& caller, ArenaPlaces& arena) {
    // A copy of the season, into which the player's own points, free battles and defence are
    // written.
    ArenaSchedule season = arena.Season();
    const auto defence = caller.Load<StoredDefence>(DefenceRecord).preset;
    season.points = arena.Mine().points;
    season.remainingFreeBattleCount = arena.FreeLeft();
    season.presetEquipDefender = defence.presetEquipDefender;
    season.presetRuneDefender = defence.presetRuneDefender;
    season.presetSlimeDefender = defence.presetSlimeDefender;
    return season;
}

// Who hasn't been in the arena yet only learns when it is open.
std::optional<ArenaSchedule> SeasonInfo(Caller& caller, const Nothing&) {
    ArenaPlaces arena(caller);
    if (!caller.Has(ArenaPlaces::Name, std::to_string(arena.Season().arenaId))) {
        ArenaSchedule season = arena.Season();
        // Without a place in the season nothing has been used up, so the full number of free
        // battles is told.
        season.remainingFreeBattleCount = ArenaPlaces::FreeBattles;
        return season;
    }
    return ScheduleFor(caller, arena);
}
const Serve seasonInfo(PvpGameApi::GetCurrentSeasonInfo, SeasonInfo);

// Its coins can be spent until the next season.
std::optional<EventShopRun> ArenaShop(Caller& caller) {
    // The season is copied, as the ArenaPlaces it comes from is gone after this line.
    const ArenaSchedule season = ArenaPlaces(caller).Season();
    // The shop runs on to the end of the settlement, past the last battles.
    return EventShopRun{season.Shop(), season.arenaId, season.battleStartTime, season.settlementEndTime};
}
REGISTER_EVENT_SHOP(pvp, ArenaShop);

std::optional<InitUserArchiveResp> Archive(Caller& caller, const PvpGameApi::Power& ask) {
    ArenaPlaces arena(caller);
    arena.SendPrizes();
    // Must come before the points are read below, so that the attacks of the missed days are
    // already in the answer.
    AttackPlayer(caller, arena);
    const ArenaPart& mine = arena.Mine();
    const ArenaConfigRank& rank = arena.RankOf(mine.points);
    auto told = caller.Configured<InitUserArchiveResp>("pvpArena.userArchive.initUserArchive");
    told.arenaSchedule = ScheduleFor(caller, arena);
    ArenaUserArchive& own = told.arenaUserArchive.emplace();
    own.id = own.memberId = caller.Member().id;
    own.arenaId = arena.Season().arenaId;
    own.arenaGroupId = 1;
    own.rank = rank.rankLevel;
    own.points = mine.points;
    own.highestPoints = mine.highest;
    own.SetDefence(caller.Load<StoredDefence>(DefenceRecord).preset);
    told.rankConfig = rank;
    if (const ArenaConfigRank* next = arena.After(rank)) told.nextRankConfig = *next;
    // The ranks above this one, up to availableRankLevel, are still to be claimed.
    told.highestClaimedRankLevel = mine.claimed;
    told.availableRankLevel = mine.reached;
    // Keeps the highest power ever sent: with 9000 stored and 8500 sent, 9000 is told and stored
    // again.
    told.cambatPower = std::max(caller.Load<std::int64_t>("arenaPower"), ask.combatPower);
    caller.Store("arenaPower", told.cambatPower);
    told.remainingFreeBattleCount = arena.FreeLeft();
    told.firstVictoryClaimStatus = mine.victoryDay != caller.Day() ? 0 : mine.victoryClaimed ? 2 : 1;
    told.passPoint = mine.passPoints;
    return told;
}
const Serve archive(PvpGameApi::InitUserArchive, Archive);

BatchClaimPointsRewardsResp ClaimArenas(Caller& caller, const PvpGameApi::Season& ask) {
    ArenaPlaces arena(caller);
    ArenaPart& mine = arena.Mine();
    if (ask.arenaId != arena.Season().arenaId) throw Refusal(PvpGameApi::HasChanged, "That season is over");
    // The first and last rank claimed now, taken before the mark moves. With 3 claimed and 5
    // reached it is 4 to 5; with nothing new the first lies one above the last.
    const BatchClaimPointsRewardsResp claimed{mine.claimed + 1, mine.reached};
    mine.claimed = mine.reached;
    arena.Keep();
    return claimed;
}
Nothing ClaimVictory(Caller& caller, const Nothing&) {
    ArenaPlaces arena(caller);
    ArenaPart& mine = arena.Mine();
    // The day must match as well, so a victory not claimed on its own day can't be claimed later.
    if (mine.victoryDay != caller.Day() || mine.victoryClaimed)
        throw Refusal(PvpGameApi::HasChanged, "There is no victory to claim");
    mine.victoryClaimed = true;
    arena.Keep();
    return {};
}
const Serve claimArenas(PvpGameApi::BatchClaimPointsRewards, ClaimArenas),
    claimVictory(PvpGameApi::ClaimFirstWinReward, ClaimVictory);

// ---- the rankings

PvpRankItemDto ArenaRow(const Neighbours& people, const Board::Place& place) {
    const PlayerCard& who = place.who;
    // Asks for a single slime and takes it unchecked, so Slimes must give at least one for
    // everyone on a board.
    const PresetTowerDataDto slime = people.Slimes(who, 1).front();
    auto row = Described<PvpRankItemDto>(who);
    row.Rank = place.place;
    // Negative values show as 0, and the cast drops fractions: 12.9 becomes 12.
    row.Points = static_cast<std::int64_t>(std::max(place.value, 0.0));
    row.SlimeId = slime.towerId;
    row.SlimeSkin = slime.skinId;
    if (slime.artifactData) row.ArtifactId = slime.artifactData->artifactId;
    return row;
}

PvpRankDto ArenaRanks(Caller& caller, const Nothing&) {
    ArenaPlaces arena(caller);
    const Board group = arena.Group(), world = arena.World(100);
    PvpRankDto told{.WorldRankSelfLimit = 300, .Server = ZoneName};
    for (const Board::Place& place : group.rows) told.PersonalRankList.push_back(ArenaRow(arena.People(), place));
    for (const Board::Place& place : world.rows) told.GlobalRankInfos.push_back(ArenaRow(arena.People(), place));
    // A place of 0 means that the player isn't ranked, and then their own row stays unset. It is
    // told apart from the rows, so it doesn't depend on being among them.
    if (group.mine.place > 0) told.Mine = ArenaRow(arena.People(), group.mine);
    if (world.mine.place > 0) told.GlobalMine = ArenaRow(arena.People(), world.mine);
    return told;
}
const Serve arenaRanks(PvpGameApi::GetPvpRank, ArenaRanks);

}  // namespace
}  // namespace kelvrax::server
