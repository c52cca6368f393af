// What an entity of the battlefield is shown with: where it appears. Records of certain entities derive from it and add
// what their class needs.
#pragma once

#include <optional>

#include "engine/app/UserData.h"
#include "engine/base/Geometry.h"

namespace kelvrax {

struct EntityData : engine::UserRecord {
    EntityData() = default;
    explicit EntityData(engine::Vec3 position, engine::Vec3 scale = {1, 1, 1}, std::optional<float> rotation = {})
        : Position(position), Scale(scale), Rotation(rotation) {}

    engine::Vec3 Position;
    engine::Vec3 Scale{1, 1, 1};
    std::optional<float> Rotation;  // degrees; none: it stands as its layout does
    bool TravelMode = false;        // shown beside the home, where heroes fight on by themselves

    void ApplyTransform(engine::Node& node) const override;
};

}  // namespace kelvrax
