// Which giants the player may challenge. Each opens with a wave of the chapters, and is shown when it has opened.
#pragma once

#include <vector>

namespace kelvrax {

class BossChallengeController {
public:
    static constexpr int Giants = 5, First = 1'000'001;

    static bool DoCheckBossUnLockState();  // the next one can be opened now
    static std::vector<int> Unlock();      // opens all that can be: their indices, to show that
    static int Unlocked();                 // the index of the last open one
    static bool IsReleased(int index);     // the last one may still be kept back
    static void Choose(int boss);
};

}  // namespace kelvrax
