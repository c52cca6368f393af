/*
 * Puts a node where its record says; without a rotation its angle stays untouched.
 */
#include "battle/entities/EntityData.h"

#include "engine/scene/Node.h"

namespace kelvrax {

void EntityData::ApplyTransform(engine::Node& node) const {
    node.SetPosition(Position);
    node.SetScale(Scale);
    if (Rotation) node.SetAngle(*Rotation);
}

}  // namespace kelvrax
