/*
 * Plays the gala puzzles of one guild through the server's API, as two members who share the same
 * boards. The fixture sets the clock, finds a guild with room for both and gives each of them
 * fragments; the cases then lay, move and take back pieces and compare the replies with the puzzle
 * list fetched just before. Requests act for whoever signed in last, so a change of member is a
 * SignIn before the next call. The guild's id is static state that the fixture must clear when a
 * case ends.
 */
#include <doctest/doctest.h>

#include <random>

#include "TestServer.h"
#include "data/player/materials/MaterialRemoteApi.h"
#include "data/player/materials/MaterialSync.h"
#include "net/guild/GuildApi.h"
#include "net/guild/GuildPuzzle.h"

using namespace kelvrax;
namespace Api = GalaPuzzleApi;

namespace {

struct Puzzlers : TestServer {
    Puzzlers() {
        At("2026-05-04 09:00:00");  // the gala's second week
        // Bob joins last and so is the one signed in when a case begins; the last case lays its
        // piece as him before it turns to Ann.
        for (const char* name : {"ann", "bob"}) Join(name);
    }
    void At(const char* time) { (*this)->SetTime(DateTimeUtility::Parse(time)); }
    static void Join(const char* name) {
        SignIn(name);
        // Zero means that no guild is chosen yet. Ann's join picks one and Bob's reuses it,
        // because a second search could end at another guild.
        if (guild_ == 0) guild_ = Largest();
        REQUIRE(Ask(GuildApi::JoinGuild, {.guildId = guild_})->joinStatus == 0);
        // Fifty pieces of each type under the materials 50201, 50202 and so on; with six types
        // that is the 300 that the first case counts.
        for (int type = 1; type <= GalaPuzzleDto::Types; ++type)
            Ask(MaterialRemoteApi::ChangeMaterials, ToChange(50200 + type, 50, "gift"));
    }
    // The two seats are for Ann and Bob: 28 members of 30 pass, 29 do not. Among guilds of equal
    // size the first stays, as only a larger one replaces it.
    static std::int64_t Largest() {  // of those with room that take anybody
        GuildDetailDto largest;
        const auto guilds = Ask(GuildApi::GetGuilds);
        for (const GuildDetailDto& guild : guilds->list)
            if (guild.joinType == "free" && guild.currentMembers + 2 <= guild.maxMembers &&
                guild.currentMembers > largest.currentMembers)
                largest = guild;
        return largest.id;
    }
    static std::vector<GalaPuzzleDto> All() { return Ask(Api::GetPuzzleList)->puzzles; }
    static int Own(int type) { return Ask(Api::GetFragmentCount)->fragments.at(type); }
    // Checks what must hold for each board after any requests: placement ids are unique, and the
    // stored grid is the one that the placements give. Two shapes of 4 cells sharing one would
    // cover 7 cells while the sum says 8.
    static void MustAgree() {
        for (const GalaPuzzleDto& puzzle : All()) {
            std::set<std::int64_t> ids;
            std::size_t cells = 0;
            for (const GalaPuzzlePlacementDto& piece : puzzle.placements) {
                ids.insert(piece.id);
                cells += GalaPuzzleDto::ShapeOf(piece.fragmentType).size();
            }
            CHECK(ids.size() == puzzle.placements.size());
            CHECK(puzzle.grid == puzzle.GridOfPlacements());
            CHECK(puzzle.CoveredCells() == static_cast<int>(cells));  // none lies on another
        }
    }
    inline static std::int64_t guild_ = 0;
    // Without this the next fixture would skip the search and join by the id from an earlier case.
    ~Puzzlers() { guild_ = 0; }
};

}  // namespace

TEST_CASE("Two members lay, move and take back at random: no piece overlaps another, and none gets lost") {
    const Puzzlers server;
    // The fixed seed and the plain remainder give the same steps on each run and platform, so a
    // failure can be repeated.
    std::mt19937 chance(7);
    const auto random = [&chance](int below) { return static_cast<int>(chance() % static_cast<unsigned>(below)); };
    std::map<std::string, int> laid;
    for (int step = 0; step < 60; ++step) {
        const std::string who = step % 10 < 5 ? "ann" : "bob";
        // Turns last five steps: 0 to 4 are Ann's, 5 to 9 Bob's. Signing in is needed only where
        // the turn changes.
        if (step % 5 == 0) Puzzlers::SignIn(who);
        const auto all = Puzzlers::All();
        // Five boards only, so that the two often meet on the same one. The index is unchecked:
        // the list must hold at least 45 puzzles.
        const GalaPuzzleDto& puzzle = all[static_cast<std::size_t>(40 + random(5))];
        const int type = 1 + random(6), row = random(5), col = random(6);
        if (puzzle.placements.empty() || random(3) > 0) {
            const auto reply = Puzzlers::Ask(Api::PlaceFragment, {*puzzle.id, type, row, col, "backpack"});
            // Judged by the list fetched before the request, thus by the board that the server had
            // when it decided.
            const bool fits = puzzle.status == 0 && puzzle.CanPlace(type, {row, col});
            CHECK((reply.Code() == 0) == fits);
            laid[who] += fits;
            continue;
        }
        const GalaPuzzlePlacementDto& piece =
            puzzle.placements[static_cast<std::size_t>(random(static_cast<int>(puzzle.placements.size())))];
        // A move may be refused and changes no count either way. A removal counts only when it
        // succeeds, and it succeeds only for the member's own piece, so the count to lower is that
        // of the one signed in.
        if (random(2)) {
            Puzzlers::Ask(Api::MoveFragment, {*puzzle.id, piece.id, row, col});
        } else if (Puzzlers::Ask(Api::RemoveFragment, {*puzzle.id, piece.id})) {
            --laid[who];
        }
    }
    Puzzlers::MustAgree();
    for (const char* name : {"ann", "bob"}) {
        Puzzlers::SignIn(name);
        int own = 0;
        for (int type = 1; type <= GalaPuzzleDto::Types; ++type) own += Puzzlers::Own(type);
        // Pieces in hand and pieces on the boards must add up to the 6 * 50 given at the start.
        CHECK(own + laid[name] == 300);
    }
}

TEST_CASE("A guild's neighbours finish puzzles of all difficulties by themselves") {
    Puzzlers server;
    server.At("2026-05-11 08:00:00");  // the gala is over, and nobody has looked since its second week began
    std::map<int, int> complete;
    for (const GalaPuzzleDto& puzzle : Puzzlers::All()) complete[puzzle.difficulty] += puzzle.status;
    CHECK(complete[GalaPuzzleDto::Normal] > 1);
    CHECK(complete[GalaPuzzleDto::Hard] > 0);
    CHECK(complete[GalaPuzzleDto::Hell] > 0);
    Puzzlers::MustAgree();
}

TEST_CASE("Pieces are taken, given and counted by whom they belong to") {
    const Puzzlers server;
    const auto all = Puzzlers::All();
    // At least four pieces must still be missing, so the one laid below cannot finish the puzzle
    // and the reward stays out of reach. Room for type 5 also guarantees that the search for a
    // cell ends.
    const auto free = std::ranges::find_if(all, [](const GalaPuzzleDto& puzzle) {
        return puzzle.difficulty == GalaPuzzleDto::Hard &&
               puzzle.placements.size() + 3 < puzzle.requiredFragments.size() && puzzle.CanPlaceFragmentAnywhere(5);
    });
    REQUIRE(free != all.end());
    PuzzleCell at{0, 0};
    while (!free->CanPlace(5, at)) at = at.col < 5 ? PuzzleCell{at.row, at.col + 1} : PuzzleCell{at.row + 1, 0};
    const std::int64_t id = *free->id;
    const auto piece = Puzzlers::Ask(Api::PlaceFragment, {id, 5, at.row, at.col, "backpack"});
    REQUIRE(piece);
    CHECK(Puzzlers::Own(5) == 49);
    // The same piece on the same cell overlaps itself; type 1 at column 4 reaches over the edge;
    // type 9 does not exist and gets the same code as a piece outside.
    const std::tuple<int, int, int, int> refused[] = {{5, at.row, at.col, GalaPuzzleCode::PlacementOverlap},
                                                      {1, 0, 4, GalaPuzzleCode::PlacementOutOfBounds},
                                                      {9, 0, 0, GalaPuzzleCode::PlacementOutOfBounds}};
    for (const auto& [type, row, col, code] : refused)
        CHECK(Puzzlers::Ask(Api::PlaceFragment, {id, type, row, col, "backpack"}).Code() == code);
    CHECK(Puzzlers::Ask(Api::ReceivePuzzleReward, {.puzzleId = id}).Code() == GalaPuzzleCode::NoClaimableReward);

    Puzzlers::SignIn("ann");
    CHECK(Puzzlers::Ask(Api::RemoveFragment, {id, *piece->placementId}).Code() == GalaPuzzleCode::FragmentNotOwned);
    // The backpack opens only for the leader, so the reply tells whether Ann leads. A leader may
    // move Bob's piece, here onto the very cells it already covers.
    const bool leads = bool(Puzzlers::Ask(Api::GetGuildBackpack));  // who gives most
    const int moved = Puzzlers::Ask(Api::MoveFragment, {id, *piece->placementId, at.row, at.col}).Code();
    CHECK(moved == (leads ? 0 : GalaPuzzleCode::NotGuildLeader));
    Puzzlers::SignIn("bob");
    CHECK(Puzzlers::Ask(Api::RemoveFragment, {id, *piece->placementId})->success);
    // The count is back at 50, so the refused requests have cost nothing.
    CHECK(Puzzlers::Own(5) == 50);
}
