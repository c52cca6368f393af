/*
 * Runs all updating entities from one list that every battle shares, skips those whose area stands
 * still, then closes the gaps in the list and frees what was retired. Each entity knows its own
 * index, which lets it leave the list without a search. Pauses and stopped time are two separate
 * sets of area names.
 */
#include "battle/combat/MasterEntity.h"

#include <set>
#include <vector>

#include "battle/combat/Entity.h"
#include "engine/base/Log.h"

namespace kelvrax {
namespace {

struct Master {
    std::vector<Entity*> updating;  // gaps where one has stopped
    std::vector<std::unique_ptr<Entity>> retired;
    std::set<std::string> frozenAreas, pausedAreas;

    bool Rests(const std::string& area) const {
        return (!frozenAreas.empty() && frozenAreas.contains(area)) ||
               (!pausedAreas.empty() && pausedAreas.contains(area));
    }
};
Master& TheMaster() {
    static Master* const master = new Master;  // entities may outlive static objects
    return *master;
}

}  // namespace

void Entity::SetUpdating(bool updating) {
    auto& list = TheMaster().updating;
    if (updating == (updatingAt_ >= 0) || (updating && disposed_)) return;
    if (updating) {
        updatingAt_ = static_cast<int>(list.size());
        list.push_back(this);
    } else {
        // Leaves a gap instead of erasing: the indices of the others, and a loop in Update that is
        // under way, stay right.
        list[updatingAt_] = nullptr;
        updatingAt_ = -1;
    }
}

void MasterEntity::Update(float dt) {
    Master& master = TheMaster();
    // Whoever is added meanwhile begins with the next frame.
    for (std::size_t i = master.updating.size(); i-- > 0;) {
        Entity* entity = master.updating[i];
        if (!entity || master.Rests(entity->battleAreaName_)) continue;
        // One that throws loses the rest of its own frame; the others still get theirs.
        try {
            entity->Update(dt);
        } catch (const std::exception& problem) {
            engine::Log::Exception("A fighter, or what works on one, failed in its frame", problem);
        }
    }
    // Moves the rest together in their order and renumbers them: A, gap, C becomes A, C, and C's
    // index goes from 2 to 1.
    std::size_t kept = 0;
    for (Entity* entity : master.updating) {
        if (!entity) continue;
        entity->updatingAt_ = static_cast<int>(kept);
        master.updating[kept++] = entity;
    }
    master.updating.resize(kept);
    // Freed when this goes out of scope. Whatever is retired during that lands in the emptied list
    // and waits for the next frame.
    const auto freed = std::move(master.retired);
}

void MasterEntity::Clear() {
    TheMaster().pausedAreas.clear();
    TheMaster().frozenAreas.clear();
}
// Pauses aren't counted: one Resume ends several. An area that is also in time-space pause rests
// until both are lifted.
void MasterEntity::Pause(const std::string& battleAreaName) {
    TheMaster().pausedAreas.insert(battleAreaName);
}
void MasterEntity::Resume(const std::string& battleAreaName) {
    TheMaster().pausedAreas.erase(battleAreaName);
}
void MasterEntity::TimeSpacePause(const std::string& battleAreaName) {
    TheMaster().frozenAreas.insert(battleAreaName);
}
void MasterEntity::ResumeTimeSpacePause(const std::string& battleAreaName) {
    TheMaster().frozenAreas.erase(battleAreaName);
}
bool MasterEntity::GetTimeSpacePause(const std::string& battleAreaName) {
    const auto& frozen = TheMaster().frozenAreas;
    return !frozen.empty() && frozen.contains(battleAreaName);
}
void MasterEntity::Retire(std::unique_ptr<Entity> entity) {
    TheMaster().retired.push_back(std::move(entity));
}

}  // namespace kelvrax
