/*
 * Plays golf as one or two users straight through the server's requests, without the game's
 * controllers, and checks the ranking and the letter with its prize. Play signs a user in, and the
 * requests after it count for that user until the next Play. Shoot then turns clubs into points,
 * Places reads the ranking and Letters the mails about its end. The server's clock decides whether
 * the week still runs, so each test moves it step by step.
 */
#include <doctest/doctest.h>

#include "TestServer.h"
#include "data/player/materials/MaterialRemoteApi.h"
#include "data/player/materials/MaterialSync.h"
#include "net/MailApi.h"
#include "net/MemberDataApi.h"
#include "net/minigames/GolfApi.h"
#include "net/minigames/MiniGameRankApi.h"
#include "server/people/Snapshots.h"

using namespace kelvrax;

namespace {

// A server that opened a week before golf.
struct Golfers : TestServer {
    // The week of Monday 2024-01-01 is number 1; 121 weeks later, on 2026-04-27, golf's week is
    // number 122.
    static constexpr MiniGameRankAsk Golf{122, 1};  // its week, counted from 2024 on

    Golfers() { At("2026-04-20 12:00:00"); }
    void At(const std::string& time) { (*this)->SetTime(DateTimeUtility::Parse(time)); }

    // Signing in again with a known name returns to the same member, as the first test does with
    // ann to see her own place.
    static std::int64_t Play(const std::string& user) {
        const std::int64_t id = SignIn(user).memberId;
        server::Snapshot snapshot;
        snapshot.MemberInfoDtos.Name = user;
        snapshot.MemberInfoDtos.FightingCapacity = 500;
        Tell(snapshot);
        return id;
    }
    // The clubs must be there before the game starts, for starting spends them, and saving needs
    // the key that the start has answered with. Points are clubs times yards: 60 clubs at 900
    // yards make 54,000.
    static void Shoot(int clubs, int yards) {
        CHECK(Ask(MaterialRemoteApi::ChangeMaterials, ToChange(50124, clubs, "clubs")));
        const auto shot = Ask(MiniGameApi::StartGolfGame, {{-clubs, "mt.50124"}});
        REQUIRE(shot);
        CHECK(Ask(MiniGameApi::SaveGolfGameInfo, {0, shot->playGameKey, yards, clubs * yards, clubs, 0}));
    }
    static MiniGameGolfRankRespDto Places() { return *Ask(MiniGameApi::GetMiniGameRankList, Golf); }
    static std::vector<std::string> Letters() {
        std::vector<std::string> prizes;
        const auto mails = Ask(MailApi::GetMails);
        // Other mails may lie in the box as well, so only those with the words of the tour's end
        // count.
        for (const MailItemDto& mail : (*mails)->list)
            if (mail.mailContent.find("The tour is over") != std::string::npos) prizes.push_back(mail.mailContent);
        return prizes;
    }
};

// The pointer leads into the list that was passed in and lasts no longer than it; null means that
// the member has no row.
const IslandRankInfoDto* RowOf(const MiniGameGolfRankRespDto& places, std::int64_t member) {
    const auto row = std::ranges::find(places.personalRankList, member, &IslandRankInfoDto::memberId);
    return row == places.personalRankList.end() ? nullptr : &*row;
}

}  // namespace

TEST_CASE("Two players see each other among their neighbours, each at the true place, and all guilds") {
    Golfers server;
    const std::int64_t ann = Golfers::Play("ann");
    server.At("2026-05-02 12:00:00");
    const MiniGameGolfRankRespDto before = Golfers::Places();
    // Without a shot the player has no place, which the server tells as -1, though the list is
    // already filled with neighbours.
    CHECK(before.mine->rank == -1);
    CHECK(before.personalRankList.size() > 60);
    Golfers::Shoot(60, 900);
    const std::int64_t ben = Golfers::Play("ben");
    // 50 clubs at 700 yards make 35,000 points, so ben comes behind ann.
    Golfers::Shoot(50, 700);

    const MiniGameGolfRankRespDto places = Golfers::Places();
    REQUIRE(RowOf(places, ann));
    REQUIRE(RowOf(places, ben));
    CHECK(RowOf(places, ann)->points == 54'000);
    CHECK(RowOf(places, ann)->rank < RowOf(places, ben)->rank);
    CHECK(places.mine->rank == RowOf(places, ben)->rank);
    CHECK(std::ranges::is_sorted(places.personalRankList, std::greater(), &IslandRankInfoDto::points));
    CHECK(places.guildRankInfos.front().points > places.guildRankInfos.back().points);
    Golfers::Play("ann");
    const MiniGameGolfRankRespDto seen = Golfers::Places();
    CHECK(seen.mine->rank == RowOf(places, ann)->rank);
    // Only the player's own place depends on who asks; the rows are the same for both.
    CHECK(rec::ToJson(seen.personalRankList) == rec::ToJson(places.personalRankList));
}

TEST_CASE("When golf has ended a letter brings the prize of the place, once, and the next ranking begins anew") {
    Golfers server;
    Golfers::Play("ann");
    server.At("2026-05-03 12:00:00");
    Golfers::Shoot(60, 900);
    CHECK(Golfers::Letters().empty());
    server.At("2026-05-04 00:01:00");
    REQUIRE(Golfers::Letters().size() == 1);
    // Reading the mails a second time must not write a second letter.
    CHECK(Golfers::Letters().size() == 1);
    const auto end = Golfers::Ask(MiniGameApi::GetFinalRankIndex, Golfers::Golf);
    REQUIRE(end->finalRankIndex);
    CHECK(Golfers::Letters().front().find(fmt::format("place {}.", *end->finalRankIndex)) != std::string::npos);
    CHECK(end->rewards.starts_with("1001&"));
    CHECK(Golfers::Places().mine->rank == *end->finalRankIndex);
    server.At("2026-05-26 12:00:00");
    CHECK(Golfers::Letters().size() == 1);
    // Week 126 is the next golf, four weeks after 122, and nobody has shot there yet.
    CHECK(Golfers::Ask(MiniGameApi::GetMiniGameRankList, {126, 1})->mine->rank == -1);
}

TEST_CASE("Neighbours who come after the end of golf change nobody's place there") {
    Golfers server;
    Golfers::Play("ann");
    server.At("2026-05-03 12:00:00");
    Golfers::Shoot(60, 900);
    server.At("2026-05-04 00:00:00");
    const int place = Golfers::Places().mine->rank;
    // The mails are first read three weeks after the end, and the letter must still name the place
    // from the moment golf ended.
    server.At("2026-05-25 12:00:00");
    REQUIRE(Golfers::Letters().size() == 1);
    CHECK(Golfers::Letters().front().find(fmt::format("place {}.", place)) != std::string::npos);
}
