/*
 * Checks that a cell changed by an experiment is in use once the game gets home, and that one
 * value that can't be used throws out the experiments as a whole. Each start enters the procedure
 * for remote tables, fires a config with a single cell and reads the table again at home.
 */
#include <doctest/doctest.h>

#include "Launched.h"
#include "analytics/AppHandleRemoteConfig.h"
#include "data/tables/TableOverrides.h"
#include "data/tables/unlocks/DataSettingUnlockSpeed.h"

using namespace kelvrax;

TEST_CASE("Players of an experiment start with its tables, and others with the usual ones") {
    Launched game;
    REQUIRE(game.ComesHome());
    const auto wave = [] { return GetData<DataSettingUnlockSpeed>().GetDetail().Wave; };
    const int usual = wave();
    const auto start = [&](const std::string& table, const std::string& column, const std::string& value) {
        // Entered before the config is fired, so that the procedure is there to hear it.
        engine::Procedure::Change("ProcedurePreloadRemoteTable");
        const std::string cell = fmt::format(
            R"([{{"table_name":"{}","column_name":"{}","row_id":1,"param_value":"{}"}}])", table, column, value);
        engine::Events::Fire(
            LoadRemoteConfigSuccessEventArgs{{{"experiment_name_Speed", "Speed_b"}, {"Speed_First", cell}}});
        REQUIRE(game.Reaches("ProcedureHome"));
    };
    start("SettingUnlockSpeed", "Wave", "77");
    CHECK(wave() == 77);
    CHECK(AppHandleRemoteConfig::GetAbGroupNameList() == "Speed:b");
    start("GameWorld", "RealWorldId", "2");  // there is such a chapter: nothing of the experiments can be used
    CHECK(wave() == usual);
    CHECK(AppHandleRemoteConfig::GetAbGroupNameList() == "default");
    // These are static and would carry the failed experiment into later tests.
    TableOverrides::Values.clear();
    TableOverrides::SuccessList.clear();
    TableOverrides::FailFlag = false;
    AppHandleRemoteConfig::AbGroupList.clear();
}
