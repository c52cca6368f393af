#include "battle/shown/EntityEnemyHurt.h"

#include <algorithm>

#include "framework/text/NumberUtil.h"

namespace kelvrax {

void EntityEnemyHurt::OnShow() {
    DamageNumber::OnShow();
    steps_ = {};
    secondsLeft_ = 2;
    step_ = 0;
    risen_ = 0;
    size_ = Size();
    SetSize(size_);
    if (Data().State != EnumAttackEnemy::MISS && Data().State != EnumAttackEnemy::DEADHIT)
        SetAmount(NumberUtil::Short(Data().Value));
    StandAt(Offset());
}

void EntityEnemyHurt::OnUpdate(engine::FrameTime frame) {
    secondsLeft_ -= frame.dt;
    for (int steps = steps_.Take(frame); steps > 0 && Shown(); --steps) Step();
    if (Shown() && secondsLeft_ <= 0) Hide();
}

void EntityEnemyHurt::Step() {
    if (Fade() <= 0.1f || step_ > 45) return Hide();
    if (step_ > 13) SetFade(std::max(Fade() - 0.06f, 0.f));
    const bool miss = Data().State == EnumAttackEnemy::MISS;
    if (miss && step_ > 1 && step_ <= 7) SetSize(size_ += step_ <= 4 ? 0.09f : -0.09f);
    ++step_;
    risen_ += miss ? 0.02f : 0.009f;
    GetNode().SetWorldPosition(Anchor() + Offset());
}

}  // namespace kelvrax
