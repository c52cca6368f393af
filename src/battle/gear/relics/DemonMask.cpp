// From time to time demon eyes stare at enemies within reach. Those can't move and suffer more. Kills hurry the next
// stare.
#include "battle/LevelControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/gear/Gear.h"
#include "battle/perks/Spared.h"
#include "battle/towers/EntityTower.h"

namespace kelvrax {
namespace {

const std::string Held = "DemonEyeControl";

class DemonMask final : public TeamPerk {
    struct Stare {
        float interval = 0, duration = 0, internalCd = 0;
        int targetCount = 0;
        FIELDS(interval, duration, internalCd, targetCount)
    };
    struct Hurry {
        float killCount = 0, cdReduce = 0;
        FIELDS(killCount, cdReduce)
    };
    struct Weakness {
        float damageIncrease = 0;
        FIELDS(damageIncrease)
    };
    struct Blow {
        float maxHpDamage = 0;
        FIELDS(maxHpDamage)
    };
    Params<Stare> stare_{*this};
    Params<Hurry> hurry_{*this, 5};
    Params<Weakness> weakness_{*this, 10};
    Params<Blow> blow_{*this, 15};
    Spared spared_;
    float left_ = 0, kills_ = 0;

    void OnStart() override {
        left_ = stare_->interval;
        if (stare_->interval > 0) Every(0, [this] { Wait(Level().Now().dt); });
    }
    // Counts down to the next stare. If nobody fits when the time is up, left_ stays at or below 0
    // and the search is repeated at the next call, so the stare comes as soon as someone suitable
    // is there.
    void Wait(float seconds) {
        left_ -= seconds;
        if (left_ > 0) return;
        const auto seen = Some(stare_->targetCount, [this](EntityEnemy& enemy) {
            return !enemy.IsBoss() && enemy.CanAttacked() && !enemy.IsFeignDeath() && enemy.InReach() &&
                   !spared_.Has(enemy) && !enemy.Combat().CheckImmuneAllEffect();
        });
        if (!seen.empty()) left_ = stare_->interval;
        for (EntityEnemy* enemy : seen) StareAt(*enemy);
    }
    void StareAt(EntityEnemy& enemy) {
        // One buff does both: it holds the enemy, and its negative value makes it suffer more.
        Give(enemy, {.BuffName = Held, .Value1 = -weakness_->damageIncrease, .Duration = stare_->duration});
        if (!enemy.Combat().QuickHaveBuff(Held)) return;  // it takes nothing harmful
        // Runs from the start of the stare: with a duration of 2 and an internalCd of 3, Wait
        // passes this enemy over for 5 seconds. One that shook the buff off is not spared and may
        // be picked again.
        spared_.Begin(enemy, stare_->duration + stare_->internalCd);
        Hit(enemy, enemy.PartOfHealth(blow_->maxHpDamage));
    }
    void OnKill(EntityTower&, EntityEnemy&, DamageAction&) override {
        // Kills are counted just while hurry_ is in force. With a killCount of 10, nine kills
        // return here and the tenth goes on.
        if (!hurry_ || ++kills_ < hurry_->killCount) return;
        kills_ = 0;
        // What exceeds the time left is lost: 1.5 seconds less 2 gives 0, not -0.5. The stare
        // itself comes with the next Wait.
        left_ = std::max(left_ - hurry_->cdReduce, 0.f);
    }
};
REGISTER_PERK(DemonMask, Relic, 205001);

}  // namespace
}  // namespace kelvrax
