#include "battle/shown/EntityBossEnemyHurt.h"

#include <algorithm>

#include "engine/motion/Sequence.h"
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
    SetFade(0);
    StandAt({});
    const float height = Data().State == EnumAttackEnemy::MISS ? 1.5f : 2;
    engine::Sequence::New()
        .Append(Tween::Move(node, Anchor() + engine::Vec3{0, height}, seconds).SetEase(engine::Ease::Linear))
        .Insert(0, FadeTo(1, 0.1f * seconds))
        .Insert(0, Tween::Scale(node, 1.3f, 0.47f * seconds))
        .Insert(0.5f * seconds, Tween::Scale(node, 0.9f, 0.5f * seconds))
        .Insert(0.6f * seconds, FadeTo(0, 0.4f * seconds))
        .SetTarget(node)
        .OnDone([this] { Hide(); });
}

void EntityRaidBossEnemyHurt::OnShow() {
    constexpr float Appears = 0.23f, Vanishes = 0.3f;
    DamageNumber::OnShow();
    engine::Node& node = GetNode();
    if (Data().Value != 0 || Data().IsForceDamageZero)
        SetAmount(NumberUtil::Short(Data().Value));
    else
        SetMiss();
    SetSize(0.8f);
    SetFade(0);
    StandAt({});
    const float from = node.WorldPosition().y;
    engine::Sequence::New()
        .Append(Tween::MoveY(node, from + 0.48f, 0.13f))
        .Append(Tween::MoveY(node, from + 0.6f, 0.1f))
        .Append(Tween::MoveY(node, from + 0.9f, 0.1f))
        .Append(Tween::MoveY(node, from + 1.62f, 0.2f))
        .Insert(0, FadeTo(1, Appears))
        .Insert(0, Tween::Scale(node, 1, Appears).SetEase(engine::Ease::OutBack))
        .Insert(Appears, FadeTo(0, Vanishes))
        .SetTarget(node)
        .OnDone([this] { Hide(); });
}

}  // namespace kelvrax
