/*
 * Groups the library entries by the entities that they list, and finds debuffs by name.
 */
#include "data/tables/enemies/DataEnemyLibrary.h"

#include "data/tables/Cells.h"

namespace kelvrax {

void DataEnemyLibrary::OnLoad() {
    byEntity_.clear();
    for (const DREnemyLibrary& entry : entries_) {
        // An entry that lists several entities is filed under each of them, and an entity may have
        // several entries.
        for (const int entity : Numbers(entry.EntityId)) byEntity_[entity].push_back(&entry);
    }
}

const std::vector<const DREnemyLibrary*>& DataEnemyLibrary::GetDataByEntityId(int entityId) const {
    // The result is a reference, so a miss needs a vector that outlives the call.
    static const std::vector<const DREnemyLibrary*> none;
    const auto found = byEntity_.find(entityId);
    return found == byEntity_.end() ? none : found->second;
}

std::vector<const DREnemyLibraryDebuff*> DataEnemyLibraryDebuff::GetDataByNames(
    const std::vector<std::string>& names) const {
    std::vector<const DREnemyLibraryDebuff*> found;
    for (const std::string& name : names) {
        // Unknown names are skipped, so positions in the result need not match those in names.
        if (const DREnemyLibraryDebuff* debuff = byName_.Find(name)) found.push_back(debuff);
    }
    return found;
}

}  // namespace kelvrax
