// The boss of the Twilight Ancient Tree grows out of the ground before the wall, shelters all others, and lives on what
// it takes from the heroes. Furious, it judges all of them with its axe.
#include <set>

#include "battle/LevelControl.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/BattleAreaControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/WorldBoss.h"
#include "battle/entities/EntityParticle.h"
#include "data/EnumEntity.h"

namespace kelvrax {
namespace {

// Stands at its own reach from the wall and rules the fight from there. OnStart sets its place and
// lends a shelter to the others; a hit that drains a hero heals one enemy, itself or another. From
// the second stage on, Strike may turn into a judgement, a phase with its own timers during which
// it stands still and can't be held. Two things are remembered for the whole fight: whose shelter
// has been broken, and whether it rages, which makes both its blows and its judgement ignore
// dodging.
class EntityAncientTreeSageEnemy final : public WorldBoss<EntityEnemy> {
    // Each name serves for a buff or a hold and is used again to remove it, so both sides must use
    // the same constant.
    static constexpr const char* Shelter = "AncientTreeShelter";
    static constexpr const char* Axe = "AncientTreeSageAxe";
    struct Numbers {
        float shelterShieldRate = 0.1f, shelterAtkRate = 0.2f;
        float probability = 100, hpScale = 0.01f, time2 = 2, HpRegen = 0.01f;  // of the life drain; percent
        float healRate = 0.05f, healScale = 5;                                 // what it gives; itself: divided
        float axeRate = 0.2f, atk = 1, axeHpScale = 0.05f;                     // of the judgement
        float vineBindDuration = 2, vineBindAtkReduce = 0.2f, vineBindDamageAdd = 0.2f;  // which also binds
        float atkAdd = 0.3f, atkspeed = 0.3f;                                            // furious
        float atk1 = 0.4f, atkspeed2 = 0.4f;                                             // of its rage
        float phase2HpRate = 0.5f;
        int maxNum = 5, countdown = 30;
        FIELDS(shelterShieldRate, shelterAtkRate, probability, hpScale, time2, HpRegen, healRate, healScale, axeRate,
               atk, axeHpScale, vineBindDuration, vineBindAtkReduce, vineBindDamageAdd, atkAdd, atkspeed, atk1,
               atkspeed2, phase2HpRate, maxNum, countdown)
    };
    Params<Numbers> numbers_{*this};
    Phase judging_{*this};
    std::set<int> broken_;  // whose shelter has been broken: they get no other one
    bool raged_ = false;

    Course GetCourse() const override {
        return {.entrance = 1.2f,
                .change = 0.8f,
                .countdown = numbers_->countdown,
                .explodes = 0,
                .furious = numbers_->phase2HpRate};
    }
    // The base class has its own reasons to stand still; the judgement adds one and replaces none.
    bool StandsStill() const override { return judging_.Running() || WorldBoss::StandsStill(); }

    void OnStart() override {
        raged_ = false;
        // Must be empty before ShelterOthers, whose condition asks it; otherwise ids from an
        // earlier fight could deny somebody a shelter.
        broken_.clear();
        WorldBoss::OnStart();
        ResistAll();
        StandBeforeWall();
        ShelterOthers();
    }
    void StandBeforeWall() {
        const EntityPlayer* wall = Level().Towers().entityPlayer();
        if (!wall) return;
        // How far its node lies behind the point where it can be hit. Adding this puts that point,
        // and not the node, at the edge of its reach: with the wall at 1, a reach of 2 and 0.4
        // between them, the node goes to 3.4 and the point to 3.
        const float ahead = GetNode().WorldPosition().x - HarmPoint().WorldPosition().x;
        const auto [down, up] = Level().Area().GetEnemyAreaY();
        // The range is kept in yards, so it is divided to get units of the field. The height is
        // the middle of the enemies' area.
        const engine::Vec3 place{wall->GetWallPointX() + AttackRange / TowerControl::YardsMultiple + ahead,
                                 (down + up) / 2};
        GetNode().SetWorldPosition(place);
        Level().ShowEntity<EntityParticleAutoHide>(EnumEntity::World20BossComingEffect, EntityData(place));
    }

    void ShelterOthers() {
        Lend({.buff = {.BuffName = Shelter},
              .where = [this](EntityEnemy& other) { return &other != this && !other.isSummon && !IsBroken(other); },
              .give =
                  [this](EntityEnemy& other) {
                      // The extra health comes before the buff. The other way round, IsBroken
                      // could find the buff with no extra health yet and take a new shelter for a
                      // broken one.
                      other.GiveExtraHp(other.MaxHP() * numbers_->shelterShieldRate);
                      other.Combat().AddBuff({.BuffName = Shelter, .Value1 = numbers_->shelterAtkRate * 100},
                                             &Combat());
                      other.Combat().AddActionControl(Shelter, ActionControlType::ImmuneControl);
                  },
              .take =
                  [](EntityEnemy& other) {
                      // Whatever is left of the extra health goes with the shelter, so nobody
                      // keeps it after the loan ends.
                      other.GiveExtraHp(0);
                      other.Combat().RemoveBuff(Shelter);
                      other.Combat().RemoveActionControl(Shelter);
                  }});
    }
    // The buff without any extra health left means that the shelter was shot away. The id must be
    // noted while the buff is still there; afterwards the set alone remembers it, and the answer
    // stays true.
    bool IsBroken(EntityEnemy& other) {
        if (other.Combat().QuickHaveBuff(Shelter) && other.Combat().CurrentExtraHp().Value() <= 0)
            broken_.insert(other.Id());
        return broken_.contains(other.Id());
    }

    void OnBlow(EnemyHit& hit) override { hit.ignoreDodge = raged_; }
    void OnHit(EntityTower& tower, DamageAction& hit) override {
        // Percent to a fraction: 100 gives 1. A value of 0 or less doesn't switch the drain off
        // but makes it certain.
        const float chance = numbers_->probability > 0 ? numbers_->probability / 100 : 1;
        if (hit.AttackTargetType == AttackTargetType::Other || !Chance(chance)) return;
        const bool drained = tower.Combat().AddBuff({.BuffName = "AncientTreeLifeDrain",
                                                     .Value1 = numbers_->hpScale * -100,
                                                     .Duration = numbers_->time2,
                                                     .CustomStackCount = numbers_->maxNum,
                                                     .Value2 = -numbers_->HpRegen},
                                                    &Combat());
        // No drain, no healing: when the hero doesn't take the buff, nobody gets anything.
        if (!drained) return;
        // One enemy is drawn from all, and it may be the boss itself. If the draw falls on a
        // summoned one, the healing is lost and not passed on.
        for (EntityEnemy* other : Some(1))
            if (!other->isSummon) Heal(*other);
    }
    void Heal(EntityEnemy& other) {
        constexpr int Flash = 43053;
        // It heals itself less than others: with 1000 health, another gets 5%, that is 50, and
        // itself 0.05 / 5 = 1%, that is 10. The test for healScale keeps it from dividing by 0.
        const float share =
            &other == this && numbers_->healScale > 0 ? numbers_->healRate / numbers_->healScale : numbers_->healRate;
        other.CureBefore(other.MaxHP() * share);
        other.Combat().AddHP(other.MaxHP() * share);
        other.UpdateHealth();
        // The old flash is taken away first, as both go by the same name; quick healings then show
        // one flash and don't pile up.
        other.HideBuffEffectItemEx("LifeDrain");
        other.ShowBuffEffectItemEx("LifeDrain", Flash, other.GetNode());
    }

    void SecondPhase() override {
        constexpr float Larger = 1.2f;
        constexpr const char* Fury = "AncientTreeSageAtk";
        // Fury names both the buff and the larger size. The buff takes percent, so 0.3 becomes 30.
        Give(*this, {.BuffName = Fury, .Value1 = numbers_->atkAdd * 100, .Value2 = numbers_->atkspeed * 100});
        Scales().ApplyScaleModifier(Fury, {Larger, Larger, 1}, 0, ScaleMode::Multiply);
        SetSecondRedAni();
    }
    void Rage() override {
        // Read by OnBlow for usual blows and by Bind for the judgement.
        raged_ = true;
        Give(*this,
             {.BuffName = "AncientTreeSageThrid", .Value1 = numbers_->atk1 * 100, .Value2 = numbers_->atkspeed2 * 100});
    }

    void Strike() override {
        // The die is thrown last, so it costs nothing before the second stage or while an ally
        // stands in front of it. A judgement takes the place of the blow.
        SecondStage() && !FacesAlly() && Chance(numbers_->axeRate) ? Judge() : WorldBoss::Strike();
    }
    void Judge() {
        constexpr float Lasts = 1.433f, AxeFalls = 0.6f, Hurts = 0.9165f;
        // The phase lasts 1.433 seconds: the axe appears at 0.6, the harm comes at 0.9165, and the
        // rest lets the movement run out. The steps are set on judging_ and not on the enemy, so
        // they belong to this phase.
        judging_.Begin(Lasts);
        Combat().AddActionControl(Axe, ActionControlType::ImmuneControl | ActionControlType::ImmuneKnockBack);
        // Takes back the hold given above, or it could never be held or pushed again. Then it
        // strikes at once, to make up for the time it stood still.
        judging_.AtEnd([this] {
            Combat().RemoveActionControl(Axe);
            StrikeAtOnce();
        });
        Play("jufushenpan");
        judging_.After(AxeFalls, [this] {
            if (const EntityPlayer* wall = Level().Towers().entityPlayer())
                Level().ShowEntity<EntityParticleAutoHide>(
                    EnumEntity::World20AxeJudgmentEffect,
                    EntityData({wall->GetWallPointX(), wall->GetEntityPlayerPointY()}));
        });
        // Heroes are looked up when the harm comes and not when the axe is raised, so those who
        // arrive in between are struck too.
        judging_.After(Hurts, [this] { EachSlime([this](EntityTower& tower) { Bind(tower); }); });
    }
    void Bind(EntityTower& tower) {
        // Attack and the hero's own health add up: 100 * 1 + 1000 * 0.05 = 150.
        const float damage = Attack() * numbers_->atk + tower.MaxHp() * numbers_->axeHpScale;
        Level().Towers().EnemyAttackTargetTower(*this, &tower, {.value = damage, .ignoreDodge = raged_});
        Give(tower, {.BuffName = "AncientTreeVineBind",
                     .Value1 = ShareOf(&tower) * numbers_->vineBindAtkReduce * -100,
                     .Duration = numbers_->vineBindDuration,
                     .Value2 = -numbers_->vineBindDamageAdd});
    }
};
REGISTER_FOES(EntityAncientTreeSageEnemy, "EntityAncientTreeSageEnemy");

}  // namespace
}  // namespace kelvrax
