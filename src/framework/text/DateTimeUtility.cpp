/*
 * Turns UTC moments and counts of seconds into date parts, formatted dates and countdown texts.
 * Format walks a pattern and asks Part for each run of letters; local time is written by adding
 * the zone's offset to the seconds beforehand. The countdown functions choose their units by
 * thresholds, and texts with unit letters pass through FormatTimeUnit, which puts Chinese words in
 * their place where the language asks for it. Nothing is kept between calls: language, clock and
 * time zone are asked anew.
 */
#include "framework/text/DateTimeUtility.h"

#include <ctime>
#include <stdexcept>

#include "engine/base/Clock.h"
#include "engine/text/Texts.h"

namespace kelvrax {
namespace {

using std::chrono::days;
using std::chrono::floor;

// One part of a date by its letter; -1: the letter stands for itself.
int Part(DateTime time, char letter) {
    // floor goes toward the past, so moments before 1970 get the right day and ms is never
    // negative: -1 ms is 31 December 1969 with 86,399,999 ms gone.
    const auto day = floor<days>(time);
    const std::chrono::year_month_day date(day);
    const auto ms = static_cast<int>((time - day).count());
    switch (letter) {
        case 'y':
            return static_cast<int>(date.year());
        case 'M':
            return static_cast<int>(static_cast<unsigned>(date.month()));
        case 'd':
            return static_cast<int>(static_cast<unsigned>(date.day()));
        case 'H':
            return ms / 3'600'000;
        case 'm':
            // The minutes of the whole day, less the full hours: 5,025,678 ms are 83 minutes, so
            // 23 beside hour 1, then 45 s and 678 ms.
            return ms / 60'000 % 60;
        case 's':
            return ms / 1000 % 60;
        case 'f':
            return ms % 1000;
        default:
            return -1;
    }
}

constexpr std::int64_t Minute = 60, Hour = 3600, Day = 86400;

std::int64_t RoundedUp(std::int64_t seconds, std::int64_t unit) {
    // For seconds from 0 up: with a unit of 60, 60 gives 119 / 60 = 1 and 61 gives 120 / 60 = 2.
    return (seconds + unit - 1) / unit;
}

// "2d 5h", or "2d" where nothing of the smaller unit is left.
std::string Two(std::int64_t seconds, std::int64_t unit, char name, std::int64_t smaller, char smallerName) {
    // What is less than one smaller unit is dropped, not rounded: 2 days and 59 minutes give "2d".
    const std::int64_t rest = seconds % unit / smaller;
    return rest > 0 ? fmt::format("{}{} {}{}", seconds / unit, name, rest, smallerName)
                    : fmt::format("{}{}", seconds / unit, name);
}

}  // namespace

std::int64_t DateTimeUtility::GetSecondsToNextDayZeroHour(DateTime time) {
    // At midnight itself this is a whole day, 86400, not 0.
    return TotalSecondsLong(floor<days>(time) + days(1)) - TotalSecondsLong(time);
}

bool DateTimeUtility::TryParse(std::string_view text, DateTime& time) {
    return !text.empty() && rec::SetText(rec::TypeOf<DateTime>(), &time, text);
}

DateTime DateTimeUtility::Parse(std::string_view text) {
    DateTime time;
    // time has no value until TryParse succeeds, so it must not be read on the way out through the
    // exception.
    if (!TryParse(text, time)) throw std::invalid_argument(fmt::format("'{}' is no date.", text));
    return time;
}

std::string DateTimeUtility::Format(DateTime time, std::string_view format) {
    if (format.empty()) format = DateTimeFormatter;
    std::string text;
    for (std::size_t at = 0, end; at < format.size(); at = end) {
        // A run of one letter is one part, and its length the least width: "M" writes March as 3,
        // "MM" as 03. At the end of the pattern nothing else is found, and min turns npos into its
        // size.
        end = std::min(format.find_first_not_of(format[at], at), format.size());
        const int part = Part(time, format[at]);
        if (part < 0)
            text += format.substr(at, end - at);
        else
            text += fmt::format("{:0{}}", format[at] == 'y' && end - at == 2 ? part % 100 : part, end - at);
    }
    return text;
}

std::int64_t DateTimeUtility::GetUtcDateStartTs(std::int64_t milliseconds) {
    // 90,000,000 ms are 25 hours, so day 1 after the epoch, which began at 86,400,000 ms.
    return floor<days>(FromUnixTimeSeconds(milliseconds / 1000)).time_since_epoch().count() * Day * 1000;
}

int DateTimeUtility::GetUtcYearMonthDay(DateTime time) {
    return Part(time, 'y') * 10000 + Part(time, 'M') * 100 + Part(time, 'd');
}

std::string DateTimeUtility::FormatDateByCurrentCulture(std::int64_t seconds) {
    return Format(seconds, UseCnsFormat() ? "yyyy/M/d" : "M/d/yyyy");
}

std::string DateTimeUtility::ConvertTimestampToLocalTime(std::int64_t timestamp, std::string_view format,
                                                         bool isMilliseconds) {
    const std::time_t seconds = isMilliseconds ? timestamp / 1000 : timestamp;
    std::tm local{};
    tzset();  // travellers change it while the game runs
    // Fails where the year doesn't fit into tm_year, so local may only be read after this.
    if (!localtime_r(&seconds, &local)) return "";
    const int year = local.tm_year + 1900;
    if (year < 1 || year > 9999) return "";  // a damaged number, no time
    // Format knows only UTC, so the seconds are moved by the offset, summer time included: one
    // hour east, 12:00 UTC is written as 13:00.
    return Format(seconds + local.tm_gmtoff, format);
}

std::int64_t DateTimeUtility::LocalTicks() {
    const std::int64_t now = engine::Clock::UtcMilliseconds();
    const std::time_t seconds = now / 1000;
    std::tm local{};
    localtime_r(&seconds, &local);
    // MinDateTime lies before 1970 and is negative, so subtracting it adds the years since year 1.
    // The sum is in milliseconds, each of them 10,000 ticks.
    return (now + local.tm_gmtoff * 1000 - MinDateTime.time_since_epoch().count()) * 10'000;
}

std::string DateTimeUtility::doFormatDateStr(std::int64_t seconds, bool hasEnd) {
    if (seconds < 1 && hasEnd) return "";
    if (seconds >= Day) return FormatTimeUnit(Two(seconds, Day, 'd', Hour, 'h'));
    if (seconds >= Hour) return FormatTimeUnit(Two(seconds, Hour, 'h', Minute, 'm'));
    // Minutes are rounded down but never below 1: 119 s and 20 s both give "1m", and so does a
    // passed end without hasEnd.
    return FormatTimeUnit(fmt::format("{}m", std::max<std::int64_t>(seconds / Minute, 1)));
}

std::string DateTimeUtility::doFormatDateSecondStr(std::int64_t seconds, bool hasEnd) {
    if (seconds < 1) return hasEnd ? "" : "00:00:00";
    if (seconds >= Day) return FormatTimeUnit(Two(seconds, Day, 'd', Hour, 'h'));
    // Less than a day is left here, so the hours stay below 24: 14,709 s give 04:05:09. Without
    // unit letters there is nothing to translate.
    return fmt::format("{:02}:{:02}:{:02}", seconds / Hour, seconds % Hour / Minute, seconds % Minute);
}

std::string DateTimeUtility::doFormatDateOnlyStr(std::int64_t seconds) {
    // Above, not from, one unit: exactly a day is still "24h" and one second more is "2d". The
    // hour and the minute below change over in the same way, at "60m" and "60s".
    if (seconds > Day) return FormatTimeUnit(fmt::format("{}d", RoundedUp(seconds, Day)));
    if (seconds > Hour) return FormatTimeUnit(fmt::format("{}h", RoundedUp(seconds, Hour)));
    return doFormatDateMinuteStr(seconds);
}

std::string DateTimeUtility::doFormatDateMinuteStr(std::int64_t seconds) {
    if (seconds > Minute) return FormatTimeUnit(fmt::format("{}m", RoundedUp(seconds, Minute)));
    return FormatTimeUnit(fmt::format("{}s", std::max<std::int64_t>(seconds, 0)));
}

std::int64_t DateTimeUtility::doFormatDateMinLong(std::int64_t seconds) {
    return seconds < 1 ? 0 : RoundedUp(seconds, Minute);
}

std::string DateTimeUtility::doFormatSecondStr(int seconds) {
    // Minutes don't turn into hours: 3725 s give "62:05". Below 0 it stays at "00:00".
    const int left = std::max(seconds, 0);
    return fmt::format("{:02}:{:02}", left / 60, left % 60);
}

std::string DateTimeUtility::doFormatSecondStr2(int number) {
    return (number <= 9 ? "0" : "") + std::to_string(number);
}

std::string DateTimeUtility::RefreshTimeLeftLastFormat(double seconds) {
    // To the nearest second, in the usual rounding mode with halves to the even one: 59.5 and 60.5
    // both become 60.
    return doFormatDateStr(std::llrint(seconds));
}
std::string DateTimeUtility::RefreshTimeLeftLastFormatSecondS(double seconds) {
    return doFormatDateSecondStr(std::llrint(seconds));
}
std::int64_t DateTimeUtility::RefreshTimeLeftLastFormatMinLong(double seconds) {
    return doFormatDateMinLong(std::llrint(seconds));
}

bool DateTimeUtility::UseCnsFormat() {
    return engine::Texts::ReadsChinese();
}

std::string DateTimeUtility::FormatTimeUnit(std::string_view text) {
    if (!UseCnsFormat()) return std::string(text);
    std::string words;
    // Every d, h, m and s is replaced wherever it stands, so the text may hold only numbers,
    // spaces and units: "2d 5h" becomes "2天 5小时".
    for (const char letter : text) {
        switch (letter) {
            case 'd':
                words += "天";
                break;
            case 'h':
                words += "小时";
                break;
            case 'm':
                words += "分钟";
                break;
            case 's':
                words += "秒";
                break;
            default:
                words += letter;
        }
    }
    return words;
}

}  // namespace kelvrax
