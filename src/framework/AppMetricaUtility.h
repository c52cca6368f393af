// Where all reports on what players do end up. This edition sends them to nobody.
//   ReportEvent("rate_us", {{"rate_result", 0}, {"show_reason", "new_player"}});
//   ReportEvent("rune_action", About(rune) + Parameters{{"action", "equip"}});
#pragma once

#include <concepts>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace kelvrax {

class ReportValue {
public:
    ReportValue(std::integral auto value) : value_(static_cast<std::int64_t>(value)) {}
    ReportValue(bool value) : value_(value) {}
    ReportValue(double value) : value_(value) {}
    ReportValue(const char* value) : value_(std::string(value)) {}
    ReportValue(std::string value) : value_(std::move(value)) {}

    template <class T>  // std::string, std::int64_t, double or bool; none: it is something else
    const T* Get() const {
        return std::get_if<T>(&value_);
    }

private:
    std::variant<std::int64_t, bool, double, std::string> value_;
};

class AppMetricaUtility {
public:
    using Parameters = std::vector<std::pair<std::string, ReportValue>>;
    using Receiver = std::function<void(const std::string& name, const Parameters& parameters, bool globalFlag)>;

    // Not global: it may come before the player is known.
    static void ReportEvent(const std::string& name, const Parameters& parameters, bool globalFlag = true) {
        if (receiver_) receiver_(name, parameters, globalFlag);
    }
    static void SetReceiver(Receiver receiver) { receiver_ = std::move(receiver); }

private:
    static inline Receiver receiver_;
};

using Parameters = AppMetricaUtility::Parameters;

inline Parameters operator+(Parameters all, const Parameters& more) {
    all.insert(all.end(), more.begin(), more.end());
    return all;
}

inline void ReportEvent(const std::string& name, const AppMetricaUtility::Parameters& parameters) {
    AppMetricaUtility::ReportEvent(name, parameters);
}

}  // namespace kelvrax
