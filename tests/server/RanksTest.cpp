/*
 * Signs players in, tells the server a snapshot of each, and checks what rankings and profiles
 * make of them among the neighbours that fill the boards. Play leaves its player signed in, so the
 * questions after it are asked by whoever played last. The final case leaves the rankings aside
 * and settles who may have a name.
 */
#include <doctest/doctest.h>

#include "TestServer.h"
#include "net/MemberDataApi.h"
#include "net/MemberInfoApi.h"
#include "net/RankApi.h"
#include "server/people/Snapshots.h"

using namespace kelvrax;

namespace {

// Calling it again for the same user replaces what was told before. World 3 and wave 12 are the
// same for all, so players differ only by name, power and gold.
std::int64_t Play(const std::string& user, const std::string& name, double power, std::int64_t gold = 0) {
    const std::int64_t id = TestServer::SignIn(user).memberId;
    server::Snapshot snapshot;
    snapshot.MemberInfoDtos.Name = name;
    snapshot.MemberInfoDtos.Avatar = 105;
    snapshot.MemberInfoDtos.CountryCode = "CHN";
    snapshot.MemberInfoDtos.FightingCapacity = power;
    snapshot.MemberInfoDtos.GoldEarnedRes = gold;
    snapshot.PlayerInfoDto.World = 3;
    snapshot.PlayerInfoDto.Wave = 12;
    snapshot.PlayerInfoDto.SlimeId = 104;
    TestServer::Tell(snapshot);
    return id;
}

}  // namespace

TEST_CASE("Rankings hold players and neighbours as they are now, and everybody's own place") {
    TestServer server;
    Play("ann", "Old name", 500);
    const std::int64_t bob = Play("bob", "Bob", 9e9);
    // Ann plays again after Bob for two reasons: the board has to show her new name, and she has
    // to be the one who asks.
    Play("ann", "Ann", 500);

    const auto world = **TestServer::Ask(GetRanks);
    REQUIRE(world.Capabilities.size() == 100);
    CHECK(world.Capabilities[0].name == "Bob");
    CHECK(world.Capabilities[0].memberId == std::to_string(bob));
    CHECK(world.Capabilities[0].avatar == "105");
    CHECK(world.Capabilities[1].condition >= world.Capabilities[2].condition);
    CHECK(world.capabilitiesown->name == "Ann");
    // With a power of 500 she isn't among the hundred rows, yet her own place is told.
    CHECK(world.capabilitiesown->rankId > 100);
    CHECK(world.waveown->condition == 72);  // two worlds of 30, and 12

    const auto local = **TestServer::Ask(GetRanks, {.local = "CHN"});
    CHECK(local.wave.size() > 10);
    for (const auto& row : local.wave) CHECK((row.country == "CHN" || row.country == "SLM"));
    // Fewer rivals stand before her on the board of one country, so her place there is a smaller
    // number.
    CHECK(local.waveown->rankId < world.waveown->rankId);
    CHECK((*TestServer::Ask(GetCapabilitiesRank))->rankId == world.capabilitiesown->rankId);
}

TEST_CASE("A profile tells what its player has told, and of neighbours what fits them") {
    TestServer server;
    const std::int64_t bob = Play("bob", "Bob", 800, 123456);
    Play("ann", "Ann", 500);
    const auto known = **TestServer::Ask(GetPlayerRankInfo, {bob});
    CHECK(known.player.name == "Bob");
    CHECK(known.slimeId == 104);
    CHECK(known.goldEarnedNum == 123456);
    CHECK(known.chapterNum == 3);

    const auto world = **TestServer::Ask(GetRanks);
    // A row has its member id as text while the profile is asked for by number, hence the
    // conversion.
    const auto best = **TestServer::Ask(GetPlayerRankInfo, {std::atoll(world.wave[0].memberId.c_str())});
    CHECK(best.player.name == world.wave[0].name);
    CHECK(best.chapterNum > best.hardChapterNum);
    CHECK(best.wuQiId != 0);
    CHECK(best.atk > 0);
    // One star less than above: it opens the reply, and what is missing is the profile inside it.
    CHECK_FALSE(*TestServer::Ask(GetPlayerRankInfo, {12345678}));
}

TEST_CASE("Each ranking has an order of its own, also after years") {
    TestServer server;
    Play("ann", "Ann", 500);
    for (const int year : {2026, 2028}) {
        CAPTURE(year);
        server->SetTime(DateTimeUtility::Parse(std::to_string(year) + "-12-25 12:00:00"));
        const auto world = **TestServer::Ask(GetRanks);
        // Boards with the same order fall together in the set, so four entries mean four different
        // orders.
        std::set<std::vector<std::string>> orders;
        for (const auto* board : {&world.wave, &world.getCoin, &world.Capabilities, &world.KillBoss}) {
            std::vector<std::string> ids;
            // Each board needs at least twenty rows here, as first(20) may not reach past the end.
            for (const auto& row : std::span(*board).first(20)) ids.push_back(row.memberId);
            orders.insert(std::move(ids));
        }
        CHECK(orders.size() == 4);
    }
}

TEST_CASE("Two players see the same neighbour") {
    TestServer server;
    Play("ann", "Ann", 500);
    const auto ranked = **TestServer::Ask(GetRanks);
    const auto ask = [&] {
        auto seen = **TestServer::Ask(GetPlayerRankInfo, {std::atoll(ranked.wave[5].memberId.c_str())});
        return rec::ToJson(seen);
    };
    // As JSON the whole profile is compared at once. Ann has a power of 500 and Bob 70'000, so a
    // neighbour fitted to whoever asks would differ.
    const std::string byAnn = ask();
    Play("bob", "Bob", 70'000);
    CHECK(ask() == byAnn);
}

TEST_CASE("Of two players who want the same name one gets it") {
    using namespace MemberInfoApi;
    TestServer server;
    const auto ask = [](const char* name) { return TestServer::Ask(CheckUserName, {.nickName = name}).Code(); };
    TestServer::SignIn("ann");
    CHECK(ask("Waffle") == 0);
    CHECK(ask("Waffle") == 0);  // it is hers
    CHECK(ask("  ") == NameIsEmpty);
    CHECK(ask("Sir Wobbles") == NameExists);
    // Neither capitals nor a blank at the end make it another name.
    CHECK(ask("sir wobbles ") == NameExists);
    TestServer::SignIn("bob");
    CHECK(ask("waffle") == NameExists);
    CHECK(ask("Pancake") == 0);
    TestServer::SignIn("ann");
    CHECK(ask("Pancake") == NameExists);
    // A player holds one name at a time, so taking Butter gives Waffle free for Bob.
    CHECK(ask("Butter") == 0);
    TestServer::SignIn("bob");
    CHECK(ask("Waffle") == 0);  // she has changed her mind before it was hers
}
