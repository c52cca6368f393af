#include "battle/shown/EntityDropBing200.h"

#include "ui/SoundExtension.h"

namespace kelvrax {

void EntityDropBing200::OnShow() {
    EntityLogicEx::OnShow();
    untilBurst_ = GetUserData().Get<EntityDropBing200Data>()->Novadelay;
    PlaySound(EnumSound::tf_ice200skill01);
}

void EntityDropBing200::OnUpdate(engine::FrameTime frame) {
    if (GetTimeSpacePause()) return;
    untilBurst_ -= frame.dt;
    if (untilBurst_ > 0) return;
    const auto do200Skill = GetUserData().Get<EntityDropBing200Data>()->Do200Skill;
    const engine::Vec3 place = GetNode().WorldPosition() + engine::Vec3{0, 0.5f};
    Hide();
    if (do200Skill && do200Skill(place)) PlaySound(EnumSound::tf_ice200skill02);
}

}  // namespace kelvrax
