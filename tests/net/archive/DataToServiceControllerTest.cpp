/*
 * Checks that an upload of the shops' history removes just the records it has sent, and only once
 * the server has taken them.
 */
#include "net/archive/DataToServiceController.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "TestServer.h"
#include "data/player/Collection.h"
#include "data/player/store/TownStores.h"
#include "net/MemberDataApi.h"

using namespace kelvrax;

TEST_CASE("the shops' history stays until the server has it, and what came in meanwhile stays for the next time") {
    const Player file;
    TestServer server;
    server.SignIn("ann");
    const auto& history = Collection<SnackShopRecord>::All();
    Collection<SnackShopRecord>::Add({});
    const std::string url = Requests::BaseUrl();
    // Nothing listens on this port, so the upload fails and the record must stay.
    Requests::SetBaseUrl("http://127.0.0.1:1");
    DataToServiceController::ToData();
    CHECK_FALSE(server.Ask(MemberDataApi::ExceptionReport, {}));  // refused after the upload
    CHECK(history.size() == 1);

    Requests::SetBaseUrl(url);
    DataToServiceController::ToData();
    // Added while the upload is under way: two records become one, and the one left is number 5.
    SnackShopRecord later;
    later.ProductId = 5;
    Collection<SnackShopRecord>::Add(later);
    REQUIRE(HttpPeer::WaitFor([&] { return history.size() == 1; }));
    CHECK(history.begin()->second.ProductId == 5);
}
