// A gift for each of seven days on which the player comes. Missing a day does no harm.
#pragma once

#include <vector>

#include "data/player/rewards/RewardsDto.h"

namespace kelvrax {

struct SignDay {
    int Day = 0;  // from 1
    bool IsNext = false, IsTaken = false;
};

class SignIn {
public:
    static constexpr int Days = 7;

    static std::vector<SignDay> Week();
    static int Signed();                                                        // days of this round
    static bool CanSign();                                                      // not yet today
    static std::vector<RewardsDto> RewardsOf(int day, bool forAdvert = false);  // counted from 1
    // Nothing on the second time of a day.
    static std::vector<RewardsDto> Sign(bool forAdvert = false);
};

}  // namespace kelvrax
