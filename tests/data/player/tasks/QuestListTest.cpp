/*
 * Plays through lists of quests that belong to event runs, with the clock moved by hand both
 * forwards and back. A RunSource says when a run starts, ends and closes, a QuestGate ties a
 * category of quests to that run, and deeds are counted for the quests whose gate is open.
 * QuestController then finds, checks and pays them. Source, gate and list find each other by the
 * run's name, so the texts must be the same in all three.
 */
#include <doctest/doctest.h>

#include "Player.h"
#include "data/TaskEnums.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/tasks/Deeds.h"
#include "data/player/tasks/MemberTasks.h"
#include "data/player/tasks/QuestController.h"
#include "data/player/tasks/QuestGate.h"
#include "framework/ServerTimeComponent.h"

using namespace kelvrax;

namespace {

const QuestList Island{.category = "GalaIsland", .run = "quest test"};
constexpr int Points = 50156;  // 20 for each quest

// Two days, then a day to take what was earned; and the same again each week.
EventRun TestRun() {
    const std::int64_t first = DateTimeUtility::Parse("2024-05-06").time_since_epoch().count(), day = 86'400'000;
    // The division moves on to the next run three days after a start, when the closing day is
    // over. 8 May 08:00 gives (2.33 + 4) / 7, cut to 0, so the run of 6 May still holds; 9 May
    // 00:00 gives (3 + 4) / 7 = 1, the run of 13 May.
    const std::int64_t weeks = (ServerTimeComponent::GetMillisecondTimestamp() - first + 4 * day) / (7 * day);
    const std::int64_t start = first + weeks * 7 * day;
    return EventRun::Of(std::to_string(weeks + 1), start, start + 2 * day, day);
}

struct Islander : Player {
    // Members are made before this body runs, so the source and the gate exist by the time the
    // task component is fetched. The clock then stands at noon of the day before the first run.
    Islander() {
        Go("2024-05-05 12:00:00");
        TaskComponent::Instance();
        engine::Events::Dispatch();
    }
    static void Go(const char* time) { ServerTimeComponent::SetServerTime(DateTimeUtility::Parse(time)); }
    static void Do(Deed deed, int count = 1) {
        Did(deed, count);
        // Deeds are queued; without this the quests would not have counted them when the caller
        // looks.
        engine::Events::Dispatch();
    }
    // Counts paid quests by the points gained, 20 for each, so it also notices a payment made
    // twice.
    static int Claim() {
        const int before = MaterialDataManager::GetMaterialCount(Points);
        QuestController::ClaimAll(Island);
        return (MaterialDataManager::GetMaterialCount(Points) - before) / 20;
    }

    // Declared before the gate that refers to it by name, since members are made in this order and
    // destroyed in reverse.
    const RunSource source{"quest test", TestRun};
    const QuestGate gate{"GalaIsland", "quest test", QuestGate::EachDay};
};

}  // namespace

TEST_CASE("quests of an event count while it is open, begin anew each day, and pay once") {
    const Islander player;
    // Closed on 5 May, open on the 6th and 7th, closing on the 8th and open again on the 13th in
    // the next run. On the closing day nothing is left to take and new deeds don't count.
    const struct {
        const char* now;
        int claimed;
    } days[] = {{"2024-05-05 20:00:00", 0},
                {"2024-05-06 08:00:00", 2},
                {"2024-05-07 08:00:00", 2},
                {"2024-05-08 08:00:00", 0},
                {"2024-05-13 08:00:00", 2}};
    for (const auto& day : days) {
        CAPTURE(std::string(day.now));
        Islander::Go(day.now);
        Islander::Do(Deed::BossChallenge);
        // One boss isn't enough; the quest needs two, and the one from the day before must not
        // help.
        CHECK_FALSE(QuestController::HasReward(Island));
        Islander::Do(Deed::BossChallenge);
        Islander::Do(Deed::Login);
        Islander::Do(Deed::Login);
        CHECK(QuestController::HasReward(Island) == (day.claimed > 0));
        CHECK(Islander::Claim() == day.claimed);
        // A second claim on the same day finds nothing left to pay.
        CHECK(Islander::Claim() == 0);
    }
}

TEST_CASE("what was taken of a day stays taken, also where a clock ahead has begun the next ones meanwhile") {
    const Islander player;
    // The clock runs ahead to the next run and then returns to two days that were already paid.
    // Both must give 0, although a later day and another run have begun since.
    for (const auto& [now, claimed] : {std::pair("2024-05-06 20:00:00", 2),
                                       {"2024-05-07 04:00:00", 1},
                                       {"2024-05-13 04:00:00", 1},
                                       {"2024-05-06 21:00:00", 0},
                                       {"2024-05-07 08:00:00", 0}}) {
        CAPTURE(std::string(now));
        Islander::Go(now);
        if (claimed == 2) Islander::Do(Deed::BossChallenge, 2);
        Islander::Do(Deed::Login);
        CHECK(Islander::Claim() == claimed);
    }
}

TEST_CASE("what was taken of a day stays taken, also where a clock was ahead for weeks before") {
    const Islander player;
    // Five days in three later runs are paid first. 6 and 7 May were not taken yet and still pay
    // once each, but going back to the 6th again gives 0, so remembering the latest day alone
    // would not do.
    for (const auto& [now, claimed] : {std::pair("2024-05-13 08:00:00", 1),
                                       {"2024-05-14 08:00:00", 1},
                                       {"2024-05-20 08:00:00", 1},
                                       {"2024-05-21 08:00:00", 1},
                                       {"2024-05-27 08:00:00", 1},
                                       {"2024-05-06 20:00:00", 1},
                                       {"2024-05-07 04:00:00", 1},
                                       {"2024-05-06 21:00:00", 0}}) {
        CAPTURE(std::string(now));
        Islander::Go(now);
        Islander::Do(Deed::Login);
        CHECK(Islander::Claim() == claimed);
    }
}

TEST_CASE("what was done on an event's last day can be taken while it closes, but nothing more is counted") {
    const Islander player;
    Islander::Go("2024-05-07 23:00:00");
    Islander::Do(Deed::BossChallenge, 2);
    Islander::Go("2024-05-08 08:00:00");
    // The 8th is the closing day: expeditions done now must not add a second quest to the one
    // claim.
    Islander::Do(Deed::Expedition, 2);
    CHECK(Islander::Claim() == 1);
    // The run has moved on to 13 May by now, so its list is empty until then.
    Islander::Go("2024-05-09 00:00:00");
    CHECK(QuestController::Find(Island).empty());
}

TEST_CASE(
    "what was done in a week of quests can be taken while it closes, though the next week counts the same deeds") {
    const Islander player;
    const auto weekFrom = [](const char* day) {
        const std::int64_t start = DateTimeUtility::Parse(day).time_since_epoch().count(), oneDay = 86'400'000;
        // Seven days to do the quests and one more to take them, so the closing day of the first
        // week is the first day of the second.
        return EventRun::Of(day, start, start + 7 * oneDay, oneDay);
    };
    const RunSource first("first week", [&] { return weekFrom("2024-05-06"); });
    const RunSource second("second week", [&] { return weekFrom("2024-05-13"); });
    const QuestGate firstGate("CarnivalY1W1", "first week"), secondGate("CarnivalY1W2", "second week");
    const auto done = [](const char* list, const char* run) {
        const auto quests = QuestController::Find({.category = list, .run = run});
        const auto bosses = std::ranges::find(quests, "CarnivalY1BossChallenge", &QuestDto::TaskEnum);
        // -1 tells a list that no longer holds the quest from one where it stands at 0.
        return bosses == quests.end() ? -1 : bosses->NowCondition;
    };
    Islander::Go("2024-05-12 23:00:00");
    Islander::Do(Deed::BossChallenge, 11);
    // On the shared day each boss counts for the second week alone; the first keeps the 11 it had
    // at its end.
    for (const int today : {1, 2}) {
        Islander::Go("2024-05-13 08:00:00");
        Islander::Do(Deed::BossChallenge);
        CHECK(done("CarnivalY1W1", "first week") == 11);
        CHECK(done("CarnivalY1W2", "second week") == today);
    }
    Islander::Go("2024-05-14 08:00:00");
    CHECK(done("CarnivalY1W1", "first week") == -1);
}

TEST_CASE("of quests that follow each other the next one shows, and all that are done are taken together") {
    const Islander player;
    const QuestList relics{.category = "RelicSummon"};
    const QuestGate always("RelicSummon", [] { return true; });
    // Also checks that nine quests show at each call, so stages of one chain take a single place
    // in the list, before and after claiming.
    const auto bosses = [&] {
        const std::vector<QuestDto> quests = QuestController::Find(relics);
        CHECK(quests.size() == 9);
        const auto found = std::ranges::find(quests, "RelicTotalBossChallenge", &QuestDto::TaskEnum);
        return std::pair(found->AchieveIndex, found->ReceiveType);
    };
    CHECK(bosses() == std::pair(1, false));
    Islander::Do(Deed::BossChallenge, static_cast<int>(QuestController::Find(relics).front().TotalCondition));
    // Far more than the stages ask for, so one claim has to take several of them in a row.
    Islander::Do(Deed::BossChallenge, 100'000);
    QuestController::ClaimAll(relics);
    // The chain went from stage 1 to stage 4 in one claim and stays in the list, marked as
    // received.
    CHECK(bosses() == std::pair(4, true));
}
