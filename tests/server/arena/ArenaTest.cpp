/*
 * Plays arena seasons against a test server: a player enters with a defence, picks a rival from
 * the offered list, begins a battle and ends it, then collects points, the chest for the first win
 * and the prizes that come by mail. Free battles, chests and seasons depend on the date, so the
 * cases move the server's clock. Requests are answered for whoever signed in last, and a case with
 * two players switches by signing in again. The record id that Challenge returns is what End
 * needs.
 */
#include <doctest/doctest.h>

#include "TestServer.h"
#include "data/player/materials/MaterialRemoteApi.h"
#include "net/ArenaApi.h"
#include "net/MailApi.h"
#include "net/MemberDataApi.h"
#include "server/Assets.h"
#include "server/people/Snapshots.h"

using namespace kelvrax;
using Battle = ArenaUserBattleRecord;

namespace {

// A season runs from 2026-05-04 to the evening of May 17.
struct ArenaServer : TestServer {
    // Unless told otherwise, it is noon on the third day of the season.
    explicit ArenaServer(const std::string& time = "2026-05-06 12:00:00") { At(time); }
    void At(const std::string& time) { (*this)->SetTime(DateTimeUtility::Parse(time)); }

    // Leaves the user signed in, with a snapshot told and a defence saved, but doesn't open the
    // arena; Archive does that. The tower's level is the length of the name, so bob's has level 3.
    static std::int64_t Enter(const std::string& user, int power = 900) {
        const std::int64_t id = SignIn(user).memberId;
        server::Snapshot snapshot;
        snapshot.MemberInfoDtos.Name = user;
        snapshot.MemberInfoDtos.FightingCapacity = power;
        snapshot.PlayerInfoDto.World = 6;
        snapshot.PlayerInfoDto.Wave = 12;
        Tell(snapshot);
        Ask(PvpGameApi::UpdatePresetDefender,
            {{.presetSlimeDefender = R"([{"towerId":101,"level":)" + std::to_string(user.size()) + "}]"}});
        return id;
    }
    static InitUserArchiveResp Archive() { return **Ask(PvpGameApi::InitUserArchive, {900}); }
    static std::vector<MatchablePlayerInfo> Offered() { return *Ask(PvpGameApi::GetMatchablePlayers, {}); }
    static Reply<ChallengeResp> Challenge(std::int64_t whom, int entry = PvpGameApi::ChallengeReq::Free) {
        return Ask(PvpGameApi::Challenge, {.defenderMemberId = whom, .entryType = entry});
    }
    static Reply<UpdateBattleResultResp> End(std::int64_t battle, int result) {
        return Ask(PvpGameApi::UpdateBattleResult, {battle, result});
    }
    static std::vector<Battle> Battles() { return Ask(PvpGameApi::GetBattleRecords, {})->list; }
};

}  // namespace

TEST_CASE("A free battle that a player's file has lost with its end can begin once more") {
    ArenaServer server;
    const std::int64_t bob = ArenaServer::Enter("bob");
    ArenaServer::Archive();
    ArenaServer::Enter("ann");
    ArenaServer::Archive();
    ArenaServer::Offered();
    // One millisecond earlier, so that a battle begun within this same millisecond still comes
    // after it.
    const std::int64_t before = engine::Clock::UtcMilliseconds() - 1;
    for (int battle = 0; battle < 2; ++battle) {
        // Of three free battles 2 are left, in both rounds. Without the Restore in between, the
        // second round would have 1.
        CHECK(ArenaServer::Challenge(bob)->remainingFreeBattleCount == 2);
        ArenaServer::Ask(MaterialRemoteApi::Restore, {.time = before});
    }
}

TEST_CASE("Two players of one server: the challenge meets the defence that was saved, and both see what came of it") {
    ArenaServer server;
    const std::int64_t bob = ArenaServer::Enter("bob");
    ArenaServer::Archive();
    const std::int64_t ann = ArenaServer::Enter("ann");
    CHECK(ArenaServer::Archive().rankConfig->rankArenaEnum == "BedrockArena");

    const auto offered = ArenaServer::Offered();
    REQUIRE(offered.size() == 5);
    const auto found = std::ranges::find(offered, bob, &MatchablePlayerInfo::memberId);
    REQUIRE(found != offered.end());
    const std::int64_t victory = found->victoryPoints;
    CHECK(found->defeatPoints == 0);  // there are none to lose

    const auto begun = ArenaServer::Challenge(bob);
    REQUIRE(begun);
    // The 3 comes from the length of bob's name in Enter, so this is his saved defence and not one
    // made up for the battle.
    CHECK(begun->presetDefender->presetSlimeDefender->find("\"level\":3") != std::string::npos);
    CHECK(begun->remainingFreeBattleCount == 2);
    CHECK(begun->monsterSpawnConfigList.size() > 1);
    // A battle that is still going on isn't among the records; it appears once it has ended.
    CHECK(ArenaServer::Battles().empty());
    const auto won = ArenaServer::End(begun->battleRecordId, Battle::Won);
    CHECK(won->currentPoints == victory);
    CHECK(won->defensePointsChange == 0);  // nobody falls out of the first arena
    CHECK(won->firstVictoryClaimStatus == 1);
    // The first result stands. A second end with another one gets the same points and changes
    // nothing.
    CHECK(ArenaServer::End(begun->battleRecordId, Battle::Lost)->currentPoints == victory);  // the answer was lost
    CHECK(ArenaServer::Archive().arenaUserArchive->points == victory);
    // A rival's leaderboard has to be the same in the list and when asked for by id.
    for (const MatchablePlayerInfo& rival : ArenaServer::Offered())
        CHECK(rival.leaderboard == (*ArenaServer::Ask(PvpGameApi::GetPvpMemberInfo, {rival.memberId}))->leaderboard);
    CHECK(ArenaServer::Ask(PvpGameApi::ClaimFirstWinReward));
    CHECK_FALSE(ArenaServer::Ask(PvpGameApi::ClaimFirstWinReward));
    REQUIRE(ArenaServer::Battles().size() == 1);
    CHECK(ArenaServer::Battles()[0].PointsOf(ann) == victory);
    CHECK(ArenaServer::Battles()[0].presetAttacker.empty());  // thousands of teams would lie there in the end

    ArenaServer::SignIn("bob");
    REQUIRE(ArenaServer::Battles().size() == 1);
    // The one record is seen from the other side here: bob's opponent is ann, and his own points
    // are still 0.
    CHECK(ArenaServer::Battles()[0].matchablePlayerDto->nickname == "ann");
    CHECK(ArenaServer::Battles()[0].PointsOf(bob) == 0);
    CHECK(ArenaServer::Archive().arenaUserArchive->points == 0);
}

TEST_CASE("The chest for the first win waits for who left before it opened, and the next day has one of its own") {
    ArenaServer server;
    ArenaServer::Enter("ann");
    const auto win = [] {
        ArenaServer::End(ArenaServer::Challenge(ArenaServer::Offered()[0].memberId)->battleRecordId, Battle::Won);
    };
    // Ten seconds before midnight, so that the win belongs to the 6th and its chest is opened on
    // the 7th.
    server.At("2026-05-06 23:59:50");
    win();
    // The first round opens the chest of the 6th and then wins on the 7th. The second round opens
    // that one, so the date in the archive moves on by a day.
    for (const int won : {20260506, 20260507}) {
        server.At("2026-05-07 00:00:10");
        CHECK(ArenaServer::Archive().firstVictoryClaimStatus == 1);
        CHECK(ArenaServer::Archive().firstVictoryDate == won);
        CHECK(ArenaServer::Ask(PvpGameApi::ClaimFirstWinReward));
        // 1 is a chest that waits. After the claim it is 0 in the first round, as the 7th has no
        // win yet, and 2 in the second, as the chest of today has been opened.
        CHECK(ArenaServer::Archive().firstVictoryClaimStatus == (won == 20260507 ? 2 : 0));
        win();
    }
    // The season ends at 20:00, so this win is made ten seconds before it is over.
    server.At("2026-05-17 19:59:50");
    win();
    // The claim at the end of the first round takes the chest, so the second round finds 0. The
    // date stays that of the last win.
    for (const int waits : {1, 0}) {
        server.At("2026-05-18 00:00:10");  // the next season
        CHECK(ArenaServer::Archive().firstVictoryClaimStatus == waits);
        CHECK(ArenaServer::Archive().firstVictoryDate == 20260517);
        ArenaServer::Ask(PvpGameApi::ClaimFirstWinReward);
    }
}

TEST_CASE("The first win's chest can be opened once more by who goes on from a copy of before that win") {
    ArenaServer server;
    ArenaServer::Enter("ann");
    std::int64_t before = 0;
    for (const char* day : {"2026-05-06 12:00:00", "2026-05-07 12:00:00"}) {
        server.At(day);
        // Set anew in each round, so it ends up between the claim of the 6th and the win of the
        // 7th.
        before = engine::Clock::UtcMilliseconds();
        ArenaServer::End(ArenaServer::Challenge(ArenaServer::Offered()[0].memberId)->battleRecordId, Battle::Won);
        CHECK(ArenaServer::Ask(PvpGameApi::ClaimFirstWinReward));
    }
    ArenaServer::Ask(MaterialRemoteApi::Restore, {.time = before});
    // The claim is undone but the win isn't: without the win it would be 0, and with the claim 2.
    CHECK(ArenaServer::Archive().firstVictoryClaimStatus == 1);
}

TEST_CASE("Who was just beaten is spared, and who has more points than the challenger brings more") {
    // What a win brings at each place of the offered list when the points are equal. It has five
    // entries, as many as a list has rivals.
    constexpr std::int64_t Usual[] = {12, 16, 20, 25, 32};
    ArenaServer server;
    ArenaServer::Enter("ann");
    std::set<std::int64_t> beaten;
    for (int day = 6; day <= 8; ++day) {
        server.At(fmt::format("2026-05-{:02} 12:00:00", day));
        // Three battles a day are free, so nine wins in three days need no tickets.
        for (int i = 0; i < 3; ++i) {
            const std::int64_t mine = ArenaServer::Archive().arenaUserArchive->points;
            const std::vector<MatchablePlayerInfo> offered = ArenaServer::Offered();
            for (std::size_t place = 0; place < offered.size(); ++place) {
                // Between two bools, <= reads as "if the first, then the second". A win worth 14
                // at place 0 is above the usual 12, so that rival must have more points than the
                // challenger. The next line says the same for less.
                CHECK((offered[place].victoryPoints > Usual[place]) <= (offered[place].currentPoints > mine));
                CHECK((offered[place].victoryPoints < Usual[place]) <= (offered[place].currentPoints < mine));
            }
            // insert tells false for an id that is already there, so the nine rivals at the end of
            // the lists must all be different.
            CHECK(beaten.insert(offered.back().memberId).second);
            ArenaServer::End(ArenaServer::Challenge(offered.back().memberId)->battleRecordId, Battle::Won);
        }
    }
}

TEST_CASE("Who is stronger than everybody else also wins the most from the strongest rival") {
    ArenaServer server;
    ArenaServer::Enter("ann", 1'000'000'000);
    // The last place brings the most points, so the powers have to rise along the list even if all
    // of them lie far below the challenger's.
    CHECK(std::ranges::is_sorted(ArenaServer::Offered(), {}, &MatchablePlayerInfo::cambatPower));
}

TEST_CASE("What a battle has taken from a neighbour, the next list knows") {
    ArenaServer server;
    ArenaServer::Enter("ann");
    ArenaServer::Archive();
    const MatchablePlayerInfo rival = ArenaServer::Offered()[2];
    const auto points = [&] {
        // Asks the server each time, while rival stays as it was before the battle.
        return ArenaServer::Ask(PvpGameApi::GetPvpMemberInfo, {rival.memberId})->value().currentPoints;
    };
    const auto lost = ArenaServer::End(ArenaServer::Challenge(rival.memberId)->battleRecordId, Battle::Lost);
    // The change carries its own sign, so it is added whichever way the battle went.
    CHECK(points() == rival.currentPoints + *lost->defensePointsChange);
    // The third place is expected to hold the same rival, now with the new points.
    CHECK(ArenaServer::Offered()[2].currentPoints == points());
}

TEST_CASE("The season tells how far the pass and the player have come, also who doesn't enter the arena any more") {
    ArenaServer server;
    ArenaServer::Enter("ann");
    const auto won =
        ArenaServer::End(ArenaServer::Challenge(ArenaServer::Offered()[0].memberId)->battleRecordId, Battle::Won);
    CHECK(won->passPoint > 0);
    // This case never calls Archive, so the season has to know the pass points by itself.
    const ArenaSchedule season = ArenaServer::Ask(PvpGameApi::GetCurrentSeasonInfo)->value();
    CHECK(season.passPoint == won->passPoint);
    CHECK(season.availableRankLevel > season.highestClaimedRankLevel);
}

TEST_CASE("Seasons are counted on from the one in which they began to be") {
    ArenaServer server;
    const auto season = [&](const char* day) {
        server.At(day);
        return ArenaServer::Ask(PvpGameApi::GetCurrentSeasonInfo)->value().arenaId;
    };
    ArenaServer::Enter("ann");
    // Seasons begin every 14 days from May 4. December 28 is 238 days later, which is 17 times 14,
    // so the 25th still belongs to the season before. January 11 begins the next one, and the
    // count goes on across the new year.
    CHECK(season("2026-12-25 12:00:00") == 155);
    CHECK(season("2026-12-28 12:00:00") == 156);
    CHECK(season("2027-01-11 12:00:00") == 157);
}

TEST_CASE("Three battles a day are free, then each takes a ticket; who begins another one has left the last") {
    ArenaServer server;
    ArenaServer::Enter("ann");
    // Asks for a new list each time, so a refusal below comes from the kind of entry and not from
    // an outdated rival.
    const auto battle = [](int entry) { return ArenaServer::Challenge(ArenaServer::Offered()[0].memberId, entry); };
    for (int left = 2; left >= 0; --left) CHECK(battle(0)->remainingFreeBattleCount == left);
    CHECK(battle(0).Code() == PvpGameApi::NoFreeBattle);
    CHECK(battle(1).Code() == PvpGameApi::NoTicket);
    // mt.50146 is what a battle with entry 1 is paid with. Before this change there was none,
    // hence NoTicket.
    AssetChangeHisDto tickets{.assetCode = "mt.50146", .uniqueCode = "bought"};
    tickets.changedCount = 2;
    ArenaServer::Ask(MaterialRemoteApi::ChangeMaterials, tickets);
    CHECK(battle(1)->subtractTicketCount == 1);
    const std::vector<Battle> left = ArenaServer::Battles();
    // Four battles were begun, three free and one with a ticket; the refused ones don't count.
    // Each new one closed the one before it as Left, and the fourth is still going on.
    REQUIRE(left.size() == 3);
    for (const Battle& each : left) CHECK(each.battleResult == Battle::Left);

    server.At("2026-05-07 12:00:00");
    CHECK(battle(0)->remainingFreeBattleCount == 2);
    // The very second at which the season ends already counts as over, though the day would still
    // have free battles.
    server.At("2026-05-17 20:00:00");
    CHECK(battle(0).Code() == PvpGameApi::IsOver);
}

TEST_CASE("A season's prizes come by mail, once, and the next season begins lower") {
    ArenaServer server;
    ArenaServer::Enter("ann");
    ArenaServer::Archive();
    // Puts the ids of the arena's letters into one text, so that comparing two texts shows whether
    // a letter was added, lost or replaced.
    const auto letters = [] {
        std::string ids;
        const auto mails = ArenaServer::Ask(MailApi::GetMails, {});
        for (const MailItemDto& mail : (*mails)->list)
            if (mail.mailId.starts_with("arena")) ids += mail.mailId + " ";
        return ids;
    };
    CHECK(letters().empty());
    server.At("2026-05-18 01:00:00");
    const std::string sent = letters();
    CHECK(sent.find("arenaGroup.") != std::string::npos);
    // Asking for the mail is what brings the prizes, so asking again mustn't bring them twice.
    CHECK(letters() == sent);
    const PvpRankDto ranks = *ArenaServer::Ask(PvpGameApi::GetPvpRank);
    CHECK(ranks.PersonalRankList.size() == 100);
    for (std::size_t i = 1; i < 100; ++i) CHECK(ranks.GlobalRankInfos[i - 1].Points >= ranks.GlobalRankInfos[i].Points);

    // Whose wall stands alone is tried now and then.
    ArenaServer::Archive();
    server.At("2026-05-30 12:00:00");
    ArenaServer::Archive();
    // Ann has challenged nobody in this case, so a record here can only be of others who tried her
    // defence.
    CHECK(!ArenaServer::Battles().empty());
}

TEST_CASE("A season that a clock ahead has shown too early brings its prizes when it is over") {
    ArenaServer server;
    ArenaServer::Enter("ann");
    // Counts the letters of one kind after opening the arena at that time. The order of the calls
    // matters, as each leaves the season it opened behind.
    const auto letters = [&](const char* time) {
        server.At(time);
        ArenaServer::Archive();
        const auto mails = ArenaServer::Ask(MailApi::GetMails, {});
        return std::ranges::count_if((*mails)->list,
                                     [](const MailItemDto& mail) { return mail.mailId.starts_with("arenaGroup"); });
    };
    CHECK(letters("2026-05-20 12:00:00") == 0);
    // The second season was opened first, on May 20, and now the first one is. Neither is over by
    // this clock, so there is nothing to send yet.
    CHECK(letters("2026-05-06 12:00:00") == 0);
    // The third season began on June 1. The two before it are over now, and each brings one
    // letter.
    CHECK(letters("2026-06-02 12:00:00") == 2);  // with those of the first
}

TEST_CASE("A season follows the one before it, not a later one that a clock ahead has shown") {
    ArenaServer server;
    ArenaServer::Enter("ann");
    // July is opened first and leaves a later season behind; then the clock goes back to the first
    // one.
    for (const char* time : {"2026-07-15 12:00:00", "2026-05-06 12:00:00"}) {
        server.At(time);
        ArenaServer::Archive();
    }
    ArenaServer::End(ArenaServer::Challenge(ArenaServer::Offered()[0].memberId)->battleRecordId, Battle::Won);
    // The second season. If it followed the one of July, the chest won on May 6 would be lost.
    server.At("2026-05-20 12:00:00");
    CHECK(ArenaServer::Ask(PvpGameApi::ClaimFirstWinReward));  // its chest still waits
}

TEST_CASE("Who comes back late has the place of the season's end, whatever the others have learned since") {
    ArenaServer server("2026-05-12 12:00:00");
    ArenaServer::Enter("ann");
    // Eighteen wins in the last six days, each against the last of the list, so that the place at
    // the end is one she has fought for.
    for (int day = 12; day <= 17; ++day) {
        server.At(fmt::format("2026-05-{} 12:00:00", day));
        for (int i = 0; i < 3; ++i)
            ArenaServer::End(ArenaServer::Challenge(ArenaServer::Offered().back().memberId)->battleRecordId,
                             Battle::Won);
    }
    server.At("2026-05-17 20:00:00");
    // Read at the moment the season ends. The letters, which are asked for more than three weeks
    // later, have to tell these same places.
    const PvpRankDto ranks = *ArenaServer::Ask(PvpGameApi::GetPvpRank);
    server.At("2026-06-10 12:00:00");
    const auto mails = ArenaServer::Ask(MailApi::GetMails, {});
    // The blank after the number keeps place 1 from being found in place 12.
    const auto tells = [&](const char* kind, int place) {
        return std::ranges::any_of((*mails)->list, [&](const MailItemDto& mail) {
            return mail.mailId.starts_with(kind) &&
                   mail.mailContent.find(fmt::format("place {} ", place)) != std::string::npos;
        });
    };
    CHECK(tells("arenaGroup", ranks.Mine->Rank));
    CHECK(tells("arenaWorld", ranks.GlobalMine->Rank));
}

TEST_CASE("A defence is known from a season's first day, also before its player opens the arena") {
    ArenaServer server;
    ArenaServer::Enter("ann");
    ArenaServer::Archive();
    // The first day of the second season. Archive isn't called after this, so the defence has to
    // come over from the season before.
    server.At("2026-05-18 12:00:00");
    const auto season = *ArenaServer::Ask(PvpGameApi::GetCurrentSeasonInfo);
    REQUIRE(season);
    // 101 is the towerId that Enter saved.
    CHECK(season->presetSlimeDefender.value_or("").find("101") != std::string::npos);
}
