// Royal Meadow
#include "battle/combat/AttributeComponent.h"
#include "battle/enemies/Leaping.h"
#include "battle/enemies/MultiMode.h"

namespace kelvrax {
namespace {

// Ties the enemy names of this world to the classes that play them. Names without a behaviour of
// their own share EntityEnemy or one of the multi-mode templates, and four more have small classes
// here. Those read their numbers through Params and act from hooks such as OnStart, OnHurt and
// BuffGroup, so the numbers decide how strong an effect is and the class decides when it happens.
REGISTER_FOES(EntityEnemy, "EntityRoyalGuardEnemy", "EntityRoyalArcherEnemy", "EntityRoyalAssassinEnemy",
              "EntityRoyalMageEnemy", "EntityRoyalExecutionerEnemy", "EntityRoyalKingEnemy", "EntityPrinceEnemy");
REGISTER_FOES(MultiModeInfantry<>, "MMEntityRoyalGuardEnemy");
REGISTER_FOES(MultiModeArcher<>, "MMEntityRoyalArcherEnemy");

class MMEntityRoyalMageEnemy final : public EntityEnemy {  // blinds whom it hits
    struct Numbers {
        float hitRate = 0, time = 0;
        FIELDS(hitRate, time)
    };
    Params<Numbers> numbers_{*this};

    std::vector<BuffInfo> BuffGroup(EntityTower* tower) override {
        // The value is negative because it is taken from the tower, and ShareOf scales it for each
        // tower. A hitRate of 0.2 and a share of 0.5 give -0.1.
        return {
            {.BuffKind = "DevilGunHit", .BuffTime = numbers_->time, .BuffValue = -numbers_->hitRate * ShareOf(tower)}};
    }
};
REGISTER_FOES(MMEntityRoyalMageEnemy, "MMEntityRoyalMageEnemy");

class MMEntityPrinceEnemy final : public EntityEnemy {  // lets everybody strike twice
    struct Numbers {
        float probability = 0, damage = 0;
        FIELDS(probability, damage)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        // The buff itself carries only a name. The effect lies in the pair of give and take, where
        // take must undo what give has opened.
        Lend(
            {.buff = {.BuffName = "StrongAttack"},
             .give =
                 [this](EntityEnemy& enemy) { enemy.OpenStrongAttackAbility(numbers_->probability, numbers_->damage); },
             .take = &EntityEnemy::CloseStrongAttackAbility});
    }
};
REGISTER_FOES(MMEntityPrinceEnemy, "MMEntityPrinceEnemy");

class MMEntityRoyalAssassinEnemy final : public Leaping {  // until its first hit it may suddenly stand closer
    struct Numbers {
        float probability = 0, distance = 0;  // percent a second; fifths of a unit
        FIELDS(probability, distance)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        // This override replaces the start of Leaping, so without this call whatever that one sets
        // up would be lost.
        Leaping::OnStart();
        Every(1, [this] {
            // The chance is drawn last, only when it can move and leap. A probability of 25
            // becomes 0.25 for each check.
            if (Combat().CanMove() && CanChuanSong(0) && Chance(numbers_->probability / 100))
                DoChuanSong(numbers_->distance);
        });
    }
};
REGISTER_FOES(MMEntityRoyalAssassinEnemy, "MMEntityRoyalAssassinEnemy");

class MMEntityRoyalExecutionerEnemy final : public EntityEnemy {  // nearly dead, it storms on and can't be held
    static constexpr const char* Rage = "KuangNuZhangHou";
    struct Numbers {
        float limitHealth = 0, magicFree = 0, moveSpeed = 0;
        FIELDS(limitHealth, magicFree, moveSpeed)
    };
    Params<Numbers> numbers_{*this};
    bool raged_ = false;

    void OnStart() override { raged_ = false; }
    void OnHurt(DamageAction&) override {
        // The limit is a fraction of full health. With 1000 hit points and 0.3 it rages at 299,
        // but not at 300, and not at 0, when it is too late.
        if (raged_ || HP() <= 0 || HP() >= MaxHP() * numbers_->limitHealth) return;
        raged_ = true;
        // The immunity is put on and taken off under the same key, so the callback below must name
        // Rage too.
        Combat().AddActionControl(Rage, ActionControlType::ImmuneControl);
        Give(*this, {.BuffName = Rage, .Value1 = numbers_->moveSpeed * 100, .Duration = numbers_->magicFree},
             [this] { Combat().RemoveActionControl(Rage); });
    }
};
REGISTER_FOES(MMEntityRoyalExecutionerEnemy, "MMEntityRoyalExecutionerEnemy");

}  // namespace
}  // namespace kelvrax
