// What the statistics hear of the mine.
#pragma once

#include <string>

namespace kelvrax {

// "pickaxe_mine", "quick_mine", "rescue_dispatch" …; with the slime that was sent.
void mine_treasure(const std::string& action, const std::string& slime = "");

}  // namespace kelvrax
