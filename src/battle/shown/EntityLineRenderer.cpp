#include "battle/shown/EntityLineRenderer.h"

namespace kelvrax {

void EntityLineRenderer::OnUpdate(engine::FrameTime frame) {
    EntityLogicEx::OnUpdate(frame);
    const auto* data = GetUserData().Get<EntityDataLine>();
    if (!data || !data->From || !data->To) return Hide();
    const engine::Vec3 from = data->From->WorldPosition(), way = data->To->WorldPosition() - from;
    GetNode().SetWorldPosition(from);
    line_.SetPoints({}, {way.x, way.y});
    line_.SetWidth(data->Width);
    line_.SetColor(data->Color);
    line_.SetEnabled(data->From->ActiveInTree());  // nothing shines out of a flower's mouth
}

}  // namespace kelvrax
