#include "battle/shown/ParallaxGround.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/draw/Image.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Camera.h"

namespace kelvrax {
namespace {

constexpr int Copies = 4;  // an even number, so that they meet when one comes round
constexpr float PixelsToWorld = 0.01f;

}  // namespace

ParallaxGround::ParallaxGround(std::string_view picture, float parallaxFacotr) : parallaxFacotr_(parallaxFacotr) {
    const engine::Sprite* sprite = engine::Sprites::Find(picture);
    if (!sprite) return;
    width_ = sprite->size.x * PixelsToWorld;
    for (int i = 0; i < Copies; ++i) {
        engine::Node& copy = GetNode().NewChild();
        copy.Add<engine::Image>(picture);
        copy.SetPosition({width_ * static_cast<float>(i - 1), 0});
        if (i % 2 == 0) copy.SetScale({-1, 1, 1});
        backgroundLayers_.push_back(&copy);
    }
}

void ParallaxGround::OnStart() {
    const engine::Camera* camera = engine::Camera::Main();
    if (!camera) {
        engine::Log::Error("未找到主摄像机，请确保场景中存在标签为MainCamera的激活摄像机");
        return SetEnabled(false);
    }
    last_ = camera->GetNode().WorldPosition().x;
}

void ParallaxGround::OnLateUpdate(engine::FrameTime) {
    const engine::Camera* camera = engine::Camera::Main();
    if (!camera || backgroundLayers_.empty()) return;
    const float now = camera->GetNode().WorldPosition().x, way = now - std::exchange(last_, now);
    if (way == 0) return;
    GetNode().SetWorldPosition(GetNode().WorldPosition() + engine::Vec3{way * parallaxFacotr_, 0});
    ReuseLayer(now, way);
}
void ParallaxGround::ReuseLayer(float camera, float way) {
    const float seen = (engine::Camera::Main()->ToWorld(engine::Screen::Pixels()).x - camera) * 2;
    const float out = (width_ + seen) / 2;
    const auto x = [](const engine::Node* copy) { return copy->WorldPosition().x; };
    const auto place = [](engine::Node* copy, float at) { copy->SetWorldPosition({at, copy->WorldPosition().y}); };
    auto& layers = backgroundLayers_;
    if (way > 0 && x(layers.front()) < camera - out) {
        place(layers.front(), x(layers.back()) + width_);
        std::ranges::rotate(layers, layers.begin() + 1);
    } else if (way < 0 && x(layers.back()) > camera + out) {
        place(layers.back(), x(layers.front()) - width_);
        std::ranges::rotate(layers, layers.end() - 1);
    }
}

}  // namespace kelvrax
