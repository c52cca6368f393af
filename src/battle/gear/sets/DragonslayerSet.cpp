// Dragonslayer: some hits hurt more. With four pieces whoever hits a hero loses a share of its own hit points.
#include "battle/enemies/EntityEnemy.h"
#include "battle/gear/Gear.h"
#include "battle/towers/EntityTower.h"

namespace kelvrax {
namespace {

class DragonslayerSet final : public TeamPerk {
    struct Two {
        float probability = 0, damage = 0;
        FIELDS(probability, damage)
    };
    struct Four {
        float normal = 0, elite = 0, boss = 0;
        FIELDS(normal, elite, boss)
    };
    Params<Two> two_{*this, 2};
    Params<Four> four_{*this, 4};

    float DamageShare(EntityTower&) override {
        return two_->probability > 0 && two_->damage > 0 && Chance(two_->probability) ? two_->damage : 0;
    }
    float DamageReturn(EntityTower&, const CombatEntity& attacker) override {
        auto* owner = attacker.Owner() ? dynamic_cast<EntityEnemy*>(attacker.Owner()->Body()) : nullptr;
        if (!four_ || !owner || attacker.IsSpecialMonster) return 0;
        const std::string& rank = attacker.monsterType;
        const float share = rank == "Ordinary" ? four_->normal
                            : rank == "Elite"  ? four_->elite
                            : rank == "Boss"   ? four_->boss
                                               : 0;
        const bool challenge = rank == "Boss" && attacker.IsBossChallengeMonster;
        return challenge ? share * owner->Attribute(AttributeType::HealthBossChallengePoint)
                         : owner->PartOfHealth(share);
    }
};
REGISTER_PERK(DragonslayerSet, Set, 107);

}  // namespace
}  // namespace kelvrax
