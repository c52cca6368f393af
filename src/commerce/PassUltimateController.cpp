/*
 * Works out the pass experience for one cleared wave: 10, raised by the privilege's percentage.
 */
#include "commerce/PassUltimateController.h"

#include "data/player/boosts/Privileges.h"

namespace kelvrax {

int PassUltimateController::GetWaveExp() {
    constexpr float Exp = 10;
    const int more = PrivilegeControl::GetEffectivePrivilegeValueByType(PrivilegeType::GameExpPerWave);
    // The fraction is cut: 25 percent more makes 12.5, which gives 12.
    return static_cast<int>((1 + static_cast<float>(more) / 100) * Exp);
}

}  // namespace kelvrax
