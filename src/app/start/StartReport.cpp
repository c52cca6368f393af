/*
 * Measures the steps of the start and reports each one when it begins. The times live in one set
 * in memory, which is filled from the preferences at its first use and goes back there with Store.
 * RecordStep and RecordStepTime work as a pair: the first notes the beginning, the second turns it
 * into a duration.
 */
#include "app/start/StartReport.h"

#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "framework/AppMetricaUtility.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

using engine::Preferences;

std::int64_t Now() {
    return ServerTimeComponent::GetServerTimeTotalMilliSeconds();
}

struct Times {
    std::int64_t login = Preferences::Get<std::int64_t>("LoginStartTimestamp");
    std::int64_t last = Preferences::Get<std::int64_t>("LoginLastTimestamp");
    std::int64_t step = Preferences::Get<std::int64_t>("time_from_step");
    int isNew = Preferences::Get<int>("FirstLogin");
};
Times& Known() {
    static Times times;
    return times;
}

}  // namespace

// The duration sent along is that of the step before: one entered at 1000 and left at 1400 leaves
// 400 in times.step, and the next call reports it.
void StartReport::RecordStep(std::string_view name) {
    Times& times = Known();
    times.last = Now();
    engine::Log::Info("Start: {}; the step before took {} ms", name, times.step);
    std::string step(name);
    // Changes ASCII capitals only: "06_ProcedureLogin" is sent as "06_procedurelogin".
    std::ranges::transform(step, step.begin(),
                           [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; });
    AppMetricaUtility::ReportEvent("technical",
                                   {{"step_name", step},
                                    {"first_start", times.isNew},
                                    {"load_time", Now() - times.login},
                                    {"time_from_step", times.step}},
                                   false);
}

void StartReport::RecordStepTime() {
    Known().step = Now() - Known().last;
}

void StartReport::RecordLogin(bool isNewPlayer) {
    // Moves last as well, so the wait for the sign-in doesn't count in the time of the step that
    // is running.
    Known().login = Known().last = Now();
    Known().isNew = isNewPlayer ? 1 : 0;
}

void StartReport::Store() {
    Preferences::Set("LoginStartTimestamp", Known().login);
    Preferences::Set("LoginLastTimestamp", Known().last);
    Preferences::Set("time_from_step", Known().step);
    Preferences::Set("FirstLogin", Known().isNew);
}

}  // namespace kelvrax
