/*
 * Checks how dates are read, written and turned into short texts, using fixed instants with known
 * results. Parsed dates count as UTC, so the expected seconds don't depend on the machine's zone.
 * The language, the clock and the TZ variable belong to the whole process, so a test sets the ones
 * it needs before it compares, and the last one puts the clock and TZ back when it is done.
 */
#include "framework/text/DateTimeUtility.h"

#include <doctest/doctest.h>

#include "engine/base/Clock.h"
#include "engine/text/Texts.h"

using namespace kelvrax;

TEST_CASE("dates are read and written as the server's texts have them") {
    const DateTime time = DateTimeUtility::Parse("2024-03-01 08:05:09");
    CHECK(DateTimeUtility::TotalSecondsLong(time) == 1709280309);
    CHECK(DateTimeUtility::Format(time) == "2024-03-01 08:05:09");
    CHECK(DateTimeUtility::Format(time, "yyyyMMdd, H:mm") == "20240301, 8:05");
    // A date without a time means midnight. This one lies 86400 s before 1970, so it also covers a
    // negative count of seconds.
    CHECK(DateTimeUtility::Format(DateTimeUtility::Parse("1969-12-31"), "yy/MM/dd HH:mm") == "69/12/31 00:00");
    CHECK(DateTimeUtility::Format(MinDateTime) == "0001-01-01 00:00:00");
    DateTime unread;
    CHECK_FALSE(DateTimeUtility::TryParse("soon", unread));
    CHECK_THROWS(DateTimeUtility::Parse(""));
}

TEST_CASE("a day ends at midnight UTC") {
    CHECK(DateTimeUtility::GetSecondsToNextDayZeroHour(DateTimeUtility::Parse("2024-03-01 23:59:59")) == 1);
    // At midnight itself a whole day is left, not zero.
    CHECK(DateTimeUtility::GetSecondsToNextDayZeroHour(DateTimeUtility::Parse("2024-03-01")) == 86400);
    CHECK(DateTimeUtility::Compute(DateTimeUtility::Parse("2024-03-02"), DateTimeUtility::Parse("2024-03-01")) ==
          86400);
}

TEST_CASE("what is left is told in few words") {
    // The three formats round differently. "longest" rounds down but never below a minute, so 0
    // gives "1m" and 86401 gives "1d". "clock" changes to days from 86400 on. "oneUnit" rounds up
    // and keeps the smaller unit up to its full count: 60 is "60s", while 61 is already "2m".
    struct Case {
        std::int64_t seconds;
        std::string_view longest, clock, oneUnit;
    };
    const Case cases[] = {
        {0, "1m", "00:00:00", "0s"},       {9, "1m", "00:00:09", "9s"},
        {60, "1m", "00:01:00", "60s"},     {61, "1m", "00:01:01", "2m"},
        {3599, "59m", "00:59:59", "60m"},  {3600, "1h", "01:00:00", "60m"},
        {3660, "1h 1m", "01:01:00", "2h"}, {86399, "23h 59m", "23:59:59", "24h"},
        {86400, "1d", "1d", "24h"},        {86401, "1d", "1d", "2d"},
        {89999, "1d", "1d", "2d"},         {90000, "1d 1h", "1d 1h", "2d"},
    };
    engine::Texts::SetLanguage("English");
    for (const Case& expected : cases) {
        CAPTURE(expected.seconds);
        CHECK(DateTimeUtility::doFormatDateStr(expected.seconds) == expected.longest);
        CHECK(DateTimeUtility::doFormatDateSecondStr(expected.seconds) == expected.clock);
        CHECK(DateTimeUtility::doFormatDateOnlyStr(expected.seconds) == expected.oneUnit);
    }
    engine::Texts::SetLanguage("Chinese");
    CHECK(DateTimeUtility::doFormatDateStr(90000) == "1天 1小时");
    // With true as the second argument, nothing left gives an empty text instead of the one-minute
    // minimum.
    CHECK(DateTimeUtility::doFormatDateStr(0, true) == "");
    CHECK(DateTimeUtility::RefreshTimeLeftLastFormat(119.6) == "2分钟");
    // Minutes don't roll over into hours here: 6000 / 60 = 100. A negative rest counts as zero.
    CHECK(DateTimeUtility::doFormatSecondStr(6000) == "100:00");
    CHECK(DateTimeUtility::doFormatSecondStr(-1) == "00:00");
    CHECK(DateTimeUtility::doFormatDateMinLong(61) == 2);
}

TEST_CASE("days are counted in UTC, and shown in the device's zone") {
    const std::int64_t seconds = DateTimeUtility::TotalSecondsLong(DateTimeUtility::Parse("2024-03-01 20:45:00"));
    CHECK(DateTimeUtility::GetUtcDateStartTs(seconds * 1000 + 7) ==
          DateTimeUtility::TotalSecondsLong(DateTimeUtility::Parse("2024-03-01")) * 1000);
    CHECK(DateTimeUtility::GetUtcYearMonthDay(DateTimeUtility::FromUnixTimeSeconds(seconds)) == 20240301);
    // POSIX writes the offset with the opposite sign, so "UTC-8" is eight hours ahead of UTC:
    // 20:45 becomes 04:45 on the next day. The C library takes the change over in tzset.
    setenv("TZ", "UTC-8", 1);
    tzset();
    CHECK(DateTimeUtility::ConvertTimestampToLocalTime(seconds * 1000, "MM-dd HH:mm", true) == "03-02 04:45");
    // Read as milliseconds, this lies far beyond the year 9999, and the result is an empty text,
    // not an error.
    CHECK(DateTimeUtility::ConvertTimestampToLocalTime(seconds * 1'000'000, "yyyy", false) == "");
    engine::Clock::StepFrom(seconds * 1000);
    CHECK(DateTimeUtility::LocalTicks() == 638449515000000000);
    engine::Clock::Reset();
    unsetenv("TZ");
    tzset();
}
