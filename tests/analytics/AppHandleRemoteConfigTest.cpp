/*
 * Checks how experiment groups travel from remote config texts and from an area sign-in to the
 * reports and the table overrides. The fixture listens to AppMetricaUtility and strings together
 * the text values it hears; a test takes that string and empties it after each step, so an empty
 * one means that nothing was reported. Group lists, overrides and the receiver are static and
 * outlive a test, so the fixture's destructor resets them.
 */
#include "analytics/AppHandleRemoteConfig.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/tables/TableOverrides.h"
#include "engine/app/Events.h"
#include "framework/AppMetricaUtility.h"
#include "net/login/AreaController.h"

using namespace kelvrax;

namespace {

const AppHandleRemoteConfig::Texts Config{
    {"experiment_name_Unlock", "Unlock_d"},
    {"Unlock_Shop", R"([{"table_name":"SettingUnlockModel","column_name":"Wave","row_id":2,"param_value":"5"}])"},
    {"experiment_name_Spawn", "Spawn_b"},
    {"Spawn_World_1",
     R"([{"table_name":"EnemySpawnTime","column_name":"EnemyLevelId","row_id":1,"param_value":"7"}])"}};

struct Experiments {
    PlayerFile file;
    std::string reported;

    Experiments() {
        AppMetricaUtility::SetReceiver([this](const std::string&, const auto& parameters, bool) {
            // Get returns a pointer that is used as it is, so this receiver suits reports whose
            // parameters are all text.
            for (const auto& [name, value] : parameters) reported += *value.template Get<std::string>() + " ";
        });
    }
    ~Experiments() {
        // The receiver holds this, so it has to go before the fixture does.
        AppMetricaUtility::SetReceiver(nullptr);
        AppHandleRemoteConfig::AbGroupList.clear();
        AppHandleRemoteConfig::AdGroups.clear();
        TableOverrides::Values.clear();
        TableOverrides::FailFlag = false;
    }
    // With loaded false the config stands for a service that gave no answer. Emptying the text on
    // return lets the next call see its own reports alone.
    std::string Start(const AppHandleRemoteConfig::Texts& config, bool loaded) {
        AppHandleRemoteConfig::GetRemoteDataTableList(config, loaded);
        AppHandleRemoteConfig::ab_group();
        return std::exchange(reported, "");
    }
};

}  // namespace

TEST_CASE("A player joins experiments, keeps them without the service, and leaves those that it ends") {
    Experiments game;
    CHECK(game.Start(Config, true) == "add Spawn:b,Unlock:d ");
    CHECK(TableOverrides::Values["SettingUnlockModel"][0].param_value == "5");
    // No answer isn't the end of an experiment: nothing is reported and both groups stay, as the
    // next line shows.
    CHECK(game.Start({}, false) == "");
    CHECK(AppHandleRemoteConfig::GetAbGroupNameList() == "Spawn:b/Unlock:d");

    auto changed = Config;
    changed.erase("experiment_name_Spawn");
    changed.erase("Spawn_World_1");
    CHECK(game.Start(changed, true) == "remove Spawn:b ");

    TableOverrides::FailFlag = true;
    CHECK(AppHandleRemoteConfig::GetAbGroupNameList() == "default");
}

TEST_CASE("Groups that try adverts are told once, and again when the server names none") {
    Experiments game;
    const auto signIn = [&](const char* group) {
        engine::Events::Fire(AreaSignInEventArgs{{.groupNameInterstitial = group}});
        // Dispatch runs before the text is taken, so that the handlers of the event have reported
        // by then.
        engine::Events::Dispatch();
        return std::exchange(game.reported, "");
    };
    CHECK(signIn("B") == "add interstitial_ad:B ");
    CHECK(signIn("B") == "");
    CHECK(AppHandleRemoteConfig::GetAbGroupNameList() == "interstitial_ad:B");
    CHECK(game.Start({}, false) == "");
    CHECK(signIn("") == "remove interstitial_ad:B ");
}
