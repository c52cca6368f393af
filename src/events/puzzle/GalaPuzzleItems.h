// What lies around the board of a puzzle: buttons that lead to the others, pieces to take, how many a puzzle asks for.
#pragma once

#include <functional>

#include "engine/ui/PointerTarget.h"
#include "ui/ItemView.h"

namespace kelvrax {

struct PuzzleStage {
    int puzzleIndex = 0, difficulty = 1;
    bool isSubmittable = false, isClaimable = false, isCurrent = false, isUnlocked = true;
    std::function<void()> choose;
};

struct PuzzleFragments {  // of one type
    int type = 1, count = 0;
    std::function<void(const engine::PointerEvent&)> lift, follow, drop;
};

struct PuzzleTypeCount {
    int type = 1, placed = 0, required = 0;
};

struct StarBox {
    int stars = 1;
};

}  // namespace kelvrax
