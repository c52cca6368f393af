/*
 * Checks how the server's time is fetched, kept and refreshed, against small HTTP servers inside
 * the test. A request ends in a success or a failure callback, and Outcome collects both as text,
 * so that one comparison covers them. The component keeps its state between calls, so the steps of
 * the first test depend on their order, above all in the running count of requests.
 */
#include "framework/ServerTimeComponent.h"

#include <doctest/doctest.h>

#include "HttpPeer.h"
#include "engine/base/Clock.h"
#include "engine/base/Deployment.h"
#include "engine/device/Device.h"

using namespace kelvrax;
using engine::Clock;
using engine::Deployment;

namespace {

// What a request for the time ended in: the time, or the reason of the failure.
class Outcome {
public:
    // The callback keeps a pointer to this object, so the Outcome must outlive the request.
    ServerTimeComponent::Success Success() {
        return [this](DateTime time) { Add(DateTimeUtility::Format(time)); };
    }
    ServerTimeComponent::Failure Failure() {
        return [this](std::string_view reason) { Add(std::string(reason)); };
    }
    // Waits for an answer and empties the text, so the same object can serve the next request.
    std::string Get() {
        CHECK(HttpPeer::WaitFor([&] { return !text_.empty(); }));
        return std::exchange(text_, "");
    }

private:
    // Appends, so that two callbacks for one request show up as a joined text and not as the last
    // one alone.
    void Add(const std::string& text) { text_ += text; }
    std::string text_;
};

// Changes a deployment setting for one scope. The old value is read in the initializer list,
// before the body overwrites it, and the destructor puts it back. Only the pointer to the name is
// kept, so pass a literal.
struct Setting {
    Setting(const char* name, const std::string& value) : name(name), before(Deployment::Text(name)) {
        Deployment::Set(name, value);
    }
    ~Setting() { Deployment::Set(name, before); }
    const char* name;
    std::string before;
};

}  // namespace

TEST_CASE("the server's time is fetched once, runs on with the frames, and is fetched again when it is stale") {
    int requests = 0;
    const HttpPeer server([&](const std::string& request) {
        ++requests;
        // Another path gets an empty body, so a wrongly built address can't pass. The space at the
        // end of the pattern rules out a query.
        return HttpPeer::Ok(request.starts_with("GET /gameApi/servertime/getnowtime ") ? "2024-03-01 23:59:59" : "");
    });
    Clock::Reset();
    Clock::StepFrom(5'000'500);
    ServerTimeComponent::Reset();
    ServerTimeComponent::SetServerURL(server.Url() + "/gameApi");
    CHECK(ServerTimeComponent::GetServerTimeTotalSeconds() == 5000.5);  // the device's, until the server answers

    Outcome outcome;
    ServerTimeComponent::GetServerTime(outcome.Success(), outcome.Failure());
    CHECK(outcome.Get() == "2024-03-01 23:59:59");
    Clock::SetSpeed(5);
    Clock::Advance(1.5f);
    // 23:59:59 plus 1.5 s is half a second past midnight. The game speed of 5 must not count, as
    // 7.5 s would give 00:00:06. The half second shows up in the milliseconds below.
    CHECK(ServerTimeComponent::GetServerTimeStr() == "2024-03-02 00:00:00");
    CHECK(ServerTimeComponent::GetServerDateStr() == "2024-03-02");
    CHECK(ServerTimeComponent::GetServerDate() == DateTimeUtility::Parse("2024-03-02"));
    CHECK(ServerTimeComponent::GetMillisecondTimestamp() == 1709337600500);

    ServerTimeComponent::GetServerTime(outcome.Success(), outcome.Failure());
    CHECK(outcome.Get() == "2024-03-02 00:00:00");
    // The second call was answered from the running time, without a request.
    CHECK(requests == 1);
    ServerTimeComponent::ForceRefreshServerTime(outcome.Success(), outcome.Failure());
    CHECK(outcome.Get() == "2024-03-01 23:59:59");
    CHECK(requests == 2);

    // The release build comes first, because the count goes on: SetTestPaused must do nothing
    // there, so it stays at 2, and only the development build makes it 3.
    for (const bool isDevelopment : {false, true}) {
        CAPTURE(isDevelopment);
        engine::Device::SetDevelopmentBuild(isDevelopment);
        ServerTimeComponent::SetTestPaused();
        ServerTimeComponent::GetServerTime(outcome.Success(), outcome.Failure());
        outcome.Get();
        CHECK(requests == (isDevelopment ? 3 : 2));
    }
    engine::Device::SetDevelopmentBuild(false);
    Clock::Reset();
}

TEST_CASE("every answer about the time and the app's version ends in one of the callbacks") {
    // Declared before the servers, whose handlers refer to them.
    std::string asked, primary, fallback;  // an empty one hangs up
    const auto answer = [](const std::string& body) { return body.empty() ? "" : HttpPeer::Ok(body); };
    const HttpPeer server([&](const std::string& request) {
        asked = request;
        return answer(primary);
    });
    const HttpPeer other([&](const std::string&) { return answer(fallback); });
    // The second server takes the place of the fallback address as long as this object lives.
    const Setting setting("CloudFunctionWithCheckVersionURL", other.Url() + "/time?key=1");
    ServerTimeComponent::SetServerURL(server.Url());

    // The fallback is asked only if the first server hangs up. A bad answer such as "<html>" fails
    // at once: had it led to the fallback, which hangs up there, the outcome would be
    // "OrrinWebRequest Failed". The fallback's JSON is flat and spells DateTime with a capital,
    // and its 09:00 shows which server answered.
    const struct {
        std::string primary, fallback, outcome;
    } cases[] = {
        {R"({"code":0,"data":{"dateTime":"2024-03-01 08:00:00","disableVersion":false}})", "", "2024-03-01 08:00:00"},
        {R"({"code":0,"data":{"dateTime":"2024-03-01 08:00:00","disableVersion":true}})", "", "Disable version"},
        {R"({"code":0,"data":{"dateTime":"soon"}})", "", "Exception"},
        {R"({"code":0,"data":{}})", "", "dateTimeStr failed"},
        {R"({"code":500})", "", "dateTimeStr failed"},
        {"<html>", "", "dateTimeStr failed"},
        {"", R"({"DateTime":"2024-03-01 09:00:00"})", "2024-03-01 09:00:00"},
        {"", "", "OrrinWebRequest Failed"},
    };
    for (const auto& c : cases) {
        CAPTURE(c.primary);
        primary = c.primary;
        fallback = c.fallback;
        // The component outlives each round, so it is set to paused again before it is asked.
        ServerTimeComponent::SetIsPaused(true);
        Outcome outcome;
        ServerTimeComponent::GetServerTimeAndCheckVersion({{"appVersion", "1.0"}}, outcome.Success(),
                                                          outcome.Failure());
        CHECK(outcome.Get() == c.outcome);
        // The caller's parameters come first in the query. What follows "a=" is left out of the
        // comparison.
        CHECK(asked.starts_with("GET /servertime/getnowtime2?appVersion=1.0&a="));
    }
}
