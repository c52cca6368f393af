// Whom a season's rule means, for texts and pictures.
#pragma once

#include <string>
#include <vector>

namespace kelvrax {

std::string NamesOfElements(const std::vector<int>& materials);  // "Fire & Water"
std::string NamesOfSlimes(const std::vector<int>& slimes);
std::vector<std::string> PicturesOfChosen(const std::vector<int>& slimes, const std::vector<int>& elements);

}  // namespace kelvrax
