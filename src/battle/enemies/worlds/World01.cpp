// Royal Meadow
#include "battle/combat/AttributeComponent.h"
#include "battle/enemies/MultiMode.h"

namespace kelvrax {
namespace {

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
        Lend(
            {.buff = {.BuffName = "StrongAttack"},
             .give =
                 [this](EntityEnemy& enemy) { enemy.OpenStrongAttackAbility(numbers_->probability, numbers_->damage); },
             .take = &EntityEnemy::CloseStrongAttackAbility});
    }
};
REGISTER_FOES(MMEntityPrinceEnemy, "MMEntityPrinceEnemy");

class MMEntityRoyalAssassinEnemy final : public EntityEnemy {  // until its first hit it may suddenly stand closer
    static constexpr float Fades = 0.3f, Gone = 0.1f, Appears = 0.6f, FieldEdge = 5.6f;
    struct Numbers {
        float probability = 0, distance = 0;  // percent a second; fifths of a unit
        FIELDS(probability, distance)
    };
    Params<Numbers> numbers_{*this};
    bool hasHit_ = false, blinking_ = false;

    bool StandsStill() const override { return blinking_; }
    bool CanAttacked() const override { return !blinking_ && EntityEnemy::CanAttacked(); }
    void OnHit(EntityTower&, DamageAction&) override { hasHit_ = true; }
    void OnStart() override {
        hasHit_ = blinking_ = false;
        GetNode().SetActive(true);
        Every(1, [this] {
            const bool there = GetNode().WorldPosition().x < FieldEdge;
            if (there && !hasHit_ && !blinking_ && Chance(numbers_->probability / 100)) Blink();
        });
    }
    void Blink() {
        blinking_ = true;
        Play("daiji", true);
        After(Fades, [this] { GetNode().SetActive(false); });
        After(Fades + Gone, [this] {
            const EntityPlayer* wall = Level().Towers().entityPlayer();
            const engine::Vec3 here = GetNode().WorldPosition();
            const float closest = (wall ? wall->GetWallPointX() : 0) + AttackRange / TowerControl::YardsMultiple;
            const float next = std::max(here.x - numbers_->distance / TowerControl::YardsMultiple, closest);
            GetNode().SetWorldPosition({std::min(next, here.x), here.y, here.z});
            GetNode().SetActive(true);
        });
        After(Fades + Gone + Appears, [this] { blinking_ = false; });
    }
    void OnFall() override { GetNode().SetActive(true); }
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
        if (raged_ || HP() <= 0 || HP() >= MaxHP() * numbers_->limitHealth) return;
        raged_ = true;
        Combat().AddActionControl(Rage, ActionControlType::ImmuneControl);
        Give(*this, {.BuffName = Rage, .Value1 = numbers_->moveSpeed * 100, .Duration = numbers_->magicFree},
             [this] { Combat().RemoveActionControl(Rage); });
    }
};
REGISTER_FOES(MMEntityRoyalExecutionerEnemy, "MMEntityRoyalExecutionerEnemy");

}  // namespace
}  // namespace kelvrax
