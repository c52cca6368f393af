// What adorns the player's profile for a while: a frame round the picture, a
// colour of the name.
#pragma once

namespace kelvrax {

class MemberController {
public:
    static void ReceiveAvatarFrame(int frameId);  // one more of the frame that is worn makes it last longer
    // The ultimate pass colours the name until it ends.
    static void ResetNickColor(bool passRemoteFlag, bool orderPassUltimate);
};

}  // namespace kelvrax
