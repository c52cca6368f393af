// Adverts that pay:
//     const bool earned = co_await AppLovinUtility::PlayRewardAds("GameRevive");
//     if (earned) Revive();
#pragma once

#include <string>

#include "data/player/AppMetricaDataDto.h"
#include "engine/motion/Task.h"

namespace kelvrax {

enum class MaxAdRewardType { Success, Failed, Close };
enum class MaxAdRewardSuccessType { None, WatchAd, AdToken, RemoveAds };  // AdToken: a ticket

struct MaxAdRewardDto {
    MaxAdRewardType Type = MaxAdRewardType::Failed;
    MaxAdRewardSuccessType SuccessType = MaxAdRewardSuccessType::None;  // how it was earned
    operator bool() const { return Type == MaxAdRewardType::Success; }
};

class AppLovinUtility {
public:
    using Answer = engine::Task<MaxAdRewardDto>;

    // True: the player has earned the reward. Who bought the game free of adverts needs none, others may spend a ticket
    // instead. False: the player has closed the film early, or has been told why there is none. `metrica` says what a
    // ticket went for. Where `canAdToken`, it counts for the royal institute's tokens as well.
    static Answer PlayRewardAds(std::string placement, AppMetricaDataDto metrica, bool canAdToken);
    static Answer PlayRewardAds(std::string placement, AppMetricaDataDto metrica) {
        return PlayRewardAds(std::move(placement), std::move(metrica), true);
    }
    static Answer PlayRewardAds(std::string placement) { return PlayRewardAds(std::move(placement), {}, true); }

    static bool IsRewardReady();  // there is a film, or none is needed; buttons that ask for one are grey otherwise
};

}  // namespace kelvrax
