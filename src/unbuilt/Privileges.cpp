/*
 * Says no to auto-battle whatever cards there are, while a single card with a Status above 0 makes
 * the card valid. The subscription request ends without sending anything.
 */
#include "commerce/AutoBattleCardController.h"
#include "data/player/store/AutoBattleCards.h"

namespace kelvrax {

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
