/*
 * Plays trades with a test server whose answers get lost or can't be saved, and checks that each
 * is paid out once. The trade is stored as an OpenTradeDto before it is sent and leaves the store
 * once its answer is settled, so a later try can pick it up. Drawn turns an answer into a grant.
 * Two numbers show the result: the keys the player holds, and the running total of tickets at the
 * server, which would grow too far if a repeat counted as a new draw.
 */
#include "data/player/rewards/Trade.h"

#include <doctest/doctest.h>

#include "FaultyDisk.h"
#include "PlayerFile.h"
#include "TestServer.h"
#include "UnreliableWay.h"
#include "data/player/Collection.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/tables/GameTables.h"
#include "engine/app/Events.h"
#include "framework/events/FileEvents.h"
#include "server/Serve.h"

using namespace kelvrax;
using EnumMaterial::GoldKey;

namespace {

struct DrawAsk {
    int tickets = 0;
    FIELDS(tickets)
};
struct DrawAnswer {
    int keys = 0, drawn = 0;
    FIELDS(keys, drawn)
};
constexpr Endpoint<DrawAsk, DrawAnswer> Draw{"/test/draw", Encrypted};

// Keeps the total of tickets for each caller and returns it with every answer, so a request
// handled twice would show. A refusal comes before the total changes.
DrawAnswer TakeTickets(server::Caller& caller, const DrawAsk& ask) {
    if (ask.tickets < 1) throw server::Refusal(7, "No tickets");
    const int drawn = caller.Load<int>("drawn") + ask.tickets;
    caller.Store("drawn", drawn);
    return {ask.tickets * 2, drawn};
}
const server::Serve serveDraw(Draw, TakeTickets);

// Members are built in this order and destroyed in reverse, so the disk is there before the
// player's file and outlives it.
struct Trader {
    FaultyDisk disk;
    TestServer server;
    PlayerFile file;
    Trader() {
        LoadGameTables();
        TestServer::SignIn("ann");
    }
};

// While set, Drawn fills this disk as soon as the answer is there, so the grant can't be saved. It
// points to a disk of the running case and has to be cleared before that case ends.
FaultyDisk* fullWithAnswer = nullptr;

// More than 100 keys become material -1, which can't be given. That takes 51 tickets or more; the
// cases use 60, which makes 120 keys.
void Drawn(const DrawAsk&, const DrawAnswer& answer, Grant& grant) {
    if (fullWithAnswer) fullWithAnswer->Set(FaultyDisk::Full);
    grant.Add(answer.keys > 100 ? -1 : GoldKey, answer.keys);
}
const Trade drawTrade(Draw, Drawn);

int Keys() {
    return MaterialDataManager::GetMaterialCount(GoldKey);
}
std::size_t Open() {
    return Collection<OpenTradeDto>::All().size();
}

std::size_t shown = 0;  // of the last answer

// The code of the answer, or that the goods can't be given.
int CodeOf(int tickets) {
    // Stays at 99 if the trade throws, since the exception is swallowed and no answer code is
    // written.
    int code = 99;
    bool ended = false;
    // Everything is passed as a parameter, because parameters are copied into the coroutine's
    // frame while captures would stay in the lambda object.
    const auto trade = [](int count, int* result, bool* end) -> engine::Task<> {
        try {
            const DrawAsk ask{count};
            const auto drawn = co_await drawTrade(ask);
            *result = drawn.Code();
            shown = drawn.Rewards.size();
        } catch (const std::exception&) {
        }
        *end = true;
    };
    // Declared after the variables the coroutine writes to, so it is destroyed before them.
    engine::Routines routines;
    routines.Start(trade(tickets, &code, &ended));
    REQUIRE(HttpPeer::WaitFor([&] { return ended; }));
    return code;
}

// Whether all have an answer that could be given.
bool Settles() {
    std::optional<bool> settled;
    const auto settle = [](std::optional<bool>* result) -> engine::Task<> { *result = co_await drawTrade.Settle(); };
    engine::Routines routines;
    routines.Start(settle(&settled));
    // Settle may wait for time to pass, so each look moves the clock on by a hundredth of a second
    // and wakes what is due.
    REQUIRE(HttpPeer::WaitFor([&] {
        engine::Clock::Advance(0.01f);
        engine::FrameWait::GoOnWithDue();
        return settled.has_value();
    }));
    return *settled;
}

}  // namespace

TEST_CASE("what the server exchanges arrives once, whatever happens to its answer") {
    Trader trader;
    UnreliableWay way(trader.server->Url());
    Requests::SetBaseUrl(way.Url());

    CHECK(CodeOf(1) == 0);
    CHECK(Keys() == 2);
    CHECK(CodeOf(0) == 7);
    CHECK(Open() == 0);

    Collection<OpenTradeDto>::Add({{}, "/test/draw", "damaged", "{"});  // holds up no other
    way.mood = UnreliableWay::LosesAnswers;
    // The server has counted these 2 tickets, but the player still has only the first 2 keys.
    CHECK(CodeOf(2) == Reply<DrawAnswer>::NoAnswer);
    CHECK(Keys() == 2);
    // Ends the session and puts the same user back before the file is opened again, so the open
    // trade has to come from the file and not from memory.
    const CurrentUserInfoManager user = CurrentUserInfoManager::Instance();
    engine::Session::End();
    CurrentUserInfoManager::Instance() = user;
    trader.file.Reopen();
    way.mood = UnreliableWay::Passes;
    // Sending twice must still pay once: 2 + 2 * 2 = 6 keys. The trade that stays open afterwards
    // is the damaged one.
    OpenTrades::SendAgain();
    OpenTrades::SendAgain();
    CHECK(HttpPeer::WaitFor([] { return Open() == 1; }));
    CHECK(Keys() == 6);
    Collection<OpenTradeDto>::Replace({});

    const DrawAsk one{1};
    // The trade is stored by the call itself, before anything is awaited, so its record can be
    // renumbered while the answer is under way.
    const auto drawn = drawTrade(one);
    auto trades = Collection<OpenTradeDto>::All();  // a restored save holds it under another number
    auto moved = trades.begin()->second;
    moved._id += 7;
    Collection<OpenTradeDto>::Replace({moved});
    CHECK(HttpPeer::WaitFor([&] { return drawn.Done(); }));
    CHECK(Keys() == 8);
    CHECK(Open() == 0);

    way.mood = UnreliableWay::LosesAnswers;
    CHECK(CodeOf(3) == Reply<DrawAnswer>::NoAnswer);
    way.mood = UnreliableWay::Passes;
    CHECK(CodeOf(3) == 0);  // the same draw, not another one
    CHECK(Keys() == 14);
    CHECK(Open() == 0);

    way.mood = UnreliableWay::LosesAnswers;
    CHECK(CodeOf(4) == Reply<DrawAnswer>::NoAnswer);
    way.mood = UnreliableWay::Passes;
    // The open trade is now sent by the game and asked for by the player at the same time, and
    // still brings 8 keys and not 16.
    OpenTrades::SendAgain();
    CHECK(CodeOf(4) == 0);
    CHECK(shown == 1);  // whose answer comes first doesn't matter
    CHECK(Keys() == 22);
    CHECK(Open() == 0);

    CHECK(CodeOf(60) == 99);  // nobody knows these goods yet
    CHECK(Keys() == 22);
    CHECK(Open() == 1);
    // Each draw is in the sum once, however often it was sent, and the last 1 is this very
    // request. The refused one with 0 tickets adds nothing.
    CHECK(TestServer::Ask(Draw, {1})->drawn == 1 + 2 + 1 + 3 + 4 + 60 + 1);
}

TEST_CASE("what came while the player's file couldn't be written comes with the next try, and is paid for once") {
    Trader trader;
    FaultyDisk& disk = trader.disk;
    const auto drawInVain = [&](int tickets) {
        fullWithAnswer = &disk;
        // The answer did arrive, but as it couldn't be saved it counts as none, and the trade
        // stays open for the next try.
        CHECK(CodeOf(tickets) == Reply<DrawAnswer>::NoAnswer);
        CHECK(disk.Happened());
        fullWithAnswer = nullptr;
        disk.Set(FaultyDisk::None);
        CHECK(Open() == 1);
    };
    drawInVain(1);
    CHECK(CodeOf(1) == 0);
    CHECK(Keys() == 2);
    drawInVain(2);
    CHECK(Settles());
    CHECK(Keys() == 6);
    CHECK(TestServer::Ask(Draw, {1})->drawn == 1 + 2 + 1);

    CHECK(CodeOf(60) == 99);  // goods of a later version: nobody waits for that
    CHECK_FALSE(Settles());
}

TEST_CASE("what can't even be stored isn't asked, as if there were no answer") {
    Trader trader;
    FaultyDisk& disk = trader.disk;
    disk.Set(FaultyDisk::Full);
    CHECK(CodeOf(1) == Reply<DrawAnswer>::NoAnswer);
    CHECK(Requests::MetFullDisk());
    disk.Set(FaultyDisk::None);
    CHECK(Settles());
    CHECK(Keys() == 0);
    CHECK(CodeOf(1) == 0);
    // Only the draw after the disk was freed and this request are counted; the first one never
    // reached the server.
    CHECK(TestServer::Ask(Draw, {1})->drawn == 1 + 1);
}

TEST_CASE("a full disk is told as trouble of the game's own tries only where no player waits for the answer") {
    Trader trader;
    FaultyDisk& disk = trader.disk;
    fullWithAnswer = &disk;
    std::string told;
    const auto hearing = engine::Events::Subscribe<FileTroubleEventArgs>(
        [&](const FileTroubleEventArgs& trouble) { told += trouble.isTriedAgain ? "by itself " : "tap "; });
    // Runs the calls, lets the requests finish and the events go out, and only then frees the
    // disk, so each check starts with a working one.
    const auto heard = [&](const std::function<void()>& ask) {
        told.clear();
        ask();
        HttpPeer::Settle();
        engine::Events::Dispatch();
        disk.Set(FaultyDisk::None);
        return told;
    };
    const auto draws = [] { CHECK(CodeOf(1) == Reply<DrawAnswer>::NoAnswer); };
    CHECK(heard(draws) == "tap ");
    // The draw before this one left its trade open, and that is what gets sent here.
    CHECK(heard([] { OpenTrades::SendAgain(); }) == "by itself ");
    // The game's own try and the player's draw share one trade here, and the waiting player
    // decides how the trouble is told.
    CHECK(heard([&] {
              OpenTrades::SendAgain();
              draws();
          }) == "tap ");
    fullWithAnswer = nullptr;
}
