/*
 * Checks the server's choice of arena rivals by letting simulated players fight. Year holds a
 * server's state for one seed and makes a Caller whose power is that of a normal player on a given
 * day. ArenaRivals chooses from the neighbours of that caller, and Beats fights a duel between two
 * of them. The other cases look at the faces of the rivals and at the power that they show.
 */
#include "server/arena/ArenaRivals.h"

#include <doctest/doctest.h>

#include "../../battle/duel/DuelFight.h"
#include "server/people/Growth.h"
#include "server/people/Snapshots.h"

using namespace kelvrax;
using namespace kelvrax::server;

namespace {

// A server in the year of its first player, who is as far as normal players are.
class Year {
public:
    explicit Year(int seed) { state_.Store(0, "seed", seed); }

    Caller On(int day) {
        Caller caller{state_, start_ + std::chrono::days(day), {1, "", "", "", start_.time_since_epoch().count()}, {}};
        Snapshot snapshot;
        snapshot.MemberInfoDtos.FightingCapacity = Growth::On(day).power;
        // The power is kept before the caller is handed out, so whoever looks for the player's
        // strength finds that of this day.
        Snapshots::Keep(caller, rec::ToJson(snapshot));
        return caller;
    }

private:
    // Declared before state_, so the database is closed before its folder goes.
    TemporaryFolder folder_;
    State state_{folder_ / "server.db"};
    const DateTime start_ = DateTimeUtility::Parse("2026-03-04 09:30:00");
};

// The first player attacks and the second defends, under rules that depend on the strength of
// both. Only a win counts, so a duel still undecided when the run ends is not a victory.
bool Beats(const Neighbours& people, const PlayerCard& one, const PlayerCard& other, const Caller& caller) {
    const auto rules =
        caller.Configured<DuelRules>("pvpArena.season.challenge", {{"duel", Neighbours::DuelStrength(one, other)}});
    DuelFight fight(1, {}, {}, [&](DuelConfig& duel) {
        // The cast assigns only the rules, the base part of the config, and leaves its other
        // fields as they are.
        static_cast<DuelRules&>(duel) = rules;
        duel.presetAttacker = PresetDataDto::From(people.Team(one, 1), PresetMode::Attack);
        duel.presetDefender = PresetDataDto::From(people.Team(other, 1), PresetMode::Defense);
    });
    fight.Run(130, 0.1f);
    return fight.duel->Result() == DuelResult::Won;
}

}  // namespace

TEST_CASE("Of the rivals whom the server offers, the first is nearly always beaten and the last hardly ever") {
    int easy = 0, hard = 0, duels = 0;
    for (int seed = 1; seed <= 4; ++seed) {
        Year year(seed);
        for (const int day : {12, 45, 300}) {
            Caller caller = year.On(day);
            const ArenaPlaces arena(caller);
            const std::vector<PlayerCard> offered = ArenaRivals(caller, arena).Choose();
            REQUIRE(offered.size() == 5);
            const Neighbours& people = arena.People();
            // The snapshot holds only the player's power and no team, so the neighbour closest in
            // power fights instead.
            const PlayerCard like = people.Near(people.Me().power, 1).front();
            easy += Beats(people, like, offered.front(), caller);
            hard += Beats(people, like, offered.back(), caller);
            ++duels;
        }
    }
    MESSAGE(easy, " and ", hard, " of ", duels, " won");
    // Four seeds and three days make 12 duels: at least 9 must be won against the first rival and
    // at most 3 against the last.
    CHECK(easy >= duels * 3 / 4);
    CHECK(hard <= duels / 4);
}

TEST_CASE("Rivals who are offered together have different faces, as far as so many heroes are known") {
    for (int seed = 1; seed <= 12; ++seed) {
        Year year(seed);
        for (const int day : {4, 12, 45}) {
            Caller caller = year.On(day);
            const ArenaPlaces arena(caller);
            std::set<int> faces;
            for (const PlayerCard& who : ArenaRivals(caller, arena).Choose()) faces.insert(who.head.Avatar);
            CAPTURE(seed);
            CAPTURE(day);
            // Faces that repeat fall together in the set. Of the five rivals, day 4 needs 3
            // different ones, days 12 and 45 need 4.
            CHECK(faces.size() >= (day < 12 ? 3 : 4));
        }
    }
}

TEST_CASE("The combat power that a neighbour shows is that of the team which defends") {
    LoadGameTables();
    Year year(1);
    for (const int day : {1, 30, 365, 4000}) {
        Caller caller = year.On(day);
        const Neighbours people(caller);
        for (const PlayerCard& who : people.All()) {
            const Preset team(PresetDataDto::From(people.Team(who, 1), PresetMode::Defense));
            const double power = static_cast<double>(team.CombatPower()) / who.power;
            CAPTURE(people.GrowthDay(who));
            // A team of 1100 behind a shown 1000 gives 1.1. The limits are nearly each other's
            // inverse, so being too weak or too strong is allowed to about the same degree.
            CHECK(power > 0.7);
            CHECK(power < 1.45);
        }
    }
}
