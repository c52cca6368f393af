#include "modes/league/LeagueBattles.h"

#include <doctest/doctest.h>

#include "engine/app/App.h"
#include "modes/league/LeagueSeason.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

namespace {

int WavesThatCount() {
    REQUIRE(HttpPeer::WaitFor([] { return !ChampionDataManager::Last()->ToSync; }));
    REQUIRE(league::Await(ChampionController::GetDetail()));
    return ChampionController::GetMaxWave();
}

}  // namespace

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
    CHECK(WavesThatCount() == 8);
}

TEST_CASE("A battle that can't go on any more counts with the waves that it reached") {
    const league::Season season;
    league::Season::Join();
    ChampionController::RecordWave(ChampionStartModeEnum::ResumeAfterCrash, 12, {},
                                   [] { return ChampionSummaryDto(); });
    engine::Routines page;
    page.Start(LeagueBattles::OfferToResume());
    CHECK_FALSE(HasUIForm(EnumUIForm::GetTimeFailed));
    CHECK(WavesThatCount() == 12);
}
