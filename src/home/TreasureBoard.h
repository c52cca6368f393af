// Twelve covered boxes: three are traps, and in each of the others lies a piece of one of three treasures. Whichever
// has three pieces first is the player's. What a box holds is drawn when it is opened, and nothing is won before the
// fifth.
#pragma once

#include <array>
#include <optional>
#include <set>

namespace kelvrax {

class TreasureBoard {
public:
    enum Treasure { Small, Big, Super };
    static constexpr int Boxes = 12, Pieces = 3;

    TreasureBoard();
    bool IsTrap(int box) const { return traps_.contains(box); }
    Treasure Open();  // a box that is no trap
    int Found(Treasure treasure) const { return found_[treasure]; }
    std::optional<Treasure> Won() const;

private:
    Treasure Draw() const;

    std::set<int> traps_;
    std::array<int, 3> found_{};
    int opened_ = 0;
};

}  // namespace kelvrax
