#include "data/player/offers/SevenDayEvent.h"

#include "data/player/GameInfo.h"
#include "data/player/Value.h"
#include "data/player/analytics/ReportCounters.h"
#include "data/player/events/EventRun.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "engine/app/Events.h"
#include "framework/StartStep.h"
#include "framework/events/ModeEvents.h"

namespace kelvrax {
namespace {

const Value<std::int64_t> PaidSince{"sevenDay.paidSince"};  // ms

struct EventWeek {
    std::string FirstDay;
    bool IsPaid = false;
    std::int64_t PaidSince = 0;
    FIELDS(FirstDay, IsPaid, PaidSince)
};
constexpr Value<std::map<std::int32_t, EventWeek>> OtherWeeks{"sevenDay.others"};  // by cycle

const StartStep expired(StartTurn::Repairs, "the rewards of former seven-day events", [] {
    if (GameInfo::Get().SevenDayEventId == 0) return;
    Collection<SevenDayEventRewardRecord>::RemoveIf(
        [others = OtherWeeks.Get()](const SevenDayEventRewardRecord& reward) {
            return !reward.InForce() && !others.contains(reward.SevenDayEventId);
        });
});

}  // namespace

bool SevenDayEventRewardRecord::InForce() const {
    return SevenDayEventId == GameInfo::Get().SevenDayEventId;
}
void SevenDayEventRewardRecord::Begin() {
    SevenDayEventId = GameInfo::Get().SevenDayEventId;
}

namespace MemberDataManager {

void SetSevenDayEventOrder() {
    GameInfo::Change([](GameInfoDto& game) { game.SevenDayEventBuyType = true; });
    DBComponent::AfterCommit([] { Fire(SevenDayEventResetEventArgs{}); });
}
void CancelSevenDayEventOrder() {
    GameInfo::Change([](GameInfoDto& game) { game.SevenDayEventBuyType = false; });
}

std::int64_t SevenDayEventPaidSince() {
    return PaidSince.Get();
}

void ReflashMemberSevenDayEvent(const std::string& firstDayDate, int eventId) {
    ChangeRun(OtherWeeks, GameInfo::Get().SevenDayEventId, eventId, [&](EventWeek& week) {
        if (week.FirstDay.empty()) week = {.FirstDay = firstDayDate, .PaidSince = Runs::Find("sevenDay").EndsAt()};
        week.FirstDay = std::min(week.FirstDay, firstDayDate);  // a clock that was ahead had begun them later
        PaidSince.Set(std::exchange(week.PaidSince, PaidSince.Get()));
        GameInfo::Change([&](GameInfoDto& game) {
            std::swap(game.SevenDayEventBuyType, week.IsPaid);
            std::swap(game.NewSevenDayEventRecordFirstDayDate, week.FirstDay);
        });
    });
    GameInfo::Change([&](GameInfoDto& game) {
        game.SevenDayEventId = eventId;
        game.SevenDayEventEquipQualityId = 0;
        game.SevenDayEventRecordFirstDayDate.clear();
        game.SevenDayEventUserConfig = 1;
    });
    SevenDayEvents::Change([](SevenDayDto& weeks) { ++weeks.EventNumber; });
}

void delSevendayEventRecord() {
    delUnlockRecord("13");
}

}  // namespace MemberDataManager
}  // namespace kelvrax
