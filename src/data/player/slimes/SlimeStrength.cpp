// What the slime that was chosen to fight brings along.
#include "data/player/slimes/Slimes.h"
#include "data/player/talents/FortressSource.h"
#include "data/tables/heroes/DataTower.h"

namespace kelvrax {
namespace {

const bool known = engine::Registry<FortressSource>::Add("slime", [](MemberFortressDto& fortress) {
    const TowerDataDto* slime = MemberDataManager::GetEquipSlime();
    if (!slime) return;
    const auto& towers = GetData<DataTower>();
    const TowerLevelData& level = towers.GetTowerLevelData(slime->TowerId, slime->CurrentLevel);
    fortress.attack += level.ATK;
    fortress.health += level.HP;
    AddEquipAttributes(fortress, towers.GetUnlockAdditionalById(slime->TowerId, slime->CurrentLevel));
});

}  // namespace
}  // namespace kelvrax
