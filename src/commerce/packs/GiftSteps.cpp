// What gift activities need at each sign-in: the server's dates and limits.
#include "data/player/gifts/GiftBagService.h"
#include "data/player/gifts/PurchaseLimits.h"
#include "framework/StartStep.h"
#include "net/RemoteConfiguration.h"

namespace kelvrax {
namespace {

const StartStep activities(StartTurn::Member, "the gift activities", [] {
    const auto& composite = RemoteConfiguration::Instance().composite;
    if (!composite) return;  // the limits of the last time hold
    PurchaseLimits::ApplyRemoteLimitList(composite->giftBagLimits);
    GiftBagService::SetResetConfigs(composite->giftRests);
    GiftBagService::ResetActs();
});

}  // namespace
}  // namespace kelvrax
