// The chapters to choose from in the home scene of a difficulty.
#pragma once

namespace kelvrax {

class HomeWorldSelectImgs {
public:
    static void OnUnlockNewWorld(int worldId, bool unlocked);  // shows that world; plays its unlocking
    static void ScrollToIndex(int index);
};

}  // namespace kelvrax
