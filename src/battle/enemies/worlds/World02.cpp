// Ancient Ruins
#include <cmath>

#include "battle/combat/AttributeComponent.h"
#include "battle/enemies/MultiMode.h"

namespace kelvrax {
namespace {

// Ties the enemy names of this world to their classes, several of which need no code of their own.
// The others set themselves up once in OnStart, by changing their own attributes, marks or buffs.
// Only the shielded one also follows its hits, to take its mark away when the shield is used up.
REGISTER_FOES(EntityEnemy, "EntityAncientGuardEnemy", "EntityAncientArcherEnemy", "EntityAncientKingEnemy");
REGISTER_FOES(MultiModeInfantry<>, "MMEntityAncientGuardEnemy");
REGISTER_FOES(MultiModeArcher<>, "MMEntityAncientArcherEnemy");

class EntityAncientAssassinEnemy final : public EntityEnemy {  // dodges
    struct Numbers {
        float probability = 0;  // percent
        FIELDS(probability)
    };
    Params<Numbers> numbers_{*this};

    // Percent becomes a fraction, so 15 adds 0.15 to the base.
    void OnStart() override { Combat().Attributes()->DodgeRate().AddBase(numbers_->probability / 100, 1); }
};
REGISTER_FOES(EntityAncientAssassinEnemy, "EntityAncientAssassinEnemy");

class EntityAncientExecutionerEnemy final : public EntityEnemy {  // draws the heroes' shots to itself
    void OnStart() override {
        IsFristAttack = true;
        Marks().Came("Taunts");
    }
};
REGISTER_FOES(EntityAncientExecutionerEnemy, "EntityAncientExecutionerEnemy");

class EntityAncientMasterEnemy final : public EntityEnemy {  // comes with a shield
    struct Numbers {
        float hpScale = 30;  // percent of its hit points
        FIELDS(hpScale)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        // With 2000 hit points and the default of 30 the shield holds 600. The maximum and the
        // current value both get it, so the shield starts full.
        const float shield = MaxHP() * numbers_->hpScale / 100;
        Combat().Attributes()->ShieldValueMax().SetBase(shield);
        Combat().Attributes()->ShieldValue().SetBase(shield);
        Combat().shieldType = ShieldType::MagicShield;
        Marks().Came("MagicShield");
    }
    void Damage(EnumAttackEnemy state, float value, const DamageAction* hit) override {
        // The base takes the hit first, so that SHP() below already counts it. Asked before, the
        // blow that breaks the shield would leave the mark standing.
        EntityEnemy::Damage(state, value, hit);
        if (SHP() <= 0) Marks().Gone("MagicShield");
    }
};
REGISTER_FOES(EntityAncientMasterEnemy, "EntityAncientMasterEnemy");

class EntityJudgeEnemy final : public EntityEnemy {  // heals
    struct Numbers {
        float healScale = 0;  // percent of its hit points, each second
        FIELDS(healScale)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        // The amount is worked out once and rounded to a whole number, so later changes of MaxHP()
        // don't reach it. With 1250 hit points and a healScale of 3, 37.5 becomes 38, and anything
        // under half a point becomes 0.
        const float heals = std::nearbyint(MaxHP() * numbers_->healScale / 100);
        Give(*this, {.BuffName = "HealingAura", .Value1 = heals, .Interval1 = 1});
    }
};
REGISTER_FOES(EntityJudgeEnemy, "EntityJudgeEnemy");

}  // namespace
}  // namespace kelvrax
