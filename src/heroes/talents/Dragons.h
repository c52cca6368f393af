// The three dragons of which one fights beside the player's slimes, each with talents of its own.
#pragma once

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
};

}  // namespace kelvrax
