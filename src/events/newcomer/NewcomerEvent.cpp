/*
 * Keeps the start date of the newcomer's week and derives the run, the dot and the home icon from
 * it. Begin stores the server's date once, and FirstWeek turns it into a run of whole days. Until
 * then there is no run, yet the icon is shown, because its unlocking is what calls Begin. Week()
 * describes the quests and boxes with their report sources and claim codes, and is built at the
 * first call.
 */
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

// False for an empty or unreadable date; day may be used only after true.
bool HasBegun(DateTime& day) {
    return DateTimeUtility::TryParse(MemberInfo::Get().NewBieUnlockDate, day);
}

// The text is a date, and may have a time behind it that doesn't count.
EventRun FirstWeek() {
    constexpr std::int64_t Day = 24 * 3600 * 1000;
    DateTime began;
    if (!HasBegun(began)) return {};
    // The whole-number division cuts off the time of day. Second 1,700,000,000 falls into day
    // 19,675, so the run starts at 1,699,920,000,000 and has the id "19675".
    const std::int64_t start = DateTimeUtility::TotalSecondsLong(began) * 1000 / Day * Day;
    return EventRun::Of(std::to_string(start / Day), start, start + QuestWeek::Days * Day);
}
const RunSource runs(Event, FirstWeek);

const Dot quests("newbie.quests", [] { return Week().HasReward(); });

class NewbieDailyUnlockHandler final : public SpecialUnlockHandler {
    std::string DotName() const override { return Event; }
    void HandleUnlock() override { Begin(); }
    bool IsShown() override {
        DateTime day;
        // Has to be true before the start as well, or the icon that begins the week could not
        // appear.
        return !HasBegun(day) || Runs::Find(Event).IsOn();
    }
    void Refresh(HomeIconButton& icon) override {
        // Before the start there is no end to count down to, so the icon gets none.
        if (const EventRun week = Runs::Find(Event); week.IsOn()) icon.SetEndTime(week.EndsAt());
    }
};
REGISTER_HOME_ICON(NewbieDailyUnlockHandler, "Common", 5);

}  // namespace

// The server knows its claims by these codes.
const QuestWeek& Week() {
    static const QuestWeek known = [] {
        QuestWeek week = QuestWeek::Of(Event, "NewbieQuest", "NewbieQuest", EnumMaterial::Activation);
        week.quests.source = {"get", "home_window", "newbie_quest", "newbie_quest", "material"};
        week.quests.code = "HomeNewBie";
        week.boxes.source = {"claim", "home_window", "newbie_quest", "active", "material"};
        week.boxes.code = [](const Ladder::Claim& box) { return fmt::format("newbie.quest.index.{}", box.id); };
        week.tellTaken = ReportTaken;
        return week;
    }();
    return known;
}

void Begin() {
    DateTime day;
    // A stored date is never overwritten; a second call would otherwise start the week again.
    if (HasBegun(day)) return;
    MemberInfo::Change(
        [](MemberInfoDto& member) { member.NewBieUnlockDate = ServerTimeComponent::GetServerDateStr(); });
    MemberRechargeController::RefreshPanelData().Start();
    // Sent after the date is stored, so that the dots are worked out with the new run.
    engine::Fire(DotsChanged{});
}

}  // namespace kelvrax::NewcomerEvent
