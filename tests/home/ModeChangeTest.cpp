/*
 * Follows the player between the game's modes and through a season of the league, against a server
 * whose clock and connection the cases control. LeaguePage walks from launch to the league's home
 * in its constructor, and Join then enters a matched group. Results come from tasks and answers
 * that take time, so the cases wait for a condition with Comes before they go on. Waves are
 * recorded locally first and reach the server in a separate step.
 */
#include <doctest/doctest.h>

#include "Launched.h"
#include "data/player/Dots.h"
#include "data/player/MemberInfo.h"
#include "data/player/materials/MaterialDataManager.h"
#include "framework/PlayerWork.h"
#include "heroes/SignedIn.h"
#include "home/worlds/HomeWorldSelect.h"
#include "modes/league/League.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

namespace {

struct LeaguePage : Launched {
    LeaguePage() {
        REQUIRE(Reaches("ProcedureScene"));
        REQUIRE(ComesHome());
        At("2026-12-30 10:00:00");                                           // a Wednesday
        for (int frame = 0; frame < 60; ++frame) engine::App::Frame(0.05f);  // the cover of the screen goes
        // The unlock has to be recorded before ShowModeButton, so that the button is there for the
        // tap that follows.
        MemberDataManager::AddMemberUnlockModelRecord("38");
        HomeWorldSelect::Instance()->ShowModeButton();
        REQUIRE(Tap("btnModeChange"));
        REQUIRE(Comes([] { return HasUIForm(EnumUIForm::ModeChange); }));
        RowOf(EnumUIForm::ModeChange, "modes", 1).Find<Button>("btnMode")->Click();
        REQUIRE(Reaches("ProcedureLeagueHome"));
        REQUIRE(Comes([] { return Shows("noJoinNode"); }));
    }
    // Moves the server's clock and the game's own together, so both sides agree on the phase of
    // the season.
    void At(const std::string& time) {
        server->SetTime(DateTimeUtility::Parse(time));
        ServerTimeComponent::SetServerTime(DateTimeUtility::Parse(time));
    }
    // False while the league page doesn't exist, and also when the node is hidden by one of its
    // parents, so it can be polled at any moment.
    static bool Shows(const char* id) {
        const League* page = League::Instance();
        return page && page->Find<Node>(id)->ActiveInTree();
    }
    static engine::View& RowOf(EnumUIForm form, const char* list, std::size_t row) {
        return *GetUIForm(form)->Find<engine::ViewList>(list)->Views().at(row);
    }
    // Lets plain test code wait for a coroutine: Into stores the answer in the optional, and Comes
    // runs until it is filled.
    template <class T>
    static T Await(Task<T> task) {
        std::optional<T> result;
        Into(std::move(task), &result).Start();
        REQUIRE(Comes([&] { return result.has_value(); }));
        return *result;
    }
    static void Join() {
        std::vector<MultiTowerSelectDataDto> team;
        // Fills the places in order from slime 101 on: place 1 gets 101, place 2 gets 102.
        for (int place = 1; place <= ChampionController::Current()->GetSlimeCount(); ++place)
            team.push_back({{}, 100 + place, place, "Champion"});
        // The team must be chosen before matching, as MatchAndPlay isn't given one.
        ChampionController::SetSlimeSelections(team);
        CHECK(Await(ChampionController::MatchAndPlay()).result == ChampionController::MatchResult::Matched);
        League::Instance()->RefreshUI();
        REQUIRE(Comes([] { return Shows("haveJoinNode"); }));
    }

private:
    // The pointer has to stay valid until the task is done, which Await sees to by keeping the
    // optional while it waits.
    template <class T>
    static Task<> Into(Task<T> task, std::optional<T>* result) {
        *result = co_await std::move(task);
    }
};

}  // namespace

TEST_CASE("Who chooses a difficulty comes to its home, with its own worlds") {
    Launched game;
    REQUIRE(game.Reaches("ProcedureScene"));
    MemberDataManager::SetGameGuideCompleted();
    // Starting from another difficulty makes the later check for Normal prove that the tap changed
    // it.
    MemberInfo::Change([](MemberInfoDto& member) { member.DifficultyMode = "Hell"; });
    OpenUIForm(EnumUIForm::DifficultyModes);
    REQUIRE(game.Tap("btnEnterNormal"));
    REQUIRE(game.Reaches("ProcedureHome"));
    CHECK(MemberInfo::Get().DifficultyMode == "Normal");
    CHECK(game.Comes([] { return GetUIForm(EnumUIForm::HomeWorldSelect) != nullptr; }));
}

TEST_CASE("Of the places to go, the one where something waits has a dot") {
    const SignedIn player;
    // The dot is always on, and only the league's row, at index 1, may show it.
    const Dot news("league.news", [] { return true; });
    OpenUIForm(EnumUIForm::ModeChange);
    for (const std::size_t place : {0, 1, 2}) {
        Node& card = LeaguePage::RowOf(EnumUIForm::ModeChange, "modes", place).GetNode();
        CHECK(Markup::Find(card, "tip")->ActiveInTree() == (place == 1));
    }
}

TEST_CASE("The league is found from the castle, and matches its player with 29 others") {
    LeaguePage page;
    LeaguePage::Join();
    std::size_t rows = 0;
    for (const char* list : {"upList", "middleList", "downList"})
        rows += League::Instance()->Find<engine::ViewList>(list)->Views().size();
    // The three lists together hold the player and the 29 others.
    CHECK(rows == 30);
    CHECK(LeaguePage::Shows("battleNode"));
}

TEST_CASE("On Monday the best of a group rises, and buys something for the season's points") {
    LeaguePage page;
    LeaguePage::Join();
    ChampionController::RecordWave(ChampionStartModeEnum::Free, 1000, {}, [] { return ChampionSummaryDto(); });
    // Zero means that the server has taken the wave, which must happen before the season ends for
    // it to count.
    CHECK(LeaguePage::Await(ChampionController::SyncMaxWave()) == 0);
    // One second into the Monday after the Wednesday on which the player joined.
    page.At("2027-01-04 00:00:01");
    // Runs the player's background work at each poll, so that the page can learn of the new phase
    // while the case waits.
    const auto hearsOfPhase = [] {
        PlayerWork::Run({0.05f, 0.05f});
        return LeaguePage::Shows("claimNode");
    };
    REQUIRE(Launched::Comes(hearsOfPhase));
    League::Instance()->Find<Button>("claimBtn")->Click();
    REQUIRE(Launched::Comes([] { return HasUIForm(EnumUIForm::Promotion); }));
    CHECK(ChampionController::Status() == ChampionStatus::Rewarded);
    GetUIForm(EnumUIForm::Promotion)->Find<Button>("claimBtn")->Click();

    const auto points = [] { return MaterialDataManager::GetMaterialCount(EnumMaterial::LeaguePoint); };
    const int before = points();
    OpenUIForm(EnumUIForm::PointsStore);
    // Looks the button up anew at each call, so the last check sees the row as it is after the
    // purchase.
    const auto buy = [] {
        return LeaguePage::RowOf(EnumUIForm::PointsStore, "materialParent", 0).Find<Button>("btnBuy");
    };
    buy()->Click();
    REQUIRE(Launched::Comes([] { return HasUIForm(EnumUIForm::MaterialsDetailInfo); }));
    GetUIForm(EnumUIForm::MaterialsDetailInfo)->Find<Button>("buyBtn")->Click();
    // Waits for any drop in points first, then the exact price of 100 is checked.
    REQUIRE(Launched::Comes([&] { return points() < before; }));
    CHECK(points() == before - 100);
    CHECK(Launched::Comes([&] { return !buy()->GetNode().ActiveInTree(); }));  // one a day
}

TEST_CASE("Waves that the server hears of only on the league's page change the places there") {
    LeaguePage page;
    LeaguePage::Join();
    ChampionController::RecordWave(ChampionStartModeEnum::Free, 1000, {}, [] { return ChampionSummaryDto(); });
    page.Disconnect();
    // The failed sync leaves the wave known only to the game.
    REQUIRE(LeaguePage::Await(ChampionController::SyncMaxWave()) != 0);
    page.Connect();
    // No sync is called again here, so refreshing the page has to be enough to bring the wave to
    // the server.
    League::Instance()->RefreshUI();
    CHECK(Launched::Comes([] { return ChampionController::RefreshedCache()->championUserInfoDto->maxWave == 1000; }));
}
