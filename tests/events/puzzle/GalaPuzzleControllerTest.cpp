/*
 * Plays the guild's puzzle against a test server, with squares as pieces. Puzzler signs a player
 * in, sees to a guild and fetches the boards; the tests then lay pieces and compare a board's
 * placements with its grid. Changes arrive in two ways, as answers to the player's own moves and
 * as news fired through engine::Events, and the tests let them get lost, overlap or come in an
 * unexpected order.
 */
#include "events/puzzle/GalaPuzzleController.h"

#include <doctest/doctest.h>

#include "UnreliableWay.h"
#include "data/player/materials/MaterialRemoteApi.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/rewards/Trade.h"
#include "engine/app/App.h"
#include "engine/draw/Screen.h"
#include "events/puzzle/GuildPuzzles.h"
#include "events/puzzle/PuzzleTable.h"
#include "framework/PlayerWork.h"
#include "framework/events/ChatEvents.h"
#include "guild/GuildControl.h"
#include "net/RemoteConfiguration.h"
#include "store/GiftShop.h"

using namespace kelvrax;
using Puzzles = GalaPuzzleController;

namespace {

constexpr int Type = 2;  // a square

// Ready to play once built: a guild member with three squares and the boards fetched. A leader
// founds the guild, others join a random one. The destructor resets the shared server time, so
// that the next test doesn't inherit it.
struct Puzzler : TestServer, PlayerFile {
    explicit Puzzler(bool leads = false) {
        LoadGameTables();
        const DateTime time = DateTimeUtility::Parse("2026-04-27 12:00:00");  // the gala's first day
        (*this)->SetTime(time);
        ServerTimeComponent::SetServerTime(time);
        SignIn("ann");  // at that time: neighbours come with the first player
        if (leads) {
            Ask(MaterialRemoteApi::ChangeMaterials, ToChange(EnumMaterial::gem, 1000, "gift"));
            REQUIRE(Ask(GuildApi::CreateGuild, {.Name = "Night Watch", .Logo = "1_2_3", .JoinType = "free"}));
        } else {
            Ask(GuildApi::RandomJoinGuild);
        }
        Run(Finish(GuildControl::GetMemberGuildDetail()));
        MaterialDataManager::AddMaterialCount(Puzzles::GetFragmentMaterialId(Type), 3);
        HttpPeer::Settle();
        Run(Finish(Puzzles::FetchPuzzles()));
    }
    ~Puzzler() { ServerTimeComponent::Reset(); }
    static void Run(engine::Task<> task) { GiftShop::Run(std::move(task)); }
    static engine::Task<> Finish(engine::Task<bool> work) {
        const bool done = co_await std::move(work);
        CHECK(done);
    }
    static int Code(engine::Task<int> move) {
        int code = 0;
        // Has no captures: the task and the address of code are arguments and so live in the
        // coroutine's frame.
        const auto run = [](engine::Task<int> work, int* to) -> engine::Task<> { *to = co_await std::move(work); };
        Run(run(std::move(move), &code));
        return code;
    }
    static int Place(std::int64_t puzzle, PuzzleCell at, bool isOfGuild = false) {
        return Code(Puzzles::PlaceFragment(puzzle, Type, at, isOfGuild));
    }
    // A square anchored at {2, 2} covers the cells up to {3, 3}. Throws when no normal board has
    // them free. The result refers to the controller's own board, so a test that needs the earlier
    // state has to copy it.
    static const GalaPuzzleDto& Free() {  // with room for a square in its middle
        for (const GalaPuzzleDto& puzzle : Puzzles::GetPuzzles())
            if (puzzle.difficulty == GalaPuzzleDto::Normal && puzzle.CanPlace(Type, {2, 2})) return puzzle;
        throw std::logic_error("All are full");
    }
};

}  // namespace

TEST_CASE("A piece of the puzzle goes once, though the server's answer was lost") {
    Puzzler player;
    const std::int64_t id = *Puzzler::Free().id;
    UnreliableWay way(player->Url());
    Requests::SetBaseUrl(way.Url());
    way.mood = UnreliableWay::LosesAnswers;
    CHECK(Puzzler::Place(id, {2, 2}) != 0);
    // A move without an answer takes no piece from the count; that happens once the trade is sent
    // again and answered.
    CHECK(Puzzles::GetFragmentCount(Type) == 3);
    way.mood = UnreliableWay::Passes;
    OpenTrades::SendAgain();
    REQUIRE(HttpPeer::WaitFor([] { return Puzzles::GetFragmentCount(Type) == 2; }));
    const GalaPuzzleDto* puzzle = Puzzles::FindPuzzleById(id);
    const GalaPuzzlePlacementDto* piece = puzzle->At({3, 3});
    REQUIRE(piece);
    CHECK(Puzzles::CanRemoveToPersonalBackpack(*piece));
    CHECK(puzzle->grid == puzzle->GridOfPlacements());
    // way is destroyed before player, so requests have to go straight to the server again by then.
    Requests::SetBaseUrl(player->Url());
}

TEST_CASE("A piece that was won without a connection can be laid as soon as there is one") {
    Puzzler player;
    const std::int64_t id = *Puzzler::Free().id;
    UnreliableWay way(player->Url());
    Requests::SetBaseUrl(way.Url());
    const int material = Puzzles::GetFragmentMaterialId(Type);
    Puzzler::Ask(MaterialRemoteApi::ChangeMaterials, ToChange(material, -3, "lost"));  // the server has none
    way.mood = UnreliableWay::IsCut;
    MaterialDataManager::AddMaterialCount(material, 1);
    // The gain can't get through while the way is cut. Placing the piece succeeds only if the
    // server hears of the gain first.
    HttpPeer::Settle();
    way.mood = UnreliableWay::Passes;
    CHECK(Puzzler::Place(id, {2, 2}) == 0);
    Requests::SetBaseUrl(player->Url());
}

TEST_CASE("Pieces that neighbours have laid meanwhile show as soon as the player lays one") {
    Puzzler player;
    const auto isTheirs = [](const GalaPuzzleDto& puzzle) {
        return !puzzle.placements.empty() && puzzle.CanPlace(Type, {2, 2});
    };
    // A copy, because the loop and the last check need the board as it was a day earlier.
    const GalaPuzzleDto before = *std::ranges::find_if(Puzzles::GetPuzzles(), isTheirs);
    player->SetTime(DateTimeUtility::Parse("2026-04-28 12:00:00"));
    int code = -1;
    // Walks 5 rows of 6 cells, cell 13 being {2, 1}, until the server accepts a square. The old
    // board lacks what neighbours laid since, so a refusal just leads on to the next cell.
    for (int cell = 0; code != 0 && cell < 30; ++cell)  // some are covered by now
        if (before.CanPlace(Type, {cell / 6, cell % 6})) code = Puzzler::Place(*before.id, {cell / 6, cell % 6});
    REQUIRE(code == 0);
    HttpPeer::Settle();
    const GalaPuzzleDto* puzzle = Puzzles::FindPuzzleById(*before.id);
    CHECK(puzzle->grid == puzzle->GridOfPlacements());
    // One more would be the player's own piece; a greater number shows that those of the
    // neighbours came with it.
    CHECK(puzzle->placements.size() > before.placements.size() + 1);
}

TEST_CASE("Who stays at home learns that the puzzles have begun, and what neighbours lay") {
    Puzzler player;
    Puzzler::Run(RemoteConfiguration::Instance().Fetch());
    // Empties the list, so boards that are seen later must have been fetched by the work that
    // starts below.
    GuildPuzzles::Instance().Put({}, 0);
    PlayerWork::Start();
    PlayerWork::Run({.dt = 121, .real = 121});
    CHECK(HttpPeer::WaitFor([] { return !Puzzles::GetPuzzles().empty(); }));
    PlayerWork::Stop();
}

TEST_CASE("What others do shows at once; when something was missed, the board is asked for anew") {
    const Puzzler player;
    const GalaPuzzleDto puzzle = Puzzler::Free();
    GalaPuzzleDto then = puzzle;
    then.placements.push_back({.id = 900, .fragmentType = Type, .anchorRow = 2, .anchorCol = 2});
    // The blanks and the capital in the action must not matter. The grid is the board after the
    // move, with piece 900 in it.
    GalaPuzzleSyncDto news{.action = " Place ",
                           .puzzleId = *puzzle.id,
                           .placementId = 900,
                           .memberId = 77,
                           .memberName = "Bob",
                           .fragmentType = Type,
                           .anchorRow = 2,
                           .anchorCol = 2,
                           .grid = then.GridOfPlacements()};
    const auto hear = [&news] {
        engine::Events::FireNow(GalaPuzzleSyncEventArgs{std::make_shared<const GalaPuzzleSyncDto>(news)});
    };
    hear();
    const GalaPuzzleDto* known = Puzzles::FindPuzzleById(*puzzle.id);
    REQUIRE(known->Find(900));
    CHECK(known->Find(900)->memberName == "Bob");
    CHECK_FALSE(Puzzles::CanRemoveToPersonalBackpack(*known->Find(900)));
    news.action = "take_back";
    news.grid = puzzle.grid;
    hear();
    CHECK_FALSE(known->Find(900));

    news.action = "place";
    // The grid names 901, but no placement does, so the board can't be worked out from the news
    // and has to be fetched. The server never had these moves, hence the first grid comes back.
    news.grid.assign(30, 0);
    news.grid[0] = 901;  // of a piece that nobody told of
    hear();
    REQUIRE(HttpPeer::WaitFor([&] { return Puzzles::FindPuzzleById(*puzzle.id)->grid == puzzle.grid; }));
}

TEST_CASE("A piece from the guild's backpack belongs to nobody, also when the news of it came before the answer") {
    const Puzzler leader(true);
    const std::int64_t id = *Puzzler::Free().id;
    REQUIRE(Puzzler::Place(id, {2, 2}) == 0);
    const std::int64_t first = Puzzles::FindPuzzleById(id)->At({2, 2})->id;
    REQUIRE(Puzzler::Code(Puzzles::MoveToGuildBackpack(id, first)) == 0);
    const std::int64_t me = GuildControl::Instance().MemberId;
    GalaPuzzleDto then = *Puzzles::FindPuzzleById(id);
    // Expects the server to give the next piece the id after first, so that this news and the
    // later answer speak of the same piece.
    then.placements.push_back({.id = first + 1, .fragmentType = Type, .anchorRow = 2, .anchorCol = 2});
    const GalaPuzzleSyncDto news{.action = "puzzle_place",
                                 .puzzleId = id,
                                 .placementId = first + 1,
                                 .memberId = me,
                                 .placedBy = me,
                                 .fragmentType = Type,
                                 .anchorRow = 2,
                                 .anchorCol = 2,
                                 .grid = then.GridOfPlacements()};
    engine::Events::FireNow(GalaPuzzleSyncEventArgs{std::make_shared<const GalaPuzzleSyncDto>(news)});
    REQUIRE(Puzzler::Place(id, {2, 2}, true) == 0);
    const GalaPuzzlePlacementDto* piece = Puzzles::FindPuzzleById(id)->Find(first + 1);
    REQUIRE(piece);
    CHECK(Puzzles::CanOperatePlacement(*piece));
    // The news named the leader in memberId, yet the piece came from the guild: it can be
    // operated, but not taken into the personal backpack.
    CHECK_FALSE(Puzzles::CanRemoveToPersonalBackpack(*piece));
}

TEST_CASE("A piece that is dragged onto the board lies there; when others change the board, it leaves the hand") {
    Puzzler player;
    Puzzler::Run(RemoteConfiguration::Instance().Renew());
    engine::Screen::SetPixels({1125, 2340});
    const auto frames = [](int count) {
        for (int i = 0; i < count; ++i) engine::App::Frame(0.05f);
    };
    const engine::Ref<engine::UIForm> form = OpenUIForm(Puzzles::Home);
    REQUIRE(form);
    HttpPeer::Settle();
    frames(2);
    auto& table = *form->GetNode().GetInChildren<PuzzleTable>();
    const auto& board = *form->GetNode().GetInChildren<GalaPuzzleGrid>();
    const GalaPuzzleDto& puzzle = *std::ranges::find(Puzzles::GetPuzzles(), 0, &GalaPuzzleDto::status);  // is shown
    // Finds the first free anchor in reading order; after column 5 the next row begins. The loop
    // relies on there being one.
    PuzzleCell at{0, 0};
    while (!puzzle.CanPlace(Type, at)) at = at.col < 5 ? PuzzleCell{at.row, at.col + 1} : PuzzleCell{at.row + 1, 0};
    // One cell right and down from a square's corner is its middle, which is where the pointer
    // holds the piece.
    const engine::Vec2 cell = board.CornerOf({1, 1}) - board.CornerOf({0, 0});
    const auto drag = [&](const PuzzleCell& to) {
        table.LiftFragment(Type, {.position = board.CornerOf({0, 0})});
        table.Follow({.position = board.CornerOf(to) + cell});
    };
    drag(at);
    CHECK(table.IsHolding());
    table.Drop({.position = board.CornerOf(at) + cell});
    HttpPeer::Settle();
    frames(10);
    CHECK_FALSE(table.IsHolding());
    REQUIRE(puzzle.At(at));

    // One of three squares is laid, so there is another to lift, now held over the first.
    drag(at);
    CHECK(table.IsHolding());
    GalaPuzzleDto then = puzzle;
    const std::int64_t piece = puzzle.At(at)->id;
    std::erase_if(then.placements, [piece](const GalaPuzzlePlacementDto& other) { return other.id == piece; });
    const GalaPuzzleSyncDto news{
        .action = "remove", .puzzleId = *puzzle.id, .placementId = piece, .grid = then.GridOfPlacements()};
    // Others take away the piece below the held one; such a change has to end the drag.
    engine::Events::FireNow(GalaPuzzleSyncEventArgs{std::make_shared<const GalaPuzzleSyncDto>(news)});
    frames(2);
    CHECK_FALSE(table.IsHolding());
    engine::UIForms::CloseAll();
}
