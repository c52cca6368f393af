// Veinley digs in: the longer she shoots at the same enemy, the harder she hits it.
#include "battle/LevelControl.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "data/EnumItem.h"

namespace kelvrax {
namespace {

// Rewards staying on one target, and adds a team bonus on kills and an armor debuff on shots. The
// two drilling skills share Digging, which compares the current target with the last one each
// frame, tells the subclass through OnTarget when it changes, and calls Dig whenever a full Pace
// has gone by on the same one. The subclasses supply the pace and the effect, and leave the timer
// to the base.
class VeinleyBreak final : public Perk {  // with each kill all steal more life and dodge more
    struct Numbers {
        float Time = 0, param1 = 0, dodgeRate = 0;
        FIELDS(Time, param1, dodgeRate)
    };
    Params<Numbers> numbers_{*this};

    bool EvenSealed() const override { return false; }
    void OnEnemyDying(EntityEnemy& enemy) override {
        // Summoned enemies don't count, so they can't be used to keep the bonus up.
        if (enemy.isSummon) return;
        EachSlime([this](EntityTower& tower) {
            Lend(tower, {.BuffName = "MiningAmulet",
                         .Value1 = numbers_->param1,
                         .Duration = numbers_->Time,
                         .CustomStackCount = 1,
                         .Value2 = numbers_->dodgeRate});
        });
    }
};
REGISTER_PERK(VeinleyBreak, Level150, 111);

class TearingArmorSkillHandler final : public Perk {
    struct Numbers {
        float param1 = 0, time = 0;
        FIELDS(param1, time)
    };
    Params<Numbers> numbers_{*this};

    void OnArrive(EntityTower&, EntityEnemy& enemy, DamageAction& hit) override {
        const BulletAttribute* shot = hit.slimeBulletAttribute();
        // A hit may come without a bullet, so the pointer is tested first. While the debuff lasts,
        // further shots don't renew it.
        if (!shot || !shot->canPassiveSkill || enemy.IsDead() || enemy.Combat().HaveBuff("DevilGunBreak")) return;
        // Tenacity shortens it: 4 seconds against a tenacity of 0.25 become 3.
        Give(enemy, {.BuffName = "DevilGunBreak",
                     .Value1 = -numbers_->param1,
                     .Duration = numbers_->time * (1 - enemy.Combat().Tenacity())});
    }
};
REGISTER_PERK(TearingArmorSkillHandler, Skill, 11102);

class Digging : public Perk {  // what she does again and again while she keeps her target
protected:
    virtual float Pace() const = 0;           // seconds
    virtual void OnTarget(bool /*any*/) = 0;  // it is another one now
    virtual void Dig(EntityEnemy&) = 0;

    void OnStart() override {
        target_ = 0;
        since_ = 0;
    }
    void OnFrame(float seconds) override {
        if (Pace() <= 0) return;
        EntityEnemy* enemy = Level().Towers().GetTowerAttribute(Tower().towerId)->currentAttackendEnemy();
        // Zero stands for no target, and a dead one counts as none. Keeping the id instead of the
        // pointer means nothing stale is touched in a later frame.
        const int target = enemy && !enemy->IsDead() ? enemy->Id() : 0;
        // The frame in which the target changes only resets the clock; its own seconds aren't
        // counted.
        if (std::exchange(target_, target) != target) {
            since_ = 0;
            OnTarget(target != 0);
        } else if (target != 0 && (since_ += seconds) >= Pace()) {
            // Time beyond the pace is dropped, not carried over: at a pace of 2, a frame that ends
            // at 2.1 starts again from 0.
            since_ = 0;
            Dig(*enemy);
        }
    }

private:
    int target_ = 0;
    float since_ = 0;
};

class PrecisionBlastSkillHandler final : public Digging {
    struct Numbers {
        float param1 = 0, Time = 0;
        FIELDS(param1, Time)
    };
    Params<Numbers> numbers_{*this};
    bool first_ = false;  // the next shot blasts at once

    float Pace() const override { return numbers_->Time; }
    void OnTarget(bool any) override { first_ = any; }
    void OnArrive(EntityTower&, EntityEnemy& enemy, DamageAction&) override {
        // It blasts whichever living enemy the shot reached. The clock in Digging runs on: with
        // Time 3 and a first shot at 0.4, the next blast is due at 3.
        if (first_ && !enemy.IsDead()) Dig(enemy);
    }
    void Dig(EntityEnemy& enemy) override {
        // A blast by the clock uses up the first one, too.
        first_ = false;
        // Both calls use the same key, so the old effect is taken away before a new one is shown.
        enemy.HideBuffEffectItemEx("MiningPrecisionBlast");
        enemy.ShowBuffEffectItemEx("MiningPrecisionBlast", EnumItem::PrecisionBlastEffect, enemy.HarmPoint());
        Hit(enemy, {.attack = numbers_->param1});
    }
};
REGISTER_PERK(PrecisionBlastSkillHandler, Skill, 11104);

class ShatterDrillSkillHandler final : public Digging {
    struct Numbers {
        float param1 = 0, Time = 0;
        int max = 0;
        FIELDS(param1, Time, max)
    };
    Params<Numbers> numbers_{*this};

    float Pace() const override { return numbers_->Time; }
    // Losing the target costs the stacks just as changing it does.
    void OnTarget(bool) override { Tower().RemoveBuff("MiningShatterDrill"); }
    void Dig(EntityEnemy&) override {
        if (numbers_->max > 0)
            Give(Tower(),
                 {.BuffName = "MiningShatterDrill", .Value1 = numbers_->param1, .CustomStackCount = numbers_->max});
    }
};
REGISTER_PERK(ShatterDrillSkillHandler, Skill, 11105);

}  // namespace
}  // namespace kelvrax
