/*
 * Decides how a player earns an advert's reward: free of adverts, by a ticket, or by watching a
 * film. PlayRewardAds tries these in that order and falls back to Watch, which opens the advert
 * form and waits for its answer. A result converts to true only when its Type is Success, while
 * SuccessType tells which way it was earned. Reports about adverts are sent only for films, but
 * each reward earned counts as a watched advert.
 */
#include "store/AppLovinUtility.h"

#include "data/player/GameInfo.h"
#include "data/player/boosts/Boosts.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/profile/MemberController.h"
#include "data/player/profile/WatchedAds.h"
#include "data/player/tasks/Deeds.h"
#include "engine/app/Events.h"
#include "engine/device/Device.h"
#include "framework/AppMetricaUtility.h"
#include "framework/Statistics.h"
#include "framework/storage/StoreNowOrLater.h"
#include "framework/text/StringUtility.h"
#include "net/channel/Advert.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

bool NeedsNoAds() {
    return GameInfo::Get().HaveRemoveAdsGoods || MemberDataManager::GetAdventurePrivilegeCardRemoveAdsGoods();
}

void CountAd(bool canAdToken) {
    MemberWatchAdController::updateMemberAdTime(canAdToken);
    Did(Deed::WatchAd);
}

// Once a minute for each placement, whether there was a film.
void ReportAdAvailableEventForAppMetrica(const std::string& placement, bool isRewardReady) {
    // Returns before the time is refreshed, so calls during the pause don't make it longer.
    if (!MemberController::CheckAdWatchCd(placement)) return;
    ReportEvent("video_ads_available", {{"ad_type", "rewarded"},
                                        {"placement", placement},
                                        {"result", isRewardReady ? "success" : "not_available"},
                                        {"connection", engine::Device::NetworkReachable()}});
    MemberController::RefreshMetricaAdWatchTime(placement);
}
void ReportStarted(const std::string& placement) {
    ReportEvent("video_ads_started", {{"ad_type", "rewarded"},
                                      {"placement", placement},
                                      {"result", "start"},
                                      {"connection", engine::Device::NetworkReachable()},
                                      {"network", ""},
                                      {"creo_id", ""},
                                      {"revenue", 0.0}});
    // Besides the event, the placement is counted in the game's own statistics.
    Statistics::AdShown(placement);
}

// Plays one film and turns its end into a result. Without a film the reward keeps its default
// type, Failed; a film that was closed early gives Close, so callers can tell the two apart.
engine::Task<MaxAdRewardDto> Watch(std::string placement) {
    MaxAdRewardDto reward;
    // Asked once, so that the report and the decision below rest on the same answer.
    const bool ready = Advert::Ready();
    ReportAdAvailableEventForAppMetrica(placement, ready);
    const Completion<bool> seen;
    if (ready) ReportStarted(placement);
    // A form that doesn't open ends like a missing film. Waiting on `seen` then would have nobody
    // to answer it.
    if (!ready || !OpenUIForm(EnumUIForm::Advert, AdvertParam{seen})) {
        ShowTip("Ad is Not Ready");
        co_return reward;
    }
    const bool whole = co_await seen;
    reward.Type = whole ? MaxAdRewardType::Success : MaxAdRewardType::Close;
    if (whole) reward.SuccessType = MaxAdRewardSuccessType::WatchAd;
    co_return reward;
}

}  // namespace

bool AppLovinUtility::IsRewardReady() {
    // Has to accept the same three ways as PlayRewardAds, or buttons would be grey although the
    // reward can be had.
    return Advert::Ready() || NeedsNoAds() || MaterialDataManager::HasAdTicketMaterial();
}

// A ticket is taken before the caller gives anything.
AppLovinUtility::Answer AppLovinUtility::PlayRewardAds(std::string placement, AppMetricaDataDto metrica,
                                                       bool canAdToken) {
    MaxAdRewardDto reward;
    // A second request during a film gets Failed at once and spends no ticket.
    if (Advert::Playing()) co_return reward;
    // Comes before the tickets, so that players without adverts keep theirs.
    if (NeedsNoAds()) {
        reward.SuccessType = MaxAdRewardSuccessType::RemoveAds;
    } else if (MaterialDataManager::HasAdTicketMaterial()) {
        reward.SuccessType = MaxAdRewardSuccessType::AdToken;
    } else {
        const MaxAdRewardDto watched = co_await Watch(StringUtility::CamelCaseToSnakeCase(placement));
        // Returned as it is, to keep the difference between Close and Failed.
        if (!watched) co_return watched;
        reward = watched;
    }
    // The two ways without a film have set only SuccessType so far; this makes their result true.
    reward.Type = MaxAdRewardType::Success;
    // The action and type are filled in only where the caller named a screen or a source;
    // otherwise the data stays as it came.
    if (!metrica.Screen.empty() || !metrica.Source.empty()) {
        metrica.Action = "ad";
        metrica.Type = "material";
    }
    if (reward.SuccessType == MaxAdRewardSuccessType::AdToken && MaterialDataManager::GetAllAdTicketMaterialCount() > 0)
        MaterialDataManager::SubtractOneAdTicketMaterialCount(metrica);
    // Takes the flag by value, because the work may run after this coroutine has ended.
    StoreNowOrLater([canAdToken] { CountAd(canAdToken); });
    co_return reward;
}

}  // namespace kelvrax
