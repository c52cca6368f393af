#include "data/player/materials/MaterialsController.h"
#include "data/player/rewards/HourCoinController.h"

namespace kelvrax {

RewardsDto HourCoinController::GetHourCoin(RewardsDto reward) {
    return reward;
}

bool MaterialsController::CanUseMaterial(int) {
    return false;
}
bool MaterialsController::UseMaterial(int, const AppMetricaDataDto&) {
    return false;
}

}  // namespace kelvrax
