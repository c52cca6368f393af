// For curses that lower what a hero can have at most: what it has above that is gone.
#pragma once

#include "battle/towers/EntityTower.h"

namespace kelvrax {

inline void LoseHealthAboveFull(EntityTower& hero) {
    const float excess = hero.HP() - hero.MaxHp();
    if (excess > 0) hero.Combat().CurrentHealth().Minus(excess);
}

}  // namespace kelvrax
