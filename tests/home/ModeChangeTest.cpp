#include <doctest/doctest.h>

#include "Launched.h"
#include "data/player/MemberInfo.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

TEST_CASE("Who chooses a difficulty comes to its home, with its own worlds") {
    Launched game;
    REQUIRE(game.Reaches("ProcedureScene"));
    MemberDataManager::SetGameGuideCompleted();
    MemberInfo::Change([](MemberInfoDto& member) { member.DifficultyMode = "Hell"; });
    OpenUIForm(EnumUIForm::ModeChange);
    REQUIRE(game.Tap("btnMode"));  // the first: normal
    REQUIRE(game.Reaches("ProcedureHome"));
    CHECK(MemberInfo::Get().DifficultyMode == "Normal");
    CHECK(game.Comes([] { return GetUIForm(EnumUIForm::HomeWorldSelect) != nullptr; }));
}
