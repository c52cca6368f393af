// Which sprite shows a slime of the player.
#pragma once

#include <string>

namespace kelvrax {

struct TowerOnShow {  // what views of a slime are shown with
    int towerId = 0;
};

std::string PictureOfSlime(int towerId);  // in the skin that it wears

}  // namespace kelvrax
