// How a slime looks wherever one is shown: which sprite it is, and the parts of cards and pages that tell who it is.
#pragma once

#include <string>

#include "ui/Widgets.h"

namespace kelvrax {

struct TowerDataDto;

struct TowerOnShow {  // what views of a slime are shown with
    int towerId = 0;
};

std::string PictureOfSlime(int towerId);              // of the player, in the skin that it wears
std::string PictureOfSlime(int towerId, int skinId);  // of anybody; 0: the skin that it came with
std::string PictureOfElement(int material);           // of its stone; empty: it is none

// Fills what the view has of these: the picture, rarityLevel (its frame), rarityText, elementMaterial, starItem,
// nameText, levelText. A slime that the player doesn't own is grey.
void ShowSlimeOn(View& view, std::string_view picture, const TowerDataDto& slime);

}  // namespace kelvrax
