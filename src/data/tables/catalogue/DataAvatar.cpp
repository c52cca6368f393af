/*
 * Finds avatars by id, and those of a type that a given entity unlocks.
 */
#include "data/tables/catalogue/DataAvatar.h"

#include "data/tables/Cells.h"

namespace kelvrax {

const DRAvatar* DataAvatar::getDrAvatar(int id) const {
    const DRAvatar* avatar = avatars_.GetDataRow(id);
    return avatar ? avatar : avatars_.GetDataRow(101);
}

std::vector<const DRAvatar*> DataAvatar::GeteDRAvatars(const std::string& type, int entityId) const {
    // A copy, so that the filtering leaves the group in byType_ whole for later calls.
    std::vector<const DRAvatar*> unlocked = byType_[type];
    std::erase_if(unlocked, [&](const DRAvatar* avatar) {
        const std::vector<int> ids = Numbers(avatar->EntityId);
        return std::find(ids.begin(), ids.end(), entityId) == ids.end();
    });
    return unlocked;
}

}  // namespace kelvrax
