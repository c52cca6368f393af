// What adorns the player's profile for a while: a frame round the picture, a
// colour of the name.
#pragma once

#include <string>

namespace kelvrax {

class MemberController {
public:
    static bool reName(const std::string& name);  // false: only the first change is free
    // That an ad could be watched there is told to the analytics once a minute at most.
    static bool CheckAdWatchCd(const std::string& placement);
    static void RefreshMetricaAdWatchTime(const std::string& placement);

    static void ReceiveAvatarFrame(int frameId);  // one more of the frame that is worn makes it last longer
    // The ultimate pass colours the name until it ends.
    static void ResetNickColor(bool passRemoteFlag, bool orderPassUltimate);
};

}  // namespace kelvrax
