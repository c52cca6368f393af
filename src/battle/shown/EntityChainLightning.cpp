#include "battle/shown/EntityChainLightning.h"

#include <algorithm>
#include <vector>

#include "battle/LevelControl.h"
#include "data/EnumEntity.h"
#include "engine/draw/Painter.h"

namespace kelvrax {
namespace {

constexpr float Seen = 2, Speed = 20;       // seconds once it has arrived; units a second
constexpr float Step = 0.35f, Jag = 0.14f;  // between two corners, and how far they stand out
constexpr std::pair<float, engine::Color> Layers[] = {
    {0.17f, engine::Color::Hex(0x6a5cc8)}, {0.1f, engine::Color::Hex(0xffe94a)}, {0.04f, engine::Color::Hex(0xffffff)}};

struct EntityDataBolt : EntityData {
    EntityDataBolt(engine::Vec3 from, engine::Vec3 to) : EntityData(from), To(to) {}
    engine::Vec3 To;
};

}  // namespace

void EntityChainLightning::Jump(LevelControl& level, engine::Vec3 from, engine::Vec3 to) {
    level.ShowEntity<EntityChainLightning>(EnumEntity::EntityChainLightning, EntityDataBolt(from, to));
}
void EntityChainLightning::OnShow() {
    EntityLogicEx::OnShow();
    const auto* data = GetUserData().Get<EntityDataBolt>();
    bolt_.way = data ? (data->To - data->Position).Flat() : engine::Vec2();
    bolt_.reached = 0;
    bolt_.left = Seen;
}
void EntityChainLightning::OnUpdate(engine::FrameTime frame) {
    EntityLogicEx::OnUpdate(frame);
    bolt_.reached += frame.dt * Speed / std::max(bolt_.way.Length(), 0.01f);
    if (bolt_.reached > 1) bolt_.left -= frame.dt;
    if (bolt_.left <= 0) Hide();
}

void EntityChainLightning::Bolt::OnPaint(engine::Painter& painter) {
    const float length = way.Length();
    const int corners = std::max(static_cast<int>(length / Step), 1);
    const engine::Vec2 aside = length > 0 ? engine::Vec2{-way.y, way.x} * (Jag / length) : engine::Vec2();
    std::vector<engine::Vec2> points;
    for (int i = 0; i <= corners && static_cast<float>(i) <= reached * static_cast<float>(corners) + 1; ++i) {
        const bool end = i == 0 || i == corners;
        points.push_back(way * (static_cast<float>(i) / static_cast<float>(corners)) + aside * (end     ? 0.f
                                                                                                : i % 2 ? 1.f
                                                                                                        : -1.f));
    }
    const float strength = std::min(left / Seen * 2, 1.f);
    for (auto [width, color] : Layers) {
        color.a *= strength;
        painter.Strip(points, width, color, color);
    }
}

}  // namespace kelvrax
