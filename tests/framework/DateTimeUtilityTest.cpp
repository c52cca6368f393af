#include "framework/DateTimeUtility.h"

#include <doctest/doctest.h>

using namespace kelvrax;

TEST_CASE("dates are read and written as the server's texts have them") {
    const DateTime time = DateTimeUtility::Parse("2024-03-01 08:05:09");
    CHECK(DateTimeUtility::TotalSecondsLong(time) == 1709280309);
    CHECK(DateTimeUtility::Format(time) == "2024-03-01 08:05:09");
    CHECK(DateTimeUtility::Format(time, "yyyyMMdd, H:mm") == "20240301, 8:05");
    CHECK(DateTimeUtility::Format(DateTimeUtility::Parse("1969-12-31"), "yy/MM/dd HH:mm") == "69/12/31 00:00");
    CHECK(DateTimeUtility::Format(MinDateTime) == "0001-01-01 00:00:00");
    DateTime unread;
    CHECK_FALSE(DateTimeUtility::TryParse("soon", unread));
    CHECK_THROWS(DateTimeUtility::Parse(""));
}

TEST_CASE("a day ends at midnight UTC") {
    CHECK(DateTimeUtility::GetSecondsToNextDayZeroHour(DateTimeUtility::Parse("2024-03-01 23:59:59")) == 1);
    CHECK(DateTimeUtility::GetSecondsToNextDayZeroHour(DateTimeUtility::Parse("2024-03-01")) == 86400);
    CHECK(DateTimeUtility::Compute(DateTimeUtility::Parse("2024-03-02"), DateTimeUtility::Parse("2024-03-01")) == 86400);
}
