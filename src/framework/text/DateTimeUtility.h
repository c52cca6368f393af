// Moments in time, always UTC: from and to Unix seconds and texts, and what countdowns need of them.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/record/Record.h"

namespace kelvrax {

using DateTime = rec::Time;

// What a record holds before anything happened: the first day of year 1.
inline constexpr DateTime MinDateTime{std::chrono::milliseconds(-62'135'596'800'000)};

class DateTimeUtility {
public:
    static constexpr std::string_view DateFormatter = "yyyy-MM-dd";
    static constexpr std::string_view DateTimeFormatter = "yyyy-MM-dd HH:mm:ss";

    static DateTime FromUnixTimeSeconds(std::int64_t seconds) { return DateTime(std::chrono::seconds(seconds)); }
    static std::int64_t TotalSecondsLong(DateTime time) { return time.time_since_epoch().count() / 1000; }  // toward 0
    static double TotalSecondsDouble(DateTime time) {
        return static_cast<double>(time.time_since_epoch().count()) / 1000;
    }
    static std::int64_t Compute(DateTime a, DateTime b) {
        return TotalSecondsLong(a) - TotalSecondsLong(b);
    }  // a - b in s
    static std::int64_t Compute(std::string_view a, DateTime b) { return Compute(Parse(a), b); }
    static std::int64_t Compute(std::string_view a, std::string_view b) { return Compute(Parse(a), Parse(b)); }
    static std::int64_t GetSecondsToNextDayZeroHour(DateTime time);
    static std::int64_t GetUtcDateStartTs(std::int64_t milliseconds);  // when that day began
    static int GetUtcYearMonthDay(DateTime time);                      // 20240301

    static DateTime Parse(std::string_view text);  // throws when it is no date
    static bool TryParse(std::string_view text, DateTime& time);
    static std::string Format(DateTime time,
                              std::string_view format = DateTimeFormatter);  // of yyyy MM dd HH mm ss fff
    static std::string Format(std::int64_t seconds, std::string_view format = DateTimeFormatter) {
        return Format(FromUnixTimeSeconds(seconds), format);
    }
    static std::string FormatDateByCurrentCulture(std::int64_t seconds);  // as the current language writes dates
    static std::string ConvertTimestampToLocalTime(std::int64_t time, std::string_view format, bool isMilliseconds);
    // The device's local time in steps of 100 ns since the year 1. No cache knows an address that ends in it.
    static std::int64_t LocalTicks();

    // What is left until an end, from its seconds. With hasEnd the text is empty once the end has come.
    static std::string doFormatDateStr(std::int64_t seconds, bool hasEnd = false);        // 2d 5h, 3h 20m, 59m
    static std::string doFormatDateSecondStr(std::int64_t seconds, bool hasEnd = false);  // 2d 5h, 04:05:09
    static std::string doFormatDateOnlyStr(std::int64_t seconds);    // the largest unit, rounded up
    static std::string doFormatDateMinuteStr(std::int64_t seconds);  // 3m, 60s
    static std::int64_t doFormatDateMinLong(std::int64_t seconds);   // whole minutes, rounded up
    static std::string doFormatSecondStr(int seconds);               // 04:05
    static std::string doFormatSecondStr2(int number);               // two digits

    static std::string RefreshTimeLeftLast(DateTime now, DateTime target) {
        return doFormatDateStr(Compute(target, now));
    }
    static std::string RefreshTimeLeftLastHasEnd(DateTime now, DateTime target) {
        return doFormatDateStr(Compute(target, now), true);
    }
    static std::int64_t RefreshTimeLastHasEndLo(DateTime now, DateTime target) { return Compute(target, now); }
    static std::string RefreshTimeLeftLastFormat(double seconds);
    static std::string RefreshTimeLeftLastFormatSecondS(double seconds);
    static std::int64_t RefreshTimeLeftLastFormatMinLong(double seconds);

    // The units in Chinese words while that is the current language.
    static bool UseCnsFormat();
    static std::string FormatTimeUnit(std::string_view text);
};

}  // namespace kelvrax
