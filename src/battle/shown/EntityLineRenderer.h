// A glowing line from one to another, as long as both are there: who drains whom, and who heals whom. It belongs to the
// phase that shows it.
//   drain_.ShowEntity<EntityLineRenderer>(EntityDataLine::Soul, EntityDataLine(HarmPoint(), tower.HitPoint()));
#pragma once

#include "battle/entities/EntityLogicEx.h"
#include "engine/draw/Line.h"

namespace kelvrax {

struct EntityDataLine : EntityData {
    static constexpr int Soul = 3084;
    EntityDataLine(engine::Node& from, engine::Node& to) : EntityData(from.WorldPosition()), From(from), To(to) {}
    engine::Ref<engine::Node> From, To;
    engine::Color Color{0.25f, 0.94f, 0.75f, 0.7f};
    float Width = 0.09f;
};

class EntityLineRenderer final : public EntityLogicEx {
public:
    void OnUpdate(engine::FrameTime frame) override;

private:
    engine::Line& line_ = GetNode().Add<engine::Line>();
};

}  // namespace kelvrax
