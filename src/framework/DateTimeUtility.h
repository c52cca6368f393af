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
    static double TotalSecondsDouble(DateTime time) { return static_cast<double>(time.time_since_epoch().count()) / 1000; }
    static std::int64_t Compute(DateTime a, DateTime b) { return TotalSecondsLong(a) - TotalSecondsLong(b); }  // a - b in s
    static std::int64_t GetSecondsToNextDayZeroHour(DateTime time);

    static DateTime Parse(std::string_view text);  // throws when it is no date
    static bool TryParse(std::string_view text, DateTime& time);
    static std::string Format(DateTime time, std::string_view format = DateTimeFormatter);  // of yyyy MM dd HH mm ss fff
    static std::string Format(std::int64_t seconds, std::string_view format = DateTimeFormatter) {
        return Format(FromUnixTimeSeconds(seconds), format);
    }
};

}  // namespace kelvrax
