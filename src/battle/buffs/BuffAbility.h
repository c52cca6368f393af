// The buffs of one fighter, by name; a name may have several stacks. Most frames need nothing from them: it knows when
// the next of them ends or ticks.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "battle/buffs/Buff.h"

namespace kelvrax {

class BuffAbility {
public:
    explicit BuffAbility(CombatEntity& owner) : owner_(owner) {}

    // False: there is no such buff, the fighter is protected, it has as many as it can take, or nothing would change.
    bool AddBuff(const StatusConfigDto& request, CombatEntity* source);
    void ResetBuff(const StatusConfigDto& request, CombatEntity* source);  // values and durations; added if missing
    void ResetBuffValue(const StatusConfigDto& request, CombatEntity* source);  // values only

    void RemoveBuff(const std::string& name);
    void RemoveStackBuff(const std::string& name, int count);                 // the oldest
    void RemoveBuffsOf(const std::string& name, const CombatEntity& source);  // and of those who have left
    void RemoveAllBuffs();
    void RemoveAllDeBuffs();

    bool HaveBuff(const std::string& name) const { return GetBuffStackCount(name) > 0; }
    bool HasDeBuff() const;
    int GetBuffStackCount(const std::string& name) const;
    float GetBuffRemainDuration(const std::string& name) const;   // of the stack that stays longest
    float GetBuffDurationPercent(const std::string& name) const;  // of the newest
    std::vector<std::string> GetOwnBuffNames() const;
    std::vector<const Buff*> GetBuffsByName(const std::string& name) const;
    ActionControlType Controls() const;
    int GetBuffActionControlCount(ActionControlType type) const;

    void AddBuffDuration(const std::string& name, float seconds);
    void ResetDurationTimer(const std::string& name);
    void ResetDurationValue(const std::string& name, float seconds);

    void Update();

private:
    struct Stacks {
        const BuffKind& kind;
        bool refreshes;  // somebody wants to hear of it in each frame
        std::vector<std::unique_ptr<Buff>> buffs;
        int Live() const;
    };
    Stacks* Find(const std::string& name) const;
    template <class Call>
    void EachLive(const std::string& name, Call call);

    CombatEntity& owner_;
    std::vector<std::unique_ptr<Stacks>> names_;
    double next_ = 0;  // by the owner's clock; 0: look at all of them with the next frame
};

}  // namespace kelvrax
