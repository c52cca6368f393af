// Goods that belong to no feature of their own: gems, crystals, and what stays for good.
#include "data/EnumMaterial.h"
#include "data/player/GameInfo.h"
#include "data/player/boosts/Boosts.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/ShopPurchases.h"
#include "data/player/tasks/Deeds.h"
#include "engine/app/Events.h"
#include "framework/events/PurchaseEvents.h"
#include "framework/events/ShopEvents.h"
#include "store/DeliverGoodsUtility.h"
#include "ui/OpenUIForm.h"
#include "ui/params/HomeParams.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

// The first purchase of each in a cycle brings more.
void Give(const PaidGoods& goods, bool more, const char* code, const char* source) {
    // The order's id is part of the code, so that each grant can be told apart by the order it
    // belongs to.
    Grant grant({.Action = "buy", .Source = source, .Type = "material"}, code + goods.orderId);
    // A row with 100 and 20 extra gives 120 if more is set, else 100.
    grant.Add(goods.row.ItemId(), goods.row.Num() + (more ? goods.row.ExtraNum : 0));
    // Commit runs here, while the capture is made; only showing the rewards waits for the
    // database.
    DBComponent::AfterCommit([rewards = grant.Commit()] { ShowRewards(rewards); });
}

// Whether there is extra is asked before the order is recorded, so that this order can't count as
// an earlier purchase. The answer is stored with the order.
void GiveGems(const PaidGoods& goods) {
    const std::string id = std::to_string(goods.row.Id);
    const bool more = MemberDataManager::HasExtraDiamonds(id);
    MemberDataManager::SetOrderDiamondRecord(id, goods.orderId, more);
    Give(goods, more, "ShopBuy.", "shop");
    DBComponent::AfterCommit([] { Fire(MemberFirstRechargeEventArgs{}); });
}
// Drops the record of the order and tells listeners; the gems themselves are not touched here.
void ReturnGems(const PaidGoods& goods) {
    MemberDataManager::ForgetShopPurchase(goods.orderId);
    DBComponent::AfterCommit([] { Fire(MemberFirstRechargeEventArgs{}); });
}
REGISTER_GOODS(Currency, GiveGems, ReturnGems);

// The same order of steps as for gems, with a record of its own for crystals. The purchase also
// counts as a deed, but not before the commit.
void GiveCrystals(const PaidGoods& goods) {
    const std::string id = std::to_string(goods.row.Id);
    const bool more = MemberDataManager::HasExtraCrystals(id);
    MemberDataManager::SetOrderPurchaseCrystalRecord(id, goods.orderId, more);
    Give(goods, more, "crystalStorePop.", "slime_town");
    DBComponent::AfterCommit([] {
        Fire(MemberFirstBuyCrystalEventArgs{});
        Did(Deed::CrystalShop);
    });
}
void ReturnCrystals(const PaidGoods& goods) {
    MemberDataManager::ForgetShopPurchase(goods.orderId);
    DBComponent::AfterCommit([] { Fire(MemberFirstBuyCrystalEventArgs{}); });
}
REGISTER_GOODS(CrystalStorePop, GiveCrystals, ReturnCrystals);

// Takes a copy of the type, as the goods are passed by reference and the action runs later.
void CongratulateOn(const PaidGoods& goods) {
    DBComponent::AfterCommit([type = goods.row.Type] {
        Fire(RefreshShopItemEventArgs{});
        OpenUIForm(EnumUIForm::CongratulateBattlePass, MerchandiseOpenParam{type});
    });
}

// Nothing is granted as an item: the purchase is a flag in the game's data, which TakeWithoutAds
// clears again.
void GiveWithoutAds(const PaidGoods& goods) {
    GameInfo::Change([](GameInfoDto& game) { game.HaveRemoveAdsGoods = true; });
    CongratulateOn(goods);
}
void TakeWithoutAds(const PaidGoods&) {
    GameInfo::Change([](GameInfoDto& game) { game.HaveRemoveAdsGoods = false; });
    DBComponent::AfterCommit([] { Fire(RefreshShopItemEventArgs{}); });
}
// Registered with both ways, so a return undoes exactly what the purchase has set.
REGISTER_GOODS(RemoveAds, GiveWithoutAds, TakeWithoutAds, ForGood);

void GiveSpeed(const PaidGoods& goods) {
    MemberDataManager::SetHaveGameplay5xSpeedGoods(true);
    CongratulateOn(goods);
}
// No form opens on a return: listeners are just told to refresh the shop's items.
void TakeSpeed(const PaidGoods&) {
    MemberDataManager::SetHaveGameplay5xSpeedGoods(false);
    DBComponent::AfterCommit([] { Fire(RefreshShopItemEventArgs{}); });
}
REGISTER_GOODS(X5Speed, GiveSpeed, TakeSpeed, ForGood);

// The old mine has gone, and with it what made it faster: gems come in its place.
void GiveMiningSpeed(const PaidGoods& goods) {
    constexpr int gems = 600;
    Grant grant({.Action = "buy", .Source = "mining_speed", .ItemId = "mining_speed_x3", .Type = "material"},
                "MiningSpeed." + goods.orderId);
    grant.Add(EnumMaterial::gem, gems);
    std::vector<RewardsDto> shown = grant.Commit();
    shown.insert(shown.begin(), RewardUtil::GetMaterialReward(EnumMaterial::X3MiningSpeed, 1));
    DBComponent::AfterCommit([shown] { ShowRewards(shown); });
}
// Registered without a function for returns.
REGISTER_GOODS(X3MiningSpeed, GiveMiningSpeed);

}  // namespace
}  // namespace kelvrax
