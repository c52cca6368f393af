/*
 * Plays out what becomes of a league battle that the game left without settling it: the player may
 * return to it, give it up, or simply start the game again. CutOff leaves such a battle behind and
 * can start the game anew with a chosen connection. LeagueBattles::OfferToResume asks the player,
 * and WavesThatCount tells what the server has in the end. The waves that were reached should
 * count in each of these ways, as long as the season still takes them.
 */
#include "modes/league/LeagueBattles.h"

#include <doctest/doctest.h>

#include "Launched.h"
#include "engine/app/App.h"
#include "engine/app/TapClose.h"
#include "framework/PlayerWork.h"
#include "modes/league/LeagueSeason.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

namespace {

// Waits until the best wave is no longer marked as unsent, and only then asks for the details.
// Asked earlier, the number could be one that only the game knows.
int WavesThatCount() {
    REQUIRE(HttpPeer::WaitFor([] { return !ChampionDataManager::Last()->ToSync; }));
    REQUIRE(league::Await(ChampionController::GetDetail()));
    return ChampionController::GetMaxWave();
}

// Somebody whose game ends in the midst of a battle
struct CutOff : league::Season {
    CutOff() {
        MemberDataManager::AddMemberUnlockModelRecord("38");
        Join();
        Leave(ChampionStartModeEnum::Free, 8);
    }
    // The wave is recorded and never settled, which is just what a game that ends in mid-battle
    // leaves behind.
    static void Leave(ChampionStartModeEnum mode, int wave) {
        ChampionController::RecordWave(mode, wave, {.SlimeIds = {101}}, [] { return ChampionSummaryDto(); });
    }
    // The connection is changed only for the start steps: signing in and reopening come before it.
    // Afterwards it passes again, so whatever failed at the start can be made up for.
    void StartAgain(UnreliableWay::Mood connection = UnreliableWay::Passes) {
        SignIn("ann");
        Reopen();
        way.mood = connection;
        RunStartSteps();
        way.mood = UnreliableWay::Passes;
    }
};

}  // namespace

TEST_CASE("A battle that the game has left is forgotten only when the player gives it up") {
    const league::Season season;
    league::Season::Join();
    ChampionController::RecordWave(ChampionStartModeEnum::Free, 8, {.SlimeIds = {101}},
                                   [] { return ChampionSummaryDto(); });
    engine::Routines page;
    page.Start(LeagueBattles::OfferToResume());
    REQUIRE(HasUIForm(EnumUIForm::GetTimeFailed));
    engine::TapClose();
    CHECK(HasUIForm(EnumUIForm::GetTimeFailed));  // no key gives the match up
    engine::UIForms::CloseAll();                  // as the next scene does
    page.StopAll();
    // Stopping the page and closing its forms isn't an answer from the player, so the record must
    // still be there a frame later.
    engine::App::Frame(0.02f);
    REQUIRE(ChampionController::GetRecordData());

    page.Start(LeagueBattles::OfferToResume());
    const auto giveUp = [] { GetUIForm(EnumUIForm::GetTimeFailed)->Find<engine::Button>("_btnCancel")->Click(); };
    giveUp();
    CHECK(HasUIForm(EnumUIForm::GetTimeFailed));  // nor does a tap that was meant for what was there before
    // After 1.1 s the form takes the same tap that it ignored just after opening.
    engine::App::Frame(1.1f);
    giveUp();
    CHECK_FALSE(ChampionController::GetRecordData());
    // Giving up drops the battle, not its result: the 8 waves still reach the server.
    CHECK(WavesThatCount() == 8);
}

TEST_CASE("A battle that can't go on any more counts with the waves that it reached") {
    const league::Season season;
    league::Season::Join();
    // This record holds no slimes, so there is no team to go on with. No question is asked, and
    // its 12 waves are sent right away.
    ChampionController::RecordWave(ChampionStartModeEnum::ResumeAfterCrash, 12, {},
                                   [] { return ChampionSummaryDto(); });
    engine::Routines page;
    page.Start(LeagueBattles::OfferToResume());
    CHECK_FALSE(HasUIForm(EnumUIForm::GetTimeFailed));
    CHECK(WavesThatCount() == 12);
}

TEST_CASE("A battle that the game has left counts from the next start on, as long as the season takes waves") {
    // The second start comes after play has stopped, but waves are still taken then. Twenty
    // minutes later they aren't, and the player is left with 0.
    const std::pair<std::string, int> starts[] = {
        {"2026-05-06 02:00:00", 8}, {"2026-05-10 23:20:00", 8}, {"2026-05-10 23:40:00", 0}};
    for (const auto& [time, counted] : starts) {
        CAPTURE(time);
        // Each time needs a player of its own, as a battle that was counted in one round would
        // show up in the next.
        CutOff player;
        player.At(time);
        player.StartAgain();
        CHECK(WavesThatCount() == counted);
    }
}

TEST_CASE("Whoever returns to a battle that counts already goes on from its wave, and counts with the later ones") {
    CutOff player;
    player.StartAgain();
    // The start alone has sent the 8 waves, while the battle itself stays open.
    REQUIRE(WavesThatCount() == 8);
    const ChampionRecordDo* left = ChampionController::CheckCrashAndResume();
    REQUIRE(left);
    CHECK(left->StartWave == 9);
    CHECK(left->MaxWave == 0);  // so its end still knows a new record
    // The resumed battle is left again at a higher wave, and the next start has to raise the count
    // from 8 to 11.
    CutOff::Leave(ChampionStartModeEnum::ResumeAfterCrash, 11);
    player.StartAgain();
    CHECK(WavesThatCount() == 11);
    // Returning to a battle isn't another play, so the total stays at 1.
    CHECK(ChampionDataManager::Last()->PlayTotalCount == 1);
}

TEST_CASE("Who starts without a connection counts as soon as there is one, and can still return to the battle") {
    CutOff player;
    player.StartAgain(UnreliableWay::IsCut);
    engine::Routines home;
    // The question stays open while the waves are sent in the background, and sending them must
    // not take the battle away.
    home.Start(LeagueBattles::OfferToResume());
    PlayerWork::Start();
    // A single step of 31 s stands for the time that passes at home until the unsent wave is tried
    // again.
    PlayerWork::Run({.dt = 31, .real = 31});
    CHECK(HttpPeer::WaitFor([] { return ChampionController::GetMaxWave() == 8; }));
    CHECK(WavesThatCount() == 8);
    CHECK(ChampionController::CheckCrashAndResume());
    PlayerWork::Stop();
}
