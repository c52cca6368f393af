// What the blows and shots of enemies bring along
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "battle/entities/EntityData.h"
#include "battle/records/FortressAttribute.h"
#include "data/tables/enemies/EnemyData.h"
#include "engine/base/Ref.h"

namespace kelvrax {

class EntityEnemy;
class EntityTower;
class LevelControl;

// A buff that a hit leaves on its target
struct BuffInfo {
    std::string BuffKind;
    float BuffTime = 0;  // seconds
    float BuffValue = 0;
    int CustomStackCount = 0;
    float BuffValue2 = 0, BuffValue3 = 0;
    float Interval1 = 0, Interval2 = 0, Interval3 = 0;
};

struct StrongAttackData {
    bool CanStrongAttack = false;
    float StrongAttackDamagePer = 0;
};

}  // namespace kelvrax
