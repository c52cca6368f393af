#include "framework/DateTimeUtility.h"

#include <stdexcept>

namespace kelvrax {
namespace {

using std::chrono::days;
using std::chrono::floor;

// One part of a date by its letter; -1: the letter stands for itself.
int Part(DateTime time, char letter) {
    const auto day = floor<days>(time);
    const std::chrono::year_month_day date(day);
    const auto ms = static_cast<int>((time - day).count());
    switch (letter) {
        case 'y': return static_cast<int>(date.year());
        case 'M': return static_cast<int>(static_cast<unsigned>(date.month()));
        case 'd': return static_cast<int>(static_cast<unsigned>(date.day()));
        case 'H': return ms / 3'600'000;
        case 'm': return ms / 60'000 % 60;
        case 's': return ms / 1000 % 60;
        case 'f': return ms % 1000;
        default: return -1;
    }
}

}  // namespace

std::int64_t DateTimeUtility::GetSecondsToNextDayZeroHour(DateTime time) {
    return TotalSecondsLong(floor<days>(time) + days(1)) - TotalSecondsLong(time);
}

bool DateTimeUtility::TryParse(std::string_view text, DateTime& time) {
    return !text.empty() && rec::SetText(rec::TypeOf<DateTime>(), &time, text);
}

DateTime DateTimeUtility::Parse(std::string_view text) {
    DateTime time;
    if (!TryParse(text, time)) throw std::invalid_argument(fmt::format("'{}' is no date.", text));
    return time;
}

std::string DateTimeUtility::Format(DateTime time, std::string_view format) {
    if (format.empty()) format = DateTimeFormatter;
    std::string text;
    for (std::size_t at = 0, end; at < format.size(); at = end) {
        end = std::min(format.find_first_not_of(format[at], at), format.size());
        const int part = Part(time, format[at]);
        if (part < 0) text += format.substr(at, end - at);
        else text += fmt::format("{:0{}}", format[at] == 'y' && end - at == 2 ? part % 100 : part, end - at);
    }
    return text;
}

}  // namespace kelvrax
