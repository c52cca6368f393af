// Stormy Pier
#include "battle/enemies/Heard.h"
#include "battle/enemies/LightningMage.h"
#include "battle/enemies/MultiMode.h"

namespace kelvrax {
namespace {

// Ties the enemy names of this world to their classes and adds the few that need code. One
// lengthens its range, one lends buffs to those around it, and one can't be attacked until it is
// close to the wall. The last fights in two phases, and its counter of shots decides which one it
// is in.
REGISTER_FOES(EntityEnemy, "EntityStormVanguardEnemy", "EntityStormKingEnemy");
REGISTER_FOES(HeardArcher, "EntityStormArcherEnemy");
REGISTER_FOES(MultiModeInfantry<>, "MMEntityStormVanguardEnemy");
REGISTER_FOES(MultiModeArcher<HeardArcher>, "MMEntityStormArcherEnemy");

class EntityStormMasterEnemy final : public LightningMage {
    // The number is what is added, as a fraction: 0.5 makes the range one and a half times as
    // long.
    void OnStart() override { AttackRange *= 1 + numbers_->atkrange; }
};
REGISTER_FOES(EntityStormMasterEnemy, "EntityStormMasterEnemy");

class EntityStormBraveEnemy final : public EntityEnemy {  // who is near it is faster and dodges
    struct Numbers {
        float dodge = 0, movespeed = 0;
        FIELDS(dodge, movespeed)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        Lend({.buff = {.BuffName = "StormShelterDodge", .Value1 = numbers_->dodge}, .where = Near(2)});
        // Speed is handed over as percent, so 0.2 becomes 20, while the dodge above stays a
        // fraction.
        Lend({.buff = {.BuffName = "StormShelterMoveSpeed", .Value1 = numbers_->movespeed * 100}, .where = Near(2)});
    }
};
REGISTER_FOES(EntityStormBraveEnemy, "EntityStormBraveEnemy");

class EntityStormKillerEnemy final : public EntityEnemy {  // nobody sees it coming
    static constexpr const char* Hidden = "Concealment";
    struct Numbers {
        float distance = 12;  // in fifths of a unit
        FIELDS(distance)
    };
    Params<Numbers> numbers_{*this};

    bool Seen() const {
        const float away = HarmPoint().WorldPosition().x - EntityPlayer::GetWallPosX();
        // The distance is divided into world units before it is compared, so the default of 12
        // fifths is 2.4 units from the wall.
        return away <= numbers_->distance / TowerControl::YardsMultiple;
    }
    // Hiding rests on this answer, and the mark alone wouldn't keep shots away.
    bool CanAttacked() const override { return Seen() && EntityEnemy::CanAttacked(); }
    void OnStart() override { Marks().Came(Hidden); }
    void OnExecute(float) override {
        if (Seen()) Marks().Gone(Hidden);
    }
};
REGISTER_FOES(EntityStormKillerEnemy, "EntityStormKillerEnemy");

// It throws its sword's light from far away, then comes closer and strikes by hand. Everybody follows it faster.
class EntitySwordSaintEnemy final : public HeardArcher {
    struct Numbers {
        int atktimes = 0;
        float movespeed = 0, atkscale = 1;
        FIELDS(atktimes, movespeed, atkscale)
    };
    Params<Numbers> numbers_{*this};
    // Above 0 it throws light, at 0 it uses the sword. Shooting, damage, dodging and range all
    // follow this one number.
    int shots_ = 0;
    float usualRange_ = 0;

    bool Shoots() const override { return shots_ > 0; }
    float FinalDamage(EntityTower*) override { return Attack() * (shots_ > 0 ? numbers_->atkscale : 1); }
    void OnBlow(EnemyHit& hit) override { hit.ignoreDodge = shots_ > 0; }
    void OnStart() override {
        shots_ = numbers_->atktimes;
        usualRange_ = AttackRange;
        // With atktimes at 0 it never gets the long range and fights by hand from the start.
        if (shots_ > 0) AttackRange *= 3;
        Lend({.buff = {.BuffName = "SwordQiStorm", .Value1 = numbers_->movespeed * 100}});
    }
    void Strike() override {
        HeardArcher::Strike();
        if (shots_ <= 0) Land();  // its sword is as quick as its light
    }
    void AttackTower() override {
        EntityEnemy::AttackTower();
        // Counted after the attack, because FinalDamage and OnBlow read shots_ and the last light
        // must still count as light. With 2 shots, the first leaves 1 and the long range, the
        // second leaves 0 and brings the usual range back.
        if (shots_ > 0 && --shots_ == 0) AttackRange = usualRange_;
    }
};
REGISTER_FOES(EntitySwordSaintEnemy, "EntitySwordSaintEnemy");

}  // namespace
}  // namespace kelvrax
