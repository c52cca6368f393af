// How screens show an enemy: its figure on the card of its kind.
#pragma once

#include <string>

#include "engine/app/View.h"

namespace kelvrax {

void ShowFoeFrame(engine::View& view, std::string_view enemyType);  // its Normal, Elite or Boss
std::string FoeSprite(int figureItem);                              // empty: there is no such item

}  // namespace kelvrax
