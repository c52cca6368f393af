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

// Times are real ones: the number stays readable however fast the battle goes.
void EntityTowerHurt::Play() {
    engine::Node& node = GetNode();
    const bool boss = Data().IsBossChallenge;
    const engine::Vec3 base = Anchor() + engine::Vec3{0, boss ? 1.1f : 0};
    Tween::KillOf(node);
    SetAmount(NumberUtil::cover(Data().Value));
    node.SetAlpha(0);
    node.SetScale(boss ? 1.2f : 1);
    node.SetWorldPosition(base);
    Tween::Fade(node, 1, 1 / 6.f).SetRealTime().OnDone([this] { Tween::Fade(GetNode(), 0, 0.5f).SetRealTime(); });
    Tween::Move(node, base + engine::Vec3{0, boss ? 0.5f : 0.4f}, 5 / 6.f).SetRealTime().OnDone([this] { Hide(); });
}

}  // namespace kelvrax
