#include "battle/results/ClaimAgain.h"

#include "data/player/GameInfo.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialDropDailyLimitHelper.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "framework/storage/StoreNowOrLater.h"

namespace kelvrax {

// Who plays without adverts has no reason to leave without it.
void OfferAgain(engine::View& result, bool brings) {
    const bool free = GameInfo::Get().HaveRemoveAdsGoods, ticket = MaterialDataManager::HasAdTicketMaterial();
    result.Bind<engine::Node>("btnGet").SetActive(!free || !brings);
    result.Bind<engine::Node>("btnGet2").SetActive(brings);
    result.Bind<engine::Node>("adIcon").SetActive(!free && !ticket);
    result.Bind<engine::Node>("adTicketIcon").SetActive(!free && ticket);
}

AppLovinUtility::Answer WatchForAgain() {
    return AppLovinUtility::PlayRewardAds(
        "BossChallenge", {.Screen = "boss_window", .Source = "boss_challenge", .ItemId = "boss_challenge_every_day"});
}

// Under the codes of the first time the server would take it for a repeat. Today's limits count only what was given.
void GiveAgain(std::vector<RewardsDto> won, bool swept) {
    const char* action = swept || GameInfo::Get().HaveRemoveAdsGoods ? "get" : "ad";
    const char* item = swept ? "boss_challenge_drop" : "boss_challenge_ad";
    for (RewardsDto& reward : won)
        if (!reward.UniqCode.empty()) reward.UniqCode += ".DoubleClaim";
    StoreNowOrLater([won = std::move(won), action, item] {
        std::vector<RewardsDto> given = won;
        MaterialDropDailyLimitHelper::ApplyDailyMaterialLimitsToRewards(given, MaterialDailyLimitSource::BossChallenge);
        Grant grant({action, "boss_window", "boss_challenge", item, "material"},
                    RewardUtil::GetUniqCode("boss.challenge.DiamondGet2"));
        grant.Add(std::move(given));
        grant.Commit();
    });
}

}  // namespace kelvrax
