#include <doctest/doctest.h>

#include "Launched.h"
#include "battle/IProcedureSceneBase.h"
#include "battle/talents/GameTalentControl.h"

using namespace kelvrax;
using namespace kelvrax::engine;

TEST_CASE("the first fight waits until silver has made the attack stronger") {
    Launched game;
    REQUIRE(game.Reaches("ProcedureScene"));
    LevelControl& level = *Procedure::CurrentAs<IProcedureSceneBase>()->GetLevelControl();
    REQUIRE(game.Comes([&] { return level.Paused(); }));
    CHECK(level.Purse().KillEnemyCount == 1);

    const auto isPointed = [] {
        const Node* hand = App::Tree().Overlay().FindAnywhere("hand");
        return hand && hand->ActiveInTree();
    };
    REQUIRE(game.Comes([&] {  // the guide has two lines to say
        if (UIForm* guide = GetUIForm(EnumUIForm::Guide)) guide->Find<Button>("allClose")->Click();
        return isPointed();
    }));
    CHECK_FALSE(MemberDataManager::IsGameGuideCompleted());
    const int silver = level.Purse().SilverNum;
    const GameTalentDto attack = *level.Talents().Shop().GetGameTalentDto(101, 1001);
    REQUIRE(game.Tap("UpdateLevel"));
    REQUIRE(game.Comes([&] { return !level.Paused(); }));
    CHECK(level.Purse().SilverNum == silver - attack.unlockSliver);
    CHECK(level.Talents().Fortress(101).attack == attack.nextAttribute);
    CHECK(MemberDataManager::IsGameGuideCompleted());
    CHECK_FALSE(isPointed());
}
