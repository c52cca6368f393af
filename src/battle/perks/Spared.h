// Who is left alone for a while, since something has just befallen it: a grasp, a shove, a stare. The time goes on when
// the one who does it has fallen.
//   if (spared_.Has(enemy)) return;   spared_.Begin(enemy, numbers_->Cd);
#pragma once

#include "battle/LevelControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/perks/PerFighter.h"

namespace kelvrax {

class Spared {
public:
    bool Has(const EntityEnemy& enemy) const {
        const FieldClock::Handle* timer = timers_.Find(enemy);
        return timer && *timer && !(*timer)->ended;
    }
    void Begin(const EntityEnemy& enemy, float seconds) {
        if (seconds > 0) timers_[enemy] = enemy.Level().Time().Start({.left = seconds, .call = [] {}});
    }

private:
    PerEnemy<FieldClock::Handle> timers_;
};

}  // namespace kelvrax
