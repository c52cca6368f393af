/*
 * Places an enemy's node: after the base transform, Position is set as world coordinates.
 */
#include "battle/records/SpawnData.h"

#include "engine/scene/Node.h"

namespace kelvrax {

void EntityDataEnemy::ApplyTransform(engine::Node& node) const {
    EntityData::ApplyTransform(node);
    node.SetWorldPosition(Position);
}

}  // namespace kelvrax
