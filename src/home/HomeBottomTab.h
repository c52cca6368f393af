// The tabs below the home's pages. It also runs what shows up by itself when the player comes home: what was unlocked,
// guides, offers.
#pragma once

namespace kelvrax {

class HomeBottomTab {
public:
    static void DecideUnlockModel(bool unLock, bool isFirst, bool isFromLogin, bool isFromGame);
    static void ShowAndSkipUnlock();  // after an event, which has shown enough
};

}  // namespace kelvrax
