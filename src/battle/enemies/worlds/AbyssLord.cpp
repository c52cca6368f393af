// The boss of the abyss rides on a shark, far from the wall. Whatever it hits heals the whole wave, and it takes hits
// in place of others. At half its health it jumps off and fights on by foot, while the shark goes on shooting.
#include "battle/LevelControl.h"
#include "battle/combat/AttributeComponent.h"
#include "battle/combat/CombatContext.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/Abyss.h"
#include "battle/shown/ItemHitBoss.h"
#include "battle/waves/WaveEnemyControl.h"
#include "data/EnumItem.h"
#include "data/EnumSound.h"
#include "data/tables/enemies/DataEnemy.h"
#include "engine/draw/SpriteList.h"

namespace kelvrax {
namespace {

// Two enemies work as a pair here. The lord starts mounted with a long attack range, and the first
// hit that leaves him alive below half health puts him on foot and the shark into the wave as a
// special enemy with him as its parent. The flags onFoot_, jumping_ and fought_ take him from the
// ride through the leap to the fight by foot, and OnStart sets them back. The shark's combat takes
// the lord's as its owner, and when the lord falls, the specials that name him as parent die too.
constexpr int Shark = 907;

class EntityAbyssFeudalLordAndSharkEnemy final : public EntityAbyssBase {
    static constexpr float RidingRange = 4.3f, Jumps = 1.5f, JumpX = 5.18f, JumpY = 1.7f, LowestY = 2.2f;
    static constexpr float Weakens = 5, Exposes = 3;
    struct Numbers {
        float DamageTransferChance = 0.2f, HPheal = 0.005f, BosshealDebuff = 10, Exhaust = 0.1f, GrievousWounds = 0.1f,
              AttackSpeedBuff = 0.1f, HitRateBuff = 0.1f, vital = 0.05f;
        FIELDS(DamageTransferChance, HPheal, BosshealDebuff, Exhaust, GrievousWounds, AttackSpeedBuff, HitRateBuff,
               vital)
    };
    Params<Numbers> numbers_{*this};
    bool onFoot_ = false, jumping_ = false, fought_ = false;
    float usualRange_ = 0;
    engine::Vec3 jump_;

    // The field is a fraction and the result a percentage: 0.2 becomes 20.
    float DamageTransferChance() const override { return numbers_->DamageTransferChance * 100; }
    bool Shoots() const override { return !onFoot_; }
    bool StandsStill() const override { return jumping_; }
    bool CanAttacked() const override { return !jumping_ && EntityAbyssBase::CanAttacked(); }

    void OnStart() override {
        onFoot_ = jumping_ = fought_ = false;
        Look("foe.AbyssFeudalLordAndShark");
        // The range must be kept before it is multiplied: JumpOffWhenHurt puts it back, and
        // LeaveShark uses it to choose where he lands.
        usualRange_ = AttackRange;
        AttackRange *= RidingRange;
        // Ticks from the start but does nothing until the first attack on foot. The weak spots
        // last 3 seconds and are renewed after 1, so they don't lapse between two ticks.
        Every(1, [this] {
            if (fought_) Expose();
        });
    }
    // Harms go with his hits only while he rides; once he is on foot the list is empty.
    std::vector<BuffInfo> BuffGroup(EntityTower* tower) override {
        if (onFoot_) return {};
        return {{.BuffKind = "AbyssFeudalLordExhaust", .BuffTime = Weakens, .BuffValue = numbers_->Exhaust},
                {.BuffKind = "PoisonDoctorCureReduce",
                 .BuffTime = Weakens,
                 .BuffValue = -numbers_->GrievousWounds * ShareOf(tower)}};
    }

    void OnCauseDamage(CombatAction& action) override {  // its shark's, too
        EntityAbyssBase::OnCauseDamage(action);
        // The cast gives null for an action that isn't damage, so such an action heals nobody;
        // neither does a hit of zero damage.
        const auto* hit = dynamic_cast<DamageAction*>(&action);
        const bool hurts = hit && hit->DamageValue > 0 && !hit->Target->IsMonster();  // fire on him counts as his own
        if (!IsDead() && hurts) CureHp();
    }
    void CureHp() {
        EachEnemy([this](EntityEnemy& enemy) {
            // The cure goes by the maximum of the one who is cured, not by the damage dealt. With
            // the default numbers an enemy of 10000 gets 50, and a boss of the same health gets a
            // tenth of that, 5.
            const float cured = enemy.MaxHP() * numbers_->HPheal / (enemy.IsBoss() ? numbers_->BosshealDebuff : 1);
            enemy.Combat().AddHP(cured);
            enemy.CureBefore(cured);
            enemy.UpdateHealth();
        });
    }

    void OnHurt(DamageAction&) override { JumpOffWhenHurt(); }
    // More than a show: after the burst it also deals the damage. An effect that is already there
    // is played again instead of adding another.
    void ShowHitBossEffect(float damage) override {
        if (IsDead()) return;
        if (auto* burst = dynamic_cast<ItemHitBoss*>(GetBuffEffectItem("HitBoss")))
            burst->DoPlay();
        else
            ShowBuffEffectItemEx("HitBoss", EnumItem::HitBoss, HarmPoint());
        Combat().ReceiveRangeDamage(damage, [&] { Damage(EnumAttackEnemy::ATTACK, damage, nullptr); });
        // Looks at the health once more, as OnHurt does. Should both do so for one hit, onFoot_
        // keeps the second from starting another jump.
        if (!IsDead()) JumpOffWhenHurt();
    }

    void JumpOffWhenHurt() {
        // Strictly below half: with 1000 at most, 500 keeps him riding and 499 makes him jump. A
        // deadly hit doesn't start the jump, and onFoot_ lets it happen once per start.
        if (onFoot_ || HP() <= 0 || HP() >= MaxHP() / 2) return;
        onFoot_ = jumping_ = true;
        AttackRange = usualRange_;
        Combat().RemoveBuff(Bubble);
        Give(*this, {.BuffName = "BossFanatical", .Value1 = numbers_->AttackSpeedBuff * 100});
        Give(*this, {.BuffName = "BossFanatical2", .Value1 = numbers_->HitRateBuff});
        LeaveShark();
        Look("foe.AbyssFeudalLord");
        Play("zhuanchang");
        // For these 1.5 seconds he stands still, can't be attacked, and is moved by DoUpdate
        // alone. Clearing jumping_ ends all three together.
        After(Jumps, [this] {
            jumping_ = false;
            Play("walk", true);
        });
    }
    // Leaves the shark at his place and works out the way of the leap. Without a wave or data for
    // the shark none appears, but he jumps all the same.
    void LeaveShark() {
        const engine::Vec3 here = GetNode().WorldPosition();
        const EnemyData* shark = GetData<DataEnemy>().GetEnemyData(Shark);
        if (Wave() && shark) Wave()->CreateSpecialEnemy(EnemyElement::Create(Element().Spawn, shark), here, *this);
        const EntityPlayer* wall = Level().Towers().entityPlayer();
        // He lands no nearer to the wall than his range on foot, turned from yards into world
        // units. Without a wall, 0 stands in for its place.
        const float closest = (wall ? wall->GetWallPointX() : 0) + usualRange_ / TowerControl::YardsMultiple;
        // An offset, not a place. The outer min keeps him from leaping backwards: from x = 8 he
        // aims at 2.82; if closest is 3.5 he lands there, an offset of -4.5, and if it is 9 he
        // stays at 8 with an offset of 0.
        jump_ = {std::min(std::max(here.x - JumpX, closest), here.x) - here.x,
                 std::min(std::max(here.y - JumpY, LowestY), here.y) - here.y};
    }
    void DoUpdate(const BattleTime& time) override {
        // Each update adds its share of the offset: 0.05 seconds give a thirtieth of it. The min
        // holds a single long update to one whole leap.
        if (jumping_ && !IsDead())
            GetNode().SetWorldPosition(GetNode().WorldPosition() + jump_ * (std::min(time.dt, Jumps) / Jumps));
        EntityAbyssBase::DoUpdate(time);
    }

    void AttackTower() override {
        EntityAbyssBase::AttackTower();
        // The exchange is true just once, at the first attack on foot, so the weak spots show at
        // once and not at the next tick of the timer.
        if (onFoot_ && !std::exchange(fought_, true)) Expose();
    }
    void Expose() {  // the heroes' weak spots, as long as it fights them
        EachSlime([this](EntityTower& tower) {
            for (const char* name : {"AbyssFeudalLordVital", "AbyssFeudalLordVital2"})
                Renew(tower, {.BuffName = name, .Value1 = -numbers_->vital, .Duration = Exposes});
        });
    }
    void OnFall() override {
        if (!Wave()) return;
        // Specials of another parent are left alone.
        for (EntityEnemy* beside : Wave()->Specials())
            if (beside->ParentEntityEnemy.Get() == this) beside->DieNow();
    }
};
REGISTER_FOES(EntityAbyssFeudalLordAndSharkEnemy, "EntityAbyssFeudalLordAndSharkEnemy");

// An immobile shooter with a range 5.2 times its own, which drops nothing. At its start it marks
// itself as summoned and special, and ties its combat to that of its parent, if there is one that
// has combat.
class EntityAbyssSharkEnemy final : public EntityAbyssBase {  // stays where its rider has left it; nothing hits it
    static constexpr float Reach = 5.2f;
    struct Numbers {
        float SharkATK = 1;
        FIELDS(SharkATK)
    };
    Params<Numbers> numbers_{*this};

    bool CanMove() const override { return false; }
    bool CanDropItem() const override { return false; }
    EnumSound StrikeSound() const override { return EnumSound::tf_Master; }
    float FinalDamage(EntityTower*) override { return Attack() * numbers_->SharkATK; }
    void OnStart() override {
        isSummon = Combat().IsSummon = Combat().IsSpecialMonster = true;
        CombatContext::RemoveObject2CombatEntity(GetNode());  // skills pass through it
        AttackRange *= Reach;
        if (ParentEntityEnemy && ParentEntityEnemy->HasCombat()) Combat().SetOwner(&ParentEntityEnemy->Combat());
    }
};
REGISTER_FOES(EntityAbyssSharkEnemy, "EntityAbyssSharkEnemy");

}  // namespace
}  // namespace kelvrax
