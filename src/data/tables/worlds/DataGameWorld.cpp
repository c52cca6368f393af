/*
 * Checks the world rows once they are loaded and answers questions about a mode from its group of
 * rows. The lookups find rows by mode and chapter, then hand out the matching view by the row's
 * id.
 */
#include "data/tables/worlds/DataGameWorld.h"

namespace kelvrax {

// A set of mode and chapter pairs refuses the second of two equal ones, so GetGameWorldDtoByMode
// can stop at its first match.
void DataGameWorld::OnLoad() {
    std::set<std::pair<std::string, int>> chapters;
    for (const DRGameWorld& row : rows_) {
        if (!chapters.emplace(row.GameMode, row.RealWorldId).second) {
            throw rec::FormatError(fmt::format("GameWorld has chapter {} of {} twice", row.RealWorldId, row.GameMode));
        }
    }
}

std::vector<const GameWorldData*> DataGameWorld::GetAllGameWorldDataByMode(const std::string& mode) const {
    std::vector<const GameWorldData*> worlds;
    for (const DRGameWorld* row : byMode_[mode]) worlds.push_back(worlds_.Find(row->Id));
    return worlds;
}

const GameWorldData* DataGameWorld::GetGameWorldDtoByMode(const std::string& mode, int realWorldId) const {
    for (const DRGameWorld* row : byMode_[mode]) {
        if (row->RealWorldId == realWorldId) return worlds_.Find(row->Id);
    }
    return nullptr;
}

// Compares chapters, so the rows need no order. Only chapters above 0 count.
const DRGameWorld* DataGameWorld::GetMaxGameWorld(GameMode mode) const {
    const DRGameWorld* last = nullptr;
    for (const DRGameWorld* row : byMode_[std::string(rec::NameOf(mode))]) {
        if (row->RealWorldId > (last ? last->RealWorldId : 0)) last = row;
    }
    return last;
}

}  // namespace kelvrax
