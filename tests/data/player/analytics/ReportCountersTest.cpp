/*
 * Compares the minutes left of a season with its end in seconds. Begun minutes count whole, so 61
 * seconds give 2, and an end that is past or was never set gives 0.
 */
#include "data/player/analytics/ReportCounters.h"

#include <doctest/doctest.h>

#include "framework/ServerTimeComponent.h"

using namespace kelvrax;

TEST_CASE("a season's rest is told in minutes that have begun") {
    const DateTime now = DateTimeUtility::Parse("2024-05-01 10:00:00");
    ServerTimeComponent::SetServerTime(now);
    for (const auto& [seconds, minutes] : {std::pair(61, 2), {60, 1}, {1, 1}, {0, 0}, {-90, 0}}) {
        ChampionshipMetricaInfoDto season;
        season.EndAtSec = DateTimeUtility::TotalSecondsLong(now) + seconds;
        CHECK(season.GetChampionCountDown() == minutes);
    }
    CHECK(ChampionshipMetricaInfoDto().GetChampionCountDown() == 0);
}
