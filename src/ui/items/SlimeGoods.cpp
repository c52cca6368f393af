// What slimes are, for players who ask at their icon: also at the icon of what a slime comes out of.
#include "data/player/slimes/Slimes.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "data/tables/heroes/DataTower.h"
#include "ui/OpenUIForm.h"
#include "ui/params/HeroParams.h"
#include "ui/rewards/CommonRewardItem.h"

namespace kelvrax {
namespace {

// Finds the slime that a reward is or contains. A slime gives its own id, a material the id at the
// start of its Child; other rewards, and ids that the table doesn't know, give null.
const Tower* SlimeIn(const RewardsDto& reward) {
    const DataTower& slimes = GetData<DataTower>();
    const auto& known = slimes.GetAllTowerDatas();
    int slime = reward.PropCategory == "Slime" ? reward.Id() : 0;
    if (reward.PropCategory == "Material") {
        const MaterialsData* material = GetData<DataMaterials>().GetMaterial(reward.Id());
        // atoi stops at the first character that is no digit, so the text at the right gives 119.
        if (material && material->ContainsSlime()) slime = std::atoi(material->Child.c_str());  // "119&1&Slime"
    }
    return known.contains(slime) ? slimes.GetTowerById(slime) : nullptr;
}

bool ShowSlime(const RewardsDto& reward) {
    const Tower* slime = SlimeIn(reward);
    if (!slime) return false;
    const TowerDataDto* owned = MemberDataManager::GetTowerInfoById(slime->Data.Id);
    // A copy, so that setting the id below leaves the player's own record alone. For a slime that
    // isn't owned, it is a blank record with just the id.
    auto shown = std::make_shared<TowerDataDto>(owned ? *owned : TowerDataDto{});
    shown->TowerId = slime->Data.Id;
    OpenUIForm(EnumUIForm::SlimeDetail,
               UISlimeLevelParam{.TowerData = slime, .towerDataDto = std::move(shown), .IsOnlyShow = true});
    return true;
}

// Initialising this constant is what registers the opener; its value isn't read.
const bool known = DetailOpeners::Add("slime", ShowSlime);

}  // namespace
}  // namespace kelvrax
