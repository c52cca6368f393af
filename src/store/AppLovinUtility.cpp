#include "store/AppLovinUtility.h"

#include "data/TaskEnums.h"
#include "data/player/GameInfo.h"
#include "data/player/boosts/Boosts.h"
#include "data/player/materials/MaterialDataManager.h"
#include "engine/app/Events.h"
#include "framework/events/TaskRenewEventArgs.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

bool NeedsNoAds() {
    return GameInfo::Get().HaveRemoveAdsGoods || MemberDataManager::GetAdventurePrivilegeCardRemoveAdsGoods();
}

void CountAd() {
    TaskRenewEventArgs watched{.NeedSave = true};
    for (const TaskEnums quest :
         {TaskEnums::NewTodayWatchAd, TaskEnums::GalaIslandWatchAd, TaskEnums::HalloweenTodayWatchAd,
          TaskEnums::ChristmasTodayWatchAd, TaskEnums::RelicTodayWatchAd})
        watched.FireTaskConditionDtos.push_back({1, quest});
    engine::Events::Fire(std::move(watched));
}

}  // namespace

// This edition has no adverts of its own to show.
engine::Task<bool> AppLovinUtility::PlayRewardAds(std::string, AppMetricaDataDto metrica) {
    if (!NeedsNoAds()) {
        if (!MaterialDataManager::HasAdTicketMaterial()) {
            ShowTip("Ad is Not Ready");
            co_return false;
        }
        metrica.Action = "ad";
        if (MaterialDataManager::GetAllAdTicketMaterialCount() > 0)
            MaterialDataManager::SubtractOneAdTicketMaterialCount(metrica);
    }
    CountAd();
    co_return true;
}

}  // namespace kelvrax
