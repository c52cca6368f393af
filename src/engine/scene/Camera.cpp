#include "engine/scene/Camera.h"

#include "engine/scene/Node.h"

namespace kelvrax::engine {
namespace {

Vec2 screen{1125, 2340};

std::vector<Camera*>& All() {  // that run, the longest first
    static std::vector<Camera*> cameras;
    return cameras;
}

}  // namespace

Camera* Camera::Main() { return All().empty() ? nullptr : All().front(); }
void Camera::SetScreen(Vec2 pixels) { screen = pixels; }
Vec2 Camera::Screen() { return screen; }

void Camera::OnEnable() { All().push_back(this); }
void Camera::OnDisable() { std::erase(All(), this); }

float Camera::Size() const { return size_.value_or(DesignWidth / Aspect() / 2); }

Affine Camera::Matrix() const {
    const Vec2 middle = GetNode().WorldPosition().Flat();
    const float scale = screen.y / 2 / Size();
    return {scale, 0, 0, scale, screen.x / 2 - middle.x * scale, screen.y / 2 - middle.y * scale};
}

Vec2 Camera::ToView(Vec3 world) const {
    const Vec2 point = ToScreen(world);
    return {point.x / screen.x, point.y / screen.y};
}

}  // namespace kelvrax::engine
