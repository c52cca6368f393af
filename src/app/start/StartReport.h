// How long each step of the start takes, for those who make it faster. The times stay on the device, so that the first
// step of a launch can tell of the last one of the launch before.
#pragma once

#include <string_view>

namespace kelvrax::StartReport {

void RecordStep(std::string_view name);
void RecordStepTime();  // when the step is over
void RecordLogin(bool isNewPlayer);
void Store();  // at the end: each write is waited for

}  // namespace kelvrax::StartReport
