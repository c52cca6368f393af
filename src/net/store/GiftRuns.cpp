// When gift activities are open: "gift.55". The server dates some; the others run from when the player began them.
#include "data/player/events/EventRun.h"
#include "data/player/gifts/GiftBagService.h"
#include "data/tables/store/DataSettingGiftBagLoader.h"
#include "framework/ServerTimeComponent.h"
#include "net/RemoteConfiguration.h"

namespace kelvrax {
namespace {

EventRun OwnRun(const DRSettingGiftActivity& row) {
    const MemberGiftActivityDo* begun = GiftBagDataManager::GetByActId(row.Id);
    if (!begun) return {};
    const GiftBagService::Moment end = GiftBagService::IsEnabled(row, begun).end;
    return EventRun::Of(std::to_string(begun->Start), begun->Start, end.value_or(INT64_MAX));
}

// The one that is on, else the next, else the last.
EventRun GiftRun(int activity) {
    const auto* row = GetData<DataSettingGiftBagLoader>().GetActivityById(activity);
    if (row && !GiftBagService::IsControlledByService(*row)) return OwnRun(*row);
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

// What begins by the known dates begins with nothing, also when no answer comes.
engine::Task<> GoOn() {
    GiftBagService::ResetActs();
    co_await RemoteConfiguration::Instance().Renew();
}

const RunSource gifts("gift", GiftRun, GoOn);

}  // namespace
}  // namespace kelvrax
