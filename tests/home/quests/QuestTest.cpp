/*
 * Plays through days and weeks of quests by moving the server's clock and firing counted events.
 * QuestController turns the counts into claims, points and boxes, and SignIn keeps its own row of
 * daily gifts. The order matters throughout: the clock moves first, so that what is counted
 * afterwards belongs to the new day.
 */
#include <doctest/doctest.h>

#include "Player.h"
#include "data/TaskEnums.h"
#include "data/player/GameInfo.h"
#include "data/player/Worlds.h"
#include "data/player/daily/SignIn.h"
#include "data/player/talents/Talents.h"
#include "data/player/tasks/MemberTasks.h"
#include "data/player/tasks/QuestController.h"
#include "data/player/tasks/QuestPeriods.h"
#include "data/tables/heroes/DataTalents.h"
#include "framework/ServerTimeComponent.h"
#include "home/quests/QuestItems.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

namespace {

// The clock is set before the event is fired, so the played game is counted on the new date. A
// test that needs a new date without any event sets the server's time directly.
struct Questing : Player {
    Questing() { Go("2024-05-01 08:00:00"); }
    static void Go(const char* time) {
        ServerTimeComponent::SetServerTime(DateTimeUtility::Parse(time));
        TaskComponent::Instance();
        Count(TaskEnums::NBPlayGames, 1);
    }
    static void Count(TaskEnums quest, int count) { engine::Events::FireNow(TaskRenewEventArgs{{{count, quest}}}); }
};

}  // namespace

TEST_CASE("a finished quest pays once a day, and its points open a box") {
    Questing player;
    constexpr int PlayBattles = 1001, FirstBox = 11, SecondBox = 12;
    const auto day = QuestPeriod::Day;
    for (const char* morning : {"2024-05-01 08:00:00", "2024-05-02 08:00:00"}) {
        CAPTURE(std::string(morning));
        Questing::Go(morning);
        // Each morning starts without points, although the day before ended with 20.
        CHECK(QuestController::Points(day) == 0);
        Questing::Count(TaskEnums::NewTodayPlayGames, 2);
        // The quest needs three games: after two nothing is paid, and the third makes it
        // claimable.
        CHECK(QuestController::Claim(day, PlayBattles).empty());
        Questing::Count(TaskEnums::NewTodayPlayGames, 1);
        CHECK(QuestController::FindQuests(day).front().CanClaim());
        CHECK_FALSE(QuestController::Claim(day, PlayBattles).empty());
        CHECK(QuestController::Claim(day, PlayBattles).empty());
        // A claimed quest moves from the front of the list to its end, so the index of a quest
        // isn't stable across a claim.
        CHECK(QuestController::FindQuests(day).back().ReceiveType);
        CHECK(QuestController::Points(day) == 20);
        CHECK_FALSE(QuestController::OpenBox(day, FirstBox).empty());
        CHECK(QuestController::OpenBox(day, FirstBox).empty());
        // The 20 points are enough for the first box but not for the second, which must stay shut.
        CHECK(QuestController::OpenBox(day, SecondBox).empty());
    }
    // No event follows midnight here, so the stored points haven't been renewed by one. Opening a
    // box must compare the dates itself.
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2024-05-03 00:00:02"));  // the points are yesterday's
    CHECK(QuestController::OpenBox(day, FirstBox).empty());
}

TEST_CASE("who has raised all talents to their last level needn't raise five more each day") {
    Questing player;
    constexpr int Attack = 1001, Pierce = 1068, RaiseTalents = 1004;
    // The last level is read from the table, so the test keeps working when the table changes.
    const int top = GetData<DataTalents>().GetTalentsInfoById(Attack)->MaxLv();
    MemberDataManager::SetTalent(Pierce, 1);  // it has no other
    MemberDataManager::SetTalent(Attack, top - 1);
    // One level short of the top, the quest still asks for the day's raises, and none were made.
    CHECK(QuestController::Claim(QuestPeriod::Day, RaiseTalents).empty());
    MemberDataManager::SetTalent(Attack, top);
    CHECK(QuestController::HasReward(QuestPeriod::Day));
    CHECK_FALSE(QuestController::Claim(QuestPeriod::Day, RaiseTalents).empty());
    // Having nothing left to raise fulfils the quest, but it still pays once a day like the
    // others.
    CHECK(QuestController::Claim(QuestPeriod::Day, RaiseTalents).empty());
}

TEST_CASE("the week's quests follow how far the player was when it began") {
    Questing player;
    // World and wave at the start of the week, then the first quest of the list they lead to. The
    // pairs sit on both sides of each border: wave 19 of world 4 keeps the first list and wave 20
    // brings the second; in world 8 the border lies between 29 and 30.
    const std::tuple<int, int, int> starts[] = {
        {1, 5, 1101}, {4, 19, 1101}, {4, 20, 1201}, {8, 29, 1201}, {8, 30, 1301}};
    for (const auto& [world, wave, firstQuest] : starts) {
        CAPTURE(world);
        CAPTURE(wave);
        Single<WeeklyQuestLoopInfo>::Change([world = world, wave = wave](WeeklyQuestLoopInfo& week) {
            week.WorldId = world;
            week.Wave = wave;
        });
        CHECK(QuestController::FindQuests(QuestPeriod::Week).front().TaskId == firstQuest);
        CHECK(QuestController::FindBoxes(QuestPeriod::Week).size() == 5);
    }
    QuestPeriods::OpenBox(26, 20);  // of another list, which an older version had for this week
    // A box opened from another list must count for this one too, or the same week could pay for
    // it twice.
    CHECK(QuestController::FindBoxes(QuestPeriod::Week).front().HasClaimed);
}

TEST_CASE("seven days of sign-in gifts, one a day, then they begin anew") {
    Questing player;
    for (int day = 1; day <= 8; ++day) {
        CAPTURE(day);
        // Days 2, 4, 6 and so on leave a gap each time. On the eighth round (8 - 1) % 7 is 0, so
        // the row starts again at the first gift.
        Questing::Go(fmt::format("2024-05-{:02} 12:00:00", 2 * day).c_str());  // a day missed does no harm
        CHECK(SignIn::Signed() == (day - 1) % SignIn::Days);
        CHECK_FALSE(SignIn::Sign().empty());
        CHECK(SignIn::Sign().empty());
        // After the seventh gift this is 7, not 0: the count falls back only when the next day
        // comes.
        CHECK(SignIn::Signed() == (day - 1) % SignIn::Days + 1);
    }
    Questing::Go("2024-05-18 12:00:00");
    engine::UIForm& page = *OpenUIForm(EnumUIForm::HomeQuest);
    page.Bind<Button>("btnSign").Click();
    CHECK(HasUIForm(EnumUIForm::DailyGift));  // where an advert brings more
    // The button on the page merely opens the gift's form, and the day stays unsigned until the
    // gift is claimed there.
    CHECK(SignIn::CanSign());
    const auto gems = [&page] {  // that the week's quest counts
        const auto& week = page.Bind<List<QuestRow>>("listWeekly");
        for (const engine::View* view : week.Views())
            if (week.RecordOf(*view).Quest.TaskId == 1109) return week.RecordOf(*view).Quest.NowCondition;
        // If the quest isn't in the list, -1 comes back, which no real count equals.
        return std::int64_t{-1};
    };
    const std::int64_t before = gems();
    GetUIForm(EnumUIForm::DailyGift)->Bind<Button>("btnClaim").Click();
    CHECK_FALSE(SignIn::CanSign());
    // Queued events can raise further ones, so several rounds are dispatched before the row is
    // read again.
    for (int i = 0; i < 3; ++i) engine::Events::Dispatch();
    CHECK(gems() > before);
}
