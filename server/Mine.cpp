// How deep everybody has dug. Each hundred metres hold a chest, which is opened once.
#include "net/MiningApi.h"
#include "server/Members.h"
#include "server/Restored.h"
#include "server/Serve.h"
#include "server/people/Describe.h"
#include "server/people/Neighbours.h"

namespace kelvrax::server {
namespace {

// Also the depth of the first chest: OpenChest refuses anything less, which keeps 0 from passing
// as a multiple.
constexpr std::int64_t ChestEvery = 100;  // metres

struct Shaft {
    std::int64_t deepest = 0;
    std::vector<std::int64_t> chests;  // that were opened, by their depths
    FIELDS(deepest, chests)
};
constexpr const char* ShaftName = "mine";
// Registered without a merge, so on going back the whole record returns, the depth along with the
// opened chests.
const Restored shaft(ShaftName);

// A depth that is no deeper than the known one isn't stored, so late or repeated reports leave the
// record as it is.
DeepRespDto NoteDepth(Caller& caller, const DeepReqDto& ask) {
    Shaft shaft = caller.Load<Shaft>(ShaftName);
    if (ask.deep > shaft.deepest) {
        shaft.deepest = ask.deep;
        caller.Store(ShaftName, shaft);
    }
    return {};
}

// The chest is named by its depth, and the order of the checks decides the answer: with 280 metres
// dug, 250 is no chest, 200 is Claimed if it was opened before, and 300 is Behind.
DeepRespDto OpenChest(Caller& caller, const DeepReqDto& ask) {
    Shaft shaft = caller.Load<Shaft>(ShaftName);
    if (ask.deep < ChestEvery || ask.deep % ChestEvery != 0) return {DeepRespDto::Refused, "NO_CHEST"};
    if (std::ranges::count(shaft.chests, ask.deep) > 0) return {DeepRespDto::Claimed};
    if (ask.deep > shaft.deepest) return {DeepRespDto::Refused, DeepRespDto::Behind};
    shaft.chests.push_back(ask.deep);
    caller.Store(ShaftName, shaft);
    return {};
}

// ---- the ranking

// Neighbours dig since their second day. Of players it is what they last told, by report or with all else.
double Metres(Caller& caller, const Neighbours& people, const PlayerCard& who) {
    constexpr double EachDay = 44;
    if (Neighbours::IsMadeUp(who)) {
        const double day = people.GrowthDay(who, Neighbours::Skill::Mine);
        // Day 3.5 gives 44 * 2.5 = 110 metres. Before day 2 it is -1, the same mark that a player
        // without any depth gets below.
        return day < 2 ? -1 : std::floor(EachDay * (day - 1));
    }
    const Snapshot* snapshot = people.SnapshotOf(who);
    const std::int64_t told = snapshot && snapshot->PlayerDeepRecord ? snapshot->PlayerDeepRecord->MiningDeep : 0;
    // Either source may lag behind the other, so the deeper one counts.
    const std::int64_t deepest = std::max(told, caller.AllState().Load<Shaft>(who.memberId, ShaftName).deepest);
    return deepest > 0 ? static_cast<double>(deepest) : -1;
}

MiningRankItemDto Miner(const Neighbours& people, const Board::Place& place) {
    const PlayerCard& who = place.who;
    auto row = Described<MiningRankItemDto>(who);
    row.RankId = place.place;
    row.ConditionLong = static_cast<std::int64_t>(std::max(0.0, place.value));
    row.Server = ZoneName;
    // Three are asked for though one is shown: luck picks the leader among them, and with a single
    // one there would be nothing to pick.
    DescribeSlime(row, people.Slimes(who, 3).front());
    return row;
}

MiningRankDto Rank(Caller& caller, const MiningRankAsk&) {
    const Neighbours people(caller);
    const Board board = people.Ranked([&](const PlayerCard& who) { return Metres(caller, people, who); });
    MiningRankDto ranking{.MiningDeepOwn = Miner(people, board.mine)};
    for (const Board::Place& place : board.rows) ranking.MiningDeep.push_back(Miner(people, place));
    return ranking;
}

const Serve report(ReportDeep, NoteDepth), openChest(ReceiveDeepReward, OpenChest), rank(GetMiningRank, Rank);

}  // namespace
}  // namespace kelvrax::server
