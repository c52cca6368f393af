/*
 * Listens to what goes to the statistics while a player enters a game in one run and again in the
 * next, and checks that the report on the ended run comes with the later entry, and once.
 */
#include "minigames/hall/MiniGameReports.h"

#include "framework/AppMetricaUtility.h"
#include "minigames/hall/GamePlayer.h"

using namespace kelvrax;

TEST_CASE("When the next run of a game has begun, the statistics hear once how the last one ended") {
    const struct {
        const char *game, *event, *first, *next, *dates;
    } cases[] = {
        {"golf", "golf_season_rewards", "2026-05-01 12:00:00", "2026-05-26 12:00:00", "2026-04-27/2026-05-04"},
        {"dragon", "dragon_orb_season_rewards", "2026-05-12 12:00:00", "2026-06-09 12:00:00", "2026-05-11/2026-05-18"},
    };
    for (const auto& [game, event, first, next, dates] : cases) {
        CAPTURE(game);
        std::vector<Parameters> seasons;
        // The receiver is set before the player exists, so that no early report is missed.
        AppMetricaUtility::SetReceiver([&](const std::string& name, const Parameters& about, bool) {
            if (name == event) seasons.push_back(about);
        });
        GamePlayer player(first);
        for (int i = 0; i < 2; ++i) GamePlayer::Enter(game);
        CHECK(seasons.empty());
        player.At(next);
        // The second visit in the same run must not report again.
        for (int i = 0; i < 2; ++i) GamePlayer::Enter(game);
        REQUIRE(seasons.size() == 1);
        CHECK(seasons[0].back().first == "start_end_date");
        // The dates go from the run's Monday to the Monday after it: golf's last day is May 3, its
        // end May 4.
        CHECK(*seasons[0].back().second.Get<std::string>() == dates);
        const bool isText = seasons[0].front().second.Get<std::string>() != nullptr;  // the server's id
        CHECK(isText == (std::string_view(game) == "dragon"));
        // The receiver holds a reference to this round's list and has to go before the list does.
        AppMetricaUtility::SetReceiver({});
    }
}
