#include <doctest/doctest.h>

#include "../../battle/duel/DuelFight.h"
#include "TestServer.h"
#include "net/ArenaApi.h"
#include "net/MemberDataApi.h"
#include "server/people/Growth.h"
#include "server/people/Snapshots.h"

using namespace kelvrax;

namespace {

// Who has played for 20 days, and as a team that of a rival as strong as they are.
struct Challenges {
    std::vector<PvpGameConfig> fights;  // against the first and the last whom the server offers

    Challenges() {
        TestServer server;
        server->SetTime(DateTimeUtility::Parse("2026-05-06 12:00:00"));
        TestServer::SignIn("ann");
        const auto place = server::Growth::PlaceOf(static_cast<int>(server::Growth::On(20).waves));
        server::Snapshot snapshot;
        snapshot.PlayerInfoDto.World = place.world;
        snapshot.PlayerInfoDto.Wave = place.wave;
        TestServer::Tell(snapshot);
        TestServer::Ask(PvpGameApi::InitUserArchive);
        const auto offered = *TestServer::Ask(PvpGameApi::GetMatchablePlayers);
        REQUIRE(offered.size() == 5);
        PresetDataDto own = offered[2].Defence();
        own.presetMode = PresetMode::Attack;
        for (const auto& rival : {offered.front(), offered.back()}) {
            const auto answer = TestServer::Ask(PvpGameApi::Challenge, {.defenderMemberId = rival.memberId});
            REQUIRE(answer);
            fights.push_back(answer->ToPvpGameConfig(own, {}));
        }
    }
};

}  // namespace

TEST_CASE("Of the rivals whom the server offers, the first is nearly always beaten and the last hardly ever") {
    constexpr int Duels = 10;
    const Challenges challenges;
    int won[2]{};
    for (int i = 0; i < 2; ++i) {
        for (int seed = 0; seed < Duels; ++seed) {
            DuelFight fight(static_cast<std::uint64_t>(seed), {}, {},
                            [&](DuelConfig& duel) { duel = challenges.fights[static_cast<std::size_t>(i)]; });
            fight.Run(130, 0.1f);
            won[i] += fight.duel->Result() == DuelResult::Won;
        }
    }
    MESSAGE(won[0], " and ", won[1], " of ", Duels, " won");
    CHECK(won[0] >= 8);
    CHECK(won[1] <= 2);
}
