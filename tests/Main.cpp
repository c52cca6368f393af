#define DOCTEST_CONFIG_IMPLEMENT_WITH_MAIN
#include <doctest/doctest.h>

#include "engine/app/Events.h"
#include "engine/base/Clock.h"
#include "engine/base/ClockShift.h"
#include "engine/base/Random.h"
#include "engine/device/Input.h"
#include "engine/draw/Screen.h"
#include "engine/text/Texts.h"
#include "framework/GameMode.h"
#include "framework/ServerTimeComponent.h"
#include "server/Chance.h"
#include "ui/guide/GuideMaskNode.h"

namespace {

// For all tests it is noon of this day, so that they say the same on every other.
void SetDay() {
    using namespace kelvrax;
    const DateTime noon = DateTimeUtility::Parse("2026-05-06 12:00:00");
    engine::ClockShift::Set(0);
    engine::ClockShift::Set(noon.time_since_epoch().count() - engine::Clock::UtcMilliseconds());
}

// Each test begins at the same time, with the same chance, language and screen, and no finger or guide on it, whatever
// ran before it. What that one has fired is told before.
struct SameStart final : doctest::IReporter {
    explicit SameStart(const doctest::ContextOptions&) {}
    void test_case_start(const doctest::TestCaseData&) override {
        kelvrax::engine::Events::Dispatch();
        kelvrax::engine::Clock::Reset();
        SetDay();
        kelvrax::ServerTimeComponent::Reset();
        kelvrax::CurrentGameMode = kelvrax::GameMode::Normal;
        kelvrax::engine::Random::Seed(1);
        kelvrax::engine::Input::Reset();
        kelvrax::GuideMaskNode::CloseGuideMask();
        kelvrax::engine::Screen::SetPixels({1125, 2340});
        kelvrax::engine::Texts::SetLanguage("Chinese");
        kelvrax::server::Chance::Seed(1);
    }

    void report_query(const doctest::QueryData&) override {}
    void test_run_start() override {}
    void test_run_end(const doctest::TestRunStats&) override {}
    void test_case_reenter(const doctest::TestCaseData&) override {}
    void test_case_end(const doctest::CurrentTestCaseStats&) override {}
    void test_case_exception(const doctest::TestCaseException&) override {}
    void subcase_start(const doctest::SubcaseSignature&) override {}
    void subcase_end() override {}
    void log_assert(const doctest::AssertData&) override {}
    void log_message(const doctest::MessageData&) override {}
    void test_case_skipped(const doctest::TestCaseData&) override {}
};
REGISTER_LISTENER("same-start", 1, SameStart);

}  // namespace
