// The anniversary's fireworks: nine prizes on a board, one of them the grand one. Each draw takes one off and costs
// more than the last. With the grand prize gone, gems fill the board up again; coins that were spent bring rewards on
// top.
#pragma once

#include <optional>

#include "data/player/ladders/Ladder.h"
#include "data/player/rewards/RewardProbability.h"
#include "data/tables/rows/GalaRows.h"

namespace kelvrax {

struct GalaFireworkDrawRecordDto {
    std::int32_t TotalDrawIndex = 0, Round = 0, PoolId = 0;
    std::string Rewards, ResolvedRewards;  // as the table writes them: what it held, and what came of it
    std::int64_t TimestampMs = 0;
    FIELDS(TotalDrawIndex, Round, PoolId, Rewards, ResolvedRewards, TimestampMs)
};

struct GalaFireworkDrawResult {
    const DRSettingGalaFireworkPool* prize = nullptr;  // none: nothing has changed
    std::vector<RewardsDto> rewards;
    int missing = 0;  // the material that didn't suffice
};

class GalaFireworkController {
public:
    using Prize = const DRSettingGalaFireworkPool*;
    static constexpr int ActId = 54, ResetDiamondCost = 3000;
    static constexpr const char* Event = "gift.54";

    static const Ladder Milestones;

    static std::vector<int> GetDrawnPoolIds();
    static std::vector<Prize> GetRemainingPool();  // in the order of the board
    static int GetCurrentDrawCost();               // 0: the board is empty
    static std::int64_t GetTotalCelebrationCoinConsumed();
    static std::vector<GalaFireworkDrawRecordDto> GetDrawRecords();  // newest first
    static RewardProbabilityPageVo Odds();                           // of the next draw

    static bool CanPlayGameplay();  // also after the end players may take what they have earned, but not draw
    static bool CanDraw();
    static bool CanResetPool();

    static engine::Task<GalaFireworkDrawResult> DoDraw();
    enum class Reset { Done, NotEnoughGems, Failed };
    static engine::Task<Reset> ResetPool();
};

}  // namespace kelvrax
