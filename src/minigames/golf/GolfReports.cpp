/*
 * Reports a finished shot with its result, the clubs and points now held, the potions used and the
 * rewards won. The potions are read from the switches in GolfControl, so it must be called before
 * these are refreshed for the next shot.
 */
#include "minigames/golf/GolfReports.h"

#include "data/player/analytics/ReportText.h"
#include "data/player/materials/MaterialDataManager.h"

namespace kelvrax {

void GolfReports::golf_hit(const GolfShot& shot, const std::vector<RewardsDto>& won) {
    const MiniGame& golf = GolfGame();
    const GolfControl& control = GolfControl::Instance();
    // Without a running event an empty one stands in, so the report still goes out.
    const MiniGameInfoDto run = golf.Info() ? *golf.Info() : MiniGameInfoDto();
    // A switch is written as 1 or 0, as in strength:1/max_speed:0/bounce:0.
    const std::string buffs = fmt::format("strength:{:d}/max_speed:{:d}/bounce:{:d}", control.PropStrengthStatus,
                                          control.PropSpeedStatus, control.PropBounceStatus);
    ReportEvent("golf_hit", {{"multiplier", shot.multiple},
                             {"clubs_balance", MaterialDataManager::GetMaterialCount(EnumMaterial::GolfClubs)},
                             {"distance", shot.distance},
                             {"result_terrain", shot.holeId > 0 ? fmt::format("hole_{}", shot.holeId) : "regular"},
                             {"total_distance", golf.Points()},
                             {"buffs_used", buffs},
                             {"rewards", MaterialDataManager::GetRewardStr(won)},
                             {"start_end_date", ReportText::Dates(run.startTime, run.endTime)}});
}

}  // namespace kelvrax
