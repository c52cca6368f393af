#include "data/player/boosts/Privileges.h"
#include "commerce/AutoBattleCardController.h"
#include "data/player/store/AutoBattleCards.h"

namespace kelvrax {

int PrivilegeControl::GetEffectivePrivilegeValueByType(PrivilegeType) {
    return 0;
}

bool AutoBattleCardController::ShouldAutoBattle() {
    return false;
}
bool AutoBattleCardController::IsAutoBattleCardValid() {
    return std::ranges::any_of(AutoBattleCardDataManager::CardInfo(),
                               [](const AutoBattleCardDto& card) { return card.Status > 0; });
}
engine::Task<> AutoBattleCardController::RequestSubscribePurchases() {
    co_return;
}

}  // namespace kelvrax
