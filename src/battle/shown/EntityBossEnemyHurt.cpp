#include "battle/shown/EntityBossEnemyHurt.h"

#include <algorithm>

#include "engine/motion/Tween.h"
#include "framework/AdapterComponent.h"
#include "framework/text/NumberUtil.h"

namespace kelvrax {

using engine::Tween;

constexpr float WideScreenSize = 0.8f;

void EntityBossEnemyHurt::OnShow() {
    DamageNumber::OnShow();
    engine::Node& node = GetNode();
    const float seconds = Data().AttackSpeed > 0 ? std::min(2 / static_cast<float>(Data().AttackSpeed), 1.f) : 1;
    if (Data().Value != 0)
        SetAmount(NumberUtil::format(Data().Value, 1));
    else
        SetMiss();
    SetSize(AdapterComponent::IsShowBlackFrame() ? WideScreenSize : 1);
    node.SetAlpha(0);
    node.SetWorldPosition(Anchor());
    const float height = Data().State == EnumAttackEnemy::MISS ? 1.5f : 2;
    Tween::Move(node, Anchor() + engine::Vec3{0, height}, seconds).SetEase(engine::Ease::Linear).OnDone([this] {
        Hide();
    });
    Tween::Fade(node, 1, 0.1f * seconds);
    Tween::Scale(node, 1.3f, 0.47f * seconds);
    DoDelay(0.5f * seconds, [this, seconds] { Tween::Scale(GetNode(), 0.9f, 0.5f * seconds); });
    DoDelay(0.6f * seconds, [this, seconds] { Tween::Fade(GetNode(), 0, 0.4f * seconds); });
}

}  // namespace kelvrax
