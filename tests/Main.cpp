#define DOCTEST_CONFIG_IMPLEMENT_WITH_MAIN
#include <doctest/doctest.h>

#include "engine/base/Random.h"
#include "server/Chance.h"

namespace {

// Each test begins with the same chance, whatever ran before it.
struct SameChance final : doctest::IReporter {
    explicit SameChance(const doctest::ContextOptions&) {}
    void test_case_start(const doctest::TestCaseData&) override {
        kelvrax::engine::Random::Seed(1);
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
REGISTER_LISTENER("same-chance", 1, SameChance);

}  // namespace
