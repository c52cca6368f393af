// In the worlds of hell, enemies curse whom they hit: each stack takes something away for a while. What it takes is the
// only thing that differs from world to world.
#pragma once

#include <string>
#include <vector>

#include "battle/worldeffects/WorldEffectRow.h"

namespace kelvrax {

class DamageAction;
class EntityTower;

struct HellCurse {
    struct Loss {
        float value;        // as the buff takes it: a share, whole percents, or a number
        std::string shown;  // "5%"
    };
    // Who spreads it, and when it holds
    enum class Rule { Bosses, Direct, Prolonged };

    int world;
    Rule rule;
    float seconds;
    std::vector<std::string> buffs;  // one with all the losses, or one for each
    std::vector<Loss> losses;

    static const HellCurse* Of(int worldId);  // none: not in hell
    void Strike(const DamageAction& hit, EntityTower& tower) const;
    void Describe(WorldEffectRows& rows) const;

private:
    bool Counts(const DamageAction& hit) const;
};

}  // namespace kelvrax
