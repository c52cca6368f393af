// What gift activities take from the server: their dates, and how often things may be bought.
#include "data/player/events/EventRun.h"
#include "data/player/gifts/GiftBagService.h"
#include "data/player/gifts/PurchaseLimits.h"
#include "engine/app/Events.h"
#include "framework/StartStep.h"
#include "framework/events/HomeIconEvents.h"
#include "net/RemoteConfiguration.h"

namespace kelvrax {
namespace {

// Whoever asks for a run hears when it begins or ends, and then the server is asked for the next.
void TakeDates() {
    const auto& runs = RemoteConfiguration::Instance().composite->giftRests;
    GiftBagService::SetResetConfigs(runs);
    GiftBagService::ResetActs();
    for (const GiftActivityResetConfig& run : runs) Runs::Find(fmt::format("gift.{}", run.ActivityId));
    Fire(RefreshHomeModelIconsEventArg::ForAllAct());
}

struct GiftDates : engine::Singleton<GiftDates> {
    const engine::Subscription renewed = engine::Events::Subscribe<RemoteConfigurationEventArgs>(
        [](const RemoteConfigurationEventArgs&) { TakeDates(); });
};

const StartStep activities(StartTurn::Member, "the gift activities", [] {
    GiftDates::Instance();
    GiftBagService::CheckNewbiePack();
    const auto& composite = RemoteConfiguration::Instance().composite;
    if (!composite) return;  // the limits of the last time hold
    PurchaseLimits::ApplyRemoteLimitList(composite->giftBagLimits);
    TakeDates();
});

}  // namespace
}  // namespace kelvrax
