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
    // Whoever is alive on the field gets it, once. Who lends it only nearby asks for the distance as well.
    virtual bool CanGrantAbility(const EntityTargetable& target) const;
    virtual bool CanRevokeAbility(const EntityTargetable& target) const;
    virtual void AddCombatEffect(EntityTargetable& target) = 0;
    virtual void RemoveCombatEffect(EntityTargetable& target) = 0;

    void GrantAbilityToEnemy(EntityTargetable& target);
    void RevokeAbilityFromEnemy(EntityTargetable& target);
};

// Who lends what to one enemy
class AbilityProviders {
public:
    bool AddAbilityProviderId(AbilityProviderEnum kind, int provider) {  // whether it is the first of its kind
        std::set<int>& providers = providers_[kind];
        return providers.insert(provider).second && providers.size() == 1;
    }
    bool RemoveAbilityProviderId(AbilityProviderEnum kind, int provider) {  // whether nobody lends this kind any more
        std::set<int>& providers = providers_[kind];
        providers.erase(provider);
        return providers.empty();
    }
    bool ContainsAbilityProviderId(AbilityProviderEnum kind, int provider) const {
        const auto providers = providers_.find(kind);
        return providers != providers_.end() && providers->second.contains(provider);
    }
    void RemoveAllAbilityProviderIds() { providers_.clear(); }

private:
    std::map<AbilityProviderEnum, std::set<int>> providers_;
};

}  // namespace kelvrax
