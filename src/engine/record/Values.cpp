#include "engine/record/Values.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <limits>

#include "engine/base/Base64.h"
#include "engine/base/Log.h"
#include "engine/base/TextParts.h"

namespace kelvrax::engine::rec {
namespace {

constexpr int DeepestNesting = 100;  // deeper data is damaged, or made to exhaust the stack

template <class N>
std::optional<N> Number(std::string_view text) {
    text = Trimmed(text);
    if (text.starts_with('+')) text.remove_prefix(1);
    N number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    const bool whole = error == std::errc() && end == text.data() + text.size();
    if constexpr (std::is_floating_point_v<N>) {
        if (!std::isfinite(number)) return std::nullopt;
    }
    return whole ? std::optional(number) : std::nullopt;
}

template <class N>
bool Put(void* value, std::optional<N> number) {
    if (number) As<N>(value) = *number;
    return number.has_value();
}

// Halves go to the even neighbour; what doesn't fit is nothing.
template <class N>
std::optional<N> Rounded(double number) {
    const double whole = std::nearbyint(number);
    constexpr double limit = -static_cast<double>(std::numeric_limits<N>::min());
    return whole >= -limit && whole < limit ? std::optional(static_cast<N>(whole)) : std::nullopt;
}

// A date, then perhaps a time of day, then perhaps a zone: "2024-03-01 23:59:59", "2024-03-01T23:59:59.5+08:00".
std::optional<Time> Moment(std::string_view given) {
    const std::string text(Trimmed(given));
    int year = 0, month = 0, day = 0, hour = 0, minute = 0, end = 0;
    double second = 0;
    if (std::sscanf(text.c_str(), "%4d%*1[-/]%2d%*1[-/]%2d%n", &year, &month, &day, &end) != 3 || end == 0)
        return std::nullopt;
    std::string_view rest = std::string_view(text).substr(end);
    if (!rest.empty()) {
        end = 0;
        if (std::sscanf(rest.data(), "%*1[T ]%2d:%2d%n", &hour, &minute, &end) != 2 || end == 0) return std::nullopt;
        rest.remove_prefix(end);
        if (rest.starts_with(':')) {
            const auto [stop, error] =
                std::from_chars(rest.data() + 1, rest.data() + rest.size(), second, std::chars_format::fixed);
            if (error != std::errc()) return std::nullopt;
            rest.remove_prefix(stop - rest.data());
        }
    }
    int zoneHours = 0, zoneMinutes = 0;
    if (rest == "Z") rest = {};
    if (!rest.empty()) {
        end = 0;
        if (std::sscanf(rest.data(), "%*1[+-]%2d:%2d%n", &zoneHours, &zoneMinutes, &end) != 2 ||
            end != static_cast<int>(rest.size())) {
            return std::nullopt;
        }
    }
    const int zone = (zoneHours * 60 + zoneMinutes) * (rest.starts_with('-') ? -1 : 1);
    const std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(month), std::chrono::day(day)};
    if (!date.ok() || hour > 23 || minute > 59 || hour < 0 || minute < 0 || !(second >= 0 && second < 61))
        return std::nullopt;
    return std::chrono::sys_days(date) + std::chrono::minutes(hour * 60 + minute - zone) +
           std::chrono::milliseconds(static_cast<std::int64_t>(second * 1000 + 1e-6));
}

std::string TimeText(Time time) {
    const auto days = std::chrono::floor<std::chrono::days>(time);
    const std::chrono::year_month_day date(days);
    const auto ms = static_cast<int>((time - days).count());
    std::string text = fmt::format("{:04}-{:02}-{:02}T{:02}:{:02}:{:02}", static_cast<int>(date.year()),
                                   static_cast<unsigned>(date.month()), static_cast<unsigned>(date.day()), ms / 3600000,
                                   ms / 60000 % 60, ms / 1000 % 60);
    if (ms % 1000) text += fmt::format(".{:03}", ms % 1000);
    return text + 'Z';
}

template <class N>
std::string NumberText(N number) {
    char buffer[32];
    return {buffer, std::to_chars(buffer, buffer + sizeof buffer, number).ptr};
}

}  // namespace

Place::Place(const Place* outer, std::string_view name, std::size_t index)
    : outer_(outer), name_(name), index_(index), depth_(outer->depth_ + 1) {
    if (depth_ > DeepestNesting) throw FormatError(fmt::format("{}: nested too deeply", outer->Text()));
}
Place::Place(const Place& outer, std::string_view name) : Place(&outer, name, 0) {}
Place::Place(const Place& outer, std::size_t index) : Place(&outer, {}, index) {}

std::string Place::Text() const {
    if (!outer_) return std::string(name_);
    return name_.data() ? fmt::format("{}.{}", outer_->Text(), name_) : fmt::format("{}[{}]", outer_->Text(), index_);
}

void Place::Expected(const Type& type) const {
    throw FormatError(fmt::format("{}: expected {}", Text(), type.name));
}

bool SetText(const Type& type, void* value, std::string_view text) {
    switch (type.kind) {
        case Kind::Bool: {
            const std::string_view word = Trimmed(text);
            As<bool>(value) = SameLetters(word, "true");
            return As<bool>(value) || SameLetters(word, "false");
        }
        case Kind::Int32:
            return Put(value, Number<std::int32_t>(text));
        case Kind::Int64:
            return Put(value, Number<std::int64_t>(text));
        case Kind::Float:
            return Put(value, Number<float>(text));
        case Kind::Double:
            return Put(value, Number<double>(text));
        case Kind::Text:
            As<std::string>(value) = text;
            return true;
        case Kind::Bytes: {
            const auto bytes = FromBase64(text);
            if (bytes) As<Bytes>(value) = *bytes;
            return bytes.has_value();
        }
        case Kind::Time:
            return Put(value, Moment(text));
        case Kind::Enum: {
            const Enumerator* named = detail::FindEnumerator(type, Trimmed(text));
            return Put(value, named ? std::optional(named->value) : Number<std::int32_t>(text));
        }
        default:
            return false;
    }
}

std::string TextOf(const Type& type, const void* value) {
    switch (type.kind) {
        case Kind::Bool:
            return As<bool>(value) ? "true" : "false";
        case Kind::Int32:
            return NumberText(As<std::int32_t>(value));
        case Kind::Int64:
            return NumberText(As<std::int64_t>(value));
        case Kind::Float:
            return NumberText(As<float>(value));
        case Kind::Double:
            return NumberText(As<double>(value));
        case Kind::Text:
            return As<std::string>(value);
        case Kind::Bytes:
            return ToBase64(As<Bytes>(value));
        case Kind::Time:
            return TimeText(As<Time>(value));
        case Kind::Enum: {
            const std::int32_t number = As<std::int32_t>(value);
            const std::string_view name = detail::NameOf(type, number);
            return name.empty() ? NumberText(number) : std::string(name);
        }
        default:
            throw std::logic_error(type.name + " has no short text");
    }
}

void AssignNothing(const Type& type, void* value) {
    switch (type.kind) {
        case Kind::Bool:
            As<bool>(value) = false;
            return;
        case Kind::Int32:
            As<std::int32_t>(value) = 0;
            return;
        case Kind::Int64:
            As<std::int64_t>(value) = 0;
            return;
        case Kind::Float:
            As<float>(value) = 0;
            return;
        case Kind::Double:
            As<double>(value) = 0;
            return;
        case Kind::Text:
            As<std::string>(value).clear();
            return;
        case Kind::Bytes:
            As<Bytes>(value).clear();
            return;
        case Kind::List:
            type.List().resize(value, 0);
            return;
        case Kind::Map:
            type.Map().clear(value);
            return;
        case Kind::Optional:
            type.Optional().clear(value);
            return;
        case Kind::Time:
        case Kind::Enum:
        case Kind::Record:
            return;  // they have no empty value: as it was made
    }
}

bool Assign(const Type& type, void* value, bool given, const Place& place) {
    if (type.kind == Kind::Bool) return As<bool>(value) = given, true;
    if (type.kind == Kind::Text) return As<std::string>(value) = given ? "true" : "false", true;
    return Assign(type, value, std::int64_t{given}, place);
}

bool Assign(const Type& type, void* value, std::int64_t given, const Place& place) {
    switch (type.kind) {
        case Kind::Int64:
            As<std::int64_t>(value) = given;
            return true;
        case Kind::Time:
            As<Time>(value) = Time(std::chrono::milliseconds(given));
            return true;
        case Kind::Text:
            As<std::string>(value) = NumberText(given);
            return true;
        case Kind::Bool:
            As<bool>(value) = given != 0;
            return true;
        case Kind::Float:
            As<float>(value) = static_cast<float>(given);
            return true;
        case Kind::Double:
            As<double>(value) = static_cast<double>(given);
            return true;
        case Kind::Int32:
        case Kind::Enum:
            if (static_cast<std::int32_t>(given) == given)
                return As<std::int32_t>(value) = static_cast<std::int32_t>(given), true;
            AssignNothing(type, value);
            return false;
        default:
            place.Expected(type);
    }
}

bool Assign(const Type& type, void* value, double given, const Place& place) {
    AssignNothing(type, value);
    switch (type.kind) {
        case Kind::Int32:
        case Kind::Enum:
            return Put(value, Rounded<std::int32_t>(given));
        case Kind::Int64:
            return Put(value, Rounded<std::int64_t>(given));
        case Kind::Float:
            return Put(value, std::isfinite(static_cast<float>(given)) ? std::optional(static_cast<float>(given))
                                                                       : std::nullopt);
        case Kind::Double:
            As<double>(value) = given;
            return true;
        case Kind::Text:
            As<std::string>(value) = NumberText(given);
            return true;
        case Kind::Bool:
            As<bool>(value) = given != 0;
            return true;
        case Kind::Time: {
            const auto ms = Rounded<std::int64_t>(given);
            if (ms) As<Time>(value) = Time(std::chrono::milliseconds(*ms));
            return ms.has_value();
        }
        default:
            place.Expected(type);
    }
}

bool Assign(const Type& type, void* value, std::string_view given, const Place& place) {
    if (type.kind >= Kind::Record) place.Expected(type);
    if (SetText(type, value, given)) return true;
    AssignNothing(type, value);
    if (type.kind < Kind::Text) {
        const auto number = Number<double>(given);
        return number && Assign(type, value, *number, place);
    }
    if (!Trimmed(given).empty())
        Log::Warning("{}: expected {}, not '{}'.", place.Text(), type.name, given.substr(0, 40));
    return false;
}

}  // namespace kelvrax::engine::rec
