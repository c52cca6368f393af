// Some enemies have bathed in dragon's blood: they are larger and stronger, and nobody holds them or kills them at
// once.
#pragma once

#include "battle/enemies/EntityEnemy.h"

namespace kelvrax {

class WorldEffectRows;

struct SuperWarriors {
    float chance = 0, larger = 0, attack = 0, health = 0;  // shares; larger: of its size

    void Meet(EntityEnemy& enemy) const;  // it has come; a boss stays as it is
    void Describe(WorldEffectRows& rows) const;
};

}  // namespace kelvrax
