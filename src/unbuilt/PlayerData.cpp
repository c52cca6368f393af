/*
 * Hands the reward back as it came, without converting it.
 */
#include "data/player/rewards/HourCoinController.h"

namespace kelvrax {

RewardsDto HourCoinController::GetHourCoin(RewardsDto reward) {
    return reward;
}

}  // namespace kelvrax
