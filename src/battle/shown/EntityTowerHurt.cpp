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
    constexpr float Appear = 1 / 6.f, Vanish = 1 / 2.f, Rise = 2 / 3.f;
    engine::Node& node = GetNode();
    const bool boss = Data().IsBossChallenge;
    const engine::Vec3 base = Anchor() + engine::Vec3{0, boss ? 1.1f : 0};
    Tween::KillOf(node);
    SetAmount(NumberUtil::cover(Data().Value));
    SetSize(boss ? 1.2f : 1);
    node.SetAlpha(0);
    node.SetWorldPosition(base);
    engine::Sequence::New()
        .Append(Tween::Fade(node, 1, Appear))
        .Append(Tween::Fade(node, 0, Vanish))
        .Insert(Appear, Tween::Move(node, base + engine::Vec3{0, boss ? 0.5f : 0.4f}, Rise))
        .SetRealTime()
        .SetTarget(node)
        .OnDone([this] { Hide(); });
}

}  // namespace kelvrax
