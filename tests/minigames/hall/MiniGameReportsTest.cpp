#include "minigames/hall/MiniGameReports.h"

#include "framework/AppMetricaUtility.h"
#include "minigames/hall/GamePlayer.h"

using namespace kelvrax;

TEST_CASE("When the next run of a game has begun, the statistics hear once how the last one ended") {
    std::vector<Parameters> seasons;
    AppMetricaUtility::SetReceiver([&](const std::string& name, const Parameters& about, bool) {
        if (name == "golf_season_rewards") seasons.push_back(about);
    });
    GamePlayer player;
    for (int i = 0; i < 2; ++i) GamePlayer::Enter("golf");
    CHECK(seasons.empty());
    player.At("2026-05-26 12:00:00");
    for (int i = 0; i < 2; ++i) GamePlayer::Enter("golf");
    REQUIRE(seasons.size() == 1);
    CHECK(seasons[0].back().first == "start_end_date");
    CHECK(*seasons[0].back().second.Get<std::string>() == "2026-04-27/2026-05-04");
    AppMetricaUtility::SetReceiver({});
}
