/*
 * Buys and refunds, one after another for a single player, each store product that can be
 * delivered, and compares the player's goods before and after.
 */
#include <doctest/doctest.h>

#include "data/tables/store/DataStore.h"
#include "store/GiftShop.h"

using namespace kelvrax;

TEST_CASE("A refund takes back what any product of the store has brought") {
    GiftShop shop;
    int orders = 0;
    for (const StoreData& row : GetData<DataStore>().GetAllData()) {
        if (row.ProductId.empty() || !DeliverGoodsUtility::CanDeliver(row.ProductId)) continue;
        CAPTURE(row.Type);
        CAPTURE(row.Name);
        const std::string order = std::to_string(++orders);
        const auto before = GiftShop::Goods();
        GiftShop::Pay(order, row.ProductId);
        GiftShop::Deliver();
        engine::UIForms::CloseAll();
        GiftShop::PayBack(order);
        CHECK(GiftShop::Goods() == before);
    }
    // Without this the case would also pass if the filter had skipped every row.
    CHECK(orders > 100);
}
