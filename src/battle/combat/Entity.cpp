/*
 * Builds the tree of entities and takes it apart again: Destroy stops an entity's frames, drops
 * its Refs, destroys its children and hands its memory to MasterEntity.
 */
#include "battle/combat/Entity.h"

#include <algorithm>

#include "battle/combat/MasterEntity.h"
#include "engine/base/Log.h"

namespace kelvrax {
namespace {

std::int64_t lastId = 0;

}  // namespace

Entity::Entity(std::string battleAreaName) : id_(++lastId), battleAreaName_(std::move(battleAreaName)) {}
Entity::Entity(Entity* parent) : Entity(parent->battleAreaName_) {
    parent_ = parent;
}
Entity::~Entity() {
    SetUpdating(false);
}

Entity& Entity::Adopt(std::unique_ptr<Entity> child) {
    child->parent_ = this;
    children_.push_back(std::move(child));
    return *children_.back();
}

void Entity::Destroy() {
    if (disposed_) return;
    // Set before OnDestroy, so that a Destroy called from in there returns at once.
    disposed_ = true;
    try {
        OnDestroy();
    } catch (const std::exception& problem) {
        engine::Log::Error("{} couldn't end cleanly: {}", Name, problem.what());
    }
    SetUpdating(false);
    ForgetRefs();
    while (!children_.empty()) children_.back()->Destroy();  // each leaves the list
    // One without a parent isn't retired here; that is left to its owner.
    if (!parent_) return;
    auto& siblings = parent_->children_;
    const auto self =
        std::find_if(siblings.begin(), siblings.end(), [this](const auto& child) { return child.get() == this; });
    // Erasing the filled pointer would free this entity in the middle of its own Destroy.
    auto keep = std::move(*self);
    siblings.erase(self);
    MasterEntity::Retire(std::move(keep));
}

}  // namespace kelvrax
