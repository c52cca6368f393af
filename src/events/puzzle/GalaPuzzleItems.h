// What the page of the puzzles says of the one that it shows: how many pieces it asks for, and which chest it brings.
#pragma once

#include "ui/ItemView.h"

namespace kelvrax {

struct PuzzleTypeCount {
    int type = 1, placed = 0, required = 0;
    bool operator==(const PuzzleTypeCount&) const = default;
};

struct StarBox {
    int stars = 1;
    bool operator==(const StarBox&) const = default;
};

}  // namespace kelvrax
