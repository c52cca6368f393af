/*
 * Builds what the statistics are told about the dragon nest: Metrica labels goods won at the
 * pinball, and dragon_orb_action sends a finished game with its rewards. The balances are read at
 * the moment of the call, so call it after the rewards are booked if they are to be included.
 */
#include "minigames/pinball/PinballReports.h"

#include "data/player/analytics/ReportText.h"
#include "data/player/materials/MaterialDataManager.h"
#include "minigames/hall/MiniGame.h"

namespace kelvrax::PinballReports {

AppMetricaDataDto Metrica(std::string itemId) {
    return {.Action = "get",
            .Screen = "dragon_nest_magic_orb_window",
            .Source = "mini_game_dragon_nest_magic_orb_pinball",
            .ItemId = std::move(itemId),
            .Type = "material"};
}

void dragon_orb_action(std::string_view game, const std::vector<RewardsDto>& rewards, int multiplier) {
    const MiniGame& nest = MiniGame::Get("dragon");
    const MiniGameDetailInfoResp* config = nest.Config();
    // Without a configuration an empty run is used, and both dates go out as 0.
    const MiniGameBaseInfo run = config ? config->baseInfo : MiniGameBaseInfo();
    Parameters about{
        {"pinball_ball_balance", MaterialDataManager::GetMaterialCount(EnumMaterial::MagicOrbs)},
        {"treasure_hunt_ball_balance", MaterialDataManager::GetMaterialCount(EnumMaterial::DragonBalls)},
        {"game", std::string(game)},
        {"gragon_scale_balance", nest.Points()},
        {"rewards", MaterialDataManager::GetRewardStr(rewards)},
        {"start_end_date", ReportText::Dates(run.startTime.value_or(0), run.endTime.value_or(0))},
    };
    // Left out at 1 as well as at 0, so a round at a multiplier of 1 reports none.
    if (multiplier > 1) about = about + Parameters{{"multiplier", multiplier}};
    ReportEvent("dragon_orb_action", about);
}

}  // namespace kelvrax::PinballReports
