// The packs and events that are offered for a time.
#pragma once

namespace kelvrax {

class GiftBagService {
public:
    static bool IsActActive(int activityId);  // it runs for this player
    static bool CanBuyAct(int activityId);    // bought less often than its limit allows
};

}  // namespace kelvrax
