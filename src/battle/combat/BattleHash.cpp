#include "battle/combat/BattleHash.h"

#include "battle/buffs/BuffAbility.h"
#include "battle/buffs/StatusAbility.h"
#include "battle/buffs/StatusComponent.h"
#include "battle/combat/CombatContext.h"
#include "engine/base/MurmurHash3.h"
#include "engine/base/Random.h"

namespace kelvrax {
namespace {

class Mixer {
public:
    explicit Mixer(std::uint32_t seed) : hash_(seed) {}
    template <class T>
    void Add(const T& value) {
        static_assert(std::has_unique_object_representations_v<T> || std::is_floating_point_v<T>);
        AddBytes({reinterpret_cast<const char*>(&value), sizeof value});
    }
    void Add(const std::string& text) { AddBytes(text); }
    std::uint32_t Hash() const { return hash_; }

private:
    void AddBytes(std::string_view bytes) { hash_ = engine::MurmurHash3::Hash(bytes, hash_); }
    std::uint32_t hash_;
};

void Add(Mixer& state, const CombatEntity& fighter) {
    state.Add(fighter.entityType);
    state.Add(fighter.Position.x);
    state.Add(fighter.Position.y);
    state.Add(fighter.IsDead());
    state.Add(fighter.TotalActionControlType());
    if (const AttributeComponent* attributes = fighter.Attributes())
        for (const FloatNumeric& attribute : attributes->All()) {
            state.Add(attribute.Value);
            state.Add(attribute.Delta());
        }
    if (const BuffAbility* buffs = fighter.Buffs())
        for (const std::string& name : buffs->GetOwnBuffNames()) {
            state.Add(name);
            state.Add(buffs->GetBuffStackCount(name));
        }
    if (const StatusComponent* statuses = fighter.Statuses())
        for (const StatusAbility* status : statuses->All()) state.Add(status->Name);
}

}  // namespace

std::uint32_t BattleHash() {
    Mixer state(engine::Random::State());
    for (const CombatEntity* fighter : CombatContext::Fighters()) Add(state, *fighter);
    return state.Hash();
}

}  // namespace kelvrax
