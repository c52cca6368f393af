// Boxes for coming day after day: each opens once the player has signed in on so many days. The server sends them in
// cycles; when all are taken the next one begins. As long as it keeps them shut, those of the table are there.
//   ShowRewards(DailyController::Claim(box, 1));
//   co_await DailyController::refreshDailyBox();
#pragma once

#include "data/player/daily/DailyGifts.h"
#include "engine/motion/Task.h"

namespace kelvrax {

class DailyController {
public:
    static std::vector<DailyBoxDto> Boxes();  // of this cycle; none: the server has sent none yet
    static int Days();                        // on which the player has signed in
    static void CountDay();                   // one more; part of the sign-in's transaction

    static std::optional<DailyBoxDto> Next();      // to take, else the last one; none: there are no boxes
    static bool CanClaim(const DailyBoxDto& box);  // it waits, and none before it does
    static bool HasReward();
    // What was given; none: it can't be taken, or was already. An advert brings more times as much.
    static std::vector<RewardsDto> Claim(const DailyBoxDto& box, int times);

    // Asks the server where there is no cycle, or nothing left of it. False: there still is none.
    static engine::Task<bool> refreshDailyBox();
};

}  // namespace kelvrax
