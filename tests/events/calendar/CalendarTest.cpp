/*
 * Tests two pages that lead to events, the daily list and the calendar, by clicking their buttons
 * and seeing which entrance was taken. The entrances registered here open nothing: they write a
 * name to went, which Visitor::Open empties before a click and hands back after it. Whether golf
 * is on depends on golfRun, which a test sets before it opens the page.
 */
#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/events/EventRun.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "engine/app/App.h"
#include "events/calendar/EventCalendar.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/NavigationEvents.h"
#include "ui/OpenUIForm.h"
#include "ui/home/Entrance.h"

using namespace kelvrax;

namespace {

std::string went;
// By their names they come before the games' own.
REGISTER_ENTRANCE(ATestGolf, {.module = "Golf", .run = "calendar test", .open = [] { went = "golf"; }});
REGISTER_ENTRANCE(ATestIsland, {.module = "Island", .open = [] { went = "island"; }});
EventRun golfRun;
// The lambda reads golfRun at each call and returns a copy, so a test changes the run by assigning
// to the variable. The name has to match the .run of the golf entrance.
const RunSource source("calendar test", [] { return golfRun; });

struct Visitor : Player {
    Visitor() { went.clear(); }
    // Runs before the base Player is destroyed, so the forms close while there still is a player.
    ~Visitor() { engine::UIForms::CloseAll(); }
    static void Unlock(const char* module) {
        MemberDataManager::AddMemberUnlockModelRecord(
            std::to_string(GetData<DataSettingUnlockModel>().GetUnlockModelIdByName(module)));
    }
    static Node& In(EnumUIForm form, const char* id) { return *Markup::Find(GetUIForm(form)->GetNode(), id); }
    static std::string Open(Node& list, std::size_t index, const char* button) {
        went.clear();
        Markup::Find(list.Child(index), button)->Get<Button>()->Click();
        return std::exchange(went, "");
    }
};

}  // namespace

TEST_CASE("the page of daily events shows events while they are on, and what else there is also before it opens") {
    const Visitor player;
    // Closes and reopens the page, so that the tiles follow the present unlocks and run. Take the
    // pointer anew after each change, as the earlier page is closed.
    const auto tiles = [] {
        engine::UIForms::CloseAll();
        OpenUIForm(EnumUIForm::HomeDailyEvent, QuestGoToPagesEventArgs{});
        return &Visitor::In(EnumUIForm::HomeDailyEvent, "bossContent");
    };
    const auto reached = [&tiles] {  // by a tap on each
        std::string all;
        Node& list = *tiles();
        for (std::size_t i = 0; i < list.ChildCount(); ++i) all += Visitor::Open(list, i, "btnSelf");
        return all;
    };
    golfRun = EventRun::Of("1", 0, INT64_MAX);
    const std::size_t locked = tiles()->ChildCount();
    CHECK(reached() == "");
    Visitor::Unlock("Island");
    Visitor::Unlock("Golf");
    // Two modules were unlocked but only one tile is new: Island's was there before, leading
    // nowhere, while Golf's had to wait for its unlock.
    REQUIRE(tiles()->ChildCount() == locked + 1);
    CHECK(reached() == "islandgolf");
    // This run ended at 1, so golf's tile goes although its module stays unlocked.
    golfRun = EventRun::Of("1", 0, 1);
    CHECK(tiles()->ChildCount() == locked);
}

TEST_CASE("a calendar's bar lies over the days of its event, and leads there while it is on") {
    const Visitor player;
    Visitor::Unlock("Island");
    EventCalendarDto week{.today = "2024-05-08 12:00:00", .left = "2024-05-06 00:00:00"};
    week.dtoList = {{"Island", "2024-05-06 00:00:00", "2024-05-08 12:00:00"},     // its last second
                    {"Island", "2024-05-03 12:00:00", "2024-05-08 11:59:59"},     // from the week before
                    {"Golf", "2024-05-07 00:00:00", "2024-05-20 00:00:00"},       // isn't open to this player
                    {"GiftEquip", "2024-05-08 00:00:00", "2024-05-10 00:00:00"},  // the shop has that chest later
                    {"Nobody knows it", "2024-05-06 00:00:00", "2024-05-20 00:00:00"}};
    Visitor::Unlock("Shop");
    OpenUIForm(EnumUIForm::EventCalendar, week);
    Node& bars = Visitor::In(EnumUIForm::EventCalendar, "contentTF");
    REQUIRE(bars.ChildCount() == 4);
    const auto width = [&](std::size_t bar) { return Markup::Find(bars.Child(bar), "bgTF")->Size().x / 140; };
    // A day is 140 wide, and the day of the end counts whole. Bar 0 covers the 6th to the 8th: 3.
    // Bar 1 begins before the week and is cut to the same 3 days. Bar 2 goes from the 7th to the
    // week's last day, the 12th: 6.
    CHECK(width(0) == 3);
    CHECK(width(1) == 3);
    CHECK(width(2) == 6);
    for (const std::size_t isLocked : {2, 3}) {
        CHECK(Visitor::Open(bars, isLocked, "bgBtn").empty());
        CHECK(HasUIForm(EnumUIForm::EventCalendar));
    }
    // Bar 1 ended a second before the calendar's now, so a click only shows its popup. Bar 0 ends
    // on that very second and still leads to its event. That closes the calendar, so it has to be
    // clicked last.
    CHECK(Visitor::Open(bars, 1, "bgBtn").empty());
    CHECK(Markup::Find(bars.Child(1), "popTF")->Active());
    CHECK(Visitor::Open(bars, 0, "bgBtn") == "island");
    CHECK_FALSE(HasUIForm(EnumUIForm::EventCalendar));
}

TEST_CASE("who has missed the 7-day event stays with the calendar, though its bar goes on") {
    const Visitor player;
    Visitor::Unlock("SevenDayEvent");
    EventCalendarDto week{.today = "2024-05-08 12:00:00", .left = "2024-05-06 00:00:00"};
    week.dtoList = {{"SevenDay", "2024-05-06 00:00:00", "2024-05-20 00:00:00"}};
    OpenUIForm(EnumUIForm::EventCalendar, week);
    // What Open returns is dropped, as only golf and island write to went. The calendar still
    // being there is what shows that the click led nowhere.
    Visitor::Open(Visitor::In(EnumUIForm::EventCalendar, "contentTF"), 0, "bgBtn");
    CHECK(HasUIForm(EnumUIForm::EventCalendar));
}
