/*
 * Ties a fighter or bullet to its body, its tower and those who listen to it, and decides when it
 * is destroyed. Listeners are entries with a mask of points: triggering a point walks the matching
 * entries and tells the body too, while buff points go to the body alone. Leave() cuts body and
 * tower at once, but the entity lives on until the last Hold() is released. Forced dodge is a
 * separate chance that grows with each failed try.
 */
#include "battle/combat/CombatEntity.h"

#include <algorithm>

#include "battle/buffs/BuffAbility.h"
#include "battle/buffs/StatusComponent.h"
#include "battle/combat/CombatCondition.h"
#include "battle/combat/CombatTower.h"
#include "framework/RandomUtils.h"

namespace kelvrax {

CombatEntity::CombatEntity(EntityType type, const std::string& battleAreaName)
    : Entity(battleAreaName), entityType(type), owner_(this), bloodOwner_(this) {
    // Other types keep both pointers null, so AttributeValue() gives its fallback, and whatever
    // dereferences attributes_ must not be called on them.
    if (!IsHero() && !IsAlliance() && !IsMonster()) return;
    attributes_ = std::make_unique<AttributeComponent>();
    statuses_ = std::make_unique<StatusComponent>(*this);
}
CombatEntity::~CombatEntity() = default;

void CombatEntity::OnDestroy() {
    body_ = nullptr;
    tower_ = nullptr;
    // An empty mask makes EachListening() return at once, while the entries themselves stay, since
    // one of them may be running now.
    listenedTo_ = ActionPointType::None;
}

std::shared_ptr<void> CombatEntity::Hold() {
    if (auto hold = hold_.lock()) return hold;
    // The deleter frees nothing: it only destroys the entity if Leave() came first. The Ref is
    // tested because the entity may be gone before its last hold.
    std::shared_ptr<void> hold(this, [self = engine::Ref<CombatEntity>(this)](void*) {
        if (self && self->left_) self->Destroy();
    });
    hold_ = hold;
    return hold;
}
void CombatEntity::Leave() {
    left_ = true;
    body_ = nullptr;
    tower_ = nullptr;
    // Also true if no hold was ever given out. Otherwise the deleter in Hold() finds left_ set and
    // does the rest.
    if (hold_.expired()) return Destroy();
    RemoveAllBuffs();  // nothing hurts it any more
}

void CombatEntity::SetTowerData(EnumTowerId tower, CombatTower* control, EnumElement element) {
    towerId = tower;
    tower_ = control;
    ElementType = element;
    towerLevel = control->TowerLevel();
    starLevel = control->StarLevel();
}
CombatEntity* CombatEntity::GetBearerCombatEntity() {
    CombatEntity* bearer = tower_ ? tower_->GetBearerCombatEntity() : nullptr;
    return bearer ? bearer : this;
}

int CombatEntity::ListenActionPoint(ActionPointType points, ActionListener listener) {
    return Listen({.points = points, .onAction = std::move(listener)});
}
int CombatEntity::ListenDead(DeadListener listener) {
    return Listen({.points = ActionPointType::Dead, .onDead = std::move(listener)});
}
int CombatEntity::Listen(Listening listening) {
    // Shared by all entities, so an id passed to the wrong one ends nobody's listening.
    static int lastId = 0;
    listening.id = ++lastId;
    // Bits are added here but not taken back by UnListenActionPoint(), so the mask may let a call
    // through for nobody but misses no listener.
    listenedTo_ |= listening.points;
    // Held by pointer, so that a running entry stays where it is when its listener adds another
    // and the vector grows.
    listenings_.push_back(std::make_unique<Listening>(std::move(listening)));
    return lastId;
}
void CombatEntity::UnListenActionPoint(int listening) {
    for (auto& entry : listenings_)
        if (entry->id == listening) entry->points = ActionPointType::None;
}

// Who ends meanwhile is called no more, but stays until the outermost call is over: it may be the one that runs.
template <class Call>
void CombatEntity::EachListening(ActionPointType point, Call call) {
    if (!Shares(listenedTo_, point)) return;
    ++telling_;
    // Entries added during the call wait for the next one. With three entries a death visits 0, 1,
    // 2 and any other point 2, 1, 0.
    const std::size_t count = listenings_.size();
    for (std::size_t i = 0; i < count && !IsDisposed(); ++i) {
        Listening& listening = *listenings_[point == ActionPointType::Dead ? i : count - 1 - i];
        if (Shares(listening.points, point)) call(listening);
    }
    if (--telling_ == 0)
        std::erase_if(listenings_, [](const auto& entry) { return entry->points == ActionPointType::None; });
}

void CombatEntity::TriggerActionPoint(ActionPointType point, CombatAction* action) {
    EachListening(point, [&](Listening& listening) { listening.onAction(point, action); });
    // Tested only now, because a listener may have taken the body away.
    if (body_) TellBody(point, action);
}
void CombatEntity::TellBody(ActionPointType point, CombatAction* action) {
    switch (point) {
        case ActionPointType::PreSpell:
            return body_->OnPreSpell(*action);
        case ActionPointType::PostCauseDamage:
            return body_->OnCauseDamage(*action);
        case ActionPointType::PostReceiveDamage:
            return body_->OnReceiveDamage(*action);
        case ActionPointType::PostReceiveCure:
            // Passed as a pointer because cures without an action trigger this point with null;
            // the other cases need an action.
            return body_->OnReceiveCure(action);
        case ActionPointType::PostReceiveStatus:
            return body_->OnReceiveStatus(*action);
        case ActionPointType::PostSlimeKillEnemy:
            return body_->OnSlimeKillEnemy(*action);
        default:
            return;
    }
}
void CombatEntity::TriggerBuffActionPoint(ActionPointType point, const BuffData& buff) {
    if (!body_) return;
    switch (point) {
        case ActionPointType::BuffAdd:
            return body_->OnApplyBuff(buff);
        case ActionPointType::BuffPerAdd:
            return body_->OnApplyBuffPer(buff);
        case ActionPointType::BuffRefresh:
            return body_->OnRefreshBuff(buff);
        case ActionPointType::BuffRemove:
            return body_->OnRemoveBuff(buff);
        default:
            return;
    }
}
void CombatEntity::PublishDead(const EntityDeadEvent& event) {
    if (body_) body_->OnReceiveDead(event);
    EachListening(ActionPointType::Dead, [&](Listening& listening) { listening.onDead(event); });
}

Entity& CombatEntity::ListenerCondition(ConditionEventType type, float seconds, std::function<void()> callback) {
    return AddChild<CombatCondition>(type, seconds, std::move(callback));
}

void CombatEntity::EnableForcedDodge(float initialChance, float increasePerFail) {
    ForcedDodge& dodge = forcedDodge_;
    dodge.initial = std::clamp(initialChance, 0.f, 1.f);
    dodge.increase = std::clamp(increasePerFail, 0.f, 1.f);
    // Enabling it again keeps a chance that has already grown.
    if (!dodge.enabled || dodge.current <= 0) dodge.current = dodge.initial;
    dodge.enabled = true;
}
void CombatEntity::DisableForcedDodge() {
    forcedDodge_ = {};
}
bool CombatEntity::TryTriggerForcedDodge() {
    ForcedDodge& dodge = forcedDodge_;
    if (!dodge.enabled || IsDead()) return false;
    const float chance = dodge.current > 0 ? dodge.current : dodge.initial;
    const bool dodged = RandomUtils::Chance(chance);
    // With initial 0.2 and increase 0.1, failures raise the chance to 0.3, then 0.4; a dodge
    // brings it back to 0.2.
    dodge.current = dodged ? dodge.initial : std::min(chance + dodge.increase, 1.f);
    return dodged;
}
void CombatEntity::ResetForcedDodgeChance() {
    forcedDodge_.current = forcedDodge_.initial;
}

}  // namespace kelvrax
