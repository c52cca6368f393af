/*
 * Checks the made-up players who fill the boards around the real players of a server. A small
 * fixture stores snapshots of real players in a temporary database and moves the present forward
 * by whole days; each case then builds Neighbours from a caller at that day and looks at ranks,
 * growth, visits or teams. The day has to be set before the caller is made, because the caller
 * carries its own time.
 */
#include "server/people/Neighbours.h"

#include <doctest/doctest.h>

#include "TemporaryFolder.h"
#include "server/people/Growth.h"
#include "server/people/Snapshots.h"

using namespace kelvrax;
using namespace kelvrax::server;

namespace {

// One server with its database, in which Ann, member 1, has a snapshot from day 0 on. Changing
// `day` moves the time for later callers but leaves snapshots as they are, so Ann grows only when
// a case plays her again.
class Town {
public:
    Town() { Play(1, "Ann", 0); }

    // Somebody who has won so many waves, and is as strong as normal players are then.
    void Play(std::int64_t member, const std::string& name, int waves) {
        // Turns the waves into the day on which normal players have won that many, and takes the
        // power of that day.
        Play(member, name, waves, Growth::On(Growth::DayOf(waves)).power);
    }
    // Sets power apart from waves, so that a case can change one and hold the other.
    void Play(std::int64_t member, const std::string& name, int waves, double power) {
        Snapshot snapshot;
        // The snapshot has no total of waves; it stores world and wave, into which the total is
        // split here.
        const Growth::Place place = Growth::PlaceOf(waves);
        snapshot.PlayerInfoDto.World = place.world;
        snapshot.PlayerInfoDto.Wave = place.wave;
        snapshot.MemberInfoDtos.Name = name;
        snapshot.MemberInfoDtos.FightingCapacity = power;
        Caller caller = CallerOf(member);
        Snapshots::Keep(caller, rec::ToJson(snapshot));
    }
    // The present moves with `day`, while the time given with the member stays at `start`. On day
    // 30 the two are thus 30 days apart.
    Caller CallerOf(std::int64_t member) {
        return {state, start + std::chrono::days(day), {member, "", "", "", start.time_since_epoch().count()}, {}};
    }

    // Declared before `state`, whose file lies in it: members are destroyed in reverse order, so
    // the database goes before its folder.
    TemporaryFolder folder;
    State state{folder / "server.db"};
    const DateTime start = DateTimeUtility::Parse("2026-03-04 09:30:00");
    int day = 0;
};

}  // namespace

TEST_CASE("A normal player climbs among the neighbours, and they never fall back") {
    Town town;
    // Each entry is a day with the best and worst place allowed, both included. On day 30 Ann may
    // stand anywhere from 140 to 180.
    const std::pair<int, std::pair<int, int>> expected[] = {
        {0, {190, 215}}, {30, {140, 180}}, {100, {75, 115}}, {200, {30, 75}}};
    std::map<std::int64_t, int> before;
    for (const auto& [day, places] : expected) {
        town.day = day;
        town.Play(1, "Ann", static_cast<int>(Growth::On(day).waves));
        Caller caller = town.CallerOf(1);
        const Neighbours neighbours(caller);
        // The board shows 100 rows, yet `mine` gives Ann's place even when she stands far below
        // them.
        const Board board = neighbours.Ranked([](const PlayerCard& who) { return who.waves; });
        CAPTURE(day);
        CHECK(board.mine.place >= places.first);
        CHECK(board.mine.place <= places.second);
        CHECK(board.rows.size() == 100);
        for (const PlayerCard& who : neighbours.All()) {
            // A neighbour seen for the first time is compared with 0, which the map puts in for a
            // missing id.
            CHECK(who.waves >= before[who.memberId]);
            before[who.memberId] = who.waves;
        }
    }
}

TEST_CASE("Who trains climbs among the strongest, and moves nobody else") {
    Town town;
    town.day = 30;
    const auto ranked = [&] {
        Caller caller = town.CallerOf(1);
        // Asks for all rows, as a shortened board could lose or gain neighbours when Ann moves.
        return Neighbours(caller).Ranked([](const PlayerCard& who) { return who.power; }, INT32_MAX);
    };
    const auto others = [](const Board& board) {
        std::map<std::int64_t, double> powers;
        for (const Board::Place& row : board.rows)
            if (Neighbours::IsMadeUp(row.who)) powers[row.who.memberId] = row.value;
        return powers;
    };
    town.Play(1, "Ann", 200, Growth::On(7).power);
    const Board idle = ranked();
    town.Play(1, "Ann", 200, Growth::On(30).power);
    const Board trained = ranked();
    // Lower places are better, and she must gain more than 20: from 100 she has to reach 79 or
    // better.
    CHECK(trained.mine.place < idle.mine.place - 20);
    // The powers are compared exactly, which holds because a neighbour's power does not depend on
    // Ann's at the same day.
    CHECK(others(trained) == others(idle));
}

TEST_CASE("Neighbours go on growing for years, ever more slowly") {
    Town town;
    double before = 0;
    for (const int day : {1, 30, 365, 1000, 4000}) {
        CAPTURE(day);
        town.day = day;
        Caller caller = town.CallerOf(1);
        const Board board = Neighbours(caller).Ranked([](const PlayerCard& who) { return who.power; });
        CHECK(board.rows.front().value > before);
        // Growth has a ceiling: even after 4000 days the strongest stays below twenty times a
        // normal player's power of day 300.
        CHECK(board.rows.front().value < 20 * Growth::On(300).power);
        before = board.rows.front().value;
    }
}

TEST_CASE("A newcomer meets many faces, none of them more often than all others together") {
    Town town;
    for (const int day : {1, 3, 6}) {
        CAPTURE(day);
        town.day = day;
        town.Play(1, "Ann", static_cast<int>(Growth::On(day).waves));
        Caller caller = town.CallerOf(1);
        const Neighbours neighbours(caller);
        std::map<int, int> faces;
        for (const PlayerCard& who : neighbours.Near(neighbours.Me().power, 29)) ++faces[who.head.Avatar];
        CHECK(faces.size() >= 6);
        // Of 29 neighbours one face may have at most 14, which leaves 15 for all the others.
        for (const auto& [face, times] : faces) CHECK(times < 15);
    }
}

TEST_CASE("Players of the same server stand among the neighbours, in front where somebody is looked for") {
    Town town;
    town.Play(1, "Ann", 100);
    town.Play(2, "Bob", 700);
    Caller caller = town.CallerOf(1);
    const Neighbours neighbours(caller);
    CHECK(neighbours.Me().name == "Ann");
    CHECK(neighbours.All().front().name == "Bob");
    // Bob comes first although his 700 waves put him far from Ann's 100. The nearest made-up
    // neighbour follows him, within roughly 30 percent of her power.
    CHECK(neighbours.Near(neighbours.Me().power, 5).front().name == "Bob");
    CHECK(neighbours.Near(neighbours.Me().power, 5)[1].power == doctest::Approx(neighbours.Me().power).epsilon(0.3));
    const Board board = neighbours.Ranked([](const PlayerCard& who) { return who.power; }, 3);
    CHECK(board.rows.size() == 3);
    // Bob must be among the first three exactly once, not doubled by being added as a real player.
    CHECK(std::ranges::count(board.rows, 2, [](const Board::Place& row) { return row.who.memberId; }) == 1);
    // Who has nothing of what counts has no place.
    CHECK(neighbours.Ranked([](const PlayerCard&) { return -1; }).mine.place == -1);
}

TEST_CASE("Neighbours play four times a day, and rest on one of seven") {
    Town town;
    town.day = 28;
    Caller caller = town.CallerOf(1);
    const Neighbours neighbours(caller);
    for (const PlayerCard& who : neighbours.All()) {
        const auto visits = neighbours.Visits(who, caller.Now() - std::chrono::days(14));
        CAPTURE(who.name);
        // At four visits a day, more than 60 take at least 16 days of play, so the fortnight below
        // is fully covered. It holds two days of rest, and 12 times 4 makes 48.
        if (neighbours.Visits(who, town.start).size() > 60)  // he is here for longer than that
            CHECK(visits.size() == 48);
        CHECK(std::ranges::is_sorted(visits));
    }
}

TEST_CASE("A stronger neighbour's team is stronger in everything") {
    Town town;
    town.day = 40;
    Caller caller = town.CallerOf(1);
    const Neighbours neighbours(caller);
    auto all = neighbours.All();
    // Sorts a copy by rising power, so the weakest is in front and the strongest at the back.
    std::ranges::sort(all, {}, &PlayerCard::power);
    const PresetAAllDataDto weak = neighbours.Team(all.front(), 3), strong = neighbours.Team(all.back(), 3);
    const auto levelOf = [](const PresetAAllDataDto& team) {
        // The defenders come as JSON text; at(0) throws on an empty list and so fails the case.
        return rec::FromJson<std::vector<PresetTowerDataDto>>(*team.presetSlimeDefender).at(0).level;
    };
    CHECK(levelOf(strong) > levelOf(weak));
    CHECK(strong.presetSlimeCount == 3);
    CHECK(*strong.presetCombatPower > *weak.presetCombatPower);
    CHECK(rec::FromJson<PresetEquipWrapperDto>(*strong.presetEquipDefender).equipDatas->size() == 4);
}
