#include <doctest/doctest.h>

#include "Launched.h"
#include "data/player/MemberInfo.h"
#include "home/worlds/HomeWorldSelect.h"
#include "modes/league/League.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

TEST_CASE("Who chooses a difficulty comes to its home, with its own worlds") {
    Launched game;
    REQUIRE(game.Reaches("ProcedureScene"));
    MemberDataManager::SetGameGuideCompleted();
    MemberInfo::Change([](MemberInfoDto& member) { member.DifficultyMode = "Hell"; });
    OpenUIForm(EnumUIForm::DifficultyModes);
    REQUIRE(game.Tap("btnEnterNormal"));
    REQUIRE(game.Reaches("ProcedureHome"));
    CHECK(MemberInfo::Get().DifficultyMode == "Normal");
    CHECK(game.Comes([] { return GetUIForm(EnumUIForm::HomeWorldSelect) != nullptr; }));
}

TEST_CASE("The league is found from the castle, and matches its player with 29 others") {
    Launched game;
    const DateTime wednesday = DateTimeUtility::Parse("2026-12-30 10:00:00");
    game.server->SetTime(wednesday);
    REQUIRE(game.Reaches("ProcedureScene"));
    REQUIRE(Launched::ComesHome());
    ServerTimeComponent::SetServerTime(wednesday);
    for (int frame = 0; frame < 60; ++frame) engine::App::Frame(0.05f);  // the cover of the screen goes
    MemberDataManager::AddMemberUnlockModelRecord("38");
    HomeWorldSelect::Instance()->ShowModeButton();
    REQUIRE(Launched::Tap("btnModeChange"));
    REQUIRE(Launched::Comes([] { return HasUIForm(EnumUIForm::ModeChange); }));
    const auto cards = GetUIForm(EnumUIForm::ModeChange)->Find<engine::ViewList>("modes")->Views();
    REQUIRE(cards.size() == 3);
    cards[1]->Find<Button>("btnMode")->Click();
    REQUIRE(game.Reaches("ProcedureLeagueHome"));
    const auto shows = [](const char* id) {
        const League* page = League::Instance();
        return page && page->Find<Node>(id)->ActiveInTree();
    };
    REQUIRE(Launched::Comes([&] { return shows("noJoinNode"); }));
    const int slimes = ChampionController::Current()->GetSlimeCount();
    std::vector<MultiTowerSelectDataDto> team;
    for (int place = 1; place <= slimes; ++place) team.push_back({{}, 100 + place, place, "Champion"});
    ChampionController::SetSlimeSelections(team);
    std::optional<ChampionController::Match> match;
    League::Instance()->Run([](std::optional<ChampionController::Match>* result) -> Task<> {
        *result = co_await ChampionController::MatchAndPlay();
    }(&match));
    REQUIRE(Launched::Comes([&] { return match.has_value(); }));
    CHECK(match->result == ChampionController::MatchResult::Matched);
    League::Instance()->RefreshUI();
    REQUIRE(Launched::Comes([&] { return shows("haveJoinNode"); }));
    std::size_t rows = 0;
    for (const char* list : {"upList", "middleList", "downList"})
        rows += League::Instance()->Find<engine::ViewList>(list)->Views().size();
    CHECK(rows == 30);
    CHECK(shows("battleNode"));
}
