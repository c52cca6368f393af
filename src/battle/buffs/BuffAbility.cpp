/*
 * Keeps a fighter's stacks grouped by name and gives them their turns. AddBuff builds a Buff and
 * keeps it if TryApply finds something to do; removal just marks stacks as expired, and Update
 * erases them later, so a tick can remove buffs while the lists are being walked. Calls that add,
 * change or remove set next_ to 0, which makes the next Update look at the stacks again. Update
 * gathers from Act when each wants its next turn, and returns at once until the earliest of these
 * times.
 */
#include "battle/buffs/BuffAbility.h"

#include <algorithm>
#include <set>

#include "battle/combat/CombatEntity.h"
#include "engine/base/Log.h"

namespace kelvrax {
namespace {

// What a buff had made room for goes with it.
void LoseExcessHealth(CombatEntity& owner) {
    HealthPoint health = owner.CurrentHealth();
    // The rates widen the maximum: 1000 with rates of 0.2 and 0.1 allows 1000 * 1.2 * 1.1 = 1320,
    // so health of 1500 loses 180.
    const float excess = health.Value() - health.MaxValue() * (1 + owner.maxHpRate) * (1 + health.MaxHpRateByCure());
    if (!owner.IsDead() && excess > 0) health.Minus(excess);
}

void ReportUnknown(const std::string& name) {
    static std::set<std::string> reported;
    if (reported.insert(name).second) engine::Log::Error("There is no status {}: StatusConfig.tsv needs its row", name);
}

}  // namespace

int BuffAbility::Stacks::Live() const {
    return static_cast<int>(
        std::count_if(buffs.begin(), buffs.end(), [](const auto& buff) { return !buff->IsExpired(); }));
}

// The pointer survives the adding of new names, as each Stacks has its own allocation, but not the
// erasing at the end of Update.
BuffAbility::Stacks* BuffAbility::Find(const std::string& name) const {
    for (const auto& stacks : names_)
        if (stacks->kind.name == name) return stacks.get();
    return nullptr;
}
template <class Call>
void BuffAbility::EachLive(const std::string& name, Call call) {
    next_ = 0;
    Stacks* stacks = Find(name);
    // Goes backwards by index, so stacks that a call appends aren't visited.
    for (std::size_t i = stacks ? stacks->buffs.size() : 0; i-- > 0;)
        if (!stacks->buffs[i]->IsExpired()) call(*stacks->buffs[i]);
}

bool BuffAbility::AddBuff(const StatusConfigDto& request, CombatEntity* source) {
    const BuffKind* kind = GetData<DataBuffKinds>().Find(request.BuffName);
    if (!kind) ReportUnknown(request.BuffName);
    if (!kind || (kind->harmful && !owner_.CanAddDeeBuff())) return false;
    next_ = 0;
    Stacks* stacks = Find(kind->name);
    if (!stacks) {
        const bool refreshes = owner_.Body() && owner_.Body()->NeedsRefresh(kind->name);
        stacks = names_.emplace_back(std::make_unique<Stacks>(Stacks{*kind, refreshes, {}})).get();
    } else if (kind->restarts) {
        // Running stacks begin anew even if the limit then refuses another one, so a false return
        // can still have prolonged them.
        for (auto& buff : stacks->buffs) buff->ResetDurationTimer();
    }
    const int limit = request.CustomStackCount >= 1 ? request.CustomStackCount : kind->stackLimit;
    if (stacks->Live() >= limit) return false;
    auto buff = std::make_unique<Buff>(*kind, request, owner_, source);
    // On false no modifier or control was put on the owner, so the buff can simply be dropped. An
    // empty Stacks made above goes with the next Update.
    if (!buff->TryApply()) return false;
    const float duration = buff->GetDuration();
    stacks->buffs.push_back(std::move(buff));
    // Needs the buff in the list already, since the owner gathers the controls from there.
    owner_.RefreshActionControls();

    // Expired stacks count until Update erases them, so a buff removed and added again in between
    // announces no new BuffAdd.
    const bool first = stacks->buffs.size() == 1;
    if (stacks->refreshes) owner_.TriggerBuffActionPoint(ActionPointType::BuffRefresh, {kind->name});
    if (first) owner_.TriggerBuffActionPoint(ActionPointType::BuffAdd, {kind->name, duration});
    owner_.TriggerBuffActionPoint(ActionPointType::BuffPerAdd, {kind->name, duration});
    return true;
}

void BuffAbility::ResetBuff(const StatusConfigDto& request, CombatEntity* source) {
    const Stacks* stacks = Find(request.BuffName);
    // Expired stacks count as missing. Live ones keep their own source, and a request with
    // Duration 0 makes them last until removed.
    if (!stacks || stacks->Live() == 0) {
        AddBuff(request, source);
        return;
    }
    EachLive(request.BuffName, [&](Buff& buff) {
        buff.ResetValue(request);
        buff.ResetDurationValue(request.Duration);
    });
}
void BuffAbility::ResetBuffValue(const StatusConfigDto& request, CombatEntity* source) {
    const Stacks* stacks = Find(request.BuffName);
    if (!stacks || stacks->Live() == 0)
        AddBuff(request, source);
    else
        EachLive(request.BuffName, [&](Buff& buff) { buff.ResetValue(request); });
}

void BuffAbility::RemoveBuff(const std::string& name) {
    EachLive(name, [](Buff& buff) { buff.Remove(); });
}
void BuffAbility::RemoveStackBuff(const std::string& name, int count) {
    next_ = 0;
    Stacks* stacks = Find(name);
    // New stacks are appended, so the front is the oldest; expired ones don't use up count.
    for (std::size_t i = 0; stacks && i < stacks->buffs.size() && count > 0; ++i) {
        if (stacks->buffs[i]->IsExpired()) continue;
        stacks->buffs[i]->Remove();
        --count;
    }
}
void BuffAbility::RemoveBuffsOf(const std::string& name, const CombatEntity& source) {
    EachLive(name, [&source](Buff& buff) {
        if (!buff.GetSource() || buff.GetSource() == &source) buff.Remove();
    });
}
void BuffAbility::RemoveAllBuffs() {
    for (std::size_t i = 0; i < names_.size(); ++i) RemoveBuff(names_[i]->kind.name);
}
void BuffAbility::RemoveAllDeBuffs() {
    for (std::size_t i = 0; i < names_.size(); ++i)
        if (names_[i]->kind.harmful) RemoveBuff(names_[i]->kind.name);
}

bool BuffAbility::HasDeBuff() const {
    return std::any_of(names_.begin(), names_.end(),
                       [](const auto& stacks) { return stacks->kind.harmful && !stacks->buffs.empty(); });
}
// Includes removed stacks until Update erases them, so HaveBuff can still be true just after
// RemoveBuff.
int BuffAbility::GetBuffStackCount(const std::string& name) const {
    const Stacks* stacks = Find(name);
    return stacks ? static_cast<int>(stacks->buffs.size()) : 0;
}
float BuffAbility::GetBuffRemainDuration(const std::string& name) const {
    // A stack without an end gives 0 here, just like a missing one.
    float longest = 0;
    if (const Stacks* stacks = Find(name))
        for (const auto& buff : stacks->buffs) longest = std::max(longest, buff->GetRemainingDuration());
    return longest;
}
float BuffAbility::GetBuffDurationPercent(const std::string& name) const {
    const Stacks* stacks = Find(name);
    return stacks && !stacks->buffs.empty() ? stacks->buffs.back()->GetDurationPercent() : 0;
}
std::vector<std::string> BuffAbility::GetOwnBuffNames() const {
    std::vector<std::string> names;
    for (const auto& stacks : names_)
        if (!stacks->buffs.empty()) names.push_back(stacks->kind.name);
    return names;
}
std::vector<const Buff*> BuffAbility::GetBuffsByName(const std::string& name) const {
    std::vector<const Buff*> found;
    if (const Stacks* stacks = Find(name))
        for (const auto& buff : stacks->buffs) found.push_back(buff.get());
    return found;
}
ActionControlType BuffAbility::Controls() const {
    ActionControlType controls = ActionControlType::None;
    for (const auto& stacks : names_)
        for (const auto& buff : stacks->buffs) controls |= buff->Controls();
    return controls;
}
int BuffAbility::GetBuffActionControlCount(ActionControlType type) const {
    int count = 0;
    for (const auto& stacks : names_)
        for (const auto& buff : stacks->buffs) count += Shares(buff->Controls(), type);
    return count;
}

void BuffAbility::AddBuffDuration(const std::string& name, float seconds) {
    EachLive(name, [&](Buff& buff) { buff.AddDuration(seconds); });
}
void BuffAbility::ResetDurationTimer(const std::string& name) {
    EachLive(name, [](Buff& buff) { buff.ResetDurationTimer(); });
}
void BuffAbility::ResetDurationValue(const std::string& name, float seconds) {
    EachLive(name, [&](Buff& buff) { buff.ResetDurationValue(seconds); });
}

// Ticks may hurt, kill, and add or remove buffs. What they add begins with the next frame.
void BuffAbility::Update() {
    if (owner_.Now() < next_) return;
    // Set first, so that a change made by a tick can put it back to 0; the minimum below keeps
    // that 0, and the next frame looks again.
    next_ = Buff::Never;
    bool lessHealth = false;
    for (std::size_t i = 0, count = names_.size(); i < count; ++i) {
        Stacks& stacks = *names_[i];
        if (stacks.buffs.empty()) continue;
        for (std::size_t k = stacks.buffs.size(); k-- > 0;) {
            next_ = std::min(next_, stacks.buffs[k]->Act());
            // A tick may have disposed of the owner, and nothing here may be touched after that.
            if (owner_.IsDisposed()) return;
        }
        std::erase_if(stacks.buffs, [&](const auto& buff) {
            // Asked here because the buff is gone afterwards; the excess is taken once, when all
            // lists are done.
            lessHealth |= buff->IsExpired() && buff->RaisesHealth();
            return buff->IsExpired();
        });
        if (stacks.refreshes) {
            next_ = 0;
            owner_.TriggerBuffActionPoint(ActionPointType::BuffRefresh, {stacks.kind.name});
        }
        if (stacks.buffs.empty()) owner_.TriggerBuffActionPoint(ActionPointType::BuffRemove, {stacks.kind.name});
    }
    // A listener of BuffRemove may add the buff again, so emptiness is tested anew here, after the
    // loop that uses indexes into names_.
    std::erase_if(names_, [](const auto& stacks) { return stacks->buffs.empty(); });
    if (lessHealth) LoseExcessHealth(owner_);
}

}  // namespace kelvrax
