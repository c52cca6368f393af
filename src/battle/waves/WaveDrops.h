// What enemies leave behind: gold and silver, which count once they have been seen, materials and equipment, which are
// the player's at once and have their limits for each day.
#pragma once

#include <map>
#include <vector>

#include "data/tables/enemies/DataEnemyDropItem.h"
#include "engine/app/Scope.h"

namespace kelvrax {

class EntityEnemy;
class LevelControl;
struct DRSettingEquipmentQuality;

class WaveDrops : public engine::Scope {
public:
    explicit WaveDrops(LevelControl& level) : level_(level) {}

    void Drop(EntityEnemy& enemy);
    bool Lie() const { return left_ > 0; }  // some are still seen
    void Collect();                         // what is still in the air counts

private:
    struct Coin {
        bool gold;
        int count;
    };
    class Places;
    void DropCoins(bool gold, int count, Places& places);
    void DropMaterial(const DropItem& item, Places& places);
    void DropEquip(const DropItem& item, Places& places);
    void Show(engine::RowId entity, int count, Places& places);
    void Credit(int coin);

    LevelControl& level_;
    std::map<int, Coin> coins_;  // in the air
    int nextCoin_ = 0, left_ = 0;
};

}  // namespace kelvrax
