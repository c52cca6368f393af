#include "modes/league/LeagueBattles.h"

#include <doctest/doctest.h>

#include "engine/app/App.h"
#include "modes/league/LeagueSeason.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

TEST_CASE("A battle that the game has left is forgotten only when the player gives it up") {
    const league::Season season;
    league::Season::Join();
    ChampionController::RecordWave(ChampionStartModeEnum::Free, 8, {.SlimeIds = {101}},
                                   [] { return ChampionSummaryDto(); });
    engine::Routines page;
    page.Start(LeagueBattles::OfferToResume());
    REQUIRE(HasUIForm(EnumUIForm::GetTimeFailed));
    engine::UIForms::CloseAll();  // as the next scene does
    page.StopAll();
    engine::App::Frame(0.02f);
    REQUIRE(ChampionController::GetRecordData());

    page.Start(LeagueBattles::OfferToResume());
    GetUIForm(EnumUIForm::GetTimeFailed)->Find<engine::Button>("_btnCancel")->Click();
    CHECK_FALSE(ChampionController::GetRecordData());
}
