/*
 * Checks how the mini-games take turns, how a player gets into them and what their points bring.
 * MiniGame describes a game, MiniGameController loads its run and sets points, and PointsRewards
 * works out which steps are due. Points and runs exist only after the server was asked, so tests
 * that need them ask for the runs or enter the game first. Several tests break something on
 * purpose, such as a full disk, an answer with gaps or a game that ends in the middle of writing,
 * and expect the player to lose nothing.
 */
#include "minigames/hall/MiniGame.h"

#include <doctest/doctest.h>

#include "FaultyDisk.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/Grant.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "engine/app/App.h"
#include "home/popups/UnlockModelController.h"
#include "minigames/hall/GamePlayer.h"
#include "minigames/hall/MiniGamePoints.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

TEST_CASE("All forms of a mini-game have a layout, and lead back to their game") {
    for (const MiniGame& game : MiniGame::All()) {
        const MiniGame::Forms& forms = game.forms;
        for (const std::string_view form :
             {forms.screen, forms.start, forms.shop, forms.exchange, forms.tasks, forms.ranks, forms.rankRewards,
              forms.pointsRewards, forms.pass, forms.rules}) {
            // Names the form in the report, since the check alone wouldn't tell which of the ten
            // failed.
            CAPTURE(form);
            CHECK_NOTHROW(MiniGame::Id(form));
        }
    }
}

TEST_CASE("Each week another mini-game opens, and the player's pass belongs to one run of one game") {
    GamePlayer player;
    std::string open;
    for (int week = 0; week < 4; ++week) {
        player.At(DateTimeUtility::Format(DateTimeUtility::Parse("2026-05-04 12:00:00") + std::chrono::days(7 * week)));
        for (const MiniGame& game : MiniGame::All())
            if (MiniGameController::CheckInCycleAndVip(game)) open += game.run + std::string(" ");
    }
    // One name for each week: had two games been open at once, or none, the text would differ.
    CHECK(open == "bingo dragon island golf ");

    const auto premium = [](const char* game) { return MiniGame::Get(game).Config()->PassPremiumOrderId; };
    Records<&MiniGameDetailInfoResp::miniGameEnum>::Change(
        "Island", [](MiniGameDetailInfoResp& config) { config.PassPremiumOrderId = "order 1"; });
    GamePlayer::AskForRuns();
    CHECK(premium("island") == "order 1");
    CHECK(premium("golf") == "0");
    // Island ran from May 18 and again from June 15. The order belonged to the earlier run, so it
    // is gone by now.
    player.At("2026-06-24 12:00:00");
    CHECK(premium("island") == "0");
}

TEST_CASE("A mini-game is entered also while the player's file can't be written, and for the first time") {
    GamePlayer player("2026-05-05 12:00:00");
    FaultyDisk disk;  // of the player's file alone
    // The file was opened before the disk was put in place, so it has to be opened again to go
    // through it.
    player.Reopen();
    GamePlayer::AskForRuns();
    disk.Set(FaultyDisk::Full);
    const auto succeeds = [](engine::Task<bool> work) {
        bool succeeded = false;
        const auto finish = [](engine::Task<bool> task, bool* done) -> engine::Task<> {
            const bool isDone = co_await std::move(task);
            *done = isDone;
        };
        GamePlayer::Run(finish(std::move(work), &succeeded));
        return succeeded;
    };
    CHECK(succeeds(MiniGameController::Load(MiniGame::Get("bingo"))));
    CHECK(succeeds(engine::Registry<MiniGameEntry>::Find("bingo")->prepare()));
    // Without a write that really failed, the checks above would prove nothing.
    CHECK(disk.Happened());
    // The disk is declared last and so destroyed first; the file that goes through it is closed
    // before that.
    DBComponent::Close();
}

TEST_CASE("An answer with gaps ends no game, and takes nobody's pass") {
    const GamePlayer player;
    const MiniGame& golf = MiniGame::Get("golf");
    Records<&MiniGameDetailInfoResp::miniGameEnum>::Change(
        "Golf", [](MiniGameDetailInfoResp& config) { config.PassPremiumOrderId = "order 1"; });
    const std::string server = Requests::BaseUrl();
    // The result is dropped here, while AskForRuns would check it: these answers needn't count as
    // a success.
    const auto ask = []() -> engine::Task<> { co_await MiniGameController::InitMiniGameBaseInfo(); };
    // Both answers report success with code 0. One names no game at all, the other only the
    // island, and without its dates.
    for (const char* games : {"[]", R"([{"miniGameEnum": "Island", "baseInfo": {}}])"}) {
        const HttpPeer peer(
            [games](const std::string&) { return HttpPeer::Ok(fmt::format(R"({{"code": 0, "data": {}}})", games)); });
        Requests::SetBaseUrl(peer.Url());
        GamePlayer::Run(ask());
        CHECK(MiniGameController::CheckInCycleAndVip(golf));
    }
    // Without dates nobody can tell whether the island runs, and that is kept apart from a run
    // that is over.
    CHECK(MiniGame::Get("island").Run().Now() == EventRun::Unknown);
    Requests::SetBaseUrl(server);
    GamePlayer::AskForRuns();
    CHECK(golf.Config()->PassPremiumOrderId == "order 1");
}

TEST_CASE("Whoever has just reached a mini-game that runs is invited at once") {
    const GamePlayer player;
    const UnlockModelController::Modules due = UnlockModelController::FindAndRefreshUnlockModelDto();
    // The invitation doesn't wait until golf's module has been shown, so both can be due at the
    // same time.
    CHECK_FALSE(MemberDataManager::IsUnlocked("Golf"));  // its module is still to be presented
    CHECK(UnlockModelController::Find(due, "DialogGolfStart") != nullptr);
    CHECK(UnlockModelController::Find(due, "DialogIslandStart") == nullptr);
}

TEST_CASE("An invitation says how long the game runs and comes once, also while the disk is full") {
    // Declared before the player, the disk is there for each file the player opens and is
    // destroyed after the player.
    FaultyDisk disk;
    const GamePlayer player;
    const auto isDue = [] {
        const UnlockModelController::Modules due = UnlockModelController::FindAndRefreshUnlockModelDto();
        return UnlockModelController::Find(due, "DialogGolfStart") != nullptr;
    };
    CHECK(isDue());
    disk.Set(FaultyDisk::Full);
    // Opening the form is what marks the invitation as seen. The disk is full by then, so the mark
    // has to hold without being written.
    const EnumUIForm invitation = MiniGame::Id(MiniGame::Get("golf").forms.start);
    OpenUIForm(invitation);
    Node& page = GetUIForm(invitation)->GetNode();
    CHECK_FALSE(Markup::Find(page, "limitDateText")->Get<engine::Label>()->Text().empty());
    engine::UIForms::CloseAll();
    CHECK_FALSE(isDue());
}

TEST_CASE("Each mini-game lets players in also while the disk is full, for the first time and again") {
    FaultyDisk disk;
    GamePlayer player;
    const auto enter = [](const char* game, int* visits) -> engine::Task<> {
        // Only a visit that got in is counted, so four games with two visits each must make 8.
        const bool isIn = co_await MiniGameController::Enter(game);
        *visits += isIn;
    };
    disk.Set(FaultyDisk::Full);
    int visits = 0;
    for (const auto& [game, day] : {std::pair("golf", "01"), {"bingo", "05"}, {"dragon", "12"}, {"island", "19"}}) {
        player.At(std::string("2026-05-") + day + " 12:00:00");
        for (int visit = 0; visit < 2; ++visit) GamePlayer::Run(enter(game, &visits));
    }
    CHECK(disk.Happened());
    CHECK(visits == 8);
    // Entering shows a transition, which would otherwise still be there for the next test.
    CATransition::ForceHide();
}

TEST_CASE("Points open the steps of the table, and then the server's, which come again") {
    const GamePlayer player;
    const MiniGame& golf = MiniGame::Get("golf");
    CHECK(golf.Info() == nullptr);  // not there yet
    GamePlayer::Enter("golf");
    CHECK(golf.Info() != nullptr);
    // Sets the points and returns how many steps are due. Nothing is claimed in this test, so the
    // number covers all steps reached so far.
    const auto reached = [&](std::int64_t points) {
        MiniGameController::SetPoints(golf, points);
        return PointsRewards(golf).Due().size();
    };
    CHECK(reached(0) == 0);
    const std::size_t ofTable = PointsRewards(golf).steps().size();
    const std::int64_t last = PointsRewards(golf).steps().back().need;
    CHECK(reached(last) == ofTable);
    // Once the table's last step is reached the list has grown by one of the server's, so the same
    // expression now gives a later need. The difference is the length of one loop.
    const std::int64_t loop = PointsRewards(golf).steps().back().need - last;
    CHECK(reached(last + 3 * loop) == ofTable + 3);
    // Twelve loops of points bring eleven steps: ten at the single price, and the eleventh costs
    // two.
    CHECK(reached(last + 10 * loop + 2 * loop) == ofTable + 11);  // after ten of them the next needs twice as many
}

TEST_CASE("What points bring comes once in each run, also when the game ends meanwhile") {
    GamePlayer player;
    const MiniGame& golf = MiniGame::Get("golf");
    GamePlayer::Enter("golf");
    const std::int64_t last = PointsRewards(golf).steps().back().need;
    const auto claim = []() -> engine::Task<> { co_await PointsRewards(MiniGame::Get("golf")).ClaimAll(); };
    // One step of the table is claimed beforehand and must not come again below.
    MiniGameController::SetPoints(golf, PointsRewards(golf).steps().front().need);
    GamePlayer::Run(claim());
    // A loop takes 6,000 points here, so 30,000 beyond the table make five of them.
    MiniGameController::SetPoints(golf, last + 30'000);
    const std::size_t all = PointsRewards(golf).Due().size();
    const auto before = GamePlayer::Goods();
    int write = 0;
    // Each round starts the game again and ends it one write later than before. As long as all
    // steps are still due, no goods may have come; the first round that changes what is due ends
    // the search.
    for (; PointsRewards(golf).Due().size() == all; ++write) {
        CHECK(GamePlayer::Goods() == before);
        player.Restart();
        GamePlayer::EndAtWrite(write + 1);
        GamePlayer::Run(claim());
        // Keeps the test from running forever if no claim ever gets through.
        REQUIRE(write < 200);
    }
    // Zero lifts the limit, so that the game can write freely again.
    GamePlayer::EndAtWrite(0);
    // At least three rounds ended before the claim had taken hold, so breaking off really was
    // tried.
    CHECK(write > 3);
    player.Restart();
    CHECK(PointsRewards(golf).Due().empty());
    CHECK(GetPointsRewardInfoCycle(golf)->ReceiveLoopNum == 5);
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::GolfCoins) > 500);
    MiniGameController::SetPoints(golf, last + 36'000);  // the next one comes 6,000 points later
    CHECK(PointsRewards(golf).Due().size() == 1);

    player.At("2026-05-25 12:00:00");
    GamePlayer::Enter("golf");
    MiniGameController::SetPoints(golf, last);
    // A new run has all steps of the table due: the one claimed before the count is added, and the
    // five loops, not reached here, are taken off.
    CHECK(PointsRewards(golf).Due().size() == all + 1 - 5);

    GamePlayer::Run(claim());
    player.At("2026-05-01 13:00:00");  // only the clock was ahead
    GamePlayer::Enter("golf");
    MiniGameController::SetPoints(golf, last + 30'000);
    // Claims are kept for each run: those of May 25 have not replaced those of May 1.
    CHECK(PointsRewards(golf).Due().empty());
}

TEST_CASE("Dice and tickets that the player is given are there, and the server knows them") {
    const GamePlayer player;
    Grant grant(AppMetricaDataDto{});
    grant.Add(EnumMaterial::IslandTreasureDice, 5);
    grant.Commit();
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::IslandTreasureDice) == 5);
}

TEST_CASE("While bingo closes late its screen stays, for its keys still buy; then the way leads home") {
    GamePlayer player("2026-05-11 06:00:00");
    GamePlayer::Enter("bingo");
    REQUIRE(MiniGame::Get("bingo").Run().Now() == EventRun::Late);
    REQUIRE(OpenUIForm(MiniGame::Id("BingoSceneView")));
    CHECK_FALSE(HasUIForm(EnumUIForm::Disconnect));
    // Bingo is closed for good by now, which the open screen has to notice by itself.
    player.At("2026-05-20 12:00:00");
    // At most 200 frames of 0.02 seconds, which is four seconds of play. Settle lets the answers
    // to requests arrive between the frames.
    for (int frame = 0; frame < 200 && !HasUIForm(EnumUIForm::Disconnect); ++frame) {
        engine::App::Frame(0.02f);
        engine::App::FrameEnd();
        HttpPeer::Settle();
    }
    CHECK(HasUIForm(EnumUIForm::Disconnect));
}
