// How far the player has come with each gift activity: when it began, what was
// bought of it.
#pragma once

namespace kelvrax {

class GiftBagDataManager {
public:
    static bool ClearMemberGift(int activityId);  // as if it had never begun; false: it hadn't
    static bool IsActActive(int activityId);      // it has begun for this player, and isn't over
    static void RemoveUnlockDo(int activityId);   // it no longer waits for anything
};

}  // namespace kelvrax
