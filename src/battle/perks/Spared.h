// Who is left alone for a while, since something has just befallen it: a grasp, a shove, a stare; or a hero that has
// been helped. The time goes on when the one who does it has fallen.
//   if (spared_.Has(enemy)) return;   spared_.Begin(enemy, numbers_->Cd);
#pragma once

#include "battle/LevelControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/perks/PerFighter.h"
#include "battle/towers/EntityTower.h"

namespace kelvrax {

template <class Who>
class Sparing {
public:
    bool Has(const Who& who) const {
        const FieldClock::Handle* timer = timers_.Find(who);
        return timer && *timer && !(*timer)->ended;
    }
    void Begin(const Who& who, float seconds) {
        if (seconds > 0) timers_[who] = who.Level().Time().Start({.left = seconds, .call = [] {}});
    }
    void Clear() { timers_.Clear(); }

private:
    PerFighter<Who, FieldClock::Handle> timers_;
};

using Spared = Sparing<EntityEnemy>;
using SparedHeroes = Sparing<EntityTower>;

}  // namespace kelvrax
