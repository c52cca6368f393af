/*
 * Lays out the steps of a game's points, first the rows of the table and then up to two kinds of
 * loops that the server tells, and records what was taken. StepsOf starts the loops behind all the
 * points that earlier rounds used up, so a taken round leaves the steps, while a taken row stays
 * and is listed as claimed. Take writes both into the record of the current cycle; records of
 * other cycles wait in OtherRuns. The id of a loop's step carries its kind and round, which LoopOf
 * and CodeOf read back.
 */
#include "minigames/hall/MiniGamePoints.h"

#include <list>

#include "data/TaskEnums.h"
#include "data/player/Dots.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/events/DataMiniGames.h"
#include "framework/events/TaskRenewEventArgs.h"
#include "framework/storage/DBComponent.h"
#include "framework/text/StringUtility.h"

namespace kelvrax {
namespace {

int CycleOf(const MiniGame& game) {
    return game.Config() ? game.Config()->baseInfo.cycleId.value_or(0) : 0;
}

// Of all games, for no two have the same cycle.
constexpr Value<std::map<std::int32_t, IslandPointsDto>> OtherRuns{"miniGame.otherPointRewards"};

IslandPointsDto TakenOf(const MiniGame& game) {
    const int cycle = CycleOf(game);
    IslandPointsDto taken = game.pointsTaken.Get();
    // The stored record is of one cycle only. If that is another one, the map is asked, where an
    // unknown cycle gives an empty record.
    if (taken.CycleId != cycle) taken = OtherRuns.Get()[cycle];
    taken.CycleId = cycle;
    return taken;
}

// ---- the steps

const auto& RowsOf(const MiniGame& game) {
    // The last row counts as the end of the table, so the rows have to come in rising order.
    return GetData<DataIslandPointsReward>().FindAll(game.name);
}

// What comes again when all rows are taken. The second kind waits until the first has come as often as it may.
struct Loop {
    // points is what one round needs, most how often it may come; 0 there means without end.
    int id = 0, most = 0, points = 0;
    std::string rewards;
};
constexpr int LoopIds = 100'000;        // ids of the first kind begin here, those of the second at twice as many
// Round 3 of the first kind is 1048576 + 3. Ids of rows and counts of rounds must stay below this
// number, or LoopOf takes one kind for another.
constexpr int RepeatedSteps = 1 << 20;  // and so do their steps, one for each time

std::vector<Loop> LoopsOf(const MiniGame& game) {
    std::vector<Loop> loops;
    const MiniGameDetailInfoResp* config = game.Config();
    // Without rows there are no loops either, for they go on from the last row.
    if (!config || !config->pointRewardDto || RowsOf(game).empty()) return loops;
    const MiniGamePointRewardDto& told = *config->pointRewardDto;
    for (const Loop& loop : {Loop{told.id + LoopIds, told.loopNum1, told.point1, told.rewards1},
                             Loop{told.id + 2 * LoopIds, told.loopNum2, told.point2, told.rewards2}}) {
        // Rounds of 0 points without end would keep StepsOf going for ever. Stopping here instead
        // of skipping keeps the second kind at index 1, where LoopOf looks for it.
        if (loop.points < 1 || loop.rewards.empty()) break;
        loops.push_back(loop);
    }
    return loops;
}

int CountOf(const IslandPointsDto& taken, const Loop& loop) {
    const auto found = taken.RemoteCycleRewardsCountMap.find(loop.id);
    return found == taken.RemoteCycleRewardsCountMap.end() ? 0 : found->second.RemoteCycleCount;
}

// Where the loops go on: behind the last row, with all that they have used up.
std::int64_t LoopsBegin(const MiniGame& game, const IslandPointsDto& taken) {
    const std::int64_t fullRound = std::string_view(game.name) == "Island" ? 10'000 : 25'000;
    std::int64_t points = RowsOf(game).back()->TotalCondition + taken.CycleRewardsCount * fullRound;
    // Sums the points noted when each round was taken, so a new size doesn't move what is past. A
    // last row of 5000 and three rounds of 800 give 7400, if CycleRewardsCount is 0.
    for (const auto& [id, loop] : taken.RemoteCycleRewardsCountMap) points += loop.RemoteCycleTotalPoint;
    return points;
}

// Of what comes again: as often as the player has reached it, and the next one.
std::vector<LadderStep> StepsOf(const MiniGame& game) {
    std::vector<LadderStep> steps;
    for (const DRIslandPointsReward* row : RowsOf(game))
        steps.push_back({row->Id, row->TotalCondition, {row->Rewards}});
    if (steps.empty()) return steps;
    const IslandPointsDto taken = TakenOf(game);
    std::int64_t need = LoopsBegin(game, taken);
    int kind = 0;
    for (const Loop& loop : LoopsOf(game)) {
        ++kind;
        for (int count = CountOf(taken, loop); loop.most == 0 || count < loop.most; ++count) {
            // Ends behind the first step out of reach. From 5000, with rounds of 800 and 6700
            // points, come 5800, 6600 and 7400: two to claim and the next one.
            if (need > game.Points()) return steps;
            need += loop.points;
            steps.push_back({kind * RepeatedSteps + count, need, {loop.rewards}});
        }
    }
    return steps;
}

const Loop* LoopOf(const std::vector<Loop>& loops, const Ladder::Claim& claim) {
    // 1048579 / 1048576 - 1 is 0, the first kind. The pointer leads into loops, which the caller
    // has to keep alive.
    return claim.id < RepeatedSteps ? nullptr : &loops[static_cast<std::size_t>(claim.id / RepeatedSteps - 1)];
}

// ---- what was taken

std::vector<Ladder::Claim> ClaimedOf(const MiniGame& game) {
    std::vector<Ladder::Claim> claims;
    for (const int id : TakenOf(game).RewardIdList) claims.push_back({id, 0});
    return claims;
}

void Take(const MiniGame& game, const Ladder::Claim& claim) {
    const std::vector<Loop> loops = LoopsOf(game);
    IslandPointsDto taken = TakenOf(game);
    if (const Loop* loop = LoopOf(loops, claim)) {
        IslandPointsRemoteRecordDto& record = taken.RemoteCycleRewardsCountMap[loop->id];
        record.RemoteRewardId = loop->id;
        ++record.RemoteCycleCount;
        record.RemoteCycleTotalPoint += loop->points;
    } else {
        taken.RewardIdList.push_back(claim.id);
        // Adds 1 for the last row and 0 for any other.
        taken.FullRewardClaims += claim.id == RowsOf(game).back()->Id;
    }
    const IslandPointsDto last = game.pointsTaken.Get();
    // Puts the record of the other run aside before it is replaced: with 41 stored and 42 current,
    // 41 goes into OtherRuns.
    if (last.CycleId != taken.CycleId)
        ChangeRun(OtherRuns, last.CycleId, taken.CycleId, [&last](IslandPointsDto& other) { other = last; });
    game.pointsTaken.Set(taken);
    // The event waits for the commit, so that its listeners find the claim already stored.
    if (std::string_view(game.name) == "Island")
        DBComponent::AfterCommit([] {
            Fire(TaskRenewEventArgs{.FireTaskConditionDtos = {{1, TaskEnums::IslandOpenPointRewards}}});
        });
}

// The server gives everything once for each of these.
std::string CodeOf(const MiniGame& game, const Ladder::Claim& claim) {
    const std::vector<Loop> loops = LoopsOf(game);
    const Loop* loop = LoopOf(loops, claim);
    // The round keeps the codes of a loop apart: Golf_Point_42_3_100007 for round 3, against
    // Golf_Point_42_0_12 for row 12.
    return fmt::format("{}{}Point_{}_{}_{}", game.name, std::string_view(game.name) == "Golf" ? "_" : "", CycleOf(game),
                       loop ? claim.id % RepeatedSteps : 0, loop ? loop->id : claim.id);
}

AppMetricaDataDto SourceOf(const MiniGame& game) {
    const std::string name = StringUtility::CamelCaseToUnderlineSnakeCase(game.name);
    const std::vector<Loop> loops = LoopsOf(game);
    std::int64_t reached = 0;
    for (const LadderStep& step : StepsOf(game)) {
        const Loop* loop = LoopOf(loops, {step.id});
        // Steps rise, so the last one reached stays. A row gives its whole need, a loop only the
        // size of its round: 800 and not 6600.
        if (step.need <= game.Points()) reached = loop ? loop->points : step.need;
    }
    return {.Action = "get",
            .Screen = name + "_window",
            .Source = name == "island" ? "mini_game_point" : "mini_game_" + name + "_point",
            .ItemId = fmt::format("reach_{}_points_{}", reached, name),
            .Type = "material"};
}

const std::list<Dot> pointDots = [] {
    std::list<Dot> all;
    for (const MiniGame& game : MiniGame::All())
        all.emplace_back(game.DotName("points"),
                         [&game] { return game.Run().IsOn() && PointsRewards(game).HasReward(); });
    return all;
}();

}  // namespace

// source is worked out at once, the rest when asked, so a ladder that is kept goes on naming the
// step reached when it was built.
Ladder PointsRewards(const MiniGame& game) {
    return {.key = game.DotName("points"),
            .run = game.run,
            .source = SourceOf(game),
            .steps = [&game] { return StepsOf(game); },
            .reached = [&game] { return game.Points(); },
            .claimed = [&game] { return ClaimedOf(game); },
            .record = [&game](const Ladder::Claim& claim) { Take(game, claim); },
            .code = [&game](const Ladder::Claim& claim) { return CodeOf(game, claim); }};
}

std::vector<IslandPointsRewardDto> GetPointsRewardInfo(const MiniGame& game) {
    std::vector<IslandPointsRewardDto> lines;
    for (const DRIslandPointsReward* row : RowsOf(game))
        lines.push_back({.NowCondition = game.Points(),
                         .TotalCondition = row->TotalCondition,
                         .RewardsDtos = RewardUtil::Read(row->Rewards, false)});
    return lines;
}

// The kind that comes next.
std::optional<IslandPointsRewardDto> GetPointsRewardInfoCycle(const MiniGame& game) {
    std::optional<IslandPointsRewardDto> line;
    const IslandPointsDto taken = TakenOf(game);
    for (const Loop& loop : LoopsOf(game)) {
        // Stays with a kind that has rounds left: 3 of 5 taken shows the first, 5 of 5 the second.
        // When all are used up the last one is shown, with its full count.
        if (line && (line->LoopNum == 0 || line->ReceiveLoopNum < line->LoopNum)) break;
        line = {.TotalCondition = loop.points,
                .RewardsDtos = RewardUtil::Read(loop.rewards, false),
                .ShowCompleteType = false,
                .LoopNum = loop.most,
                .ReceiveLoopNum = CountOf(taken, loop)};
    }
    return line;
}

}  // namespace kelvrax
