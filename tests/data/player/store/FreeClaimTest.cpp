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
    const FreeClaim daily{.key = "draw"}, spins{.key = "spin", .most = 3}, slow{.key = "egg", .hours = 8};
    const FreeClaim goods = FreeClaim::Of(*GetData<DataStore>().getChestData().front());
    REQUIRE(goods.hours > 0);
    SetNow("2024-05-01 20:00:00");
    for (const FreeClaim* claim : {&daily, &slow, &goods}) claim->Take();
    spins.Take();
    spins.Take();
    CHECK(spins.Left() == 1);
    CHECK_THROWS(daily.Take());
    file.Reopen();
    CHECK_FALSE(goods.Ready());
    CHECK(slow.ReadyAt() - daily.ReadyAt() == 4 * 3'600'000);
    SetNow("2024-05-02 00:00:00");
    CHECK(daily.Ready());
    CHECK(spins.Left() == 3);
    CHECK_FALSE(slow.Ready());
    SetNow("2024-05-02 04:00:00");
    CHECK(slow.Ready());
    SetNow("2024-05-09 04:00:00");
    CHECK(goods.Ready());
    goods.Take();
    SetNow("2024-05-03 04:00:00");  // the clock went back
    CHECK(goods.Ready());
}
