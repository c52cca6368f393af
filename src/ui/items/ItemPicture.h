// Pictures of things as the tables name them, without the frame that they have as rewards.
#pragma once

#include <string>

namespace kelvrax {

std::string PictureOfItem(int itemId);        // what its row in the table of items shows; empty: there is none
std::string PictureOfMaterial(int material);  // alone, as on wheels and boards

}  // namespace kelvrax
