#include "data/player/slimes/SlimeShards.h"

#include "data/player/materials/MaterialDataManager.h"
#include "data/player/unlocks/RestrictedModuleReleaseController.h"
#include "data/tables/heroes/DataSettingSlimeStarUpEntryLoader.h"
#include "data/tables/heroes/DataTower.h"

namespace kelvrax {
namespace {

std::int64_t Needed(const TowerDataDto& slime, const TowerData& row) {
    if (!RestrictedModuleReleaseController::IsRelease("SlimeStarUp")) return 0;
    if (!slime.Unlock) return row.NeedShards;
    const auto& stars = GetData<DataSettingSlimeStarUpEntryLoader>();
    return stars.GetSlimeStarUpUsedFragmentNum(slime.StarLevel + 1) -
           stars.GetSlimeStarUpUsedFragmentNum(slime.StarLevel);
}

}  // namespace

SlimeShards::SlimeShards(const TowerDataDto& slime) {
    const TowerData* row = GetData<DataTower>().GetTowerData(slime.TowerId);
    if (!row) return;
    material = row->ShardMaterialId;
    held = MaterialDataManager::GetMaterialCount(material);
    needed = Needed(slime, *row);
}

}  // namespace kelvrax
