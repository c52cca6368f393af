/*
 * Draws from two timed events through the server's own requests and compares the rewards, luck
 * points, counters and balances that come back. The clock is set before the event is looked up,
 * since the lookup searches the events that are active. A test then gives materials to the
 * signed-in player and draws until a known amount is used. Afterwards it tries what has to be
 * refused: too few materials, another event's number, or a time after the end.
 */
#include <doctest/doctest.h>

#include "TestServer.h"
#include "data/player/events/EventBaseApi.h"
#include "data/player/materials/MaterialRemoteApi.h"
#include "net/store/EventShopApi.h"

using namespace kelvrax;

namespace {

// Without a match an empty event comes back, so the callers require an id above 0 before they go
// on.
EventBaseDto Event(const std::string& code) {
    const auto events = TestServer::Ask(EventBaseApi::GetEventConfigs);
    for (const EventBaseDto& event : events->validActiveEvents)
        if (event.eventCode == code) return event;
    return {};
}

// The unique code depends on the material alone, so two gifts of one material would carry the same
// code. The tests give each material once per server.
void Give(const std::string& material, int count) {
    AssetChangeHisDto change;
    change.assetCode = material;
    change.uniqueCode = "a gift of " + material;
    change.changedCount = count;
    TestServer::Ask(MaterialRemoteApi::ChangeMaterials, change);
}

}  // namespace

TEST_CASE("relics are drawn for hammers while their event is open, and the best prize comes in time") {
    TestServer server;
    server->SetTime(DateTimeUtility::Parse("2026-02-04 10:00:00"));
    TestServer::SignIn("ann");
    const std::int64_t event = Event("RelicSummon").id;
    REQUIRE(event > 0);
    // Three draws of ten leave 5, which is too few for a fourth ten but enough for a single draw.
    Give("mt.50150", 35);

    bool best = false;
    int bless = 0;
    for (int i = 1; i <= 3; ++i) {
        const auto drawn = TestServer::Ask(EventBaseApi::RelicDraw, {event, 10});
        REQUIRE(drawn);
        REQUIRE(drawn->rewards.size() == 10);
        best |= std::ranges::count(drawn->rewards, "205001&1&Relic") > 0;
        for (const int points : drawn->addBless) bless += points;
        // Points add up over the requests: the balance is the sum of what the draws so far have
        // brought.
        CHECK(drawn->currentBless == bless);
        CHECK(drawn->drawCount == 10 * i);
        CHECK(drawn->assets.at(0).leftInTime == 35 - 10 * i);
    }
    CHECK(best);  // one of 30 at the latest
    CHECK(TestServer::Ask(EventBaseApi::RelicDraw, {event, 10}).Code() == 1001);
    // The refused ten were neither counted nor paid: 30 + 1 makes 31.
    CHECK(TestServer::Ask(EventBaseApi::RelicDraw, {event, 1})->drawCount == 31);
    // Four hammers are left here, so it is the event's number that is refused.
    CHECK_FALSE(TestServer::Ask(EventBaseApi::RelicDraw, {event + 1, 1}));
}

TEST_CASE("at Christmas luck grows until the best prize is sure, and what was earned can be spent a little longer") {
    TestServer server;
    server->SetTime(DateTimeUtility::Parse("2026-12-16 10:00:00"));
    TestServer::SignIn("ann");
    const EventBaseDto event = Event("Christmas2025");
    REQUIRE(event.id > 0);
    Give("mt.50143", 50);
    Give("mt.50144", 100);

    int cores = 0;
    for (int i = 0; i < 4; ++i) {
        const auto drawn = TestServer::Ask(EventBaseApi::ChristmasDraw, {event.id, 10});
        REQUIRE(drawn);
        CHECK(drawn->currentBless < 400);
        // The first entry of the event's draw configs is taken as the best prize.
        cores += static_cast<int>(std::ranges::count(drawn->rewards, event.drawConfigs.front().reward));
    }
    CHECK(cores > 0);  // 40 draws bring more than 400

    GetEventDataReqDto ask{.eventId = event.id, .unlockTime = 7};
    const auto data = TestServer::Ask(EventBaseApi::GetEventData, ask);
    REQUIRE(data);
    CHECK(data->drawCount == 40);
    CHECK(data->unlockTime == 7);
    CHECK(data->milestoneConfigs.size() == event.milestoneConfigs.size());

    // Times of events are milliseconds since the epoch. One past the end drawing is over, while
    // the exchange shop still sells.
    server->SetTime(DateTime(std::chrono::milliseconds(event.endTime + 1)));
    CHECK(TestServer::Ask(EventBaseApi::ChristmasDraw, {event.id, 1}).Code() == EventBaseApi::IsOver);
    EventExchangeShopsReqDto hats{.exchangeId = 1004, .exchangeNum = 1, .eventTypeEnum = "Christmas"};
    const auto sold = TestServer::Ask(EventShopApi::EventExchangeShops, hats);
    REQUIRE(sold);
    CHECK(sold->exchangeStatus == EventExchangeShopsRespDto::Done);
    // The delay is counted from the end, and its last millisecond is already outside: at exactly
    // this time the event's data is refused as well.
    server->SetTime(DateTime(std::chrono::milliseconds(event.endTime + event.delayCloseTime)));
    CHECK_FALSE(TestServer::Ask(EventShopApi::EventExchangeShops, hats));
    CHECK(TestServer::Ask(EventBaseApi::GetEventData, ask).Code() == EventBaseApi::IsOver);
}
