/*
 * Checks when the counters of daily and weekly quests go back to nothing. Each test moves the
 * server's clock, fires task events and reads the stored count; a new period is noticed when the
 * next event is counted. TaskComponent::Instance has to be called before the first event, with the
 * clock already at the player's first moment.
 */
#include "data/player/tasks/MemberTasks.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/TaskEnums.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/tasks/QuestPeriods.h"
#include "data/tables/GameTables.h"
#include "framework/ServerTimeComponent.h"

using namespace kelvrax;

namespace {

// The clock starts one minute before midnight, so a single step leads into the next day. The
// destructor's body runs before that of PlayerFile, so the session ends while the player's file is
// still there.
struct Player : PlayerFile {
    Player() {
        LoadGameTables();
        ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2024-05-01 23:59:00"));
    }
    ~Player() { engine::Session::End(); }
};

void Count(TaskEnums task) {
    // Fired at once instead of queued, so the count can be read on the next line without a
    // dispatch.
    engine::Events::FireNow(TaskRenewEventArgs{{{1, task, false}}});
}

std::int64_t Counted(const char* task) {
    return Records<&TaskConditionDto::key>::Find(task).conditionRes;
}

}  // namespace

TEST_CASE("the quests of the day count from nothing with each new day, and rest once they are done") {
    const Player player;
    TaskComponent::Instance();
    for (int i = 0; i < 5; ++i) {
        Count(TaskEnums::NewTodayPlayGames);
        Count(TaskEnums::NBPlayGames);
    }
    // Five events were fired, but the daily quest is done at 3 and stops there, while the other
    // one goes on to 5.
    CHECK(Counted("NewTodayPlayGames") == 3);
    CHECK(Counted("NBPlayGames") == 5);
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2024-05-02 00:00:00"));
    Count(TaskEnums::NewTodayPlayGames);
    CHECK(Counted("NewTodayPlayGames") == 1);
    CHECK(Counted("NBPlayGames") == 5);
}

TEST_CASE("the quests of the week count from nothing every seven days, from the first day of the player on") {
    const Player player;
    // The clock is set before counting, because the event is what makes a week that has run out
    // start over.
    const auto countsAt = [](const char* time) {
        ServerTimeComponent::SetServerTime(DateTimeUtility::Parse(time));
        Count(TaskEnums::WeeklyTotalLoginDays);
        return Counted("WeeklyTotalLoginDays");
    };
    // The first day counts from its midnight, not from 15:00: the weeks begin on 5, 12, 19 and 26
    // May and on 2 June, each at 00:00.
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2024-05-05 15:00:00"));  // a Sunday
    TaskComponent::Instance();
    CHECK(countsAt("2024-05-05 23:59:00") == 1);
    // A Monday, yet the count goes on to 2, so the calendar's week plays no part.
    CHECK(countsAt("2024-05-06 00:00:00") == 2);
    CHECK(countsAt("2024-05-11 23:59:00") == 3);
    MaterialDataManager::AddMaterialCount(EnumMaterial::WeeklyActivation, 40);
    CHECK(countsAt("2024-05-12 00:00:00") == 1);
    // The 40 points of activity belong to the week that ended and are lost with it.
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::WeeklyActivation) == 0);
    // Two whole weeks without an event lie between; the count begins at 1 in the week of 26 May,
    // which 1 June still belongs to.
    CHECK(countsAt("2024-05-30 12:00:00") == 1);
    CHECK(countsAt("2024-06-01 23:59:00") == 2);
    CHECK(countsAt("2024-06-02 00:00:00") == 1);
}

TEST_CASE("who began when weeks were the same for everybody keeps theirs, and all that is reached in it") {
    const Player player;
    constexpr int April29th = 2834;  // Mondays since 1970
    // Stands for an existing player whose week began on Monday, 29 April, and so ends at midnight
    // before 6 May.
    Single<WeeklyQuestLoopInfo>::Change([](WeeklyQuestLoopInfo& week) { week.WeeklyTaskLoopIndex = April29th; });
    Records<&TaskConditionDto::key>::Change("WeeklyTotalLoginDays", [](auto& days) { days.conditionRes = 3; });
    QuestPeriods::OpenBox(1, 20);
    for (const auto& [time, counted] : {std::pair("2024-05-05 23:59:00", 4), {"2024-05-06 00:00:00", 1}}) {
        CAPTURE(std::string(time));
        ServerTimeComponent::SetServerTime(DateTimeUtility::Parse(time));
        TaskComponent::Instance();
        Count(TaskEnums::WeeklyTotalLoginDays);
        CHECK(Counted("WeeklyTotalLoginDays") == counted);
        // The opened box lasts as long as the count does: it is there at 4 and gone once the count
        // has begun again at 1.
        CHECK(QuestPeriods::OpenedBoxes().empty() == (counted == 1));
    }
}
