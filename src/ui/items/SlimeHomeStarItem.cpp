/*
 * Splits a star level into a colour and a count: 3 gives three yellow stars, 7 gives two red ones.
 */
#include "ui/items/SlimeHomeStarItem.h"

namespace kelvrax {

void SlimeHomeStarItem::InitUI(int starLevel) {
    constexpr int ofAColour = 5;
    const bool red = starLevel > ofAColour;
    // Levels below zero count as none, since iota must not end before it starts.
    const int count = std::max(0, red ? starLevel - ofAColour : starLevel);
    Show(red ? "RedStar" : "YellowStar", std::views::iota(0, count));
}

}  // namespace kelvrax
