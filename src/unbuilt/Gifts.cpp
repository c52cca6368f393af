/*
 * Answers false to each gift question here, whatever the id, and RemoveUnlockDo changes nothing.
 */
#include "commerce/GiftBagService.h"
#include "data/player/gifts/GiftBagDataManager.h"

namespace kelvrax {

bool GiftBagDataManager::ClearMemberGift(int) {
    return false;
}
bool GiftBagDataManager::IsActActive(int) {
    return false;
}
void GiftBagDataManager::RemoveUnlockDo(int) {}

bool GiftBagService::IsActActive(int) {
    return false;
}
bool GiftBagService::CanBuyAct(int) {
    return false;
}

}  // namespace kelvrax
