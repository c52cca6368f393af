// Devil's Harbor
#include "battle/combat/AttributeComponent.h"
#include "battle/combat/CombatContext.h"
#include "battle/controls/BattleAreaControl.h"
#include "battle/enemies/Heard.h"
#include "battle/enemies/MultiMode.h"
#include "battle/shots/EntityThrown.h"
#include "battle/worldeffects/WorldEffectBase.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

// Ties the enemy names of this world to their classes. The chef picks a hungry Devil near it and
// throws food, and when that arrives, Eat makes the eater larger, quicker and healthier for a
// while. The captain brings cannons into its wave and takes them along when it falls. The cannons
// can't be attacked and fire from a fixed line, and the others lend buffs or weaken the towers
// they hit.
constexpr int Cannon = 707, Food = 3054;
// It is both the name of the buff and the sign that somebody has eaten, which Eat and the chef
// both look for.
constexpr const char* Fed = "DevilChefHPMax";

class Devil : public EntityEnemy {  // they eat what their chef throws
public:
    // maxHealth and speed come as percent, heals as a fraction, so a caller has to scale the first
    // two: 0.3 goes in as 30, 0.3 and 30.
    void Eat(float maxHealth, float heals, float speed) {
        constexpr float Lasts = 5, Larger = 0.2f, Grows = 0.9f, Shrinks = 0.5f;
        constexpr const char* Belly = "DevilChefFood";
        // Asked again on arrival, since the eater may have died or been fed by another chef while
        // the food was in the air.
        if (IsDead() || Combat().HaveBuff(Fed)) return;
        Scales().ApplyScaleModifier(Belly, {Larger, Larger, Larger}, Grows, ScaleMode::Additive);
        Give(*this, {.BuffName = Fed, .Value1 = maxHealth, .Duration = Lasts}, [this] {
            Scales().RemoveScaleModifier(Belly, Shrinks);
            // The larger maximum ends with the buff, so health above the usual one is cut: 1300 of
            // a usual 1000 becomes 1000.
            Combat().Attributes()->HealthPoint().SetBase(std::min(HP(), MaxHP()));
            UpdateHealth();
        });
        Give(*this, {.BuffName = "DevilChefMoveSpeed", .Value1 = speed, .Duration = Lasts});
        CureBefore(MaxHP() * heals);
        // MaxHP() is read after the Fed buff has been given, so moving the cure above it could
        // change the amount.
        Combat().AddHP(MaxHP() * heals);
        UpdateHealth();
    }
};
using DevilCaster = Heard<EnumSound::tf_Master, Devil>;
REGISTER_FOES(Devil, "EntityDevilGruntEnemy", "EntityDevilShooterEnemy");
REGISTER_FOES(MultiModeInfantry<Devil>, "MMEntityDevilGruntEnemy");
REGISTER_FOES(MultiModeArcher<Devil>, "MMEntityDevilShooterEnemy");

class EntityDevilGunnerEnemy final : public Devil {  // blinds whom it hits, and breaks their armour
    struct Numbers {
        float HitRateDebuff = 0, DamageDebuff = 0;
        FIELDS(HitRateDebuff, DamageDebuff)
    };
    Params<Numbers> numbers_{*this};

    std::vector<BuffInfo> BuffGroup(EntityTower* tower) override {
        const float taken = ShareOf(tower);
        // Both values are negative and scaled by the tower's share: 0.3 with a share of 0.5 gives
        // -0.15. The broken armour outlasts the blinding by 6 seconds.
        return {{.BuffKind = "DevilGunHit", .BuffTime = 4, .BuffValue = -numbers_->HitRateDebuff * taken},
                {.BuffKind = "DevilGunBreak", .BuffTime = 10, .BuffValue = -numbers_->DamageDebuff * taken}};
    }
};
REGISTER_FOES(EntityDevilGunnerEnemy, "EntityDevilGunnerEnemy");

class EntityDevilMasterEnemy final : public DevilCaster {  // who is near it dodges, and heals by what it does
    struct Numbers {
        float Dodge = 0.15f, LifeSteal = 0.2f;
        FIELDS(Dodge, LifeSteal)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        Lend({.buff = {.BuffName = "DevilMasterDodge", .Value1 = numbers_->Dodge}, .where = Near(2)});
        Lend({.buff = {.BuffName = "DevilMasterBlood", .Value1 = numbers_->LifeSteal}, .where = Near(2)});
    }
};
REGISTER_FOES(EntityDevilMasterEnemy, "EntityDevilMasterEnemy");

class EntityDevilChefEnemy final : public Devil {  // throws food to one near it
    static constexpr float Throws = 0.5f, Flies = 3;
    struct Numbers {
        float Time = 3, HpScale = 0.3f, HpRegen = 0.3f, MoveSpeed = 0.3f;
        FIELDS(Time, HpScale, HpRegen, MoveSpeed)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        // With the default the first throw is due after 3 seconds and the next ones 3.5 apart, as
        // the throw itself takes time.
        WheneverReady(numbers_->Time, numbers_->Time + Throws, [this] {
            // A throw would cut into a blow it has already begun.
            if (SwingsNow()) return false;
            const std::vector<EntityEnemy*> near = Enemies(Near(2));
            // Searches from the back for a Devil that hasn't eaten. Others, such as the captain
            // and its cannons, give null and are passed over.
            const auto hungry = std::find_if(near.rbegin(), near.rend(), [](EntityEnemy* other) {
                return dynamic_cast<Devil*>(other) && !other->Combat().HaveBuff(Fed);
            });
            if (hungry == near.rend()) return false;
            Cast("diu", Throws);
            StrikeAtOnce();
            // The numbers are copied, because the food may arrive when the chef is gone and a
            // captured this would no longer hold. The cast inside relies on the search above,
            // which lets only a Devil through.
            const auto feed = [food = *numbers_](EntityEnemy& eater) {
                static_cast<Devil&>(eater).Eat(food.HpScale * 100, food.HpRegen, food.MoveSpeed * 100);
            };
            Level().ShowEntity<EntityThrown>(Food,  // which arrives though its thrower may have died
                                             EntityDataThrown(ShotsFrom(), Level(), **hungry, Flies, feed));
            return true;
        });
    }
};
REGISTER_FOES(EntityDevilChefEnemy, "EntityDevilChefEnemy");

class EntityDevilCaptainEnemy final : public EntityEnemy {  // brings four cannons; the crew dodges
    static constexpr int Cannons = 4;
    static constexpr float Lower = 0.2f;
    struct Numbers {
        float Dodge = 0.1f;
        FIELDS(Dodge)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        Lend({.buff = {.BuffName = "DevilCaptainDodge", .Value1 = numbers_->Dodge}});
        const EnemyData* cannon = GetData<DataEnemy>().GetEnemyData(Cannon);
        // Without a wave, the cannon's data or leave to summon it comes alone. The dodge above is
        // lent all the same.
        if (!Wave() || !cannon || Level().World().Forbids(EnemySkillType::Summoning)) return;
        // Each cannon stands a little below its point, so a height of 1 becomes 0.8. It takes its
        // spawn from the captain's own element.
        for (const engine::Vec3 place : Level().Area().GetEquallySpacedPoints(Cannons))
            Wave()->CreateSpecialEnemy(EnemyElement::Create(Element().Spawn, cannon), place - engine::Vec3{0, Lower},
                                       *this);
    }
    void OnFall() override {
        if (!Wave()) return;
        // Goes through all specials of the wave, not only those this captain has brought.
        for (EntityEnemy* beside : Wave()->Specials()) beside->DieNow();
    }
};
REGISTER_FOES(EntityDevilCaptainEnemy, "EntityDevilCaptainEnemy");

class EntityDevilPaoEnemy final : public EntityEnemy {  // a cannon: it rolls in, and shells the heroes from the edge
    static constexpr float StandsAt = 5;
    struct Numbers {
        float Time = 2, CannonDamage = 1;
        FIELDS(Time, CannonDamage)
    };
    Params<Numbers> numbers_{*this};

    // No shot brings a cannon down, so its end comes with the captain's fall.
    bool CanAttacked() const override { return false; }
    bool CanConnectAlliance() const override { return false; }
    bool CanDropItem() const override { return false; }
    void OnStart() override {
        isSummon = Combat().IsSummon = Combat().IsSpecialMonster = true;
        CombatContext::RemoveObject2CombatEntity(GetNode());  // skills pass through it
        const EntityPlayer* wall = Level().Towers().entityPlayer();
        // The range is measured from the wall to the line where it stands, in fifths of a unit.
        // With the wall at -3 that is 8 units, so 40, and without a wall 0 takes its place.
        AttackRange = (StandsAt - (wall ? wall->GetWallPointX() : 0)) * TowerControl::YardsMultiple;
        AttributeComponent& own = *Combat().Attributes();
        // Replaces the base with the scaled attack: 200 with a CannonDamage of 1.5 gives 300.
        own.Attack().SetBase(Attack() * numbers_->CannonDamage);
        // Time is the pause between shots, so 2 becomes half a shot a second. At 0 the usual speed
        // stays, and nothing is divided by zero.
        if (numbers_->Time > 0) own.AttackSpeed().SetBase(1 / numbers_->Time);
    }
    void OnCauseDamage(CombatAction&) override {}  // thorns show nothing on it
    void Strike() override {                       // it fires seldom, but not slowly
        PlaySound(EnumSound::tf_Master);
        // The callback only brings the idle clip back. The shot below doesn't wait for the clip.
        Play("attack", false, [this] { Play("daiji", true); });
        AttackTower();
    }
};
REGISTER_FOES(EntityDevilPaoEnemy, "EntityDevilPaoEnemy");

}  // namespace
}  // namespace kelvrax
