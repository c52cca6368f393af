#include "heroes/slimes/SlimeUnlock.h"

#include "data/player/materials/Wallet.h"
#include "data/player/slimes/SlimePacks.h"
#include "data/player/slimes/Slimes.h"
#include "data/tables/heroes/DataTower.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/UITip.h"
#include "ui/params/HeroParams.h"

namespace kelvrax {
namespace {

engine::Task<Payment> Pay(int towerId, int material, std::int64_t price) {
    const std::string& name = GetData<DataTower>().GetTowerData(towerId)->NameId;
    const AppMetricaDataDto from{"unlock", "slime_window", "unlock_slime", name, "material"};
    const NetWait wait(0.5f);
    co_return co_await Wallet::Pay(material, price, from);
}

engine::Task<> Unlock(int towerId, int material, std::int64_t price, void (*unlock)(int towerId)) {
    if (MemberDataManager::HasSlime(towerId)) co_return;
    Payment paid = co_await Pay(towerId, material, price);
    if (!paid) {
        const char* few = material == EnumMaterial::gem ? "Not Enough Gems" : "Not Enough Materials";
        co_return ShowTip(paid.Missing() ? few : "No internet connection.Please connect and retry!");
    }
    paid.Use([=] { unlock(towerId); });
    SlimePacks::FireRefreshHomeModelIconEvent(towerId);
    OpenUIForm(EnumUIForm::CongratulateSlm, UISlimeLevelParam{.TowerData = GetData<DataTower>().GetTowerById(towerId),
                                                              .towerDataDto = std::make_shared<TowerDataDto>(
                                                                  *MemberDataManager::GetTowerInfoById(towerId))});
}

}  // namespace

engine::Task<> SlimeUnlock::ForShards(int towerId) {
    const TowerData& slime = *GetData<DataTower>().GetTowerData(towerId);
    return Unlock(towerId, slime.ShardMaterialId, slime.NeedShards, [](int id) {
        MemberDataManager::SetTowerInfoById(id, [](TowerDataDto& unlocked) { unlocked.Unlock = true; });
    });
}

engine::Task<> SlimeUnlock::ForGems(int towerId) {
    return Unlock(towerId, EnumMaterial::gem, GetData<DataTower>().GetTowerData(towerId)->ResumeDiamond,
                  MemberDataManager::BoughtSlime);
}

}  // namespace kelvrax
