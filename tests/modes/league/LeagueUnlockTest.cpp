/*
 * Plays a launched game through the opening of the league: its announcement, the guide that
 * follows, and the change from one phase to the next. The cases set the server's clock to a moment
 * of a season, bring the player home, unlock the league and then wait for forms or events to come.
 * They differ in what gets in between: a restart, an early visit, a later phase or a transition.
 */
#include <doctest/doctest.h>

#include "Launched.h"
#include "UnreliableWay.h"
#include "data/player/GuideSpines.h"
#include "data/player/events/EventRun.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "home/popups/HomePopups.h"
#include "home/popups/UnlockModelController.h"
#include "home/tabs/HomeBottomTab.h"
#include "modes/league/ChampionController.h"
#include "modes/league/LeagueGuide.h"
#include "ui/guide/GuideMaskNode.h"

using namespace kelvrax;

TEST_CASE("who closes the game while the league is presented is shown around there after the next start") {
    Launched player;
    player.server->SetTime(DateTimeUtility::Parse("2026-05-06 01:00:00"));  // a season begins
    player.Start();
    REQUIRE(Launched::ComesHome());
    UnlockModelController::Unlock(*GetData<DataSettingUnlockModel>().GetUnlockModelByName("League"));
    // Written before the second Start, so that the new start finds the league's guide in the
    // record.
    MemberDataManager::SetMemberGuideAnimRecord({"SlimeHard_Enter", "League"});  // the hard worlds may wait longer
    player.Start();
    const auto opens = [](EnumUIForm form) { return Launched::Comes([form] { return HasUIForm(form); }); };
    REQUIRE(opens(EnumUIForm::LeagueUnlock));
    Fire(RunEventArgs{"golf"});  // other events begin, too
    REQUIRE(opens(EnumUIForm::Guide));
    // Closing the guide's form is not the end of it: the mask with the hand has to follow.
    GetUIForm(EnumUIForm::Guide)->Close();
    REQUIRE(Launched::Comes(GuideMaskNode::IsOpen));
    CHECK_FALSE(HomeBottomTab::Instance()->Find<Node>("showdom")->Active());  // it would lie over what the hand shows
}

TEST_CASE("who opens the league before its news has come is shown around there, too") {
    Launched player;
    player.server->SetTime(DateTimeUtility::Parse("2026-05-06 01:00:00"));  // a season begins
    player.Start();
    REQUIRE(Launched::ComesHome());
    UnlockModelController::Unlock(*GetData<DataSettingUnlockModel>().GetUnlockModelByName("League"));
    // The league is opened directly, without its announcement, and the guide must come all the
    // same.
    OpenUIForm(EnumUIForm::League);
    CHECK(Launched::Comes([] { return HasUIForm(EnumUIForm::Guide); }));
}

TEST_CASE("the league goes on from phase to phase also on the day on which it has opened") {
    Launched player;
    const auto goTo = [&player](const char* time) {
        player.server->SetTime(DateTimeUtility::Parse(time));
        // The second call comes while the game is running, so its own clock has to jump along with
        // the server's.
        ServerTimeComponent::SetServerTime(DateTimeUtility::Parse(time));
    };
    goTo("2026-05-10 21:00:00");
    player.Start();
    REQUIRE(Launched::ComesHome());
    UnlockModelController::Unlock(*GetData<DataSettingUnlockModel>().GetUnlockModelByName("League"));
    Fire(PopHomeDailyEventArgs{"ProcedureScene"});
    // The daily popups must be through with the guide first, so that the case goes on from an
    // ordinary home screen.
    REQUIRE(Launched::Comes([] { return !LeagueGuide::IsDue(); }));
    REQUIRE(ChampionController::Status() == ChampionStatus::Playing);
    bool goesOn = false;
    // The flag is only ever raised, so an event of another run that follows the league's does not
    // clear it.
    const auto heard = engine::Events::Subscribe<RunEventArgs>(
        [&goesOn](const RunEventArgs& changed) { goesOn |= changed.run == "league"; });
    goTo("2026-05-10 22:00:10");
    // The season is still being played on Sunday at 21:00; ten seconds after 22:00 the league must
    // announce a change. Each try updates the runs itself, so the case does not depend on when the
    // game would do so.
    CHECK(Launched::Comes([&goesOn] {
        Runs::Instance().Update();
        return goesOn;
    }));
}

TEST_CASE("who leaves the castle before the server has told of the league hears of the season after coming back") {
    Launched player;
    player.server->SetTime(DateTimeUtility::Parse("2026-05-06 01:00:00"));  // a season begins
    player.Start();
    REQUIRE(Launched::ComesHome());
    player.Start();
    REQUIRE(Launched::Comes([] { return HomePopups::IsFree(); }));
    // Fifteen frames of 0.05 let three quarters of a second go by in the game.
    const auto pass = [] {
        for (int frame = 0; frame < 15; ++frame) engine::App::Frame(0.05f);
    };
    pass();
    UnreliableWay way(player.server->Url());
    Requests::SetBaseUrl(way.Url());
    // Slowed down before the unlocking, so that the news of the league is still on its way when
    // the transition begins.
    way.delay = 2000;
    UnlockModelController::Unlock(*GetData<DataSettingUnlockModel>().GetUnlockModelByName("League"));
    Fire(PopHomeDailyEventArgs{"ProcedureScene"});
    pass();
    CATransition::Show({});
    // The guide stops being due while the transition still covers the castle. That is the moment
    // at which the announcement could wrongly open.
    REQUIRE(Launched::Comes([] { return !LeagueGuide::IsDue(); }));
    pass();
    CHECK_FALSE(HasUIForm(EnumUIForm::LeagueUnlock));
    CATransition::Hide();
    // Nothing new is fired here: the end of the transition alone has to bring the announcement
    // that was held back.
    CHECK(Launched::Comes([] { return HasUIForm(EnumUIForm::LeagueUnlock); }));
}
