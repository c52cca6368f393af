#include "app/start/StartReport.h"

#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

using engine::Preferences;

std::int64_t Now() {
    return ServerTimeComponent::GetServerTimeTotalMilliSeconds();
}

}  // namespace

void StartReport::RecordStep(std::string_view name) {
    Preferences::Set("LoginLastTimestamp", Now());
    engine::Log::Info("Start: {}; the step before took {} ms", name, Preferences::Get<std::int64_t>("time_from_step"));
}

void StartReport::RecordStepTime() {
    Preferences::Set("time_from_step", Now() - Preferences::Get<std::int64_t>("LoginLastTimestamp"));
}

void StartReport::RecordLogin(bool isNewPlayer) {
    Preferences::Set("LoginStartTimestamp", Now());
    Preferences::Set("LoginLastTimestamp", Now());
    Preferences::Set("FirstLogin", isNewPlayer ? 1 : 0);
}

}  // namespace kelvrax
