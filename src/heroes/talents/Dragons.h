// The three dragons of which one fights beside the player's slimes, each with talents of its own.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace kelvrax {

struct Dragon {
    int id = 0;                // DragonGuideRecord::SelectDragon
    std::string module;        // that presents it
    std::string reported;      // as the statistics know it
    std::vector<int> talents;  // the first one, its flame, is raised last

    static const std::vector<Dragon>& All();
    static const Dragon* Find(int id);

    // From now on the player's dragon, with its talents. Those of the last one go, and what they have cost raises the
    // new ones, together with the player's gold where both suffice for all levels. Returns what was left and given
    // back.
    static std::int64_t ChooseDragon(int dragonId);
    static void OnReDragon();  // none any more
};

}  // namespace kelvrax
