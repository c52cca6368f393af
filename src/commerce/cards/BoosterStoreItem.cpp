#include "commerce/cards/BoosterStoreItem.h"

#include "store/MyIAPManager.h"

namespace kelvrax {

void BoosterStoreItem::ShowPrice(Label& label) const {
    const IAPSkuItem* product = MyIAPManager::GetProduct(Row().ProductId);
    label.SetText(product ? product->formatPrice : "");
}

void BoosterStoreItem::Buy() const {
    MyIAPManager::Purchase(Row().ProductId);
}

}  // namespace kelvrax
