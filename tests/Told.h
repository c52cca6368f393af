// What both statistics services are told while it lives, in the order told.
#pragma once

#include <doctest/doctest.h>

#include "framework/Statistics.h"

// Puts itself in as receiver of both statistics services and collects what they get in one list,
// which tests search by event name. The receivers hold this object's address, so it must stay
// where it is, and the destructor replaces them with empty ones.
class Told {
public:
    struct Line {
        std::string account, event;
        kelvrax::Parameters values;

        template <class T>
        T Get(std::string_view name) const {
            // A value of another type than T is passed over like a missing one: the test is marked
            // as failed but runs on with an empty value.
            for (const auto& [key, value] : values)
                if (const T* found = key == name ? value.Get<T>() : nullptr) return *found;
            FAIL_CHECK(event, " has no ", name);
            return {};
        }
        std::string Text(std::string_view name) const { return Get<std::string>(name); }
        std::int64_t Number(std::string_view name) const { return Get<std::int64_t>(name); }
    };

    Told() {
        kelvrax::Statistics::Start([this](const std::string& account, const std::string& event, const auto& values) {
            lines.push_back({account, event, values});
        });
        kelvrax::AppMetricaUtility::SetReceiver([this](const std::string& event, const auto& values, bool) {
            // This service names no account, so it stays empty.
            lines.push_back({"", event, values});
        });
    }
    ~Told() {
        kelvrax::Statistics::Start({});
        kelvrax::AppMetricaUtility::SetReceiver({});
    }

    std::vector<Line> All(std::string_view event) const {
        std::vector<Line> found;
        std::ranges::copy_if(lines, std::back_inserter(found), [=](const Line& line) { return line.event == event; });
        return found;
    }
    Line Last(std::string_view event) const {
        const auto found = All(event);
        CHECK_MESSAGE(!found.empty(), "nobody was told of ", event);
        // CHECK doesn't end the test, so an empty list must be handled here.
        return found.empty() ? Line{} : found.back();
    }

    std::vector<Line> lines;
};
