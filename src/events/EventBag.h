// A pack in the list of an event: what is in it, how often it can still be had, and its price.
//   UI_NODE(List<EventBag>, itemContainer);   itemContainer.Show(EventBag::Of(43));
#pragma once

#include <vector>

#include "data/player/gifts/GiftActivityVo.h"

namespace kelvrax {

struct EventBag {
    GiftBagVo bag;
    bool isDaily = false;  // else its limit is for the whole event

    static std::vector<EventBag> Of(int activity);  // what is sold out comes last; none: it isn't on
};

}  // namespace kelvrax
