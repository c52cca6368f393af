/*
 * Checks which league actions reach analytics and when, and how battles and waves are counted. A
 * receiver takes the place of the real one and turns each league_action into a text such as "start
 * 1", while a season with its own server lets a case move the clock. Taking the texts empties the
 * list, so a check sees only what has been told since the one before.
 */
#include "modes/league/LeagueReports.h"

#include <doctest/doctest.h>

#include "FaultyDisk.h"
#include "data/player/GuideSpines.h"
#include "engine/app/App.h"
#include "framework/AppMetricaUtility.h"
#include "framework/storage/StoreNowOrLater.h"
#include "modes/league/LeagueSeason.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

namespace {

// The league's actions, with the number of the season as the player counts them.
struct Told {
    // The receiver holds this pointer, so a Told must stay where it was built until its destructor
    // takes the receiver out again.
    Told() {
        AppMetricaUtility::SetReceiver([this](const std::string& name, const Parameters& parameters, bool) {
            // Other events are dropped before the lookups below, which rely on both keys being
            // there.
            if (name != "league_action") return;
            const auto get = [&](const std::string& key) {
                return std::ranges::find(parameters, key, [](const auto& each) { return each.first; })->second;
            };
            actions.push_back(*get("action").Get<std::string>() + " " +
                              std::to_string(*get("league_num").Get<std::int64_t>()));
        });
    }
    ~Told() { AppMetricaUtility::SetReceiver({}); }
    std::vector<std::string> Take() { return std::exchange(actions, {}); }
    std::vector<std::string> actions;
};
using Actions = std::vector<std::string>;

}  // namespace

TEST_CASE("Each season is told once: its beginning, its end, its rewards") {
    league::Season season;
    Told told;
    LeagueReports::league_action_end_battle(RankEnum::Bronze, 8);
    CHECK(told.Take().empty());  // nobody has told the player of the league yet
    LeagueReports::Begin(RankEnum::Bronze);
    CHECK(told.Take() == Actions{"start 1"});
    // Nobody has joined yet, so a second Begin tells the same start again and no end.
    LeagueReports::Begin(RankEnum::Bronze);
    CHECK(told.Take() == Actions{"start 1"});
    league::Season::Join();
    season.At("2026-05-11 00:00:01");
    REQUIRE(league::Await(ChampionController::GetDetail()));
    // Just after midnight on Monday the joined season is over. The first Begin tells its end and
    // its rewards along with the start; the second has only the start left to tell.
    for (const Actions& expected : {Actions{"end 1", "reward_ready 1", "start 1"}, Actions{"start 1"}}) {
        LeagueReports::Begin(RankEnum::Bronze);
        CHECK(told.Take() == expected);
    }
    season.At("2026-05-13 01:00:00");
    REQUIRE(league::Await(ChampionController::GetDetail()));
    LeagueReports::Begin(RankEnum::Silver);
    // The next Wednesday opens another season, so the old one is closed under number 1 and the new
    // one starts as 2.
    CHECK(told.Take() == Actions{"league_close 1", "start 2"});
}

TEST_CASE("A season's announcement goes by itself while the disk is full, its guide follows, and it is told later") {
    FaultyDisk disk;
    const league::Season season;
    Told told;
    MemberDataManager::SetMemberGuideAnimRecord({"League"});
    disk.Set(FaultyDisk::Full);
    StoreNowOrLater([] { LeagueReports::AddGameCount(RankEnum::Gold); });  // others wait, too
    OpenUIForm(EnumUIForm::LeagueUnlock, std::string("Bronze"));
    REQUIRE(HasUIForm(EnumUIForm::LeagueUnlock));
    // Thirty frames of 0.1 make three seconds of game time, in which nobody taps anything: the
    // announcement has to close by itself.
    for (int frame = 0; frame < 30; ++frame) {
        engine::App::Frame(0.1f);
        engine::App::FrameEnd();
    }
    // Without a write that really failed, the checks below would prove nothing about a full disk.
    CHECK(disk.Happened());
    CHECK_FALSE(HasUIForm(EnumUIForm::LeagueUnlock));
    CHECK(HasUIForm(EnumUIForm::Guide));
    CHECK_FALSE(ChampionController::IsOpenCurrentDialog());  // nor does it come again
    disk.Set(FaultyDisk::None);
    StoreNowOrLater([] {});  // with it all that waits
    CHECK(told.Take() == Actions{"start 1"});
    CHECK_FALSE(ChampionController::IsOpenCurrentDialog());
    engine::UIForms::CloseAll();
}

TEST_CASE("Battles are counted by level, and waves anew in each season") {
    league::Season season;
    CHECK(LeagueReports::AddGameCount(RankEnum::Gold) == 1);
    CHECK(LeagueReports::AddGameCount(RankEnum::Gold) == 2);
    CHECK(LeagueReports::AddGameCount(RankEnum::Silver) == 1);
    CHECK(LeagueReports::AddWaveGameCount(RankEnum::Gold, 3) == 1);
    CHECK(LeagueReports::AddWaveGameCount(RankEnum::Gold, 3) == 2);
    LeagueReports::DeleteLeagueWorldWaveDto();
    CHECK(LeagueReports::AddWaveGameCount(RankEnum::Gold, 3) == 1);
    // Clearing the waves leaves the battles alone: Gold had 2 and goes on to 3, while its wave 3
    // began again at 1.
    CHECK(LeagueReports::AddGameCount(RankEnum::Gold) == 3);
}
