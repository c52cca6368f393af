// What slimes are, for players who ask at their icon: also at the icon of what a slime comes out of.
#include "data/player/slimes/Slimes.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "data/tables/heroes/DataTower.h"
#include "ui/OpenUIForm.h"
#include "ui/items/CommonItem.h"
#include "ui/params/HeroParams.h"

namespace kelvrax {
namespace {

const Tower* SlimeIn(const CommonItemData& goods) {
    const DataTower& slimes = GetData<DataTower>();
    const auto& known = slimes.GetAllTowerDatas();
    if (goods.IsArtifact || goods.IsRelic) return nullptr;
    if (goods.IsSlime && known.contains(goods.MaterialId)) return slimes.GetTowerById(goods.MaterialId);
    const MaterialsData* material = GetData<DataMaterials>().GetMaterial(goods.MaterialId);
    if (!material || !material->ContainsSlime()) return nullptr;
    const int slime = std::atoi(material->Child.c_str());  // "119&1&Slime"
    return known.contains(slime) ? slimes.GetTowerById(slime) : nullptr;
}

bool ShowSlime(const CommonItemData& goods) {
    const Tower* slime = SlimeIn(goods);
    if (!slime) return false;
    const TowerDataDto* owned = MemberDataManager::GetTowerInfoById(slime->Data.Id);
    auto shown = std::make_shared<TowerDataDto>(owned ? *owned : TowerDataDto{});
    shown->TowerId = slime->Data.Id;
    OpenUIForm(EnumUIForm::SlimeDetail,
               UISlimeLevelParam{.TowerData = slime, .towerDataDto = std::move(shown), .IsOnlyShow = true});
    return true;
}

const bool known = DetailOpeners::Add("slime", ShowSlime);

}  // namespace
}  // namespace kelvrax
