/*
 * Unlocks a slime for shards or for gems. Both ways go through one helper that turns away a slime
 * already owned, takes the payment and then runs the unlocking step it was given. ForShards awaits
 * that helper and congratulates by itself, while ForGems hands the confirmation form one callback
 * to buy and another to congratulate.
 */
#include "heroes/slimes/SlimeUnlock.h"

#include "data/player/materials/Wallet.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/SlimePacks.h"
#include "data/player/slimes/Slimes.h"
#include "data/tables/heroes/DataTower.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/ExchangeConfirm.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/TellMissing.h"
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

// Ownership is checked before paying, so an owned slime costs nothing more. False covers three
// cases: already owned, too little of the material, or no answer; only the last two tell the
// player.
engine::Task<bool> Unlock(int towerId, int material, std::int64_t price, void (*unlock)(int towerId)) {
    if (MemberDataManager::HasSlime(towerId)) co_return false;
    Payment paid = co_await Pay(towerId, material, price);
    if (!paid) {
        paid.Missing() ? TellMissing(material) : ShowNoAnswer();
        co_return false;
    }
    paid.Use([=] { unlock(towerId); });
    SlimePacks::FireRefreshHomeModelIconEvent();
    co_return true;
}

void Congratulate(int towerId) {
    // The form gets its own copy of the slime's state, taken now, so this must run after the
    // unlocking.
    OpenUIForm(EnumUIForm::CongratulateSlm, UISlimeLevelParam{.TowerData = GetData<DataTower>().GetTowerById(towerId),
                                                              .towerDataDto = std::make_shared<TowerDataDto>(
                                                                  *MemberDataManager::GetTowerInfoById(towerId))});
}

// No value means that nothing was bought; an empty list means bought, with no rewards to list.
engine::Task<std::optional<std::vector<RewardsDto>>> BuySlime(int towerId, std::int64_t gems) {
    const bool bought = co_await Unlock(towerId, EnumMaterial::gem, gems, MemberDataManager::BoughtSlime);
    if (!bought) co_return std::nullopt;
    co_return std::vector<RewardsDto>();  // it has a page of its own
}

}  // namespace

engine::Task<> SlimeUnlock::ForShards(int towerId) {
    const TowerData& slime = *GetData<DataTower>().GetTowerData(towerId);
    // This must stay without captures, because Unlock takes a plain function pointer; the id comes
    // in as an argument instead.
    const auto unlock = [](int id) {
        MemberDataManager::SetTowerInfoById(id, [](TowerDataDto& unlocked) { unlocked.Unlock = true; });
    };
    const bool unlocked = co_await Unlock(towerId, slime.ShardMaterialId, slime.NeedShards, unlock);
    if (unlocked) Congratulate(towerId);
}

void SlimeUnlock::ForGems(int towerId) {
    // The price is read once and captured, so what the form shows is also what BuySlime charges.
    const std::int64_t gems = GetData<DataTower>().GetTowerData(towerId)->ResumeDiamond;
    OpenUIForm(EnumUIForm::ConfirmPurchaseShop,
               ExchangeOffer{.Goods = RewardUtil::Read(fmt::format("{}&1&Slime", towerId)).front(),
                             .Voucher = EnumMaterial::gem,
                             .Price = gems,
                             .Exchange = [=](int) { return BuySlime(towerId, gems); },
                             .Exchanged = [=] { Congratulate(towerId); }});
}

}  // namespace kelvrax
