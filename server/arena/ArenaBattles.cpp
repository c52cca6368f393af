/*
 * Keeps battles as records of a member, each under its id, and hands out those ids from one
 * counter for the whole server. A battle that has a result is stored without its teams and shows
 * up in the pages that players ask for; one still under way is left out of them. Attacks by
 * neighbours are made up afterwards: AttackPlayer goes through the days since the last look, moves
 * the points of both sides and stores a battle for each attack.
 */
#include "server/arena/ArenaBattles.h"

#include "server/Serve.h"
#include "server/arena/ArenaRivals.h"

namespace kelvrax::server {
namespace {

constexpr const char *BattleRecord = "arenaBattle", *NumberRecord = "arenaBattles";

using Record = ArenaUserBattleRecord;

// A neighbour's attack on that day, if there was one
std::optional<Record> AttackOn(int day, Caller& caller, const ArenaPlaces& arena) {
    const ArenaRivals rivals(caller, arena);
    std::vector<PlayerCard> neighbours = rivals.Choose();
    std::erase_if(neighbours, [](const PlayerCard& who) { return !Neighbours::IsMadeUp(who); });
    if (neighbours.empty()) return {};
    const std::string date = std::to_string(day);
    // The day picks the neighbour in turn: day 20000 with 7 of them gives index 1, as 20000 = 7 *
    // 2857 + 1.
    const PlayerCard& who = neighbours[static_cast<std::size_t>(day) % neighbours.size()];
    if (arena.People().Luck(who, {"attack", date}) >= 0.5) return {};
    const double his = Neighbours::Strength(who), my = Neighbours::Strength(arena.People().Me());
    // With a strength of 300 against 100 the attack wins below 0.75.
    const bool won = arena.People().Luck(who, {"attack", date, "wins"}) < his / (his + my);
    Record battle{.id = ArenaBattles::NewId(caller.AllState()),
                  .arenaId = arena.Season().arenaId,
                  .attackerMemberId = who.memberId,
                  .matchablePlayerDto = rivals.Told(who),
                  .defenderMemberId = caller.Member().id};
    const DateTime at = DateTime(std::chrono::days(day)) + std::chrono::hours(6);
    battle.battleStartTime = battle.battleEndTime = std::min(at, caller.Now()).time_since_epoch().count();
    battle.battleResult = won ? Record::Won : Record::Lost;
    battle.pointsAwardedAttacker = won ? ArenaBattles::Defended : -ArenaBattles::Defended;
    battle.pointsAwardedDefender = -battle.pointsAwardedAttacker;
    return battle;
}

GetBattleRecordsResp Battles(Caller& caller, const PvpGameApi::GetBattleRecordsReq& ask) {
    std::vector<Record> battles;
    for (auto& [id, battle] : caller.LoadAll<Record>(BattleRecord))
        if (battle.battleResult) battles.push_back(std::move(battle));
    std::ranges::sort(battles, std::greater(),
                      [](const Record& one) { return std::pair(one.battleStartTime, one.id); });
    // Pages count from 1: page 3 with 20 rows begins at index 40. A page past the end begins at
    // the size of the list and stays empty.
    const auto rows = static_cast<std::size_t>(std::clamp(ask.rows, 1, 100)),
               from = std::min(battles.size(), rows * static_cast<std::size_t>(std::max(ask.page, 1) - 1));
    GetBattleRecordsResp page;
    for (std::size_t i = from; i < std::min(from + rows, battles.size()); ++i) page.list.push_back(battles[i]);
    return page;
}
const Serve battles(PvpGameApi::GetBattleRecords, Battles);

}  // namespace

// The first id is 1, so 0 in ArenaPart::battle can mean that there is no battle.
std::int64_t ArenaBattles::NewId(State& state) {
    const auto id = state.Load<std::int64_t>(0, NumberRecord) + 1;
    state.Store(0, NumberRecord, id);
    return id;
}

Record ArenaBattles::Find(Caller& caller, std::int64_t id) {
    return caller.Load<Record>(BattleRecord, std::to_string(id));
}

// Both teams are long, and nobody asks for them once it is over.
void ArenaBattles::Keep(State& state, std::int64_t member, Record battle) {
    // battle is a copy, so the caller's own keeps its teams.
    if (battle.battleResult) {
        battle.presetAttacker.clear();
        battle.presetDefender.reset();
        if (battle.matchablePlayerDto) battle.matchablePlayerDto->presetDefender.reset();
    }
    state.Store(member, BattleRecord, battle, std::to_string(battle.id));
}

void ArenaBattles::AttackPlayer(Caller& caller, ArenaPlaces& arena) {
    ArenaPart& mine = arena.Mine();
    // No more than 15 days are made up for: with attacksUntil 100 and today 120 it begins at 106.
    for (int day = std::max(mine.attacksUntil + 1, caller.Day() - 14); day <= caller.Day(); ++day) {
        std::optional<Record> battle = AttackOn(day, caller, arena);
        if (!battle) continue;
        // Protection of a rank can make the loss smaller than 8, so the record gets what Move
        // really took.
        battle->pointsAwardedDefender = arena.Move(mine, battle->pointsAwardedDefender);
        arena.MoveNeighbour(battle->attackerMemberId, battle->pointsAwardedAttacker);
        Keep(caller.AllState(), caller.Member().id, *battle);
    }
    mine.attacksUntil = caller.Day();
    arena.Keep();
}

}  // namespace kelvrax::server
