/*
 * Passes the screen's size in pixels to AdapterComponent, then gives the main camera, if there is
 * one, the orthographic size that results.
 */
#include "ui/Adapter.h"

#include "engine/draw/Screen.h"
#include "engine/scene/Camera.h"
#include "framework/AdapterComponent.h"

namespace kelvrax {

void Adapter::AdaptUI(engine::FrameTime) {
    const engine::Vec2 pixels = engine::Screen::Pixels();
    AdapterComponent::Update(static_cast<int>(pixels.x), static_cast<int>(pixels.y));
    if (auto* camera = engine::Camera::Main()) camera->SetSize(AdapterComponent::GetOrthographicSize());
}

}  // namespace kelvrax
