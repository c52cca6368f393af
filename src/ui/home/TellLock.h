// What a locked button says when it is tapped: what opens the module behind it, by the name that its row has.
//   Click(relicGreyBtn, [] { return TellLock("Relic"); });
#pragma once

#include <string_view>

namespace kelvrax {

bool TellLock(std::string_view module);  // false: for taps that make no sound

}  // namespace kelvrax
