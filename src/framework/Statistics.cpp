/*
 * Writes reports about a player as JSON lines at the end of a file. StartFromDeployment installs
 * the writer as the service and AfterSignIn sets the account; Track drops whatever comes before
 * both are there. Paid and AdShown only shape their values and pass them to Track.
 */
#include "framework/Statistics.h"

#include <cmath>
#include <fstream>

#include "engine/base/Clock.h"
#include "engine/base/Deployment.h"
#include "engine/base/Log.h"
#include "engine/base/SaveFolder.h"
#include "engine/device/Device.h"
#include "engine/record/Json.h"

namespace kelvrax {
namespace {

// The first type that the value holds decides, and a double is what remains. JSON knows neither
// infinity nor NaN, so both become null.
std::string Json(const ReportValue& value) {
    if (const auto* text = value.Get<std::string>()) return engine::rec::ToJson(*text);
    if (const auto* whole = value.Get<std::int64_t>()) return std::to_string(*whole);
    if (const auto* flag = value.Get<bool>()) return *flag ? "true" : "false";
    const double number = *value.Get<double>();
    return std::isfinite(number) ? fmt::format("{}", number) : "null";
}

std::string Line(const std::string& account, const std::string& what, const Parameters& values) {
    std::string list;
    for (const auto& [name, value] : values)
        list += (list.empty() ? "" : ",") + engine::rec::ToJson(name) + ":" + Json(value);
    // Doubled braces are literal ones to fmt: a list of "a":1 makes the line end in
    // "values":{"a":1}}.
    return fmt::format(R"({{"event":{},"account":{},"time":{},"values":{{{}}}}})", engine::rec::ToJson(what),
                       engine::rec::ToJson(account), engine::Clock::UtcMilliseconds(), list);
}

int MajorVersion() {
    // atoi stops at the first character that is no digit, so 3.12.1 gives 3; text without a
    // leading number gives 0 and counts as 1.
    const int major = std::atoi(std::string(engine::Device::Version()).c_str());
    return major > 0 ? major : 1;
}

}  // namespace

void Statistics::StartFromDeployment() {
    std::string name = engine::Deployment::Text("Statistics");
    const bool development = engine::Device::DevelopmentBuild();
    if (name.empty() && development) name = "statistics.jsonl";
    if (name.empty()) return;
    // Shared because std::function needs a copyable callable and a stream can't be copied. Opened
    // with app, it keeps the lines of earlier runs.
    const auto file = std::make_shared<std::ofstream>(engine::SaveFolder::Get() / name, std::ios::app);
    if (!*file) return engine::Log::Error("The statistics can't be written to {}", name);
    Start([file](const std::string& account, const std::string& what, const Parameters& values) {
        *file << Line(account, what, values) << std::endl;  // the game may end at any time
    });
    // Developers also see what the other service would be told.
    if (development)
        AppMetricaUtility::SetReceiver([](const std::string& event, const Parameters& values, bool) {
            if (service_) service_(account_, event, values);
        });
}

void Statistics::AfterSignIn(const std::string& account, const std::string& name) {
    if (account.empty()) return engine::Log::Warning("Nobody is told to the statistics: the account has no id");
    // Has to come before Track, which is silent while the account is empty.
    account_ = account;
    Track("$register", {{"name", name.empty() ? account : name}, {"version", MajorVersion()}});
}

void Statistics::Track(const std::string& event, const Parameters& values) {
    if (Hears()) service_(account_, event, values);
}

void Statistics::Paid(double yuan, const std::string& orderId, const std::string& reason) {
    // The amount goes out in hundredths. It is rounded because 19.99 * 100 lies just below 1999 as
    // a double and would be cut to 1998.
    Track(
        "$PayEvent",
        {{"pay_amount", std::llround(yuan * 100)}, {"pay_type", "CNY"}, {"order_id", orderId}, {"pay_reason", reason}});
}

void Statistics::AdShown(const std::string& placement) {
    Track("$AdShow", {{"ad_union_type", "self"},
                      {"ad_placement_id", placement},
                      {"ad_source_id", ""},
                      {"ad_type", "reward"},
                      {"adn_type", "mint"},
                      {"ecpm", 0.0}});
}

}  // namespace kelvrax
