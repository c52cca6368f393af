/*
 * Fights arena battles against a test server while the connection, an answer or the disk fails at
 * a chosen moment, and checks that a challenge is paid for once and not lost. Most cases run the
 * whole game through Launched and tap its buttons; the last two talk to the server directly. A
 * request that must not get lost stays in OpenTrades until its answer has been handled, and
 * SendAgain repeats it. HasPaidBattle then tells whether a battle is paid for but not yet fought.
 */
#include <doctest/doctest.h>

#include "FaultyDisk.h"
#include "Launched.h"
#include "UnreliableWay.h"
#include "battle/IProcedureSceneBase.h"
#include "battle/controls/TowerControl.h"
#include "battle/duel/Duel.h"
#include "data/player/Value.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/Trade.h"
#include "data/tables/GameTables.h"
#include "modes/arena/ArenaSeason.h"
#include "modes/arena/ArenaTickets.h"
#include "modes/arena/PvpController.h"

using namespace kelvrax;
using namespace kelvrax::engine;

TEST_CASE("A challenge is fought, the server counts it once, both players see their points, and home is the arena") {
    Launched game;
    // The time is set before the game comes home, since the season and the day's free battles
    // depend on it.
    game.server->SetTime(DateTimeUtility::Parse("2026-05-06 12:00:00"));
    REQUIRE(game.ComesHome());
    Value<bool>{"pvp.unlock.record.guide"}.Set(true);
    const ArenaSeason& arena = ArenaSeason::Instance();
    Fire(ChangeSceneEventArgs{.SceneId = 900});
    REQUIRE(game.Reaches("ProcedurePvpHome"));
    REQUIRE(game.Comes([&] { return arena.IsValid() && !arena.Defence().presetSlimeDefender.empty(); }));

    const auto gems = [] { return MaterialDataManager::GetMaterialCount(EnumMaterial::gem); };
    const int before = gems();
    // The claim is tapped without a connection, so it stays open as a trade. Once connected, each
    // frame sends it again until the gems are there.
    game.Disconnect();
    REQUIRE(game.Tap("claimBtn"));
    game.Connect();
    REQUIRE(game.Comes([&] {
        OpenTrades::SendAgain();
        return gems() > before;  // for the first arena
    }));
    CHECK_FALSE(arena.HasClaimableRankReward());
    // Taken after the reward has come; the later comparison shows that the repeated claims paid
    // once and that the challenge cost no gems.
    const int after = gems();

    REQUIRE(game.Tap("btnChallenge"));
    REQUIRE(game.Comes([] { return HasUIForm(EnumUIForm::PVPChallenge); }));
    // A copy, because the form and its data may be gone when the points are compared at the end.
    const auto offered = *GetUIForm(EnumUIForm::PVPChallenge)->GetUserData().Get<std::vector<MatchablePlayerInfo>>();
    REQUIRE_FALSE(offered.empty());
    {  // the answer gets lost on the way, and comes when nobody waits for it any more
        // The server gets the request and counts the battle, but the game never hears of it. The
        // wait below needs both halves: a request that has gone out, and a loading form that has
        // closed again. Connect is called while way still exists, so the game doesn't go on
        // sending to one that is gone.
        UnreliableWay way(game.server->Url());
        way.mood = UnreliableWay::LosesAnswers;
        Requests::SetBaseUrl(way.Url());
        for (const char* button : {"challengeBtn", "btnSlime1Add", "selectBtn", "btnStart"}) REQUIRE(game.Tap(button));
        REQUIRE(game.Comes([&] { return way.requests > 0 && !HasUIForm(EnumUIForm::NetLoading); }));
        game.Connect();
    }
    REQUIRE(game.Comes([&] {
        OpenTrades::SendAgain();
        return arena.RemainingFreeBattleCount() == 2;
    }));
    // One of the three free battles is used, which leaves 2, but the paid one that waits is
    // counted as well: 2 + 1 = 3.
    CHECK(ArenaTickets::GetAvailableTicketCount() == 3);  // it is still the player's
    auto& list = GetUIForm(EnumUIForm::PVPChallenge)->Bind<List<MatchablePlayerInfo>>("itemContainer");
    list.Views().at(1)->Bind<Button>("challengeBtn").Click();  // who isn't fought yet
    for (const char* button : {"btnStart", "_btnConfirm"}) REQUIRE(game.Tap(button));
    REQUIRE(game.Reaches("ProcedureLoadingScene"));
    // The paid battle is kept all through the loading and given up only when the battle scene is
    // reached. Only then does the count of available battles fall from 3 to 2.
    CHECK(PvpController::HasPaidBattle());  // until there is something to see
    REQUIRE(game.Reaches("ProcedurePvpGameScene"));
    CHECK_FALSE(PvpController::HasPaidBattle());
    CHECK(ArenaTickets::GetAvailableTicketCount() == 2);
    CHECK(gems() == after);
    REQUIRE(game.Comes([] { return HasUIForm(EnumUIForm::PVPGameStart); }));
    auto& side = static_cast<DuelSide&>(*Procedure::CurrentAs<IProcedureSceneBase>()->GetLevelControl());
    // When the start form opens the duel hasn't begun; it does so by itself some frames later, and
    // the rival's slimes are killed only after that.
    CHECK_FALSE(side.GetDuel().Begun());
    REQUIRE(game.Comes([&] { return side.GetDuel().Begun(); }));

    // The connection is cut before the duel is decided, so its result can't be delivered and the
    // Disconnect form asks. It has to be back before the tap on confirm, which sends the result
    // again.
    game.Disconnect();
    for (EntityTower* slime : side.Rival().Towers().All()) slime->OnDead(true);
    REQUIRE(game.Comes([] { return HasUIForm(EnumUIForm::Disconnect); }));
    game.Connect();
    REQUIRE(game.Tap("_btnConfirm"));
    REQUIRE(game.Comes([] { return HasUIForm(EnumUIForm::PVPGameOver); }));
    CHECK(arena.CurrentPoints() == offered.front().victoryPoints);
    REQUIRE(game.Tap("btnClose"));
    CHECK(game.Reaches("ProcedurePvpHome"));
    // The stored text ends with the day set at the top, so changing that date means changing this
    // one.
    CHECK(game.Comes([] { return Value<std::string>{"pvp.first.win"}.Get() == "ArenaDailyFirstWin.20260506"; }));
}

TEST_CASE("Who still fights when the next season has begun reads that the battle doesn't count") {
    Launched game;
    game.server->SetTime(DateTimeUtility::Parse("2026-05-06 12:00:00"));
    REQUIRE(game.ComesHome());
    Value<bool>{"pvp.unlock.record.guide"}.Set(true);
    Fire(ChangeSceneEventArgs{.SceneId = 900});
    REQUIRE(game.Reaches("ProcedurePvpHome"));
    for (const char* button : {"btnChallenge", "challengeBtn", "btnSlime1Add", "selectBtn", "btnStart"})
        REQUIRE(game.Tap(button));
    REQUIRE(game.Comes([] { return HasUIForm(EnumUIForm::PVPGameStart); }));
    auto& side = static_cast<DuelSide&>(*Procedure::CurrentAs<IProcedureSceneBase>()->GetLevelControl());
    REQUIRE(game.Comes([&] { return side.GetDuel().Begun(); }));
    // Two weeks pass on the server while the duel is running. The game is told of the new season
    // before the slimes die, so the result belongs to a season that is over.
    game.server->SetTime(DateTimeUtility::Parse("2026-05-20 12:00:00"));
    ArenaSeason::Instance().SetSeason(**TestServer::Ask(PvpGameApi::GetCurrentSeasonInfo));
    for (EntityTower* slime : side.Rival().Towers().All()) slime->OnDead(true);
    CHECK(game.Comes([] { return HasUIForm(EnumUIForm::Disconnect); }));
}

TEST_CASE("A double tap on the day's free rivals doesn't pay for others") {
    Launched game;
    game.server->SetTime(DateTimeUtility::Parse("2026-05-06 12:00:00"));
    REQUIRE(game.ComesHome());
    Value<bool>{"pvp.unlock.record.guide"}.Set(true);
    // The player can afford a paid refresh; otherwise an unchanged number of gems would prove
    // nothing.
    MaterialDataManager::AddMaterialCount(EnumMaterial::gem, 100);
    const int gems = MaterialDataManager::GetMaterialCount(EnumMaterial::gem);
    Fire(ChangeSceneEventArgs{.SceneId = 900});
    REQUIRE(game.Reaches("ProcedurePvpHome"));
    REQUIRE(game.Tap("btnChallenge"));
    REQUIRE(game.Tap("refreshBtn"));
    REQUIRE(game.Comes([] { return ArenaTickets::FreeRefreshes() == 0; }));
    REQUIRE(game.Tap("refreshBtn"));
    // There is no event to wait for when nothing should happen, so 300 frames give a wrong payment
    // time to show up.
    int frames = 0;
    REQUIRE(game.Comes([&] { return ++frames > 300; }));
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::gem) == gems);
}

TEST_CASE("The arena leads on once it knows the player there, and to tickets when the day's battles are fought") {
    Launched game;
    game.server->SetTime(DateTimeUtility::Parse("2026-05-06 12:00:00"));
    REQUIRE(game.ComesHome());
    Value<bool>{"pvp.unlock.record.guide"}.Set(true);
    const auto rival = [] { return TestServer::Ask(PvpGameApi::GetMatchablePlayers)->front().memberId; };
    // The three free battles are used up at the server itself, with a rival asked for each time,
    // so the game doesn't know of them yet.
    for (int free = 0; free < 3; ++free) REQUIRE(TestServer::Ask(PvpGameApi::Challenge, {.defenderMemberId = rival()}));
    // Cut before the arena is entered, so the game gets there without knowing the player's season,
    // and the first tap on btnPreset must not open the form.
    game.Disconnect();
    Fire(ChangeSceneEventArgs{.SceneId = 900});
    REQUIRE(game.Reaches("ProcedurePvpHome"));
    REQUIRE(game.Tap("btnPreset"));
    int frames = 0;
    REQUIRE(game.Comes([&] { return ++frames > 30; }));
    CHECK_FALSE(HasUIForm(EnumUIForm::PVPPreset));
    game.Connect();
    REQUIRE(game.Tap("btnPreset"));
    REQUIRE(game.Comes([] { return HasUIForm(EnumUIForm::PVPPreset); }));
    GetUIForm(EnumUIForm::PVPPreset)->Close();
    // With the archive emptied, the tap has to ask for the season first and only then finds that
    // no battle is left.
    ArenaSeason::Instance().SetCachedUserArchive({});  // as after a start whose question for the season got lost
    REQUIRE(game.Tap("btnChallenge"));
    CHECK(game.Comes([] { return HasUIForm(EnumUIForm::PVPBuyTicket); }));
}

TEST_CASE("A crash after a ticket of the arena was paid leaves the player with as many as before") {
    constexpr int Tickets = 5;
    Launched game;
    game.server->SetTime(DateTimeUtility::Parse("2026-05-06 12:00:00"));
    REQUIRE(game.ComesHome());
    const auto rival = [] { return TestServer::Ask(PvpGameApi::GetMatchablePlayers)->front().memberId; };
    for (int free = 0; free < 3; ++free) REQUIRE(TestServer::Ask(PvpGameApi::Challenge, {.defenderMemberId = rival()}));
    MaterialDataManager::AddMaterialCount(EnumMaterial::ArenaTicket, Tickets);
    HttpPeer::Settle();
    game.Start();
    REQUIRE(game.Reaches("ProcedureHome"));
    // The free battles are fought, so only the tickets count here.
    CHECK(ArenaTickets::GetAvailableTicketCount() == Tickets);
    {
        UnreliableWay way(game.server->Url());
        way.mood = UnreliableWay::LosesAnswers;
        // Asked for before the requests go through way, which would lose this answer as well.
        const std::int64_t member = rival();
        Requests::SetBaseUrl(way.Url());
        // Declared after way, so the routine is destroyed before what its request runs through.
        Routines running;
        running.Start(PvpController::Challenge({101}, member));
        REQUIRE(game.Comes([&] { return way.requests > 0 && running.Empty(); }));
        // The session ends between the payment at the server and any answer, as in a crash.
        App::EndSession();
    }
    game.Connect();
    game.Start();
    REQUIRE(game.Reaches("ProcedureHome"));
    OpenTrades::SendAgain();
    CHECK(game.Comes(PvpController::HasPaidBattle));
    // The server has taken one of the 5 tickets, and the battle that waits makes up for it: 4 + 1
    // = 5.
    CHECK(ArenaTickets::GetAvailableTicketCount() == Tickets);
}

TEST_CASE("A challenge that was paid for while the disk was full waits for the player after a tap on Retry") {
    FaultyDisk disk;
    Launched game;
    game.server->SetTime(DateTimeUtility::Parse("2026-05-06 12:00:00"));
    REQUIRE(game.ComesHome());
    Value<bool>{"pvp.unlock.record.guide"}.Set(true);
    Fire(ChangeSceneEventArgs{.SceneId = 900});
    REQUIRE(game.Reaches("ProcedurePvpHome"));
    for (const char* button : {"btnChallenge", "challengeBtn", "btnSlime1Add", "selectBtn"}) REQUIRE(game.Tap(button));
    // Earlier requests are finished first, so the disk becomes full at the answer to the challenge
    // and not at one before it.
    HttpPeer::Settle();
    {
        UnreliableWay way(game.server->Url());
        // The server has taken the challenge when the disk fills up, so the game gets the answer
        // but can't store it.
        way.whenAnswered = [&] { disk.Set(FaultyDisk::Full); };
        Requests::SetBaseUrl(way.Url());
        REQUIRE(game.Tap("btnStart"));
        REQUIRE(game.Comes([] { return HasUIForm(EnumUIForm::Disconnect); }));
        game.Connect();
    }
    CHECK_FALSE(PvpController::HasPaidBattle());
    // The disk needs room before the tap, since the repeated answer has to be stored.
    disk.Set(FaultyDisk::None);
    REQUIRE(game.Tap("_btnConfirm"));
    CHECK(game.Comes(PvpController::HasPaidBattle));
    CHECK_FALSE(HasUIForm(EnumUIForm::NetLoading));
}

TEST_CASE("Who has left a battle of the arena begins the next one with the points that this has cost") {
    LoadGameTables();
    const PlayerFile file;
    TestServer server;
    server->SetTime(DateTimeUtility::Parse("2026-05-06 12:00:00"));
    TestServer::SignIn("ann");
    const auto challenge = [] {
        const auto rivals = TestServer::Ask(PvpGameApi::GetMatchablePlayers);
        return PvpGameApi::ChallengeReq{rivals->front().memberId};
    };
    // A battle is won first, so the player has points that leaving the next one can cost.
    const auto won = TestServer::Ask(PvpGameApi::Challenge, challenge());
    REQUIRE(TestServer::Ask(PvpGameApi::UpdateBattleResult, {won->battleRecordId, ArenaUserBattleRecord::Won}));
    const auto season = [] { return **TestServer::Ask(PvpGameApi::GetCurrentSeasonInfo); };
    const ArenaSchedule before = season();
    REQUIRE(TestServer::Ask(PvpGameApi::Challenge, challenge()));
    // The second battle never gets a result. The trade opened here asks for another, whose answer
    // has to bring the points lowered by the one that was left.
    OpenTrades::Open(PvpGameApi::Challenge.path, rec::ToJson(challenge()));
    TestServer::SignIn("ann");
    // The game is put back to the points from before the loss, so a lower number can only come
    // from the answer.
    ArenaSeason::Instance().SetSeason(before);
    OpenTrades::SendAgain();
    REQUIRE(HttpPeer::WaitFor([] { return !OpenTrades::HasOpen(PvpGameApi::Challenge.path); }));
    CHECK(ArenaSeason::Instance().CurrentPoints() < before.points);
    CHECK(ArenaSeason::Instance().CurrentPoints() == season().points);
}

TEST_CASE("A paid challenge whose answer was lost waits in the season in which it was paid, and in no other") {
    const char *const inSeason = "2026-05-17 12:00:00", *const inNext = "2026-05-18 12:00:00";
    struct {
        const char* answered;
        bool isSeasonKnown;  // before the answer comes
        // The two dates lie in different seasons. Each is tried with the season known before the
        // answer and with it known only afterwards, because the outcome must not depend on that
        // order.
        bool waits;
    } cases[] = {{inSeason, false, true}, {inSeason, true, true}, {inNext, false, false}, {inNext, true, false}};
    LoadGameTables();
    for (const auto& one : cases) {
        CAPTURE(&one - cases);
        PlayerFile file;
        TestServer server;
        server->SetTime(DateTimeUtility::Parse(inSeason));
        TestServer::SignIn("ann");
        const PvpGameApi::ChallengeReq ask{TestServer::Ask(PvpGameApi::GetMatchablePlayers)->front().memberId};
        const OpenTradeDto paid = OpenTrades::Open(PvpGameApi::Challenge.path, rec::ToJson(ask));
        // Sent under the trade's own id, which lets the server recognise the repetition below as
        // the same challenge. The empty handler means that the game learns nothing from this first
        // answer.
        PvpGameApi::Challenge.Send(ask, {}, paid.requestId);
        HttpPeer::Settle();

        server->SetTime(DateTimeUtility::Parse(one.answered));
        TestServer::SignIn("ann");
        const auto hearOfSeason = [] {
            ArenaSeason::Instance().SetSeason(**TestServer::Ask(PvpGameApi::GetCurrentSeasonInfo));
        };
        if (one.isSeasonKnown) hearOfSeason();
        OpenTrades::SendAgain();
        REQUIRE(HttpPeer::WaitFor([] { return !OpenTrades::HasOpen(PvpGameApi::Challenge.path); }));
        // Asked in each case, so the rows that got the answer first hear of the season now, and a
        // battle from an earlier season has to be gone.
        hearOfSeason();
        CHECK(PvpController::HasPaidBattle() == one.waits);
    }
}
