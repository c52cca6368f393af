#include "battle/shown/EntityDropBox.h"

#include "engine/motion/Sequence.h"
#include "engine/ui/Markup.h"
#include "framework/events/BattleEvents.h"

namespace kelvrax {

using engine::Ease;
using engine::Sequence;
using engine::Tween;

void EntityDropBox::OnShow() {
    EntityLogicEx::OnShow();
    iconImg_.SetActive(true);
    flyObj_.SetActive(false);
    GetNode().SetScale(1);
    On<BossBoxFlyFastArgs>([this](const BossBoxFlyFastArgs&) { FlyAway(0, 0.5f); });
    if (Data().FastFly)
        FlyAway(0.2f, 0.5f);
    else if (Data().MidPosition.y > 0)
        HopHigh();
    else
        HopLow();
}

void EntityDropBox::HopHigh() {
    const engine::Vec3 land = Data().MidPosition;
    Tween::MoveX(GetNode(), land.x, 0.5f).SetEase(Ease::Linear);
    Sequence::New()
        .Append(Tween::MoveY(GetNode(), 1.5f, 0.25f).SetEase(Ease::Linear))
        .Append(Tween::MoveY(GetNode(), land.y, 0.25f).SetEase(Ease::Linear))
        .SetTarget(GetNode())
        .OnDone([this] { FlyAway(1, 0.8f); });
}
// It bounces once more where it lands.
void EntityDropBox::HopLow() {
    const engine::Vec3 land = Data().MidPosition;
    Sequence::New()
        .Append(Tween::MoveY(GetNode(), GetNode().WorldPosition().y + 1, 0.15f).SetEase(Ease::OutCirc))
        .Append(Tween::MoveY(GetNode(), land.y, 0.25f).SetEase(Ease::Linear))
        .Append(Tween::MoveY(GetNode(), land.y + 0.2f, 0.15f).SetEase(Ease::OutCirc))
        .Append(Tween::MoveY(GetNode(), land.y, 0.3f).SetEase(Ease::OutCirc))
        .SetTarget(GetNode())
        .OnDone([this] { FlyAway(1, 0.8f); });
    Sequence::New()
        .Append(Tween::MoveX(GetNode(), land.x, 0.4f).SetEase(Ease::Linear))
        .Append(Tween::MoveX(GetNode(), land.x - 0.3f, 0.45f).SetEase(Ease::Linear))
        .SetTarget(GetNode());
}

void EntityDropBox::FlyAway(float delay, float seconds) {
    Tween::KillOf(GetNode());
    Tween::Wait(delay).SetTarget(GetNode()).OnDone([this, seconds] {
        Open();
        Tween::Move(GetNode(), Data().EndPosition, seconds).SetEase(Ease::InQuart).OnDone([this] {
            const auto arrived = Data().DoCallback;
            Hide();
            if (arrived) arrived();
        });
    });
}
void EntityDropBox::Open() {
    const int reward = Data().RewardsDto.Id();
    if (reward == 0) return;
    engine::Markup::Set(flyObj_, "src", "item." + std::to_string(reward));
    iconImg_.SetActive(false);
    flyObj_.SetActive(true);
}

}  // namespace kelvrax
