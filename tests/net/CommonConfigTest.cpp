/*
 * Fetches the common configuration from a test server and checks that its parts arrive and that
 * its products reach the shop. One product is known beforehand, which shows how the arriving list
 * is merged with what is there. The lookups that follow check how a product's texts become a name
 * and a numeric price.
 */
#include <doctest/doctest.h>

#include "TestServer.h"
#include "data/tables/GameTables.h"
#include "net/CommonConfigApi.h"
#include "store/MyIAPManager.h"

using namespace kelvrax;

namespace {

// Waits for a task from ordinary code. Task and result are handed to the coroutine as parameters,
// which live in its frame; REQUIRE keeps an empty optional from being read.
template <class T>
T WaitFor(engine::Task<T> task) {
    std::optional<T> result;
    const auto run = [](engine::Task<T> task, std::optional<T>* result) -> engine::Task<> { *result = co_await task; };
    run(std::move(task), &result).Start();
    REQUIRE(HttpPeer::WaitFor([&] { return result.has_value(); }));
    return *result;
}

}  // namespace

TEST_CASE("The configuration arrives whole, and its products are for sale") {
    TestServer server;
    server->SetTime(DateTimeUtility::Parse("2026-05-12 10:00:00"));
    TestServer::SignIn("ann");
    LoadGameTables();
    // Set before the request, so that the arriving configuration meets a price that is already
    // known.
    MyIAPManager::SetProducts({{.productId = "7001", .price = "1"}});
    const auto config = WaitFor(CommonConfigApi::GetPureDataComposite());
    REQUIRE(config);
    CHECK(config->wheelData.size() == 2);
    CHECK(config->starBoxRewards.size() == 5);
    REQUIRE(config->rechargeActivity);
    CHECK(config->rechargeActivity->itemList.size() == 6);
    CHECK(MyIAPManager::GetProduct("7001")->price == "1");  // what is known keeps its price
    REQUIRE(MyIAPManager::GetProduct("7002"));
    CHECK(MyIAPManager::GetProduct("7002")->formatPrice == "30元");
    CHECK(WaitFor(CommonConfigApi::GetConfigComposited())->giftRests.size() == config->giftRests.size());
    CHECK(MyIAPManager::TryGetProductInfo("9901")->price == 68);
    MyIAPManager::SetProducts({{.productId = "x", .desc = "Box", .price = "6.5"}});
    CHECK(MyIAPManager::TryGetProductInfo("x")->name == "Box");
    // The price arrives as text and is read as a number, and the description serves as the name.
    // An unknown product gives an empty result.
    CHECK(MyIAPManager::TryGetProductInfo("x")->price == 6.5);
    CHECK_FALSE(MyIAPManager::TryGetProductInfo("nothing"));
    // The products are static and would still be there for the cases that follow.
    MyIAPManager::SetProducts({});
}
