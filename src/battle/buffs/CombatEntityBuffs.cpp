// What a fighter may not do, and its buffs and statuses by name.
#include <algorithm>
#include <set>

#include "battle/buffs/BuffAbility.h"
#include "battle/buffs/StatusAbility.h"
#include "battle/buffs/StatusComponent.h"
#include "battle/combat/CombatEntity.h"

namespace kelvrax {
namespace {

using Names = std::set<std::string, std::less<>>;
// Differs from the next list in one name: Vertigo here, ZhiMang there.
const Names StoppedByImmuneControl{
    "Vertigo", "Weak", "LiuSha", "Frost", "Paralysis", "DianMoveSpeedReduce", "BingFeng", "ElectromagneticParalysis"};
const Names StoppedByImmuneWorld2{
    "Weak", "ZhiMang", "LiuSha", "Frost", "Paralysis", "DianMoveSpeedReduce", "BingFeng", "ElectromagneticParalysis"};
const Names StoppedByImmuneWorld5{"DianMoveSpeedReduce", "DuwuMoveSpeed", "ElectromagneticCatch"};

}  // namespace

ActionControlType CombatEntity::TakenControls(ActionControlType controls) const {
    // Immunity strips these three and lets other flags pass, so a buff that forbids moving and
    // gives ImmuneControl still brings the latter.
    constexpr auto Actions =
        ActionControlType::MoveForbid | ActionControlType::SkillForbid | ActionControlType::AttackForbid;
    return CheckImmuneAllEffect() ? Without(controls, Actions) : controls;
}
void CombatEntity::RefreshActionControls() {
    // Built anew from the buffs and the keyed controls, not by taking flags away: if two sources
    // forbid moving and one ends, the other still forbids it.
    NewActionControlType = buffs_ ? buffs_->Controls() : ActionControlType::None;
    for (const auto& [key, controls] : actionControls_) NewActionControlType |= controls;
}
void CombatEntity::AddActionControl(const std::string& key, ActionControlType type) {
    // Immunity is asked when a control is added; one already held isn't stripped by later
    // immunity.
    const ActionControlType taken = TakenControls(type);
    if (taken == ActionControlType::None) return;
    // Calls with the same key merge into one entry, so a single RemoveActionControl lifts them
    // all.
    actionControls_[key] |= taken;
    RefreshActionControls();
}
void CombatEntity::RemoveActionControl(const std::string& key) {
    if (actionControls_.erase(key)) RefreshActionControls();
}
int CombatEntity::GetActionControlCount(ActionControlType type) const {
    return static_cast<int>(std::count_if(actionControls_.begin(), actionControls_.end(),
                                          [&](const auto& control) { return Shares(control.second, type); }));
}

bool CombatEntity::CheckImmuneControl(const std::string& buffName) const {
    // Two things must hold: the flag is in force, from a buff or a key, and the name is on its
    // list.
    return Shares(NewActionControlType, ActionControlType::ImmuneControl) && StoppedByImmuneControl.contains(buffName);
}
bool CombatEntity::CheckImmuneWorld2(const std::string& buffName) const {
    return Shares(NewActionControlType, ActionControlType::ImmuneWorld2) && StoppedByImmuneWorld2.contains(buffName);
}
bool CombatEntity::CheckImmuneWorld5(const std::string& buffName) const {
    return Shares(NewActionControlType, ActionControlType::ImmuneWorld5) && StoppedByImmuneWorld5.contains(buffName);
}
bool CombatEntity::CheckAllImmune(const std::string& buffName) const {
    return CheckImmuneControl(buffName) || CheckImmuneWorld2(buffName) || CheckImmuneWorld5(buffName);
}
bool CombatEntity::IsControlBuff(const std::string& buffName) {
    // Goes by name alone, whatever immunity the fighter has at the moment.
    return StoppedByImmuneControl.contains(buffName) || StoppedByImmuneWorld2.contains(buffName) ||
           StoppedByImmuneWorld5.contains(buffName) || buffName == "DragonBingDamage";
}

// BuffAbility asks this for harmful kinds. For ImmuneDebuff it looks at keyed controls, not at
// those that buffs bring.
bool CombatEntity::CanAddDeeBuff() const {
    return !QuickHaveBuff("AltarTwilightGuardianZhanjia") && !QuickHaveBuff("DoraksReverseScale") &&
           !HasStatus("DoraksReverseScale") && GetActionControlCount(ActionControlType::ImmuneDebuff) == 0;
}

void CombatEntity::Update(float dt) {
    // The clock goes first, as buffs compare their ends and ticks with it.
    now_ += dt;
    if (buffs_) buffs_->Update();
    if (statuses_) statuses_->Update();
}

BuffAbility* CombatEntity::Buffs() {
    // Special monsters get no buff list, so adding fails for them; HaveBuff looks at their
    // statuses instead.
    if (IsSpecialMonster) return nullptr;
    if (!buffs_) {
        buffs_ = std::make_unique<BuffAbility>(*this);
        // Buffs need Update to run, for it moves the clock by which they tick and end.
        SetUpdating(true);
    }
    return buffs_.get();
}
bool CombatEntity::AddBuff(const StatusConfigDto& request, CombatEntity* source) {
    // Buffs() comes after the refusals, so that a dead or immune fighter doesn't get a list for
    // nothing.
    return !IsDead() && !CheckAllImmune(request.BuffName) && Buffs() && Buffs()->AddBuff(request, source);
}
void CombatEntity::ResetBuff(const StatusConfigDto& request, CombatEntity* source) {
    if (!IsDead() && !CheckAllImmune(request.BuffName) && Buffs()) Buffs()->ResetBuff(request, source);
}
void CombatEntity::ResetBuffValue(const StatusConfigDto& request, CombatEntity* source) {
    // Zeros leave existing values as they are, but a missing buff would be added without any
    // value; this stops that.
    if (request.Value1 == 0 && request.Value2 == 0 && request.Value3 == 0) return;
    if (!IsDead() && !CheckAllImmune(request.BuffName) && Buffs()) Buffs()->ResetBuffValue(request, source);
}
void CombatEntity::RemoveBuff(const std::string& name) {
    // Uses buffs_, not Buffs(): where no list exists there is nothing to remove, and none should
    // be made. The calls below do the same.
    if (buffs_) buffs_->RemoveBuff(name);
}
void CombatEntity::RemoveStackBuff(const std::string& name, int count) {
    if (buffs_) buffs_->RemoveStackBuff(name, count);
}
void CombatEntity::AddBuffDuration(const std::string& name, float seconds) {
    if (buffs_) buffs_->AddBuffDuration(name, seconds);
}
void CombatEntity::ResetDurationTimer(const std::string& name) {
    if (buffs_) buffs_->ResetDurationTimer(name);
}
void CombatEntity::ResetDurationValue(const std::string& name, float seconds) {
    if (buffs_) buffs_->ResetDurationValue(name, seconds);
}
float CombatEntity::GetBuffRemainDuration(const std::string& name) {
    return buffs_ ? buffs_->GetBuffRemainDuration(name) : 0;
}
std::vector<const Buff*> CombatEntity::GetBuffsByName(const std::string& name) {
    return buffs_ ? buffs_->GetBuffsByName(name) : std::vector<const Buff*>();
}
bool CombatEntity::QuickHaveBuff(const std::string& name) const {
    return buffs_ && buffs_->HaveBuff(name);
}

bool CombatEntity::HaveBuff(const std::string& name) {
    return IsSpecialMonster ? HasStatus(name) : QuickHaveBuff(name);
}
float CombatEntity::GetBuffDurationPercent(const std::string& name) {
    // A buff comes before a status of the same name; QuickHaveBuff also makes sure that buffs_
    // exists.
    return QuickHaveBuff(name) ? buffs_->GetBuffDurationPercent(name) : GetStatusTimePercent(name);
}
int CombatEntity::GetBuffStackCount(const std::string& name) {
    return QuickHaveBuff(name) ? buffs_->GetBuffStackCount(name) : GetStatusNum(name);
}
void CombatEntity::RemoveAllBuffs() {
    if (buffs_) buffs_->RemoveAllBuffs();
    RemoveAllStatus();
}
void CombatEntity::RemoveAllDeBuffs() {
    if (buffs_) buffs_->RemoveAllDeBuffs();
    RemoveAllDebuffStatus();
}

StatusAbility* CombatEntity::AttachStatus(const DRStatusConfig& config) {
    // There has to be a StatusComponent already; unlike Buffs(), this makes none, and the caller
    // gets null.
    if (!statuses_) return nullptr;
    SetUpdating(true);
    return &statuses_->AttachStatus(config);
}
const std::vector<StatusAbility*>& CombatEntity::GetStatusList(const std::string& id) const {
    // Lets a reference be returned even without statuses, as it outlives the call.
    static const std::vector<StatusAbility*> none;
    return statuses_ ? statuses_->Of(id) : none;
}
bool CombatEntity::HasStatus(const std::string& id) const {
    return !GetStatusList(id).empty();
}
StatusAbility* CombatEntity::GetStatus(const std::string& id) const {
    return HasStatus(id) ? GetStatusList(id).front() : nullptr;
}
float CombatEntity::GetStatusTimePercent(const std::string& id) const {
    return HasStatus(id) ? GetStatusList(id).back()->TimePercent() : 0;
}
void CombatEntity::RemoveStatusNum(const std::string& id, int count) {
    // A copy, because ending a status may change the list that GetStatusList refers to.
    const std::vector<StatusAbility*> all = GetStatusList(id);
    // Ends the first count entries, the last of them first: 2 of 5 ends index 1, then 0. A count
    // above the size ends all, one below 1 none.
    for (int i = std::min<int>(count, static_cast<int>(all.size())); i-- > 0;) all[i]->EndAbility();
}
void CombatEntity::OnStatusRemove(const std::string& id) {
    RemoveStatusNum(id, GetStatusNum(id));
}
void CombatEntity::RemoveAllStatus() {
    if (statuses_)
        for (StatusAbility* status : statuses_->All()) status->EndAbility();
}
void CombatEntity::RemoveAllDebuffStatus() {
    // Each status is asked for itself, whereas buffs are judged by the kind of their name.
    if (statuses_)
        for (StatusAbility* status : statuses_->All())
            if (status->IsDebuff()) status->EndAbility();
}

}  // namespace kelvrax
