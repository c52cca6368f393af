#include "data/player/slimes/SlimeStarUpEntryController.h"

#include "data/player/materials/Wallet.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/SlimeCores.h"
#include "data/player/slimes/SlimeLevels.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/slimes/TowerSkinApi.h"
#include "data/player/unlocks/RestrictedModuleReleaseController.h"
#include "data/tables/Cells.h"
#include "data/tables/heroes/DataTower.h"

namespace kelvrax {
namespace {

bool IsMet(std::string_view key, std::string_view value) {
    if (key == "RestrictedModule") return RestrictedModuleReleaseController::IsRelease(std::string(value));
    if (key != "SS") return true;
    int needed = 0;
    return rec::SetText(rec::TypeOf<int>(), &needed, value) &&
           MemberDataManager::GetUnlockTowerCountByRarityLevel("SS", RewardUtil::GetExcludeShardSlimeIds()) >= needed;
}

}  // namespace

bool SlimeStarUpEntryController::IsSlimeCanStarUp(int slimeId) {
    const TowerDataDto* slime = MemberDataManager::GetTowerInfoById(slimeId);
    if (!slime || !slime->Unlock || !RestrictedModuleReleaseController::IsRelease("SlimeStarUp")) return false;
    const auto* next =
        GetData<DataSettingSlimeStarUpEntryLoader>().GetSettingSlimeStarUpConfigDto(slime->StarLevel + 1);
    return next && Wallet::Covers(GetData<DataTower>().GetTowerData(slimeId)->ShardMaterialId, next->SlimeCost);
}

bool SlimeStarUpEntryController::CanLevelUpOrBreak(int slimeId) {
    const TowerDataDto* slime = MemberDataManager::GetTowerInfoById(slimeId);
    return slime && SlimeLevels::Next(*slime).Covered();
}

bool SlimeStarUpEntryController::CanActiveStarUpEntry(int slimeId) {
    return !SlimeCores::OpenSockets(slimeId).empty();
}

bool SlimeStarUpEntryController::CanBuySkin(int slimeId) {
    const TowerDataDto* slime = MemberDataManager::GetTowerInfoById(slimeId);
    return slime && slime->Unlock &&
           std::ranges::any_of(TowerSkinApi::GetShownSkins(slimeId), [slime](const DRTowerSkin* skin) {
               return !TowerSkinApi::HasSkin(*slime, *skin) &&
                      Wallet::Covers(EnumMaterial::SlimeSkinShard, skin->FragmentCount);
           });
}

bool SlimeStarUpEntryController::IsAnySlimeHasStar() {
    return std::ranges::any_of(MemberDataManager::GetAllTowerInfo(),
                               [](const TowerDataDto* slime) { return slime->Unlock && slime->Stars() > 0; });
}

bool SlimeStarUpEntryController::DoCondition(std::string_view condition) {
    return std::ranges::all_of(Pieces(condition, '#'), [](std::string_view item) {
        const auto parts = Pieces(item, '&');
        return parts.size() != 2 || IsMet(parts[0], parts[1]);
    });
}

}  // namespace kelvrax
