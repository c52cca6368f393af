// When the gift activities that the server dates are open: "gift.55".
#include "data/player/events/EventRun.h"
#include "framework/ServerTimeComponent.h"
#include "net/RemoteConfiguration.h"

namespace kelvrax {
namespace {

// The one that is on, else the next, else the last.
EventRun GiftRun(int activity) {
    const auto& composite = RemoteConfiguration::Instance().composite;
    const std::int64_t now = ServerTimeComponent::GetMillisecondTimestamp();
    const GiftActivityResetConfig* best = nullptr;
    const auto rank = [now](const GiftActivityResetConfig& run) {
        const bool isOver = now >= run.EndTime + run.DelayCloseTime, isBefore = now < run.ResetTime;
        return std::pair(isOver ? 2 : isBefore ? 1 : 0, isBefore ? run.ResetTime : -run.ResetTime);
    };
    if (!composite) return {};
    for (const GiftActivityResetConfig& run : composite->giftRests)
        if (run.ActivityId == activity && (!best || rank(run) < rank(*best))) best = &run;
    return best ? EventRun::Of(best->ResetKey, best->ResetTime, best->EndTime, best->DelayCloseTime) : EventRun{};
}

const RunSource gifts("gift", GiftRun, [] { return RemoteConfiguration::Instance().Renew(); });

}  // namespace
}  // namespace kelvrax
