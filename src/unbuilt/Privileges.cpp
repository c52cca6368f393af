#include "data/player/boosts/Privileges.h"
#include "commerce/AutoBattleCardController.h"

namespace kelvrax {

int PrivilegeControl::GetEffectivePrivilegeValueByType(PrivilegeType) {
    return 0;
}

bool AutoBattleCardController::ShouldAutoBattle() {
    return false;
}
engine::Task<> AutoBattleCardController::RequestSubscribePurchases() {
    co_return;
}

}  // namespace kelvrax
