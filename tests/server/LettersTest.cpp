/*
 * Sends the same letter twice to player 7 and follows it through reading, claiming and deleting,
 * with callers whose clocks stand days after the start. Going back in the player's state makes the
 * claim possible again, and two more letters show which kind outlasts a wait.
 */
#include "server/Letters.h"

#include <doctest/doctest.h>

#include "TemporaryFolder.h"

using namespace kelvrax;
using namespace kelvrax::server;

TEST_CASE("A letter comes once, is claimed once, and doesn't expire before anybody looked") {
    TemporaryFolder folder;
    State state(folder / "server.db");
    const DateTime start = DateTimeUtility::Parse("2026-03-04");
    const auto later = [&](int days) { return Caller(state, start + std::chrono::days(days), {7}, {}); };
    const auto send = [&] { Letters::Send(state, 7, "arenaGroup", {3, 12}, "1001&200", "arena.3"); };
    send();
    send();

    Caller ann = later(60);
    REQUIRE(Letters::Of(ann).size() == 1);
    const Letter letter = Letters::Of(ann).at("arena.3");
    CHECK(letter.Content().find("Season 3 is over, and you came in at place 12") != std::string::npos);
    CHECK(letter.rewards == "1001&200");
    CHECK(Letters::Claim(ann, "arena.3"));
    CHECK_FALSE(Letters::Claim(ann, "arena.3"));
    CHECK_FALSE(Letters::Claim(ann, "arena.4"));
    CHECK(Letters::Delete(ann, "arena.3"));
    // The code of a deleted letter stays taken, so sending it again brings nothing back.
    send();
    CHECK(Letters::Of(ann).empty());

    state.GoBack(7, 0);  // the game has lost what was in it
    CHECK(Letters::Claim(ann, "arena.3"));
    CHECK(Letters::Delete(ann, "arena.3"));

    Letters::Send(state, 7, "arenaWorld", {3, 1}, "", "arena.3.world");
    Letters::Send(state, 7, "topUp", {648}, "1001&600", "topUp.3.648");
    // This look is on day 60. By day 90 the arena letter is gone, thirty days after it was seen.
    CHECK(Letters::Of(ann).size() == 2);
    Caller muchLater = later(90);
    CHECK(Letters::Of(muchLater).size() == 1);  // what was paid for waits
    CHECK(Letters::Claim(muchLater, "topUp.3.648"));
}
