/*
 * Sends changes, transfers, tickets and restores of materials to a test server and checks the
 * balances that come back. The cases with a server sign in before their first request, because the
 * answers concern the player who is signed in. The case about forgetting has no server: it works
 * on a State and its records table directly.
 */
#include <doctest/doctest.h>

#include "TestServer.h"
#include "data/player/Value.h"
#include "data/player/materials/MaterialGrantApi.h"
#include "data/player/materials/MaterialRemoteApi.h"
#include "engine/base/Clock.h"
#include "net/guild/GuildApi.h"
#include "net/store/SubscribeRemoteApi.h"
#include "server/Assets.h"

using namespace kelvrax;
using namespace kelvrax::MaterialRemoteApi;

namespace {

// Leaves the negative flag alone, so a change built here is refused if it takes more than there
// is. A test that wants a debt sets the flag afterwards.
AssetChangeHisDto Of(const char* asset, std::int64_t count, const char* code) {
    AssetChangeHisDto change;
    change.assetCode = asset;
    change.uniqueCode = code;
    change.changedCount = count;
    return change;
}

}  // namespace

TEST_CASE("A change of what the server keeps counts once for its material and code") {
    TestServer server;
    TestServer::SignIn("ann");
    CHECK(TestServer::Ask(ChangeMaterials, Of("mt.1", 10, "a"))->leftInTime == 10);
    const auto repeated = TestServer::Ask(ChangeMaterials, Of("mt.1", 10, "a"));
    CHECK(repeated->leftInTime == 10);
    CHECK(repeated->version == 1);
    // A code counts per material, so b serves both mt.1 and mt.2. Three changes give two balances:
    // mt.1 has 10 - 3 + 1 = 8, mt.2 has 5.
    CHECK(TestServer::Ask(ChangeMore, {Of("mt.1", -3, "b"), Of("mt.2", 5, "b"), Of("mt.1", 1, "c")})->size() == 2);
    CHECK(TestServer::Ask(ChangeMaterials, Of("mt.1", -9, "d")).Code() == 1001);
    // The 5 for mt.2 stands first and would fit by itself. That mt.2 still has 5 further down
    // shows that a refused list leaves nothing behind.
    CHECK(TestServer::Ask(ChangeMore, {Of("mt.2", 5, "e"), Of("mt.1", -9, "e")}).Code() == 1001);  // neither of them
    // A refusal doesn't use up its code, so d can be sent again. With the flag set, 8 - 9 = -1 is
    // accepted.
    AssetChangeHisDto back = Of("mt.1", -9, "d");
    back.negative = true;
    CHECK(TestServer::Ask(ChangeMaterials, back)->leftInTime == -1);
    const auto balances = TestServer::Ask(Gets, {"7", {"mt.1", "mt.2", "mt.3"}});
    REQUIRE(balances->size() == 3);
    CHECK(balances->at(0).leftInTime == -1);
    CHECK(balances->at(1).leftInTime == 5);
    // A material that never changed still gets its row, with zero.
    CHECK(balances->at(2).leftInTime == 0);
    // Only mt.1 with a was applied: a was not used for mt.2, and e was refused.
    CHECK(TestServer::Ask(CheckUniqCodes, {{"", "mt.1", "a"}, {"", "mt.2", "a"}, {"", "mt.2", "e"}})->size() == 1);
}

TEST_CASE("A file that has lost an exchange's answer gets the same exchange for the same price") {
    TestServer server;
    TestServer::SignIn("ann");
    engine::Clock::StepFrom(1'700'000'000'000);  // all of it happens within a millisecond
    TestServer::Ask(ChangeMaterials, Of("mt.1001", 5000, "gift"));
    TestServer::Ask(GuildApi::CreateGuild, {.Name = "Night Watch", .Logo = "1_2_3", .JoinType = "free"});
    const auto gems = [] { return TestServer::Ask(Gets, {"7", {"mt.1001"}})->front(); };
    const auto donate = [] {
        bool isDone = false;
        GuildApi::DonateToGuild.Send(
            {.donateNum = 2}, [&](const auto& answer) { isDone = bool(answer); }, "the same question");
        // The callback writes to isDone by reference, so this wait also keeps the variable alive
        // until the answer is there.
        REQUIRE(HttpPeer::WaitFor([&] { return isDone; }));
    };
    const AssetInfoDto before = gems();
    donate();
    CHECK(gems().leftInTime == before.leftInTime - 50);
    for (const int version : {5, 6}) CHECK(TestServer::Ask(TellFile, {"file", version})->since == 0);
    // The file went from 5 to 6 and now says 5 again. Such a step back is what makes since
    // positive, and it is the moment that Restore needs.
    const auto loss = TestServer::Ask(TellFile, {"file", 5});
    REQUIRE(loss->since > 0);
    TestServer::Ask(Restore, {.balances = {before}, .time = loss->since, .state = {"file", 5}});
    CHECK(gems().leftInTime == before.leftInTime);
    // Restore has put back the 50 gems, so the same question has to cost 50 once more instead of
    // being taken for a repetition.
    donate();
    CHECK(gems().leftInTime == before.leftInTime - 50);
}

TEST_CASE("Each request tells the server how far the player's file has come") {
    TestServer server;
    const PlayerFile player;
    TestServer::SignIn("ann");
    Value<std::string>{"archive.file"}.Set("file");
    TestServer::Ask(ChangeMaterials, Of("mt.1001", 5, "gift"));
    // The change above has already told the current version, so one less counts as a loss although
    // TellFile wasn't asked before.
    CHECK(TestServer::Ask(TellFile, {"file", DBComponent::GetDataVersion() - 1})->since > 0);
}

TEST_CASE("Balances move from the device to the server once") {
    TestServer server;
    TestServer::SignIn("ann");
    const std::int64_t soon = server->Now().time_since_epoch().count() + 60'000;
    // 4 never run out, 3 do in a minute, and the other 7 ran out a minute ago. The balance of 7
    // below is therefore 4 + 3.
    const std::vector<AssetInitReq> ask = {{"mt.89011", 4, {{3, soon, "card.1", ""}, {7, soon - 120'000, "old", ""}}}};
    CHECK(TestServer::Ask(InitMaterials, ask)->at(0).leftInTime == 7);
    CHECK(TestServer::Ask(InitMaterials, ask)->at(0).leftInTime == 7);
    // Either order of spending leaves 3 for now. Two minutes later it would be 0 if the 4 had gone
    // first; it is 3 because the 3 and one of the 4 were taken.
    CHECK(TestServer::Ask(ChangeMaterials, Of("mt.89011", -4, "x"))->leftCount == 3);  // what expires goes first
    server->SetTime(server->Now() + std::chrono::minutes(2));
    CHECK(TestServer::Ask(Gets, {"7", {"mt.89011"}})->at(0).leftInTime == 3);
}

TEST_CASE("What was applied long ago is forgotten, but not what may come only once") {
    const TemporaryFolder folder;
    server::State state(folder / "server.db");
    const auto count = [&] { return state.Database().Number("SELECT count(*) FROM records"); };
    for (const char* key : {"mt.1|a", "mt.1|init", "mt.1|transfer.mining"}) state.Store(5, "assetChange", 1, key);
    state.Store(6, "assetChange", 1, "mt.1|a");
    server::Assets::ForgetOld(state, 5);
    CHECK(count() == 4);
    // Makes all four records 31 days old. Only the plain change of player 5 goes: init and
    // transfer.mining stay, and player 6 wasn't asked about.
    state.Database().Run("UPDATE records SET at = at - 31 * 86400");
    server::Assets::ForgetOld(state, 5);
    CHECK(count() == 3);
    CHECK_FALSE(state.Has(5, "assetChange", "mt.1|a"));
}

TEST_CASE("Each day brings its tickets once, and takes them away") {
    TestServer server;
    server->SetTime(DateTimeUtility::Parse("2026-05-04 10:00:00"));
    TestServer::SignIn("ann");
    const GrantDailyAutoReq ask{.grantFree = true};
    CHECK(TestServer::Ask(GetDailyTickets, ask)->leftInTime == 5);
    TestServer::Ask(SubscribeRemoteApi::SyncChannelSubscribe, {.productId = "9902", .orderId = "o"});
    for (int i = 0; i < 2; ++i) CHECK(TestServer::Ask(GetDailyTickets, ask)->leftInTime == 40);
    server->SetTime(DateTimeUtility::Parse("2026-05-05 00:00:01"));
    CHECK(TestServer::Ask(Gets, {"7", {"mt.89011"}})->at(0).leftInTime == 0);
    AssetChangeHisDto late = Of("mt.89011", -2, "late");  // used yesterday, without a connection
    late.negative = true;
    // Accepted although nothing is left since midnight. The debt of yesterday doesn't lessen the
    // 40 of the new day.
    CHECK(TestServer::Ask(ChangeMaterials, late));
    CHECK(TestServer::Ask(GetDailyTickets, ask)->leftInTime == 40);
    for (int i = 0; i < 2; ++i)
        CHECK(TestServer::Ask(GetAdventurePrivilegeDailyTickets, {10, "order"})->leftInTime == 10);

    server->SetTime(DateTimeUtility::Parse("2026-05-02 10:00:00"));  // the device's clock was set back
    // May 2 lies before both days that had their tickets. It still shows 40 on each ask, not 80.
    for (int i = 0; i < 2; ++i) CHECK(TestServer::Ask(GetDailyTickets, ask)->leftInTime == 40);
}
