/*
 * Applies settings as the server sends them and reads them back as text or number. A value that is
 * no number gives no integer instead of a zero.
 */
#include "data/player/RemoteSettings.h"

#include <doctest/doctest.h>

#include "data/tables/GameTables.h"

using namespace kelvrax;

TEST_CASE("settings of the server win over the table, and a feature's own are replaced as a whole") {
    LoadGameTables();
    auto& settings = GetData<DataSettingKeyValue>();
    CHECK_FALSE(settings.GetValue("test.limit"));
    settings.LoadRemoteConfig({{"test.limit", "12"}, {"test.text", "soon"}});
    CHECK(settings.GetIntValue("test.limit") == 12);
    CHECK(settings.GetValue("test.text") == "soon");
    CHECK_FALSE(settings.GetIntValue("test.text"));

    RemoteGameConfigController::Apply({{"LordReturnLoginReward", "{}"}, {"", "x"}});
    CHECK(RemoteGameConfigController::Get("LordReturnLoginReward") == "{}");
    // An empty set takes the earlier reward away, as sets are replaced and not merged.
    RemoteGameConfigController::Apply({});
    CHECK(RemoteGameConfigController::Get("LordReturnLoginReward").empty());
}
