/*
 * Takes a newcomer through the first week: quests give Activation points, points open boxes, and
 * the run is over after seven days. The login count is written straight into the task's record, so
 * a test decides what is done without playing the visits.
 */
#include "events/newcomer/NewcomerEvent.h"

#include <doctest/doctest.h>

#include "data/EnumMaterial.h"
#include "data/player/MemberInfo.h"
#include "data/player/events/EventRun.h"
#include "data/player/gifts/GiftPlayer.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/tasks/MemberTasks.h"
#include "heroes/SignedIn.h"

using namespace kelvrax;
using std::chrono::days;

TEST_CASE("A newcomer's quests wait for their day, their points open each box once, and after a week all is over") {
    const GiftPlayer player;
    const auto points = [] { return MaterialDataManager::GetMaterialCount(EnumMaterial::Activation); };
    const QuestWeek& week = NewcomerEvent::Week();
    NewcomerEvent::Begin();
    const std::string began = MemberInfo::Get().NewBieUnlockDate;
    // Seven logins count from the start, so the quests of later days are held back by their day,
    // not by missing visits.
    Records<&TaskConditionDto::key>::Change("NBLoginDays", [](TaskConditionDto& logins) { logins.conditionRes = 7; });

    week.ClaimQuests();
    const int ofOneDay = points();
    CHECK(ofOneDay > 0);
    CHECK(week.ClaimQuests().empty());
    GiftPlayer::Pass(days(2));
    CHECK_FALSE(week.ClaimQuests().empty());
    // On day 3 the quests of days 2 and 3 bring the total to three times that of the first day.
    CHECK(points() == 3 * ofOneDay);

    CHECK(week.boxes.Due().size() == 1);
    engine::Routines opening;
    opening.Start([]() -> engine::Task<> { co_await NewcomerEvent::Week().boxes.ClaimAll(); }());
    CHECK_FALSE(week.boxes.HasReward());
    // Opening a box spends no points.
    CHECK(points() == 3 * ofOneDay);

    GiftPlayer::Pass(days(5));
    // A second Begin must not restart the week: the date stays, and after 2 + 5 days the run is
    // over.
    NewcomerEvent::Begin();
    CHECK(MemberInfo::Get().NewBieUnlockDate == began);
    CHECK(Runs::Find(NewcomerEvent::Event).Now() == EventRun::Over);
    CHECK(week.ClaimQuests().empty());
}

TEST_CASE("A newcomer who taps once more where a quest was taken isn't sent to the next one") {
    const GiftPlayer player;
    NewcomerEvent::Begin();
    Records<&TaskConditionDto::key>::Change("NBLoginDays", [](TaskConditionDto& logins) { logins.conditionRes = 1; });
    OpenUIForm(EnumUIForm::HomeNewbie);
    const engine::Node& quests = SignedIn::Part(EnumUIForm::HomeNewbie, "dayContent");
    REQUIRE(SignedIn::Comes([&] { return quests.ChildCount() > 0; }));

    Tap(quests.Child(0), "claimBtn");
    REQUIRE(SignedIn::Comes([&] { return engine::Markup::Find(quests.Child(0), "goNowBtn")->Active(); }));
    // This button shows up in the same row once the quest is taken, so a second tap can land on
    // it. The form has to stay open then.
    Tap(quests.Child(0), "goNowBtn");
    CHECK(HasUIForm(EnumUIForm::HomeNewbie));
    engine::UIForms::CloseAll();
}
