#include <doctest/doctest.h>

#include "TestServer.h"
#include "data/player/materials/MaterialRemoteApi.h"
#include "net/EventBaseApi.h"
#include "server/Configuration.h"

using namespace kelvrax;

namespace {

struct Events {
    struct Event {
        std::int64_t id = 0;
        std::string eventCode;
        FIELDS(id, eventCode)
    };
    std::vector<Event> validActiveEvents;
    FIELDS(validActiveEvents)
};

std::int64_t RelicEvent(DateTime now) {
    const auto events = rec::FromJson<Events>(server::Configuration::Answer("eventBase.getEventConfigs", {now, {}}));
    for (const auto& event : events.validActiveEvents)
        if (event.eventCode == "RelicSummon") return event.id;
    return 0;
}

}  // namespace

TEST_CASE("relics are drawn for hammers while their event is open, and the best prize comes in time") {
    TestServer server;
    server->SetTime(DateTimeUtility::Parse("2026-02-04 10:00:00"));
    TestServer::SignIn("ann");
    const std::int64_t event = RelicEvent(server->Now());
    REQUIRE(event > 0);
    AssetChangeHisDto hammers;
    hammers.assetCode = "mt.50150";
    hammers.uniqueCode = "a";
    hammers.changedCount = 35;
    TestServer::Ask(MaterialRemoteApi::ChangeMaterials, hammers);

    bool best = false;
    int bless = 0;
    for (int i = 1; i <= 3; ++i) {
        const auto drawn = TestServer::Ask(EventBaseApi::RelicDraw, {event, 10});
        REQUIRE(drawn);
        REQUIRE(drawn->rewards.size() == 10);
        best |= std::ranges::count(drawn->rewards, "205001&1&Relic") > 0;
        for (const int points : drawn->addBless) bless += points;
        CHECK(drawn->currentBless == bless);
        CHECK(drawn->drawCount == 10 * i);
        CHECK(drawn->assets.at(0).leftInTime == 35 - 10 * i);
    }
    CHECK(best);  // one of 30 at the latest
    CHECK(TestServer::Ask(EventBaseApi::RelicDraw, {event, 10}).Code() == 1001);
    CHECK(TestServer::Ask(EventBaseApi::RelicDraw, {event, 1})->drawCount == 31);
    CHECK_FALSE(TestServer::Ask(EventBaseApi::RelicDraw, {event + 1, 1}));
}
