// What the player does, told to a service for statistics. There is none: nothing leaves the device. Tests listen in.
#pragma once

#include <concepts>
#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace kelvrax {

class AppMetricaUtility {
public:
    struct Value : std::variant<std::int64_t, double, std::string> {
        Value(std::integral auto number) : variant(static_cast<std::int64_t>(number)) {}
        Value(double number) : variant(number) {}
        Value(std::string text) : variant(std::move(text)) {}
        Value(const char* text) : variant(std::string(text)) {}
    };
    using Parameters = std::vector<std::pair<std::string_view, Value>>;

    static void ReportEvent(std::string_view event, const Parameters& parameters) {
        if (Listener) Listener(event, parameters);
    }
    static inline std::function<void(std::string_view event, const Parameters& parameters)> Listener;
};

}  // namespace kelvrax
