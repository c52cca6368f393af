// What the five holes below the pinball table bring, from left to right. The table is built for these numbers: an orb
// is worth some 250 points.
#pragma once

#include <array>
#include <string_view>

namespace kelvrax {

struct PinballPocket {
    std::string_view zone;  // of the layout
    int materialCount;      // dragon scales, or dragon balls
    bool isDragonBall = false;
};
inline constexpr std::array<PinballPocket, 5> PinballPockets{{
    {"hole0", 160},
    {"hole1", 360},
    {"hole2", 1, true},
    {"hole3", 360},
    {"hole4", 160},
}};

}  // namespace kelvrax
