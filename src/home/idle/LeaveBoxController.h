// The box that fills while the player is away, up to some hours. How much of a material comes depends on the waves won;
// what has come once stays the same until it is taken.
#pragma once

#include <vector>

#include "data/player/rewards/RewardsDto.h"

namespace kelvrax {

class LeaveBoxController {
public:
    static int MaxMinutes();                          // until it is full
    static int MinutesAway();                         // as many as count
    static std::vector<RewardsDto> FindRewards();     // in it now
    static std::vector<RewardsDto> ReviceLeaveBox();  // gives them; it is empty then, and fills anew
};

// An hour of it at once. What comes along with the coins is drawn once as well.
struct LeaveBoxQuickEarningDto {
    int reviceCoinOneHour = 0, reviceExpOneHour = 0;
    std::vector<RewardsDto> RewardsDtos;
};

enum class QuickClaim { Free, Ad };

class LeaveBoxQuickEarningController {
public:
    static LeaveBoxQuickEarningDto FindMemberLeaveBoxDto();
    static void RenewClaims();             // with a new day
    static bool CanClaim(QuickClaim how);  // today, once more
    static std::vector<RewardsDto> ReviceLeaveBox(QuickClaim how);
};

}  // namespace kelvrax
