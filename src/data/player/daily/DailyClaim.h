// What DailyGift and DailyBoxGift are opened with: gifts that are taken as they are, or more of them for an advert.
//   OpenUIForm(EnumUIForm::DailyGift, DailyClaim::Of(day));
#pragma once

#include <functional>
#include <vector>

#include "data/player/daily/DailyController.h"
#include "data/player/daily/SignIn.h"
#include "data/player/rewards/RewardsDto.h"

namespace kelvrax {

struct DailyClaim {
    static constexpr int ForAdvert = 2;  // times as much is in a box

    std::vector<RewardsDto> Rewards;
    int Number = 1;                                               // of the day, or of the box
    std::function<std::vector<RewardsDto>(bool forAdvert)> Take;  // what was given; none: it has been taken

    static DailyClaim Of(const SignDay& day) { return {SignIn::RewardsOf(day.Day), day.Day, SignIn::Sign}; }
    static DailyClaim Of(const DailyBoxDto& box) {
        return {box.RewardsDtos, box.Index,
                [box](bool forAdvert) { return DailyController::Claim(box, forAdvert ? ForAdvert : 1); }};
    }
};

}  // namespace kelvrax
