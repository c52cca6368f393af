/*
 * Checks that a battle still marked in LevelFinish when the game ended is reported by the next
 * start and not by the one after. The test sets the marks, starts the game with a receiver that
 * gathers events by name, and searches their parameters.
 */
#include <doctest/doctest.h>

#include "Launched.h"
#include "data/player/analytics/BattleReports.h"
#include "framework/AppMetricaUtility.h"

using namespace kelvrax;

TEST_CASE("A battle that ended with the game is reported at the next start, once") {
    Launched game;
    REQUIRE(game.ComesHome());
    LevelFinish::Change([](LevelFinishDto& level) {
        level.IsFire = level.IsFireStage = level.T2 = true;
        // Wave 30 is what the report below has to turn into the wave type boss.
        level.WaveNumber = 30;
    });
    std::map<std::string, AppMetricaUtility::Parameters> reported;
    AppMetricaUtility::SetReceiver([&](const std::string& event, const AppMetricaUtility::Parameters& parameters,
                                       bool) { reported.emplace(event, parameters); });
    const auto has = [&](const char* event, std::string_view name, std::string_view value) {
        return std::ranges::any_of(reported[event], [&](const auto& parameter) {
            const auto* text = parameter.second.template Get<std::string>();
            return parameter.first == name && text && *text == value;
        });
    };
    game.Start();
    REQUIRE(game.Reaches("ProcedureHome"));
    CHECK(has("stage_finish", "wave_type", "boss"));
    CHECK(has("level_finish", "battle_t_2", ""));
    CHECK(has("login", "action", "login"));
    CHECK(has("technical", "step_name", "02_proceduregdpr"));

    // Emptied so that the second start is judged alone; its login shows that reports still arrive,
    // so the missing stage_finish means something.
    reported.clear();
    game.Start();
    REQUIRE(game.Reaches("ProcedureHome"));
    CHECK(reported.contains("login"));
    CHECK_FALSE(reported.contains("stage_finish"));
    // The receiver refers to the local map and must not outlive it.
    AppMetricaUtility::SetReceiver(nullptr);
}
