// The rules of the slimes' page: which slimes it lists, in which order, and where players get those that they lack.
#pragma once

#include <vector>

#include "data/player/slimes/Slimes.h"
#include "engine/motion/Task.h"

namespace kelvrax {

class HomeSlimeController {
public:
    static std::vector<TowerDataDto> SortTower();         // in the order of the list
    static TowerDataDto GetMemberTowerData(int towerId);  // never owned: locked, at level 1, and stored nowhere
    static bool CanGetSlime(int towerId);                 // the place that it comes from is open now
    static bool CanBuyInDetail(int towerId);              // its own page has it

    // Leads to the place that it comes from, or tells why not.
    static engine::Task<> OnClickHomeSlimeGetBtn(int towerId);
    static void GoHomeAndPopUp(int formId);  // a form that lies over the home's first page
};

}  // namespace kelvrax
