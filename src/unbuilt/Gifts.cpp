#include "data/player/gifts/GiftBagDataManager.h"

namespace kelvrax {

bool GiftBagDataManager::ClearMemberGift(int) {
    return false;
}
bool GiftBagDataManager::IsActActive(int) {
    return false;
}
void GiftBagDataManager::RemoveUnlockDo(int) {}

}  // namespace kelvrax
