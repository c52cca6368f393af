// What an enemy leaves behind, rolled when it dies.
#pragma once

#include <vector>

#include "data/tables/enemies/EnemyData.h"

namespace kelvrax {

struct EnemyDrops {
    static int SilverNum(const EnemyElement& enemy);
    static int GoldNum(const EnemyElement& enemy);
    // At most one. The factor raises its chance.
    static std::vector<DropItem> RandomOne(std::vector<DropItem> items, float factor);
    static std::vector<DropItem> RandomMaterials(const EnemyElement& enemy, float factor);
    static std::vector<DropItem> RandomDropEquips(const EnemyElement& enemy, float factor);
    static std::vector<DropItem> RandomSetEquips(const EnemyElement& enemy, float factor);
};

}  // namespace kelvrax
