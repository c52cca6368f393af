// Snowball Plains
#include "battle/combat/AttributeComponent.h"
#include "battle/combat/DamageAction.h"
#include "battle/enemies/Heard.h"
#include "battle/enemies/MultiMode.h"
#include "battle/enemies/StunningMage.h"
#include "framework/events/BattleEvents.h"

namespace kelvrax {
namespace {

// Ties the enemy names of this world to their classes and gives three of them a behaviour of their
// own. The sled rider changes between two states, and both ramming and a broken shield lead
// through Dismount. The other two work through buffs, lent to enemies, given to the heroes at the
// start, or thrown back at a hero that hits.
REGISTER_FOES(EntityEnemy, "EntityPolarRegionFrostGuardEnemy", "EntityPolarRegionKingEnemy");
REGISTER_FOES(HeardArcher, "EntityPolarRegionArcherEnemy");
REGISTER_FOES(MultiModeInfantry<>, "MMEntityPolarRegionFrostGuardEnemy");
REGISTER_FOES(MultiModeArcher<HeardArcher>, "MMEntityPolarRegionArcherEnemy");
REGISTER_FOES(StunningMage<>, "EntityPolarRegionMasterEnemy");

// It comes on a shielded sled, faster than others, rams the wall once, and goes on by foot. So it does when the shield
// breaks before.
class EntityPolarRegionKillerEnemy final : public EntityEnemy {
    struct Numbers {
        float movespeed = 0, atkscale = 0, ShielHP = 0;
        FIELDS(movespeed, atkscale, ShielHP)
    };
    Params<Numbers> numbers_{*this};
    // Kept because Dismount has to remove the very modifier that OnStart has added.
    std::shared_ptr<FloatModifier> haste_;
    // Filled only when it rides, which is enough, since Dismount is reached only from riding.
    float usualRange_ = 0;
    bool riding_ = false;

    bool CanConnectAlliance() const override { return !riding_; }
    void OnStart() override {
        Look("foe.PolarRegionKiller");
        // ShielHP is a factor of full health: 0.5 with 1000 hit points makes a shield of 500. At 0
        // there is no sled, and it walks from the start with its usual range and speed.
        riding_ = numbers_->ShielHP > 0;
        if (!riding_) return;
        AttributeComponent& own = *Combat().Attributes();
        own.ShieldValueMax().SetBase(MaxHP() * numbers_->ShielHP);
        own.ShieldValue().SetBase(MaxHP() * numbers_->ShielHP);
        Combat().shieldType = ShieldType::MagicShield;
        haste_ = std::make_shared<FloatModifier>();
        haste_->Value = numbers_->movespeed * 100;
        own.MoveSpeed().AddModifier(ModifierType::FinalPctAdd, haste_);
        usualRange_ = AttackRange;
        // The sled reaches the wall from twice the distance. Dismount puts the usual range back.
        AttackRange *= 2;
        SetWalkClip("xueqiao");
    }
    void AttackTower() override {
        if (!riding_) return EntityEnemy::AttackTower();
        // The ram goes to the towers directly, with its own scale, and can't be dodged. Dismount
        // then clears riding_, so the next attack takes the usual way above.
        Level().Towers().EnemyAttackTower(*this, AttackedTower(),
                                          {.value = numbers_->atkscale * Attack(), .ignoreDodge = true});
        Dismount("xueqiaodead");
    }
    void Damage(EnumAttackEnemy state, float value, const DamageAction* hit) override {
        EntityEnemy::Damage(state, value, hit);
        // SHP() is read after the base has taken the hit. riding_ must be asked as well, because
        // on foot the shield stays at 0 and each later hit would dismount it again.
        if (riding_ && SHP() <= 0) Dismount("xueqiaohit");
    }
    void Dismount(const char* clip) {
        constexpr float LeavesSled = 0.3f;
        riding_ = false;
        AttackRange = usualRange_;
        Combat().Attributes()->MoveSpeed().RemoveModifier(ModifierType::FinalPctAdd, haste_);
        Combat().Attributes()->ShieldValue().SetBase(0);
        SetWalkClip("walk");
        // The blow that breaks the shield may also kill. The attributes are put back either way,
        // but the dead neither change their look nor play the clip.
        if (IsDead()) return;
        Look("foe.PolarRegionKiller.onFoot");
        Cast(clip, LeavesSled, [this] { StrikeAtOnce(); });
    }
};
REGISTER_FOES(EntityPolarRegionKillerEnemy, "EntityPolarRegionKillerEnemy");

class EntityPolarRegionWarriorEnemy final : public EntityEnemy {  // shelters those near it, and chills who hurts it
    struct Numbers {
        float damagereduce = 0, atkspeedreduce = 0, time = 0;
        FIELDS(damagereduce, atkspeedreduce, time)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        IsFristAttack = true;
        Lend({.buff = {.BuffName = "BingFeng", .Value1 = numbers_->damagereduce}, .where = Near(2)});
    }
    void OnHurt(DamageAction& hit) override {
        // A hit may come without a creator, and then there is nobody to chill. Others than heroes
        // are left alone too, and a time of 0 turns the effect off.
        CombatEntity* slime = hit.Creator ? hit.Creator->Owner() : nullptr;
        if (!slime || !slime->IsHero() || numbers_->time <= 0) return;
        // Tenacity weakens the chill: 0.25 with an atkspeedreduce of 0.4 gives 0.75 * 0.4 * -100,
        // so -30. At a tenacity of 1 nothing is left.
        slime->AddBuff({.BuffName = "ChiHuan",
                        .Value1 = (1 - slime->Tenacity()) * numbers_->atkspeedreduce * -100,
                        .Duration = numbers_->time},
                       &Combat());
    }
};
REGISTER_FOES(EntityPolarRegionWarriorEnemy, "EntityPolarRegionWarriorEnemy");

class EntityStoneManEnemy final : public EntityEnemy {  // brings a snowstorm that lasts as long as it lives
    struct Numbers {
        float time = 0.1f, atkscale = 0.1f, atkreduce = 0.1f;
        FIELDS(time, atkscale, atkreduce)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        Level().Tell(GameChangeWeatherEventArgs{true});
        // Set up together with the start of the storm, so that the weather is told to end when
        // this enemy does.
        AtEnd([this] { Level().Tell(GameChangeWeatherEventArgs{false}); });
        EachSlime([this](EntityTower& tower) {
            // Only this loss depends on the tower's share: 0.1 with a share of 0.5 gives -5. The
            // damage below is the same for each tower, and is taken from the attack as it stands
            // at the start.
            Give(tower, {.BuffName = "BaoFengXueGongJiLi", .Value1 = numbers_->atkreduce * -100 * ShareOf(&tower)});
            Give(
                tower,
                {.BuffName = "BaoFengXueDamage", .Value1 = Attack() * numbers_->atkscale, .Interval1 = numbers_->time});
        });
    }
};
REGISTER_FOES(EntityStoneManEnemy, "EntityStoneManEnemy");

}  // namespace
}  // namespace kelvrax
