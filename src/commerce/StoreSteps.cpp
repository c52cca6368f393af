// What the store sells for money, at the prices of the area where the player has signed in.
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/store/DataStore.h"
#include "framework/StartStep.h"
#include "net/CommonConfigApi.h"
#include "store/AutoBattleCardController.h"
#include "store/MyIAPManager.h"

namespace kelvrax {
namespace {

// The raw price and the display price are made from the same formatted string, so they agree. The
// list goes to SetProducts before RegisterCnsProducts runs, and the shop views later look up their
// price texts with GetProduct.
const StartStep products(StartTurn::Store, "the products", [] {
    std::vector<IAPSkuItem> items;
    for (const auto& [productId, row] : GetData<DataStore>().GetProductDic()) {
        const std::string price = fmt::format("{}", row->CurrentPrice());
        items.push_back({.productId = productId,
                         .desc = row->CNSName,
                         .price = price,
                         .formatPrice = MyIAPManager::AssemblyPrice("CNY", price),
                         .priceCurrencyCode = "CNY",
                         .skuType = "inapp"});
    }
    MyIAPManager::SetProducts(items);
    CommonConfigApi::RegisterCnsProducts();
});

// A player who hasn't completed the game guide sends no request here, and the step ends at once.
// For others it ends only when the request has been awaited.
engine::Task<> CheckSubscriptions() {
    const bool startsAtHome = MemberDataManager::IsGameGuideCompleted();
    if (startsAtHome) co_await AutoBattleCardController::RequestSubscribePurchases();
}
const StartStep subscriptions(StartTurn::Loads, "what the player has subscribed to", CheckSubscriptions);

}  // namespace
}  // namespace kelvrax
