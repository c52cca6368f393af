/*
 * Checks what RunStartSteps does to a player's saved data when the game starts. A case first puts
 * records into some earlier state, then calls StartOn, which sets the server time and runs the
 * steps, and reads the records back. Calling StartOn again in the same case stands for another
 * start with the same data, so steps that must not act twice show it there. The server time is
 * shared by the whole program, which is why each case holds a Returning that resets it at the end.
 */
#include <doctest/doctest.h>

#include "Launched.h"
#include "Player.h"
#include "data/player/GameInfo.h"
#include "data/player/GuideSpines.h"
#include "data/player/MemberInfo.h"
#include "data/player/Value.h"
#include "data/player/artifacts/ArtifactDataManager.h"
#include "data/player/equipment/Equips.h"
#include "data/player/expedition/SlimeExpedition.h"
#include "data/player/gifts/GiftBagService.h"
#include "data/player/mine/MineRecords.h"
#include "data/player/store/Goods.h"
#include "data/player/tasks/MemberTasks.h"
#include "data/player/tasks/QuestGate.h"
#include "data/player/tasks/QuestPeriods.h"
#include "data/player/town/SlimeTown.h"
#include "data/player/wheels/WheelDataManager.h"
#include "data/tables/town/DataSlimeTown.h"
#include "town/transport/MiningTransportController.h"

using namespace kelvrax;

namespace {

using Conditions = Records<&TaskConditionDto::key>;

// Adds the start of a game to the Player fixture. The destructor resets the server time, as it is
// static and would otherwise reach into the next case.
struct Returning : Player {
    ~Returning() { ServerTimeComponent::Reset(); }
    // The time has to be set before the steps run, since the dates they note and compare come from
    // it.
    static void StartOn(const char* time) {
        ServerTimeComponent::SetServerTime(DateTimeUtility::Parse(time));
        RunStartSteps();
    }
    static std::int64_t Counted(const char* task) { return Conditions::Find(task).conditionRes; }
    static void Change(const std::function<void(MemberInfoDto&)>& change) { MemberInfo::Change(change); }
};

}  // namespace

TEST_CASE("A day of playing counts once, however often the game starts") {
    const Returning player;
    // Keeps the gate of RelicSummon open for the whole case, so that RelicLoginDays can be
    // expected to move in step with NBLoginDays.
    const QuestGate always("RelicSummon", [] { return true; });
    const auto startsOn = [&](const char* time) {
        player.StartOn(time);
        CHECK(player.Counted("RelicLoginDays") == player.Counted("NBLoginDays"));
        return player.Counted("NBLoginDays");
    };
    CHECK(startsOn("2026-03-01 09:00:00") == 1);
    // Almost fifteen hours after the first start but on the same date, so still 1. The next start
    // comes two minutes later and gives 2: the date counts, not the time that has passed.
    CHECK(startsOn("2026-03-01 23:59:00") == 1);
    CHECK(startsOn("2026-03-02 00:01:00") == 2);
    // Here the noted date carries a time of day as well. It must still be taken as March 2, or the
    // start at 10:00 would count that day again and give 3.
    player.Change([](MemberInfoDto& member) { member.NewMemberLoginCountDate = "2026-03-02 00:01:00"; });
    CHECK(startsOn("2026-03-02 10:00:00") == 2);
    CHECK(MemberInfo::Get().NewMemberFirstLoginTime == "2026-03-01 09:00:00");
}

TEST_CASE("Who played on for a week without a new start doesn't come back from anywhere") {
    // Holds just the two fields of the stored state that this case reads; FIELDS lets Value read
    // them under that key.
    struct WelcomeBack {
        bool Triggered = false;
        std::string ChurnAnchorTime;  // since when they were away; until the server says what they get
        FIELDS(Triggered, ChurnAnchorTime)
    };
    const Returning player;
    // The login began on March 1 in both rounds; only the last counted day differs, one day before
    // the start or nine. Nothing clears the state between the rounds, so the one that expects no
    // return has to come first.
    for (const auto& [lastDay, isBack] : {std::pair("2026-03-09", false), {"2026-03-01", true}}) {
        player.Change([day = lastDay](MemberInfoDto& member) {
            member.NewMemberLoginCurrentTime = "2026-03-01 09:00:00";
            member.NewMemberLoginCountDate = day;
        });
        player.StartOn("2026-03-10 09:00:00");
        const WelcomeBack known = Value<WelcomeBack>{"lord.return.state"}.Get();
        // Either sign is enough, as a return may be noted by its anchor time before it is
        // triggered.
        CHECK((known.Triggered || !known.ChurnAnchorTime.empty()) == isBack);
    }
}

TEST_CASE("A name keeps the pass's colour until that pass ends, not the next one") {
    const Returning player;
    GameInfo::Change([](GameInfoDto& game) { game.OrderPassUltimate = true; });
    // The end of the colour follows from the month of this earlier login, not from that of the new
    // start. February 28, 2024 gives March 1 at midnight, with the leap day included; counting
    // from March 5 would give April 1.
    player.Change([](MemberInfoDto& member) { member.NewMemberLoginCurrentTime = "2024-02-28 12:00:00"; });
    player.StartOn("2024-03-05 12:00:00");
    CHECK(MemberInfo::Get().NickColor == 10);
    CHECK(DateTimeUtility::Format(MemberInfo::Get().NickExpiredTime) == "2024-03-01 00:00:00");
}

TEST_CASE("An old file gets what it lacks, and keeps what it has") {
    const Returning player;
    // A mix of fields that are there and fields that are not: NewMemberFirstLoginTime and CoinsRes
    // stay unset, to be filled from NewMemberLoginDate and Coins.
    player.Change([](MemberInfoDto& member) {
        member.Name = "Ann";
        member.Avatar = 102;
        member.NewMemberLoginDate = "2024-05-06";
        member.GoldEarnedRes = 70;
        member.Coins = 500;
    });
    // Progress below zero is put right by the start as well: -5 becomes 0.
    Conditions::Change("NBGetGold", [](TaskConditionDto& task) { task.conditionRes = -5; });
    player.StartOn("2026-03-01 09:00:00");
    const MemberInfoDto& member = MemberInfo::Get();
    CHECK(member.Name == "Ann");
    CHECK(member.Avatar == 102);
    CHECK(member.NewMemberFirstLoginTime == "2024-05-06 00:00:00");
    // CoinsRes was missing and takes the 500 of Coins, while GoldEarnedRes had its 70 and must not
    // be replaced.
    CHECK(member.CoinsRes == 500);
    CHECK(member.GoldEarnedRes == 70);
    CHECK(player.Counted("NBGetGold") == 0);
}

TEST_CASE("Mythical pieces that are older than their quest count for it, once") {
    using namespace MemberDataManager;
    const Returning player;
    // Three pieces go in, and two of them are expected to count. The second start, an hour later,
    // finds the same pieces and must leave the result at 2 instead of adding them again.
    SetMemberOwnEquips({NewEquip(10111, 1011106), NewEquip(10211, 1021109), NewEquip(10111, 1011105)});
    for (const char* time : {"2026-03-01 09:00:00", "2026-03-01 10:00:00"}) {
        player.StartOn(time);
        CHECK(player.Counted("TotalMythEquipment") == 2);
    }
}

TEST_CASE("Timers of a clock that was ahead don't stay shut") {
    const Returning player;
    bool wasAhead = false;
    // doctest runs the case from the top once for each subcase, so wasAhead is true in one run and
    // stays false in the other, each with a new player.
    SUBCASE("") {
        wasAhead = true;
    }
    SUBCASE("Others keep theirs") {}
    // The last counted day is what gives the wrong clock away: 2027-01-01 lies after the start on
    // 2026-03-01, while 2026-02-28 lies before it. The timers below are the same in both runs.
    player.Change(
        [=](MemberInfoDto& member) { member.NewMemberLoginCountDate = wasAhead ? "2027-01-01" : "2026-02-28"; });
    const DateTime far = DateTimeUtility::Parse("2027-01-01 08:00:00");
    GameInfo::Change([=](GameInfoDto& game) { game.TimerQuick = far; });
    Goods::Change(7, [](GoodsDto& goods) { goods.FreeGetTime = "2027-01-01 08:00:00"; });
    SlimeTownAdInfo::Change([](SlimeTownAdInfoDto& town) { town.ElementsFreeGetTime = "2027-01-01 08:00:00"; });
    // In seconds, as StartTime of the vein takes it; the start of a gift activity is in
    // milliseconds, hence the factor 1000 there and in the check.
    const std::int64_t begun = DateTimeUtility::TotalSecondsLong(far);
    SlimeTownBuildings::Change(SlimeTownId::CrystalVein, [=](SlimeTownInfoDto& vein) { vein.StartTime = begun; });
    GiftBagDataManager::StartActivity(QuestPeriods::Weeks, begun * 1000, true);
    player.StartOn("2026-03-01 09:00:00");
    // True when exactly one side is: the timer keeps its value if the clock was right and loses it
    // if the clock was ahead. The checks for empty text use == instead, because there empty is the
    // changed state.
    CHECK((GameInfo::Get().TimerQuick == far) != wasAhead);
    CHECK(Goods::Find(7).FreeGetTime.empty() == wasAhead);
    CHECK(SlimeTownAdInfo::Get().ElementsFreeGetTime.empty() == wasAhead);
    CHECK((SlimeTownBuildings::Find(SlimeTownId::CrystalVein).StartTime == begun) != wasAhead);
    CHECK((GiftBagDataManager::GetByActId(QuestPeriods::Weeks)->Start == begun * 1000) != wasAhead);
    // Holds in both runs, so a counted day that lies in the future is replaced too, not kept as
    // the later of the two.
    CHECK(MemberInfo::Get().NewMemberLoginCountDate == "2026-03-01");
}

TEST_CASE("What a clock that was ahead has shut opens the day after; one that is behind changes nothing") {
    // Gives records of different kinds the same two operations, so one loop can fill and check
    // them. Both work in seconds; an entry whose record keeps milliseconds converts in each
    // direction.
    struct Timer {
        const char* name;
        std::function<void(std::int64_t)> set;  // s
        std::function<std::int64_t()> get;
    };
    const auto gifts = [](const char* name, int id, bool isPaid) {
        return Timer{name,
                     [=](std::int64_t time) {
                         GiftBagDataManager::StartActivity(id, time * 1000, true);
                         Collection<MemberGiftActivityDo>::Change(
                             id, [=](MemberGiftActivityDo& begun) { begun.PreBought = isPaid; });
                     },
                     [=] { return GiftBagDataManager::GetByActId(id)->Start / 1000; }};
    };
    const Timer timers[] = {
        gifts("weekly pack", 40, false),
        gifts("paid pack", 9, true),
        {"boxes of the wheel",
         [](std::int64_t time) {
             WheelDataManager::SetMemberWheelBoxRecord({.WheelTime = 30, .ExpireTime = time, .EventId = 1});
         },
         [] { return WheelDataManager::GetMemberWheelBoxRecord(1, 0).ExpireTime; }},
        {"expedition",
         [](std::int64_t time) {
             SlimeExpeditionTaskDto task;
             task.TaskState = SlimeExpeditionTaskDto::Dispatched;
             task.DispatchTime = time;
             SlimeExpeditionTasks::Add(task);
         },
         [] { return SlimeExpeditionTasks::All().begin()->second.DispatchTime; }},
        {"transport",
         [](std::int64_t time) {
             MiningTransportTaskDto task;
             task.taskState = ErrandState::Away;
             task.dispatchTime = time;
             Collection<MiningTransportTaskDto>::Add(task);
         },
         [] { return Collection<MiningTransportTaskDto>::All().begin()->second.dispatchTime; }},
        {"pickaxes", [](std::int64_t time) { OreInfo.Set({.LastTimeRefreshTiegaoDate = time}); },
         [] { return OreInfo.Get().LastTimeRefreshTiegaoDate; }},
    };
    // Each round has its own player, so the getters that take the first record of a collection
    // find the one that this round has added.
    for (const bool wasAhead : {true, false}) {
        const Returning player;
        const char* noted = wasAhead ? "2027-03-01 09:00:00" : "2026-03-01 09:00:00";
        const std::int64_t time = DateTimeUtility::TotalSecondsLong(DateTimeUtility::Parse(noted));
        for (const Timer& timer : timers) timer.set(time);
        // A start at the very time the timers begin notes that day as the last login, which later
        // starts are compared with.
        player.StartOn(noted);
        // With a clock that was ahead, two starts follow on the right time, a day apart, since
        // some timers may open just on the second day. Otherwise both starts happen in 2016, ten
        // years behind, and the timers must stay as they were.
        for (const char* start : {"2026-03-01 10:00:00", "2026-03-02 08:00:00"})
            player.StartOn(wasAhead ? start : "2016-03-01 10:00:00");
        const std::int64_t now = DateTimeUtility::TotalSecondsLong(ServerTimeComponent::GetServerTime());
        for (const Timer& timer : timers) {
            CAPTURE(timer.name);
            // Found by its place in the table, so an entry put in before the wheel would shift
            // this exception to the wrong timer.
            const bool isWheel = &timer == &timers[2];  // its boxes begin anew at the end of a week
            // An open timer lies no later than now. The wheel may lie up to 7 * 86,400 = 604,800
            // seconds ahead, because its record holds an end and not a beginning.
            if (wasAhead)
                CHECK(timer.get() <= now + (isWheel ? 7 * 86'400 : 0));
            else
                CHECK(timer.get() == time);
        }
    }
}

TEST_CASE("The wheel's first boxes, which stay longer than a week, don't end earlier after a new start") {
    const Returning player;
    player.StartOn("2026-03-02 09:00:00");
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2026-03-02 17:00:00"));
    const MemberWheelBoxRecord first = WheelDataManager::GetMemberWheelBoxRecord(1, 7);
    // Stored explicitly, so that the next start has this record to go through. A start that held
    // the end of any box to seven days from now would shorten it.
    WheelDataManager::SetMemberWheelBoxRecord(first);
    player.StartOn("2026-03-02 17:30:00");
    CHECK(WheelDataManager::GetMemberWheelBoxRecord(1, 7).ExpireTime == first.ExpireTime);
}

TEST_CASE("Login gifts of a clock that was ahead are still there for who comes back two weeks after it is right") {
    constexpr int Free = 22;
    const Returning player;
    const std::int64_t ahead = DateTimeUtility::TotalSecondsLong(DateTimeUtility::Parse("2027-03-01"));
    // The activity begins a year after the starts below. Those are fourteen days apart, so a week
    // that merely began on the first of them would be over by the second.
    GiftBagDataManager::StartActivity(Free, ahead * 1000, true);
    Collection<MemberGiftActivityDo>::Change(Free, [](MemberGiftActivityDo& week) { week.PreBought = true; });
    for (const char* time : {"2026-03-01 10:00:00", "2026-03-15 10:00:00"}) player.StartOn(time);
    const auto week = GiftBagService::GetActivity(Free);
    // Seven bags can be claimed, so none of the days was lost while the player was away.
    CHECK(std::ranges::count(week->Bags, true, &GiftBagVo::CanClaim) == 7);
}

TEST_CASE("The guide to the first artifact waits, until the player has one") {
    const Returning player;
    // Starts the game and tells whether the guide is still recorded. The time is the same in both
    // calls, so only the artifact added between them can change the answer.
    const auto waits = [&] {
        player.StartOn("2026-03-01 09:00:00");
        return Records<&GuideSpines::GuideSpine>::Has("Artifacts");
    };
    MemberDataManager::SetMemberGuideAnimRecord({"Artifacts"});
    CHECK(waits());
    ArtifactDataManager::AddMemberArtifact(100001);
    CHECK_FALSE(waits());
}
