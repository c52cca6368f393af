// The adverts that have paid the player today, watched or not. Once the town has its royal institute, each brings
// tokens for the shop there, up to so many a day.
#pragma once

namespace kelvrax {

class MemberWatchAdController {
public:
    static void updateMemberAdTime(bool canAdToken);  // one more; not all of them bring tokens
};

class MemebrWatchAdService {
public:
    static int GetTodayAdTokens();
    static bool CanReviceAdToken();  // by one more advert
};

}  // namespace kelvrax
