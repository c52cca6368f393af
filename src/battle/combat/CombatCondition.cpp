#include "battle/combat/CombatCondition.h"

#include "battle/combat/CombatEntity.h"

namespace kelvrax {

CombatCondition::CombatCondition(Entity* fighter, ConditionEventType type, float seconds,
                                 std::function<void()> callback)
    : Entity(fighter), type_(type), timer_(seconds), callback_(std::move(callback)) {
    SetUpdating(true);
    if (type_ == ConditionEventType::WhenInTimeNoDamage)
        listening_ = GetParent<CombatEntity>()->ListenActionPoint(
            ActionPointType::PostReceiveDamage, [this](ActionPointType, CombatAction*) { timer_.Reset(); });
}
void CombatCondition::OnDestroy() {
    if (listening_) GetParent<CombatEntity>()->UnListenActionPoint(listening_);
}
void CombatCondition::Update(float dt) {
    const auto call = [this] {
        if (!IsDisposed()) callback_();  // it may end itself in the middle of a long frame
    };
    if (type_ == ConditionEventType::WhenInTimeNoDamage)
        timer_.UpdateAsFinish(dt, call);
    else
        timer_.UpdateAsRepeat(dt, call);
}

}  // namespace kelvrax
