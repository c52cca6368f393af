// What the statistics hear of the profile and of what the player changes there.
#pragma once

namespace kelvrax {

void ReportProfile(const char* action, int avatar = 0);  // "open", "change", "close"; 0: the picture that is worn

}  // namespace kelvrax
