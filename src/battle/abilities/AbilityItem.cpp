#include "battle/abilities/AbilityItem.h"

#include <algorithm>

#include "battle/abilities/SkillAbility.h"
#include "battle/abilities/SkillExecution.h"
#include "battle/combat/CombatContext.h"
#include "engine/scene/Trigger.h"

namespace kelvrax {
namespace {

constexpr float ForwardReach = 30, ForwardTime = 1;  // units of the world, seconds
constexpr float Steps = 10;                          // a path is flown in so many straight lines

engine::Vec2 Bezier(const CtrlPoint& a, const CtrlPoint& b, float u) {
    const engine::Vec2 p0 = a.position.Vector(), p3 = b.position.Vector();
    const engine::Vec2 p1 = p0 + a.OutTangent(), p2 = p3 + b.InTangent();
    const float v = 1 - u;
    return p0 * (v * v * v) + p1 * (3 * u * v * v) + p2 * (3 * u * u * v) + p3 * (u * u * u);
}

}  // namespace

AbilityItem::AbilityItem(Entity* execution, const ExecuteClipData& clip)
    : Entity(execution), clip_(clip), data_(*clip.CollisionExecuteData) {
    const Aim& aim = Execution().GetAim();
    const CombatEntity& caster = Execution().OwnerEntity();
    side_ = caster.Rotation == 270 ? -1.f : 1.f;
    start_ = data_.MoveType == CollisionMoveType::SelectedPosition ? aim.InputPoint : caster.Position;
    if (data_.MoveType == CollisionMoveType::TargetFly) target_ = aim.InputTarget;
    SetUpdating(true);
    node_ = Execution().Show(data_.ObjAsset, Place());
    if (!node_) return;
    if (auto* trigger = node_->GetInChildren<engine::Trigger>(true))
        trigger->OnEnter([self = engine::Ref<AbilityItem>(*this)](engine::Trigger& other) {
            CombatEntity* fighter = CombatContext::GetObject2CombatEntity(other.GetNode());
            const bool ours = self && fighter && fighter->BattleAreaName() == self->BattleAreaName();
            if (ours) self->OnCollision(*fighter);
        });
}
SkillExecution& AbilityItem::Execution() const {
    return static_cast<SkillExecution&>(*Parent());
}
void AbilityItem::OnDestroy() {
    if (node_) node_->Destroy();
}

engine::Vec3 AbilityItem::OnPath(float progress) const {
    const int count = static_cast<int>(data_.Points.size());
    if (count == 0) return start_;
    const float place = std::clamp(progress, 0.f, 1.f) * static_cast<float>(count);
    const int i = static_cast<int>(place);
    const engine::Vec2 way = i + 1 < count ? Bezier(data_.Points[i], data_.Points[i + 1], place - static_cast<float>(i))
                                           : data_.Points.back().position.Vector();
    return start_ + engine::Vec3(way.x * side_, way.y);
}
engine::Vec3 AbilityItem::Place() const {
    switch (data_.MoveType) {
        case CollisionMoveType::TargetFly: {
            const float share = clip_.Duration() > 0 ? std::min(time_ / clip_.Duration(), 1.f) : 1;
            return target_ ? start_ + (target_->Position - start_) * share : start_;
        }
        case CollisionMoveType::ForwardFly:
            return start_ + engine::Vec3(side_ * ForwardReach * std::min(time_ / ForwardTime, 1.f), 0);
        case CollisionMoveType::PathFly: {
            const float step = clip_.Duration() > 0 ? time_ / clip_.Duration() * Steps : Steps,
                        whole = std::floor(step);
            const engine::Vec3 from = OnPath(whole / Steps), to = OnPath((whole + 1) / Steps);
            return from + (to - from) * (step - whole);
        }
        default:
            return start_;
    }
}

void AbilityItem::Update(float dt) {
    time_ += dt;
    const float life = data_.MoveType == CollisionMoveType::ForwardFly ? ForwardTime : clip_.Duration();
    const bool flies = data_.MoveType == CollisionMoveType::TargetFly;  // until it arrives
    if (flies ? !target_ : life > 0 && time_ >= life) return Destroy();
    if (node_) node_->SetPosition(Place());
}

void AbilityItem::OnCollision(CombatEntity& other) {
    if (data_.MoveType == CollisionMoveType::TargetFly && target_.Get() != &other) return;
    ++hits_;
    const ActionEventData& event = data_.ActionData;
    if (event.ActionEventType == FireEventType::AssignEffect)
        Execution().AssignEffects(event.EffectApply, other, hits_ == 1);
    else
        Execution().BeginNewExecution(event.NewExecution, Execution().SkillAbility(), {nullptr, Place()});
    if (target_) Destroy();
}

}  // namespace kelvrax
