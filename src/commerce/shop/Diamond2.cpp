// Gems for money. The first purchase of each pack brings more.
#include "commerce/shop/GoodsPicture.h"
#include "data/player/store/ShopPurchases.h"
#include "framework/events/PurchaseEvents.h"
#include "framework/text/NumberUtil.h"
#include "store/MyIAPManager.h"
#include "ui/ItemView.h"

namespace kelvrax {
namespace {

class Diamond2 final : public ItemView<const StoreData*> {
    UI_NODE(Label, countNum);
    UI_NODE(Node, extra);
    UI_NODE(Label, extraNum);
    UI_NODE(Button, btnCoin);
    UI_NODE(Label, price);

    void OnInit() override {
        // Only starts the purchase; nothing is handed out here.
        Click(btnCoin, [this] { MyIAPManager::Purchase(Data()->ProductId); });
    }
    void OnShow() override {
        ShowGoodsPicture(GetNode(), *Data());
        countNum.SetText("x" + std::to_string(Data()->Num()));
        extraNum.SetText("+" + std::to_string(Data()->ExtraNum));
        if (const IAPSkuItem* product = MyIAPManager::GetProduct(Data()->ProductId))
            price.SetText(product->formatPrice);
        ShowExtra();
        // A first purchase can end while the row is on show, and the extra has to go without the
        // shop being opened again.
        On<MemberFirstRechargeEventArgs>([this](const auto&) { ShowExtra(); });
    }
    // Needs both an extra in the table and a player who may still have it. The player's part is
    // looked up by the row's Id as text, not by its ProductId.
    void ShowExtra() {
        extra.SetActive(Data()->ExtraNum > 0 && MemberDataManager::HasExtraDiamonds(std::to_string(Data()->Id)));
    }
};
REGISTER_ITEM(Diamond2);

}  // namespace
}  // namespace kelvrax
