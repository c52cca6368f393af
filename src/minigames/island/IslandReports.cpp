/*
 * Turns a finished roll into one analytics event, with the kind of square, the balances after it
 * and the dates of the running event.
 */
#include "minigames/island/IslandReports.h"

#include "data/player/analytics/ReportText.h"
#include "data/player/materials/MaterialDataManager.h"
#include "engine/base/Log.h"
#include "minigames/hall/MiniGame.h"

namespace kelvrax {

void IslandReports::monopoly_dice_roll(const IslandGameDicesInfoDto& roll, const std::vector<RewardsDto>& rewards) {
    constexpr const char* Squares[] = {"dice_points", "diamonds",      "dice",        "gift_pack",
                                       "wheel_lucky", "wheel_fortune", "slot_machine"};
    // The names stand in the order of the reward types. A negative type becomes a huge number
    // here, so the one check below catches it as well as one past the end, and nothing is
    // reported.
    const auto square = static_cast<std::size_t>(roll.rewardType);
    if (square >= std::size(Squares))
        return engine::Log::Warning("What lies on square {} is unknown: {}", roll.currentPosition, roll.rewardType);
    const MiniGame& island = MiniGame::Get("island");
    const EventRun run = island.Run();
    // An event without phases gives 0 as its end.
    const std::int64_t end = run.phases.empty() ? 0 : run.phases.front().end;
    ReportEvent("monopoly_dice_roll",
                {{"multiplier", roll.multipliers > 0 ? roll.multipliers : roll.multiple},
                 {"dice_balance", MaterialDataManager::GetMaterialCount(EnumMaterial::IslandTreasureDice)},
                 {"dice_value", roll.multiple},
                 {"result_cell_type", Squares[square]},
                 {"points_balance", island.Points()},
                 {"rewards", MaterialDataManager::GetRewardStr(rewards)},
                 {"start_end_date", ReportText::Dates(run.start, end)}});
}

}  // namespace kelvrax
