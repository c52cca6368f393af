/*
 * Tests the marks that say which quest day and week have begun. BeginDay compares the server's
 * date with the stored one and BeginWeek compares a given number; both return true when a period
 * is new and false when asked again.
 */
#include "data/player/tasks/QuestPeriods.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/GameInfo.h"
#include "framework/ServerTimeComponent.h"

using namespace kelvrax;

TEST_CASE("a quest's day begins once, at the server's midnight, and never again when the clock was set back") {
    const Player player;
    QuestPeriods& periods = QuestPeriods::Instance();
    // Order matters, since each look builds on the one before. Going back to 30 April begins
    // nothing, but the mark follows the clock, so the next midnight, that of 1 May, begins a day
    // again.
    const std::tuple<const char*, bool> looks[] = {{"2024-05-01 23:59:59", true},  {"2024-05-01 23:59:59", false},
                                                   {"2024-05-02 00:00:01", true},  {"2024-04-30 12:00:00", false},
                                                   {"2024-04-30 13:00:00", false}, {"2024-05-01 00:00:00", true}};
    for (const auto& [time, begins] : looks) {
        CAPTURE(std::string(time));
        ServerTimeComponent::SetServerTime(DateTimeUtility::Parse(time));
        CHECK(periods.BeginDay() == begins);
    }
}

TEST_CASE("a new week closes its boxes; one that an old version had begun goes on") {
    Player player;
    QuestPeriods& periods = QuestPeriods::Instance();
    // The week's number is put where GameInfo keeps it, and BeginWeek(5) must recognise it as
    // already begun. Otherwise the box opened next would be closed.
    GameInfo::Change([](GameInfoDto& game) { game.LastWeeklyTaskLoopCount = 5; });
    periods.OpenBox(2, 40);
    CHECK_FALSE(periods.BeginWeek(5));
    player.Reopen();
    CHECK(periods.OpenedBoxes() == std::vector<int>{40});
    CHECK_FALSE(periods.BeginWeek(5));
    // A true answer and the closing of the boxes go together; the repeated call with 6 reports
    // nothing new.
    CHECK(periods.BeginWeek(6));
    CHECK(periods.OpenedBoxes().empty());
    CHECK_FALSE(periods.BeginWeek(6));
}
