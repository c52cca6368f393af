/*
 * Lays the traps once, then counts each opening before drawing, since the draw depends on that
 * count.
 */
#include "home/TreasureBoard.h"

#include "engine/base/Random.h"

namespace kelvrax {

using engine::Random;

// The set drops a repeated number, so the loop goes on until three different boxes are trapped.
TreasureBoard::TreasureBoard() {
    while (traps_.size() < 3) traps_.insert(Random::Range(0, Boxes));
}

TreasureBoard::Treasure TreasureBoard::Open() {
    ++opened_;
    const Treasure treasure = Draw();
    ++found_[treasure];
    return treasure;
}

TreasureBoard::Treasure TreasureBoard::Draw() const {
    // Here a treasure with two pieces is left out. If Super and Big both have two at the fifth
    // box, the first rule decides and Big can win.
    if (opened_ >= 3 && opened_ <= 5) {
        if (found_[Super] == 2) return Random::Range(0, 2) == 0 ? Small : Big;
        if (found_[Big] == 2) return Random::Range(1, 100) <= 50 ? Small : Super;
        if (found_[Small] == 2) return Random::Range(0, 2) == 0 ? Big : Super;
    }
    return static_cast<Treasure>(Random::Range(0, 3));
}

std::optional<TreasureBoard::Treasure> TreasureBoard::Won() const {
    for (const Treasure treasure : {Super, Big, Small})
        if (found_[treasure] >= Pieces) return treasure;
    return std::nullopt;
}

}  // namespace kelvrax
