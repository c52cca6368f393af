// What the statistics hear of the battle pass.
#pragma once

namespace kelvrax {

void ReportPassOpened();
void ReportPassClaim(int layer, int track);
void ReportPassExtra(int boxes);
void ReportPassLevel(int layer, const char* by);  // "hard": for gems, "xp"

}  // namespace kelvrax
