#include <doctest/doctest.h>

#include "Launched.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "home/popups/UnlockModelController.h"

using namespace kelvrax;

TEST_CASE("who closes the game while the league is presented is shown around there after the next start") {
    Launched player;
    player.server->SetTime(DateTimeUtility::Parse("2026-05-06 01:00:00"));  // a season begins
    player.Start();
    REQUIRE(Launched::ComesHome());
    UnlockModelController::Unlock(*GetData<DataSettingUnlockModel>().GetUnlockModelByName("League"));
    player.Start();
    const auto opens = [](EnumUIForm form) { return Launched::Comes([form] { return HasUIForm(form); }); };
    REQUIRE(opens(EnumUIForm::LeagueUnlock));
    CHECK(opens(EnumUIForm::Guide));
}

TEST_CASE("who opens the league before its news has come is shown around there, too") {
    Launched player;
    player.server->SetTime(DateTimeUtility::Parse("2026-05-06 01:00:00"));  // a season begins
    player.Start();
    REQUIRE(Launched::ComesHome());
    UnlockModelController::Unlock(*GetData<DataSettingUnlockModel>().GetUnlockModelByName("League"));
    OpenUIForm(EnumUIForm::League);
    CHECK(Launched::Comes([] { return HasUIForm(EnumUIForm::Guide); }));
}
