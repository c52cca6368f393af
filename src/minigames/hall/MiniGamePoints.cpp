#include "minigames/hall/MiniGamePoints.h"

#include <list>

#include "data/player/Dots.h"
#include "data/tables/events/DataMiniGames.h"

namespace kelvrax {
namespace {

constexpr int LoopId = 100'000, MostLoops = 10'000;  // ids of one kind, and so many of them

// As many as the player has reached, and the next one.
void AddLoops(std::vector<LadderStep>& steps, int kind, int most, int points, const std::string& rewards,
              std::int64_t reached) {
    if (points < 1 || rewards.empty()) return;
    for (int count = 0; count < (most > 0 ? most : MostLoops); ++count) {
        const std::int64_t before = steps.empty() ? 0 : steps.back().need;
        if (before > reached) return;
        steps.push_back({kind * LoopId + count, before + points, {rewards}});
    }
}

std::vector<LadderStep> StepsOf(const MiniGame& game) {
    std::vector<LadderStep> steps;
    for (const DRIslandPointsReward* row : GetData<DataIslandPointsReward>().FindAll(game.name))
        steps.push_back({row->Id, row->TotalCondition, {row->Rewards}});
    const MiniGameDetailInfoResp* config = game.Config();
    if (!config || !config->pointRewardDto) return steps;
    const MiniGamePointRewardDto& loop = *config->pointRewardDto;
    const std::int64_t reached = game.Points();
    AddLoops(steps, 1, loop.loopNum1, loop.point1, loop.rewards1, reached);
    AddLoops(steps, 2, loop.loopNum2, loop.point2, loop.rewards2, reached);
    return steps;
}

const std::list<Dot> pointDots = [] {
    std::list<Dot> all;
    for (const MiniGame& game : MiniGame::All())
        all.emplace_back(game.DotName("points"),
                         [&game] { return game.Run().IsOn() && PointsRewards(game).HasReward(); });
    return all;
}();

}  // namespace

Ladder PointsRewards(const MiniGame& game) {
    return {.key = game.DotName("points"),
            .run = game.run,
            .steps = [&game] { return StepsOf(game); },
            .reached = [&game] { return game.Points(); }};
}

}  // namespace kelvrax
