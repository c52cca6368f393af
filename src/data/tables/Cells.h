// What a cell can hold besides one value: pieces joined by a sign, "3#5#8" or "1002&500#4003&20".
#pragma once

#include <string_view>
#include <vector>

namespace kelvrax {

std::vector<std::string_view> Pieces(std::string_view cell, char sign);  // none of an empty cell
std::vector<int> Numbers(std::string_view cell, char sign = '#');        // throws when a piece is none
int Number(std::string_view piece);                                      // the same for one

}  // namespace kelvrax
