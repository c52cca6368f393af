// What an enemy leaves behind, rolled when it dies.
#pragma once

#include <vector>

#include "data/tables/enemies/EnemyData.h"

namespace kelvrax {

struct EnemyDrops {
    static int SilverNum(const EnemyElement& enemy);
    static int GoldNum(const EnemyElement& enemy);
    // At most one. `bonus` is what the battle adds to the chance, as a share; the multiple is that of a running card.
    static std::vector<DropItem> RandomOne(std::vector<DropItem> items, int multiple, float bonus);
    static std::vector<DropItem> RandomMaterials(const EnemyElement& enemy, int multiple, float bonus);
    static std::vector<DropItem> RandomDropEquips(const EnemyElement& enemy, int multiple, float bonus);
    static std::vector<DropItem> RandomSetEquips(const EnemyElement& enemy, int multiple, float bonus);
};

}  // namespace kelvrax
