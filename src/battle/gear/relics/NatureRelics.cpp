// One relic for each element. Its slimes hit harder, are hurt less, and find more coins on whom they kill.
#include <cmath>

#include "battle/enemies/EntityEnemy.h"
#include "battle/gear/Gear.h"
#include "battle/records/Loot.h"
#include "battle/towers/EntityTower.h"

namespace kelvrax {
namespace {

// Rounds the extra up, so that even a small find gains a coin: 7 coins at 0.1 give 0.7, thus 1,
// and 8 in all. No coins or a rate of 0 add nothing.
void AddShare(int& coins, float rate) {
    coins += static_cast<int>(std::ceil(rate * static_cast<float>(coins)));
}

// Holds the whole behaviour of the five relics below, which differ just in the element they pass
// in. A change here reaches all five.
class NatureRelic : public TeamPerk {
public:
    explicit NatureRelic(EnumElement element) : element_(element) {}

private:
    struct Damage {
        float damage = 0;
        FIELDS(damage)
    };
    struct Silver {
        float param1 = 0, param2 = 0;  // its chance, and how much more
        FIELDS(param1, param2)
    };
    struct Gold {
        float param3 = 0, param4 = 0;
        FIELDS(param3, param4)
    };
    struct Guard {
        float damageReduce = 0;
        FIELDS(damageReduce)
    };
    Params<Damage> damage_{*this};
    Params<Silver> silver_{*this, 5};
    Params<Gold> gold_{*this, 10};
    Params<Guard> guard_{*this, 15};

    struct More {
        float silver = 0, gold = 0;
    };
    // Carries the luck of a kill from OnKill to OnLoot, which gets the enemy but not the hero who
    // killed it.
    PerEnemy<More> more_;
    const EnumElement element_;

    bool Helps(const EntityTower& tower) const { return tower.Combat().ElementType == element_; }
    float BeforeHit(EntityTower& tower, CombatEntity&, DamageAction&) override {
        return Helps(tower) ? damage_->damage : 0;
    }
    // Goes by the element of the hero who is hurt; who hurts it makes no difference.
    float DamageReduce(EntityTower& tower, const CombatEntity&) override {
        return Helps(tower) ? guard_->damageReduce : 0;
    }
    void OnKill(EntityTower& tower, EntityEnemy& enemy, DamageAction&) override {
        if (!Helps(tower)) return;
        // Silver and gold are tried separately, so a kill may bring both, one or neither. The
        // shares add up if the same enemy is counted more than once before its loot.
        if (Chance(silver_->param1)) more_[enemy].silver += silver_->param2;
        if (Chance(gold_->param3)) more_[enemy].gold += gold_->param4;
    }
    void OnLoot(EntityEnemy* from, Loot& loot) override {
        // Loot need not come from an enemy, so from may be null. An enemy for whom no chance
        // succeeded has no entry, and its loot stays as it is.
        const More* more = from ? more_.Find(*from) : nullptr;
        if (!more) return;
        AddShare(loot.silver, more->silver);
        AddShare(loot.gold, more->gold);
        // The bonus is for one loot. If the entry stayed, further loot from the same enemy would
        // be raised again.
        more_.Forget(*from);
    }
};

struct FrozenHeart final : NatureRelic {
    FrozenHeart() : NatureRelic(EnumElement::Water) {}
};
REGISTER_PERK(FrozenHeart, Relic, 201001);

struct EternalEmber final : NatureRelic {
    EternalEmber() : NatureRelic(EnumElement::Fire) {}
};
REGISTER_PERK(EternalEmber, Relic, 201002);

struct WhisperingWindChime final : NatureRelic {
    WhisperingWindChime() : NatureRelic(EnumElement::Wind) {}
};
REGISTER_PERK(WhisperingWindChime, Relic, 201003);

struct TabletOfTruth final : NatureRelic {
    TabletOfTruth() : NatureRelic(EnumElement::Earth) {}
};
REGISTER_PERK(TabletOfTruth, Relic, 201004);

// Helps tests for equality, so this serves heroes whose own element is Special and doesn't stand
// in for the other four.
struct HourglassOfTime final : NatureRelic {
    HourglassOfTime() : NatureRelic(EnumElement::Special) {}
};
REGISTER_PERK(HourglassOfTime, Relic, 201005);

}  // namespace
}  // namespace kelvrax
