#include "data/player/profile/MemberController.h"
#include "data/player/rewards/HourCoinController.h"

namespace kelvrax {

RewardsDto HourCoinController::GetHourCoin(RewardsDto reward) {
    return reward;
}

void MemberController::ResetNickColor(bool, bool) {}

}  // namespace kelvrax
