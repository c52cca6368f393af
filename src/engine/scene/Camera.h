// Looks at the world from its node's position, straight and without perspective. The camera that runs longest is the
// main one; while none runs the world isn't shown. Points on the screen are pixels from its bottom left, as overlays
// count them.
#pragma once

#include <optional>

#include "engine/base/Geometry.h"
#include "engine/scene/Component.h"

namespace kelvrax::engine {

class Camera : public Component {
public:
    static Camera* Main();

    // Half the height of the world that it sees. Until it is set, the width of the design screen is seen.
    float Size() const;
    void SetSize(float size) { size_ = size; }

    // Bends the picture of the world, by this share of the screen's height at its sides: up, or down below 0. Only the
    // picture: everything stays where it is.
    float Curvature() const { return curvature_; }
    void SetCurvature(float curvature) { curvature_ = curvature; }

    Vec2 ToScreen(Vec3 world) const { return Matrix() * world.Flat(); }
    Vec3 ToWorld(Vec2 screen) const { return Matrix().Inverse() * screen; }
    Affine Matrix() const;  // from the world to the screen

    void OnEnable() override;
    void OnDisable() override;

private:
    static constexpr float DesignWidth = 11.25f;
    std::optional<float> size_;
    float curvature_ = 0;
};

}  // namespace kelvrax::engine
