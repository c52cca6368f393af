// Adverts that pay:
//     if (co_await AppLovinUtility::PlayRewardAds("GameRevive")) Revive();
#pragma once

#include <string>

#include "data/player/AppMetricaDataDto.h"
#include "engine/motion/Task.h"

namespace kelvrax {

class AppLovinUtility {
public:
    // True: the player has earned the reward. Who bought the game free of adverts needs none, others may spend a ticket
    // instead. False: the player has been told why. `metrica` says what a ticket went for.
    static engine::Task<bool> PlayRewardAds(std::string placement, AppMetricaDataDto metrica);
    static engine::Task<bool> PlayRewardAds(std::string placement) { return PlayRewardAds(std::move(placement), {}); }
};

}  // namespace kelvrax
