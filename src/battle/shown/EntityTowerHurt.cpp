#include "battle/shown/EntityTowerHurt.h"

#include "engine/motion/Sequence.h"
#include "framework/text/NumberUtil.h"

namespace kelvrax {

using engine::Tween;

void EntityTowerHurt::OnShow() {
    DamageNumber::OnShow();
    Play();
}
void EntityTowerHurt::RefreshUI(float value) {
    Data().Value = std::floor(value);
    Play();
}

// It stays readable however fast the battle goes.
void EntityTowerHurt::Play() {
    const float appear = engine::Clock::Speed() / 6, vanish = appear * 3, rise = appear * 4;
    engine::Node& node = GetNode();
    const bool boss = Data().IsBossChallenge;
    Tween::KillOf(node);
    SetAmount(NumberUtil::Short(Data().Value));
    SetSize(boss ? 1.2f : 1);
    SetFade(0);
    StandAt({0, boss ? 1.1f : 0});
    engine::Sequence::New()
        .Append(FadeTo(1, appear))
        .Append(FadeTo(0, vanish))
        .Insert(appear, Tween::Move(node, node.Position() + engine::Vec3{0, boss ? 0.5f : 0.4f}, rise))
        .SetTarget(node)
        .OnDone([this] { Hide(); });
}

}  // namespace kelvrax
