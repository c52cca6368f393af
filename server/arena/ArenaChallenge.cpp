// A challenge in the arena: from its price to what its result changes for both sides.
#include "server/Assets.h"
#include "server/ChatLog.h"
#include "server/Serve.h"
#include "server/arena/ArenaBattles.h"
#include "server/arena/ArenaRivals.h"

namespace kelvrax::server {
namespace {

constexpr const char *ResultRecord = "arenaResult", *TicketCode = "mt.50146";
constexpr std::int64_t PassForBattle = 10, PassForVictory = 20;

using Battle = ArenaUserBattleRecord;

// A challenged player of this server sees the same battle from the other side.
void TellDefender(Caller& caller, const ArenaPlaces& arena, Battle battle) {
    // battle is this function's own copy and turns into what the defender remembers; the
    // challenger's record stays as it was stored.
    State& state = caller.AllState();
    const std::string season = std::to_string(battle.arenaId);
    // For a neighbour, with an id from FirstId on, just the points move and no battle is stored.
    if (battle.defenderMemberId >= Neighbours::FirstId)
        return arena.MoveNeighbour(battle.defenderMemberId, battle.pointsAwardedDefender);
    // A player without a part in this season has no points to move and gets no record.
    if (!state.Has(battle.defenderMemberId, ArenaPlaces::Name, season)) return;
    auto part = state.Load<ArenaPart>(battle.defenderMemberId, ArenaPlaces::Name, season);
    // Their points may have changed since the battle began, so Move works from those stored now,
    // and the record gets the change that it returns.
    battle.pointsAwardedDefender = arena.Move(part, battle.pointsAwardedDefender);
    state.Store(battle.defenderMemberId, ArenaPlaces::Name, part, season);
    battle.matchablePlayerDto = ArenaRivals(caller, arena).Told(arena.People().Me());
    ArenaBattles::Keep(state, battle.defenderMemberId, battle);
}

void CountResult(Caller& caller, ArenaPlaces& arena, const MatchablePlayerInfo& other, bool won) {
    ArenaPart& mine = arena.Mine();
    // Move raises reached, so the old value is put by: a rank is congratulated on when it is new
    // to this season, not when it was lost and is regained.
    const int reached = mine.reached;
    arena.Move(mine, won ? other.victoryPoints : -other.defeatPoints);
    if (mine.reached > reached) ChatLog::Congratulate(caller);
    // A battle that wasn't won, even one that was left, brings 10; a victory brings 20 instead.
    mine.passPoints += won ? PassForVictory : PassForBattle;
    // The first victory of a day opens a new claim; later ones that day leave victoryClaimed
    // alone, so they don't open it again.
    if (won && mine.victoryDay != caller.Day()) {
        mine.victoryDay = caller.Day();
        mine.victoryClaimed = false;
    }
    // EndBattle accepts just the id that stands here, so a settled battle can't be counted again.
    mine.battle = 0;
    arena.Keep();
}

UpdateBattleResultResp SettleBattle(Caller& caller, ArenaPlaces& arena, Battle battle, int result) {
    const bool won = result == Battle::Won;
    // mine refers to the part that CountResult changes, so points and place are copied before that
    // call.
    const ArenaPart& mine = arena.Mine();
    const std::int64_t before = mine.points;
    const int placeBefore = arena.World(0).mine.place;
    CountResult(caller, arena, *battle.matchablePlayerDto, won);

    const ArenaConfigRank& rank = arena.RankOf(mine.points);
    UpdateBattleResultResp told{.battleResult = result, .defenseMemberId = battle.defenderMemberId};
    told.attackerPointsChange = mine.points - before;
    const std::int64_t defended = won ? -ArenaBattles::Defended : ArenaBattles::Defended;
    // Figured from the defender's points when the battle began: at 1003 in a protected rank from
    // 1000, a loss of 8 is told as -3. TellDefender works out the change to a player's stored
    // points for itself.
    told.defensePointsChange = arena.PointsAfter(battle.pointsDefender, defended) - battle.pointsDefender;
    told.currentPoints = mine.points;
    told.currentRank = rank.rankLevel;
    told.attackerRankConfig = rank;
    if (const ArenaConfigRank* next = arena.After(rank)) told.nextRankConfig = *next;
    told.firstVictoryClaimStatus = mine.VictoryOn(caller.Day());
    told.passPoint = mine.passPoints;
    told.leaderboardBeforeChallenge = placeBefore;
    told.leaderboardAfterChallenge = arena.World(0).mine.place;

    // Keep drops the teams of a battle that has a result, so this is set before it is stored.
    battle.battleResult = result;
    battle.battleEndTime = caller.Milliseconds();
    battle.pointsAwardedAttacker = told.attackerPointsChange;
    battle.pointsAwardedDefender = *told.defensePointsChange;
    ArenaBattles::Keep(caller.AllState(), caller.Member().id, battle);
    TellDefender(caller, arena, battle);
    if (won) ArenaRivals(caller, arena).NoteBeaten(battle.defenderMemberId);
    // A repeated EndBattle finds this answer and changes nothing.
    caller.Store(ResultRecord, told, std::to_string(battle.id));
    return told;
}

// Who begins another battle has left the one before.
void LeaveBattle(Caller& caller, ArenaPlaces& arena) {
    // Left isn't Won, so the challenger loses defeatPoints, as far as the rank's protection lets
    // them.
    if (const std::int64_t id = arena.Mine().battle)
        SettleBattle(caller, arena, ArenaBattles::Find(caller, id), Battle::Left);
}

void PayBattle(Caller& caller, ArenaPlaces& arena, ChallengeResp& told, int entry) {
    ArenaPart& mine = arena.Mine();
    if (arena.FreeLeft() > 0) {
        // The count belongs to freeDay: free battles of yesterday mustn't count today.
        if (mine.freeDay != caller.Day()) mine.freeBattles = 0;
        mine.freeDay = caller.Day();
        ++mine.freeBattles;
    } else {
        // Who asked for a free battle doesn't pay a ticket unawares. While free ones are left, one
        // of those is used whatever entry says.
        if (entry == PvpGameApi::ChallengeReq::Free) throw Refusal(PvpGameApi::NoFreeBattle, "No battle is free now");
        AssetChangeHisDto ticket{.assetCode = TicketCode, .uniqueCode = fmt::format("arena.{}", told.battleRecordId)};
        ticket.changedCount = -1;
        if (Assets::Get(caller, TicketCode).leftInTime < 1) throw Refusal(PvpGameApi::NoTicket, "There is no ticket");
        told.tickets = Assets::Change(caller, ticket);
        // Begun reads from this count how the battle was paid.
        told.subtractTicketCount = 1;
    }
    told.remainingFreeBattleCount = arena.FreeLeft();
}

Battle Begun(const Caller& caller, ArenaPlaces& arena, const ChallengeResp& told, const PresetAAllDataDto& attacker) {
    const std::int64_t points = arena.Mine().points;
    const MatchablePlayerInfo& rival = *told.matchablePlayerDto;
    Battle battle{.id = told.battleRecordId,
                  .arenaId = arena.Season().arenaId,
                  .attackerMemberId = caller.Member().id,
                  .matchablePlayerDto = rival,
                  .presetAttacker = rec::ToJson(attacker),
                  .rankAttacker = arena.RankOf(points).rankLevel,
                  .pointsAttacker = points,
                  .defenderMemberId = rival.memberId,
                  .presetDefender = told.presetDefender};
    battle.rankDefender = rival.currentRank;
    battle.pointsDefender = rival.currentPoints;
    battle.battleStartTime = caller.Milliseconds();
    battle.entryType = told.subtractTicketCount > 0 ? PvpGameApi::ChallengeReq::Ticket : PvpGameApi::ChallengeReq::Free;
    return battle;
}

ChallengeResp ChallengePlayer(Caller& caller, const PvpGameApi::ChallengeReq& ask) {
    ArenaPlaces arena(caller);
    if (!arena.IsOn()) throw Refusal(PvpGameApi::IsOver, "The season is being settled");
    const ArenaRivals rivals(caller, arena);
    const auto who = rivals.Offered(ask.defenderMemberId);
    if (!who) throw Refusal(PvpGameApi::HasChanged, "They can't be challenged any more");
    // Leaving comes before the rest, as it can change the player's points, which go into the new
    // battle below.
    LeaveBattle(caller, arena);

    auto told = caller.Configured<ChallengeResp>("pvpArena.season.challenge",
                                                 {{"duel", arena.People().DuelStrength(*who, arena.People().Me())}});
    // PayBattle builds the ticket's uniqueCode from this id, so it has to be there first.
    told.battleRecordId = ArenaBattles::NewId(caller.AllState());
    told.arenaId = arena.Season().arenaId;
    told.points = arena.Mine().points;
    told.matchablePlayerDto = rivals.Priced(*who);
    told.presetDefender = told.matchablePlayerDto->presetDefender;
    PayBattle(caller, arena, told, ask.entryType);
    arena.Mine().battle = told.battleRecordId;
    arena.Keep();
    ArenaBattles::Keep(caller.AllState(), caller.Member().id, Begun(caller, arena, told, ask.presetAttacker));
    return told;
}

UpdateBattleResultResp EndBattle(Caller& caller, const UpdateBattleResultReq& ask) {
    const std::string id = std::to_string(ask.battleRecordId);
    // Holds for a battle that was left, too: its stored answer says Left, whatever result comes in
    // now.
    if (caller.Has(ResultRecord, id)) return caller.Load<UpdateBattleResultResp>(ResultRecord, id);
    ArenaPlaces arena(caller);
    // 0 stands for no battle in Mine().battle and would match an ask for 0.
    if (ask.battleRecordId == 0 || arena.Mine().battle != ask.battleRecordId)
        throw Refusal(PvpGameApi::IsOver, "There is no such battle");
    const int result = std::clamp<int>(ask.battleResult, Battle::Won, Battle::Left);
    return SettleBattle(caller, arena, ArenaBattles::Find(caller, ask.battleRecordId), result);
}

const Serve challenge(PvpGameApi::Challenge, ChallengePlayer), endBattle(PvpGameApi::UpdateBattleResult, EndBattle);

}  // namespace
}  // namespace kelvrax::server
