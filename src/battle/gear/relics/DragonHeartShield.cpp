// All heroes begin with a shield. They hit harder while it holds, and heal better once it is broken.
#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/gear/Gear.h"

namespace kelvrax {
namespace {

const std::string Stronger = "DragonHeartShieldAttackBoost", Healed = "DragonHeartShieldHealingBoost";

class DragonHeartShield final : public TeamPerk {
    struct Shield {
        float shield = 0;
        FIELDS(shield)
    };
    struct Criticals {
        float critDamageReduce = 0;
        FIELDS(critDamageReduce)
    };
    struct Shielded {
        float shieldAtk = 0;
        FIELDS(shieldAtk)
    };
    struct Broken {
        float healingEffect = 0;
        FIELDS(healingEffect)
    };
    Params<Shield> shield_{*this};
    Params<Criticals> criticals_{*this, 5};
    Params<Shielded> shielded_{*this, 10};
    Params<Broken> broken_{*this, 15};

    // Others' skills and the world's rules may yet change the health that it is a share of.
    void OnStart() override {
        EachSlime([this](EntityTower& tower) { Guard(tower); });
        // Only the shield is worked out again here; what else Guard gave doesn't depend on health.
        After(0, [this] { EachSlime([this](EntityTower& tower) { Renew(tower, First(tower)); }); });
    }
    // A hero who rises gets the shield anew, at its full share of the health it has then.
    void OnRise(EntityTower& tower) override { Guard(tower); }
    StatusConfigDto First(const EntityTower& tower) const {
        // A share of the maximum, not of the health left: 20000 at 0.15 make a shield of 3000.
        return {.BuffName = "DragonHeartShieldInitShield", .Value1 = tower.MaxHp() * shield_->shield};
    }
    void Guard(EntityTower& tower) {
        Give(tower, First(tower));
        if (!!criticals_)
            Give(tower, {.BuffName = "DragonHeartShieldCritDamageReduce", .Value1 = criticals_->critDamageReduce});
        // Reads the shield that the hero really has after the gift and settles the bonuses by it.
        // A hero left without one thus gets the bonus for a broken shield.
        OnShield(tower, AttributeType::ShieldValue, tower.Attribute(AttributeType::ShieldValue) > 0);
    }
    void OnShield(EntityTower& tower, AttributeType which, bool stands) override {
        if (which != AttributeType::ShieldValue || !tower.Stands()) return;
        // The bonus of the other state goes first, so that a hero doesn't keep both when the
        // shield breaks or comes back. This happens even if the new state has no bonus to give.
        tower.RemoveBuff(stands ? Healed : Stronger);
        // The attack share is passed on as a percentage, 0.2 as 20, but the healing below as the
        // plain share.
        if (stands && !!shielded_) Give(tower, {.BuffName = Stronger, .Value1 = shielded_->shieldAtk * 100});
        if (!stands && !!broken_) Give(tower, {.BuffName = Healed, .Value1 = broken_->healingEffect});
    }
};
REGISTER_PERK(DragonHeartShield, Relic, 204002);

}  // namespace
}  // namespace kelvrax
