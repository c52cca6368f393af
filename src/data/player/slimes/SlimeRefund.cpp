/*
 * Takes a slime back from the player and returns what its levels and breakthroughs cost.
 * RefundtSlimeNew does it in one transaction: it frees the slime from its teams and artifacts,
 * pays out LevelCosts, and then locks the slime and clears its progress. The star pack is checked
 * last.
 */
#include "data/player/slimes/SlimeRefund.h"

#include "data/EnumMaterial.h"
#include "data/player/artifacts/ArtifactDataManager.h"
#include "data/player/gifts/GiftBagDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/SlimeIds.h"
#include "data/player/slimes/SlimeLevels.h"
#include "data/player/slimes/SlimeTeams.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/heroes/DataTower.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"

namespace kelvrax::MemberDataManager {
namespace {

void TakeStarPackBack() {
    const DRSettingUnlockModel* pack = GetData<DataSettingUnlockModel>().GetUnlockModelByName("SlimeStarUpPack");
    if (!pack) return;
    delUnlockRecord(std::to_string(pack->Id));
    GiftBagDataManager::RemoveUnlockDo(pack->GroupParam);
    GiftBagDataManager::ClearMemberGift(pack->GroupParam);
}

}  // namespace

std::vector<RewardsDto> LevelCosts(const TowerDataDto& slime) {
    std::vector<RewardsDto> costs;
    if (const std::int64_t crystals = SlimeLevels::CrystalsIn(slime); crystals > 0)
        costs.push_back(RewardUtil::GetMaterialReward(EnumMaterial::UpgradeCrystal, crystals));
    for (const auto& [level, data] : GetData<DataTower>().GetAllTowerLevelByTowerId(slime.TowerId)) {
        // LastEvolutionLevel is the level of the latest breakthrough, so earlier ones lie below
        // it: with 20, the materials of rows 2 to 20 are added up, whatever CurrentLevel is after
        // a reset.
        if (level < 2 || level > slime.LastEvolutionLevel) continue;
        for (const auto& [material, count] : SlimeLevels::CostsOfBreak(data))
            costs.push_back(RewardUtil::GetMaterialReward(material, count));
    }
    return RewardUtil::MergeRewards(costs);
}

void RefundtSlimeNew(int slimeId, const AppMetricaDataDto& metrica) {
    const TowerDataDto* slime = GetTowerInfoById(slimeId);
    if (!slime || !slime->Unlock) return;
    DBComponent::Transaction([&] {
        // The equipped place passes to Arp, so that the player isn't left without an equipped
        // slime.
        if (slime->Equip) SetTowerInfoById(SlimeIdEnum::Arp, [](TowerDataDto& first) { first.Equip = true; });
        DelMultiTowerSelectTowerData(slimeId);
        ArtifactDataManager::UnBindSlime(slimeId);
        // The costs have to be worked out before the levels are cleared below, or there would be
        // nothing left to pay back.
        RewardUtil::ReviceReward(LevelCosts(*slime), metrica);
        SetTowerInfoById(slimeId, [](TowerDataDto& refunded) {
            refunded.Unlock = refunded.Equip = false;
            refunded.CurrentLevel = 1;
            // The breakthroughs have just been paid back. Keeping the old value would let the
            // slime skip them on its return and have them refunded again.
            refunded.LastEvolutionLevel = 0;
            refunded.HideTs.reset();
        });
        // This counts after the slime is locked, so the refunded one no longer keeps the pack.
        if (GetUnlockTowerCountByRarityLevel("SS", RewardUtil::GetExcludeShardSlimeIds()) == 0) TakeStarPackBack();
    });
}

}  // namespace kelvrax::MemberDataManager
