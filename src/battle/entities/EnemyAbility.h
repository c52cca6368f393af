// What one entity lends to enemies as long as it is there: a zone that weakens, a herald who strengthens. Several of a
// kind lend it once, and the last of them takes it back.
#pragma once

#include <map>
#include <set>

namespace kelvrax {

class EntityTargetable;
enum class AbilityProviderEnum : int;

class IEnemyAbilityProvider {
public:
    virtual ~IEnemyAbilityProvider() = default;
    virtual int GetEntityId() const = 0;
    virtual AbilityProviderEnum GetAbilityProviderEnum() const = 0;
    virtual bool CanGrantAbility(const EntityTargetable&) const { return true; }
    virtual bool CanRevokeAbility(const EntityTargetable&) const { return true; }
    virtual void AddCombatEffect(EntityTargetable& target) = 0;
    virtual void RemoveCombatEffect(EntityTargetable& target) = 0;

    void GrantAbilityToEnemy(EntityTargetable& target);
    void RevokeAbilityFromEnemy(EntityTargetable& target);
};

// Who lends what to one enemy
class AbilityProviders {
public:
    bool Add(AbilityProviderEnum kind, int provider) {  // whether it is the first of its kind
        std::set<int>& providers = providers_[kind];
        return providers.insert(provider).second && providers.size() == 1;
    }
    bool Remove(AbilityProviderEnum kind, int provider) {  // whether nobody lends this kind any more
        std::set<int>& providers = providers_[kind];
        providers.erase(provider);
        return providers.empty();
    }
    void Clear() { providers_.clear(); }

private:
    std::map<AbilityProviderEnum, std::set<int>> providers_;
};

}  // namespace kelvrax
