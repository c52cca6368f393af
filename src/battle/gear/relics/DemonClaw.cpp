// A claw shoves enemies back, and hits tear at them: each tear lets them suffer more. Who dies full of them passes some
// on.
#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/gear/Gear.h"
#include "battle/perks/Spared.h"

namespace kelvrax {
namespace {

const std::string Mark = "DemonClawMark";
constexpr float MarkTime = 1;
constexpr int TearsAll = 15;  // stars from which on a shove tears as much as it can

class DemonClaw final : public TeamPerk {
    struct Shove {
        float chance = 0, knockBack = 0, internalCd = 0;
        FIELDS(chance, knockBack, internalCd)
    };
    struct Tears {
        float stackInterval = 0, damagePerStack = 0;
        int maxStacks = 0;
        FIELDS(stackInterval, damagePerStack, maxStacks)
    };
    struct Passed {
        int startStacks = 0;
        FIELDS(startStacks)
    };
    Params<Shove> shove_{*this};
    Params<Tears> tears_{*this, 5};
    Params<Passed> passed_{*this, 10};
    PerEnemy<int> torn_;
    Spared notTorn_, notShoved_;
    int next_ = 0;  // tears for whoever is shot at next

    void OnBullet(EntityTower&, EntityEnemy& enemy, BulletAttribute&) override {
        // A boss neither takes nor uses up what the dead one left. For others the higher count
        // wins: 5 passed on lift an enemy with 3 tears to 5, while one with 8 stays at 8 and the 5
        // are spent.
        if (next_ > 0 && !enemy.IsBoss()) Tear(enemy, std::max(torn_[enemy], std::exchange(next_, 0)));
    }
    void OnHit(EntityTower&, EntityEnemy& enemy, DamageAction&) override {
        if (enemy.IsDead() || !enemy.CanAttacked()) return;
        // However many hits land within stackInterval, they add one tear between them.
        if (!!tears_ && !notTorn_.Has(enemy)) {
            notTorn_.Begin(enemy, tears_->stackInterval);
            Tear(enemy, torn_[enemy] + 1);
        }
        if (Chance(shove_->chance)) Claw(enemy);
    }
    void Tear(EntityEnemy& enemy, int tears) {
        // With maxStacks at 0 the count drops to 0 and the next line ends it, so OnBullet and Claw
        // can call this without asking whether tears are in force.
        tears = std::min(tears, tears_->maxStacks);
        if (enemy.IsBoss() || tears < 1) return;
        // At an unchanged count there is nothing to renew, unless the buff itself is gone while
        // torn_ still remembers the count.
        if (tears == torn_[enemy] && enemy.Combat().HaveBuff("DemonTear")) return;  // not who was called back
        torn_[enemy] = tears;
        // The value stands for the whole count: 3 tears at 0.02 make -0.06.
        Renew(enemy, {.BuffName = "DemonTear", .Value1 = -tears_->damagePerStack * static_cast<float>(tears)});
    }
    void Claw(EntityEnemy& enemy) {
        if (Row().level >= TearsAll) Tear(enemy, tears_->maxStacks);
        if (AgainstGiant()) return;
        enemy.Marks().Came(Mark);
        // The enemy may be gone before the second is over, hence the Ref and the test.
        After(MarkTime, [enemy = engine::Ref<EntityEnemy>(enemy)] {
            if (enemy) enemy->Marks().Gone(Mark);
        });
        const bool firm =
            enemy.IsBoss() && (enemy.Immune(ActionControlType::ImmuneControl) || enemy.Combat().CheckImmuneAllEffect());
        // An enemy that can't be shoved leaves here before notShoved_ begins, so no pause is spent
        // on it.
        if (firm || notShoved_.Has(enemy) || enemy.Immune(ActionControlType::ImmuneKnockBack)) return;
        enemy.OnKnockBackByWaveGround(shove_->knockBack / TowerControl::YardsMultiple);
        // The pause counts from the shove and includes the mark's time: an internalCd of 3 makes 4
        // seconds.
        notShoved_.Begin(enemy, MarkTime + shove_->internalCd);
    }
    void OnKill(EntityTower&, EntityEnemy& enemy, DamageAction&) override {
        // Without the test for maxStacks above 0, an enemy with no tears would pass as full, since
        // 0 >= 0. The count is set and not added to, so two such kills before the next shot leave
        // startStacks once.
        if (!!passed_ && !enemy.IsBoss() && tears_->maxStacks > 0 && torn_[enemy] >= tears_->maxStacks)
            next_ = passed_->startStacks;
    }
};
REGISTER_PERK(DemonClaw, Relic, 205002);

}  // namespace
}  // namespace kelvrax
