// A pack in the list of an event: what is in it, how often it can still be had, and its price.
//   UI_NODE(List<EventBag>, itemContainer);   itemContainer.Show(EventBag::Of(43));
#pragma once

#include <vector>

#include "data/player/gifts/GiftActivityVo.h"

namespace kelvrax {

struct EventBag {
    GiftBagVo bag;
    bool isDaily = false;   // else its limit is for the whole event
    std::string placement;  // of its advert; none: its title

    static std::vector<EventBag> Of(int activity, const std::string& placement = "");  // none: it isn't on
    static void Sort(std::vector<EventBag>& bags);                                     // what is sold out comes last
};

}  // namespace kelvrax
