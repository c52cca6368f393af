/*
 * Checks that a loading screen stays while a module is still registered, but no longer than the
 * limit. Each call adds its first argument to the time waited.
 */
#include <doctest/doctest.h>

#include "engine/base/Log.h"
#include "framework/LoadingUtil.h"

using namespace kelvrax;

TEST_CASE("a loading screen waits for the modules that asked for it, up to its limit") {
    std::string logged;
    const engine::Log::Listening listening([&](engine::LogLevel, std::string_view line) { logged += line; });
    LoadingUtil::Reset();
    CHECK_FALSE(LoadingUtil::CheckForLoading(1, 5));
    CHECK(logged.empty());

    LoadingUtil::SetModelLoading("Icons");
    LoadingUtil::SetModelLoading("Mail");
    LoadingUtil::RemoveModelLoading("Mail");
    // After five calls 5 s have passed, which is still within the limit. The sixth makes it 6, so
    // waiting ends and the log names the module left over.
    for (int second = 1; second <= 5; ++second) CHECK(LoadingUtil::CheckForLoading(1, 5));
    CHECK_FALSE(LoadingUtil::CheckForLoading(1, 5));
    CHECK(logged == "Modules Icons are not ready when exit loading, waited for 6sec.");
    CHECK_FALSE(LoadingUtil::CheckForLoading(1, 5));
}
