// How the player appears to others: name, picture, frame and the colour of the name.
#pragma once

namespace kelvrax {

class MemberController {
public:
    // The ultimate pass colours the name until it ends.
    static void ResetNickColor(bool passRemoteFlag, bool orderPassUltimate);
};

}  // namespace kelvrax
