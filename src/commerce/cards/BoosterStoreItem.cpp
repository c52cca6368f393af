/*
 * Shows the price of a good and starts its purchase, both through the ProductId of its row; as
 * long as no product is found, the label stays empty.
 */
#include "commerce/cards/BoosterStoreItem.h"

#include "store/MyIAPManager.h"

namespace kelvrax {

std::optional<std::int64_t> MillisecondsOf(const std::optional<DateTime>& time) {
    return time ? std::optional(time->time_since_epoch().count()) : std::nullopt;
}

void BoosterStoreItem::ShowPrice(Label& label) const {
    const IAPSkuItem* product = MyIAPManager::GetProduct(Row().ProductId);
    label.SetText(product ? product->formatPrice : "");
}

void BoosterStoreItem::Buy() const {
    MyIAPManager::Purchase(Row().ProductId);
}

}  // namespace kelvrax
