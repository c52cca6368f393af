#include "events/newcomer/NewcomerEvent.h"

#include "data/EnumMaterial.h"
#include "data/player/Dots.h"
#include "data/player/MemberInfo.h"
#include "data/player/events/EventRun.h"
#include "data/player/offers/MemberRechargeController.h"
#include "engine/app/Events.h"
#include "framework/ServerTimeComponent.h"
#include "ui/home/HomeIconButton.h"
#include "ui/home/SpecialUnlockHandler.h"

namespace kelvrax::NewcomerEvent {
namespace {

// The text is a date, and may have a time behind it that doesn't count.
EventRun FirstWeek() {
    constexpr std::int64_t Day = 24 * 3600 * 1000;
    DateTime began;
    if (!DateTimeUtility::TryParse(MemberInfo::Get().NewBieUnlockDate, began)) return {};
    const std::int64_t start = DateTimeUtility::TotalSecondsLong(began) * 1000 / Day * Day;
    return EventRun::Of(std::to_string(start / Day), start, start + QuestWeek::Days * Day);
}
const RunSource runs(Event, FirstWeek);

const Dot quests("newbie.quests", [] { return Week().HasReward(); });

class NewbieDailyUnlockHandler final : public SpecialUnlockHandler {
    std::string DotName() const override { return Event; }
    void HandleUnlock() override { Begin(); }
    bool IsShown() override { return MemberInfo::Get().NewBieUnlockDate.empty() || Runs::Find(Event).IsOn(); }
    void Refresh(HomeIconButton& icon) override {
        if (const EventRun week = Runs::Find(Event); week.IsOn()) icon.SetEndTime(week.EndsAt());
    }
};
REGISTER_HOME_ICON(NewbieDailyUnlockHandler, "Common", 5);

}  // namespace

const QuestWeek& Week() {
    static const QuestWeek week = QuestWeek::Of(Event, "NewbieQuest", "NewbieQuest", EnumMaterial::Activation);
    return week;
}

void Begin() {
    if (!MemberInfo::Get().NewBieUnlockDate.empty()) return;
    MemberInfo::Change([](MemberInfoDto& member) { member.NewBieUnlockDate = ServerTimeComponent::GetServerDateStr(); });
    MemberRechargeController::RefreshPanelData().Start();
    engine::Fire(DotsChanged{});
}

}  // namespace kelvrax::NewcomerEvent
