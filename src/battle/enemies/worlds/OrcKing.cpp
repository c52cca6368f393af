// The boss of the orc camp. It charges at the wall, and its people with it, in a war fever. At half its health it
// gathers strength behind a shield: the less of the shield is broken, the harder is the blow that follows. After that
// it hurts itself with each blow, and after half a minute nobody dodges it any more.
#include "battle/LevelControl.h"
#include "battle/combat/AttributeComponent.h"
#include "battle/combat/CureAction.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/OrcTribe.h"
#include "battle/enemies/TimedBoss.h"
#include "battle/entities/EntityParticle.h"
#include "battle/talents/GameTalentControl.h"

namespace kelvrax {
namespace {

// Runs through three stretches that overlap. The charge lasts until the wall is in range; the
// first damage after it that leaves the king alive below half health begins the second phase, with
// a shield if the data gives one; a countdown of its own starts the third. Phase objects hold what
// charge and shield set up and undo it at their end. A normal blow has two steps: Strike picks the
// target, rolls the result and chooses the clip, and AttackTower spends that roll.
class EntityOrcKingEnemy final : public EntityOrcTribeBase, public TimedBoss {
    // Strike looks for Bleeds and Weakens by the same names that BuffGroup gives, so they must
    // stay equal in both.
    static constexpr const char *Fever = "WarFever", *Own = "OrcKing", *Gathers = "OrcKingXFZJ",
                                *Bleeds = "WolfReduceSlimeLiuxue", *Weakens = "AbyssFeudalLordExhaust";
    static constexpr int ThirdPhaseAfter = 30, Tremor = 43049;
    // The numbers are 0 until data fills them. With shieldHp at 0 the second phase begins without
    // a shield.
    struct Numbers {
        float atkspeed = 0, immuneRate = 0, time = 0, movespeed = 0, damageRate = 0, buffRate = 0, atkreduce = 0,
              bleedingLostHp = 0, buffTime = 0, shieldHp = 0, castTime = 0, minShieldRate = 0, hpScale = 0,
              atkscale = 0, cureRate = 0, atkAdd = 0, atkspeed2 = 0;
        FIELDS(atkspeed, immuneRate, time, movespeed, damageRate, buffRate, atkreduce, bleedingLostHp, buffTime,
               shieldHp, castTime, minShieldRate, hpScale, atkscale, cureRate, atkAdd, atkspeed2)
    };
    Params<Numbers> numbers_{*this};
    Phase charge_{*this}, shield_{*this};
    bool second_ = false, third_ = false;
    int countdown_ = 0;
    engine::Ref<EntityTower> aimedAt_;
    std::optional<FortressAttribute> rolled_;  // of the blow that it begins, so that a critical one is seen to come

    int CountdownTimer() const override { return countdown_; }
    bool StopsAtAllies() const override { return false; }
    bool StandsStill() const override { return shield_.Running(); }
    // The shield roots the king: a wave can't push it while it gathers strength.
    void OnKnockBackByWaveGround(float distance) override {
        if (!shield_.Running()) EntityOrcTribeBase::OnKnockBackByWaveGround(distance);
    }

    void OnStart() override {
        EntityOrcTribeBase::OnStart();
        second_ = third_ = false;
        countdown_ = ThirdPhaseAfter;
        rolled_.reset();
        Combat().AddActionControl(Own, ActionControlType::ImmuneControl | ActionControlType::ImmuneWorld2 |
                                           ActionControlType::ImmuneAllEffect);
        // Lent for as long as the king is there; give and take must mirror each other, or an orc
        // would keep its immunity after the fever.
        Lend({.buff = {.BuffName = Fever},
              .give = [this](EntityEnemy& enemy) { Inflame(enemy); },
              .take = &EntityOrcKingEnemy::CoolDown});
        BeginCharge();
        Every(1, [this] {
            // The first test stops the count at 0, so the third phase begins once, at the
            // thirtieth tick.
            if (countdown_ > 0 && --countdown_ == 0) BeginThirdPhase();
        });
    }
    void BeginThirdPhase() {
        third_ = true;
        Give(*this, {.BuffName = "OrcKingBSYZ", .Value1 = numbers_->atkAdd * 100, .Value2 = numbers_->atkspeed2 * 100});
    }
    void Inflame(EntityEnemy& enemy) {
        enemy.Combat().AddBuff({.BuffName = Fever, .Value1 = numbers_->atkspeed * 100}, &Combat());
        // The speed goes to whoever the fever is lent to, the immunity just to members of the
        // tribe.
        if (auto* orc = dynamic_cast<EntityOrcTribeBase*>(&enemy)) {
            orc->immuneRate = numbers_->immuneRate;
            orc->immuneTime = numbers_->time;
        }
    }
    static void CoolDown(EntityEnemy& enemy) {
        enemy.Combat().RemoveBuff(Fever);
        if (auto* orc = dynamic_cast<EntityOrcTribeBase*>(&enemy)) orc->immuneRate = orc->immuneTime = 0;
    }

    void BeginCharge() {
        SetWalkClip("chongfeng");
        charge_.Begin();
        // Lent by the phase and not by the king himself, so that the end of the charge takes the
        // speed back while the fever stays.
        charge_.Lend({.buff = {.BuffName = Charge},
                      .give =
                          [this](EntityEnemy& enemy) {
                              enemy.Combat().AddBuff({.BuffName = Charge, .Value1 = numbers_->movespeed}, &Combat());
                              if (auto* orc = dynamic_cast<EntityOrcTribeBase*>(&enemy)) orc->CantBeHeldWith(Charge);
                          },
                      .take = [](EntityEnemy& enemy) { enemy.Combat().RemoveBuff(Charge); }});
    }
    void OnExecute(float) override {
        const EntityPlayer* wall = Level().Towers().entityPlayer();
        // Measured from the harm point, not from the node. Without a wall the distance is counted
        // from x = 0.
        const float left = HarmPoint().WorldPosition().x - (wall ? wall->GetWallPointX() : 0);
        // The range is in yards and has to be divided to match the distance. If the multiple were
        // 10, a range of 30 would end the charge at 3 units.
        if (!charge_.Running() || left > AttackRange / TowerControl::YardsMultiple) return;
        charge_.End();
        SetWalkClip("walk");
        Level().Towers().EnemyAttackTower(*this, AttackedTower(), {.value = Attack() * numbers_->damageRate});
    }

    void Damage(EnumAttackEnemy state, float value, const DamageAction* hit) override {
        // Must come first, as the tests below need the health and the shield as this damage has
        // left them.
        EntityOrcTribeBase::Damage(state, value, hit);
        if (shield_.Running() && Combat().CurrentExtraHp().Value() <= 0) return BreakShield();
        // Exactly half isn't enough: of 1000, 499 is. Damage during the charge doesn't start the
        // phase, however low the health; the next damage after it does. The flag second_ keeps the
        // shield from coming twice.
        if (second_ || charge_.Running() || HP() <= 0 || HP() >= MaxHP() / 2) return;
        second_ = true;
        SetSecondRedAni();
        if (numbers_->shieldHp <= 0) return;
        GiveExtraHp(MaxHP() * numbers_->shieldHp);
        Combat().AddActionControl(Gathers, ActionControlType::ImmuneControl | ActionControlType::ImmuneKnockBack);
        Marks().Came(Gathers);
        Play("xulizhan_1", false, [this] { Play("xulizhan_2", true); });
        shield_.Begin();
        // Undoes the gathering whichever way it ends. What is left of the shield goes too, so it
        // can't outlive the blow.
        shield_.AtEnd([this] {
            Marks().Gone(Gathers);
            Combat().RemoveActionControl(Gathers);
            GiveExtraHp(0);
        });
        // Time and damage both lead to BreakShield, and the first to come decides.
        shield_.After(numbers_->castTime, [this] { BreakShield(); });
    }
    void BreakShield() {
        // Must be read before End, which sets the shield to 0. If minShieldRate is 0.2, a shield
        // with 60 percent left takes 0.6 of the tower's maximum health, and a broken one still
        // takes 0.2.
        const float share = std::max(numbers_->minShieldRate, Combat().CurrentExtraHp().Percent());
        shield_.End();
        Cast("xulizhan_3", 0);
        Level().ShowEntity<EntityParticleAutoHide>(Tremor, EntityData(GetNode().WorldPosition()));
        if (EntityTower* tower = AttackedTower()) Hit(*tower, tower->MaxHp() * share);
    }

    float FinalDamage(EntityTower*) override { return Attack() * (second_ ? 1 + numbers_->atkscale : 1); }
    void Strike() override {
        aimedAt_ = AttackedTower();
        rolled_.reset();
        if (aimedAt_)
            rolled_ = Level().Talents().FindFortressAttribute(
                *aimedAt_, Combat(),
                {.damage = FinalDamage(aimedAt_.Get()),
                 .ignoreDodge = third_,
                 .mustCritical = aimedAt_->Combat().HaveBuff(Bleeds) && aimedAt_->Combat().HaveBuff(Weakens)});
        // Clips 0 and 1 are the plain and the critical blow, 2 and 3 the same in the second phase.
        SetStrikeClip((second_ ? 2 : 0) + (rolled_ && rolled_->critical ? 1 : 0));
        EntityOrcTribeBase::Strike();
    }
    void AttackTower() override {
        EntityTower* tower = aimedAt_.Get();
        // Without a target or a roll from Strike there is no blow, and the king doesn't hurt
        // itself either.
        if (!tower || !rolled_) return;
        // Kept aside, because the exchange below empties rolled_, so that one roll can't serve two
        // blows.
        const bool critical = rolled_->critical;
        Level().Towers().EnemyAttackTower(
            *this, tower,
            {.value = FinalDamage(tower), .buffs = BuffGroup(tower), .rolled = std::exchange(rolled_, {})});
        // The repeated blows bring no roll and no harms, and take their share of the bare attack,
        // without the bonus of the second phase.
        BlowAgain([this](float share) {
            Level().Towers().EnemyAttackTower(*this, aimedAt_.Get(),
                                              {.value = Attack() * share, .ignoreDodge = third_});
        });
        if (!second_ || IsDead()) return;
        const float kept = std::max(FloatNumeric::GetFloatEpsilon(HP()), 1.f);  // 1 less of very many is as many
        // The king can't kill itself. If hpScale is 0.05 and the maximum 1000, a blow costs 50;
        // with 30 left it costs 29, and with 1 left nothing.
        const float own = std::min(MaxHP() * numbers_->hpScale, HP() - kept);
        if (own > 0) Combat().ReceiveRangeDamage(own, [&] { Damage(EnumAttackEnemy::ATTACK, own, nullptr); });
        if (critical) CureAction(&Combat(), &Combat(), MaxHP() * numbers_->cureRate).ApplyCure();
    }
    std::vector<BuffInfo> BuffGroup(EntityTower* tower) override {
        // Two rolls: whether there is a harm, then which. With a buffRate of 0.4 each of the two
        // comes in a fifth of the cases.
        if (!tower || !Chance(numbers_->buffRate)) return {};
        if (Chance(0.5f))
            return {{.BuffKind = Bleeds,
                     .BuffTime = numbers_->buffTime,
                     .BuffValue = tower->MaxHp() * numbers_->bleedingLostHp,
                     .CustomStackCount = 1,
                     .Interval1 = 1}};
        return {{.BuffKind = Weakens, .BuffTime = numbers_->buffTime, .BuffValue = numbers_->atkreduce}};
    }
};
REGISTER_FOES(EntityOrcKingEnemy, "EntityOrcKingEnemy");

}  // namespace
}  // namespace kelvrax
