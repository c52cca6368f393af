#include "framework/ServerTimeComponent.h"

#include "engine/base/Clock.h"
#include "engine/base/Deployment.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/device/Http.h"
#include "engine/record/Json.h"

namespace kelvrax {
namespace {

using engine::Clock;
using engine::Deployment;
using engine::Http;
using engine::HttpAnswer;
using engine::Log;

constexpr int Timeout = 5;  // s

struct ServerTimeReqDto {
    std::string DateTime;
    bool DisableVersion = false;
    FIELDS(DateTime, DisableVersion)
};
struct ServerTimeBaseReqDto {
    std::int32_t code = 0;
    std::string message, msg;
    std::optional<ServerTimeReqDto> data;
    FIELDS(code, message, msg, data)
};

struct State {
    std::string serverUrl;
    std::optional<double> ahead;  // the server's Unix seconds less the game's own running seconds
    bool stale = false;
};
State state;

struct Callbacks {
    ServerTimeComponent::Success success;
    ServerTimeComponent::Failure failure;
    void Fail(std::string_view reason) const {
        if (failure) failure(reason);
    }
};

bool AnswerKnownTime(const Callbacks& callbacks) {
    if (state.stale || !state.ahead) return false;
    if (callbacks.success) callbacks.success(ServerTimeComponent::GetServerTime());
    return true;
}

void Accept(std::string_view text, const Callbacks& callbacks) {
    DateTime time;
    if (text.empty()) return callbacks.Fail("dateTimeStr failed");
    if (!DateTimeUtility::TryParse(text, time)) return callbacks.Fail("Exception");
    ServerTimeComponent::SetServerTime(time);
    Log::Debug("CurrentDateTime :{}", DateTimeUtility::Format(time));
    Log::Debug("SecondTimestamp:{}", ServerTimeComponent::GetServerTimeTotalSeconds());
    if (callbacks.success) callbacks.success(time);
}

void Accept(const std::optional<ServerTimeReqDto>& answer, const Callbacks& callbacks) {
    if (!answer) return callbacks.Fail("dateTimeStr failed");
    if (answer->DisableVersion) return callbacks.Fail("Disable version");
    Accept(answer->DateTime, callbacks);
}

template <class T>
std::optional<T> Read(const std::string& json) {
    try {
        return rec::FromJson<T>(json);
    } catch (const rec::FormatError& error) {
        Log::Exception("The server's time can't be read", error);
        return std::nullopt;
    }
}

void Ask(std::string_view what, const std::string& url, std::function<void(const HttpAnswer&)> done) {
    Log::Debug("==ServerTimeManager {},url:{}", what, url);
    Http::Send({.url = url, .timeout = Timeout}, [done](const HttpAnswer& answer) {
        Log::Debug("==ServerTimeManager DoGet,Response:{}", answer.body);
        done(answer);
    });
}

std::string WithParameters(std::string url, const std::map<std::string, std::string>& parameters) {
    url += url.find('?') == url.npos ? '?' : '&';
    for (const auto& [name, value] : parameters) url += name + '=' + value + '&';
    return url + "a=" + std::to_string(DateTimeUtility::LocalTicks());  // no cache knows this address
}

}  // namespace

void ServerTimeComponent::SetServerURL(std::string url) {
    state.serverUrl = std::move(url);
}
void ServerTimeComponent::SetIsPaused(bool stale) {
    state.stale = stale;
}
void ServerTimeComponent::SetTestPaused() {
    if (engine::Device::DevelopmentBuild()) SetIsPaused(true);
}

void ServerTimeComponent::Reset() {
    state = {};
}

void ServerTimeComponent::SetServerTime(DateTime time) {
    state.ahead = DateTimeUtility::TotalSecondsDouble(time) - Clock::RealNow();
    state.stale = false;
}
void ServerTimeComponent::AddSleep(double seconds) {
    if (state.ahead) *state.ahead += seconds;  // the device's own clock has gone on
}

void ServerTimeComponent::GetServerTime(Success success, Failure failure) {
    const Callbacks callbacks{std::move(success), std::move(failure)};
    if (AnswerKnownTime(callbacks)) return;
    Ask("DoGet", state.serverUrl + "/servertime/getnowtime", [callbacks](const HttpAnswer& answer) {
        if (answer.Succeeded()) return Accept(answer.body, callbacks);
        Ask("DoGet", Deployment::Text("CloudFunctionURL"), [callbacks](const HttpAnswer& second) {
            if (second.Succeeded())
                Accept(second.body, callbacks);
            else
                callbacks.Fail("OrrinWebRequest Failed");
        });
    });
}

void ServerTimeComponent::ForceRefreshServerTime(Success success, Failure failure) {
    SetIsPaused(true);
    GetServerTime(std::move(success), std::move(failure));
}

void ServerTimeComponent::GetServerTimeAndCheckVersion(const std::map<std::string, std::string>& parameters,
                                                       Success success, Failure failure) {
    const Callbacks callbacks{std::move(success), std::move(failure)};
    if (AnswerKnownTime(callbacks)) return;
    Ask("DoGetServerTimeAndCheckVersion", WithParameters(state.serverUrl + "/servertime/getnowtime2", parameters),
        [callbacks, parameters](const HttpAnswer& answer) {
            if (answer.Succeeded()) {
                const auto envelope = Read<ServerTimeBaseReqDto>(answer.body);
                return Accept(envelope ? envelope->data : std::nullopt, callbacks);
            }
            Ask("DoGetServerTimeAndCheckVersion",
                WithParameters(Deployment::Text("CloudFunctionWithCheckVersionURL"), parameters),
                [callbacks](const HttpAnswer& second) {
                    if (second.Succeeded())
                        Accept(Read<ServerTimeReqDto>(second.body), callbacks);
                    else
                        callbacks.Fail("OrrinWebRequest Failed");
                });
        });
}

DateTime ServerTimeComponent::GetServerTime() {
    return DateTimeUtility::FromUnixTimeSeconds(static_cast<std::int64_t>(GetServerTimeTotalSeconds()));
}
DateTime ServerTimeComponent::GetServerDate() {
    return std::chrono::floor<std::chrono::days>(GetServerTime());
}
std::int64_t ServerTimeComponent::GetTimeLeft() {
    return DateTimeUtility::GetSecondsToNextDayZeroHour(GetServerTime());
}
std::string ServerTimeComponent::GetServerTimeStr() {
    return DateTimeUtility::Format(GetServerTime());
}
std::string ServerTimeComponent::GetServerDateStr() {
    return DateTimeUtility::Format(GetServerTime(), DateTimeUtility::DateFormatter);
}

double ServerTimeComponent::GetServerTimeTotalSeconds() {
    return state.ahead ? *state.ahead + Clock::RealNow() : static_cast<double>(Clock::UtcMilliseconds()) / 1000;
}
std::int64_t ServerTimeComponent::GetMillisecondTimestamp() {
    return static_cast<std::int64_t>(GetServerTimeTotalSeconds() * 1000);
}
std::int64_t ServerTimeComponent::GetServerTimeTotalMilliSeconds() {
    return Clock::UtcMilliseconds();
}

}  // namespace kelvrax
