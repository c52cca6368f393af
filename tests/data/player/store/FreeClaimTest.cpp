/*
 * Checks when free goods can be taken again: after their own hours if they have some, else at the
 * next midnight of the server time.
 */
#include "data/player/store/FreeClaim.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/tables/GameTables.h"
#include "data/tables/store/DataStore.h"
#include "framework/ServerTimeComponent.h"

using namespace kelvrax;

namespace {

void SetNow(const char* time) {
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse(time));
}

}  // namespace

TEST_CASE("what is free comes again at midnight, or after its hours, and can't be taken in between") {
    PlayerFile file;
    LoadGameTables();
    const FreeClaim slow = FreeClaim::Of(*GetData<DataStore>().getChestData().front());
    // No hours are given, so this one waits for midnight. Taken at 20:00, it is ready 4 hours
    // later.
    const FreeClaim daily{.goods = slow.goods + 1};
    const auto later = static_cast<std::int64_t>(slow.hours * 3'600'000);
    REQUIRE(later > 0);
    SetNow("2024-05-01 20:00:00");
    const std::int64_t now = ServerTimeComponent::GetMillisecondTimestamp();
    for (const FreeClaim* claim : {&daily, &slow}) claim->Take();
    CHECK_THROWS(daily.Take());
    file.Reopen();
    CHECK(slow.ReadyAt() == now + later);
    CHECK(daily.ReadyAt() == now + 4 * 3'600'000);
    SetNow("2024-05-02 00:00:00");
    CHECK(daily.Ready());
    SetNow("2024-05-09 04:00:00");
    CHECK(slow.Ready());
    slow.Take();
    // The last claim now lies six days ahead. Waiting for it to pass would lock the goods for
    // days, so a time in the future counts as ready.
    SetNow("2024-05-03 04:00:00");  // the clock went back
    CHECK(slow.Ready());
}
