/*
 * Buys through the valor shop against the GiftShop test server until first the medals and then an
 * offer's limit run out, checking the balance on the way. The second half goes on with the medals
 * that the first has left.
 */
#include <doctest/doctest.h>

#include "commerce/shop/ValorShopController.h"
#include "store/GiftShop.h"

using namespace kelvrax;

namespace {

int Medals() {
    return MaterialDataManager::GetMaterialCount(EnumMaterial::MedalOfValor);
}
ExchangeOffer OfferFor(int material) {
    for (const ExchangeOffer& offer : ValorShopController::Offers())
        if (offer.Goods.Id() == material) return offer;
    FAIL("nobody offers it");
    return {};
}

}  // namespace

TEST_CASE("medals of valor buy goods as often as the server says, and never on credit") {
    const GiftShop shop;
    GiftShop::Run([]() -> engine::Task<> { co_await ValorShopController::GetExchangeShops(); }());
    REQUIRE(ValorShopController::BoolOpenExchangeShop());
    const ExchangeOffer keys = OfferFor(4000), rare = OfferFor(20092);
    CHECK_FALSE(keys.Most);
    MaterialDataManager::AddMaterialCount(EnumMaterial::MedalOfValor, 120);
    HttpPeer::Settle();
    CHECK(GiftShop::Takes(keys, 2));
    CHECK(MaterialDataManager::GetMaterialCount(4000) == 2 * keys.Goods.GetCount());
    // Two keys took 100 of the 120 medals, 50 apiece. A third finds 20 and is refused without
    // touching them.
    CHECK(Medals() == 20);
    CHECK_FALSE(GiftShop::Takes(keys, 1));
    CHECK(Medals() == 20);

    MaterialDataManager::AddMaterialCount(EnumMaterial::MedalOfValor, 10'000);
    HttpPeer::Settle();
    CHECK(rare.Most == 5);
    CHECK(GiftShop::Takes(rare, 4));
    // One of the five is left, and a request for two is refused whole.
    CHECK_FALSE(GiftShop::Takes(rare, 2));
    CHECK(OfferFor(20092).Most == 1);
    CHECK(GiftShop::Takes(rare, 1));
    CHECK(Medals() == 20 + 10'000 - 5 * 1000);
}
