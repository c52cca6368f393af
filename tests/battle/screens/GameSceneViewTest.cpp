/*
 * Launches the game and plays its first fight up to the stronger attack that the guide asks for.
 * Taps go to buttons by their ids, and Comes and Reaches wait until the game has got to a certain
 * state. The second test buys early and so gets past the guide.
 */
#include <doctest/doctest.h>

#include "FaultyDisk.h"
#include "Launched.h"
#include "battle/IProcedureSceneBase.h"
#include "battle/talents/GameTalentControl.h"
#include "framework/storage/StoreNowOrLater.h"

using namespace kelvrax;
using namespace kelvrax::engine;

TEST_CASE("the first fight waits until silver has made the attack stronger") {
    FaultyDisk disk;
    Launched game;
    Subscription prepared;
    std::string first;  // what the player taps before anything has fallen
    // doctest runs the whole body once for each subcase; this empty one is the plain course
    // without an extra tap or a full disk.
    SUBCASE("") {}
    SUBCASE("also of who looks at another page of talents") {
        first = "Tab02";
    }
    SUBCASE("also of who wants so many levels at once that nobody could pay them yet") {
        first = "ToggleMax";
    }
    SUBCASE("also while the disk is full") {
        // The subscription is held outside this block, because it has to last until the event
        // comes during the launch.
        prepared = Events::Subscribe<SyncPlayerInfo>([&](const SyncPlayerInfo&) { disk.Set(FaultyDisk::Full); });
    }
    REQUIRE(game.Reaches("ProcedureScene"));
    if (!first.empty()) REQUIRE(game.Tap(first));
    LevelControl& level = *Procedure::CurrentAs<IProcedureSceneBase>()->GetLevelControl();
    REQUIRE(game.Comes([&] { return level.Paused(); }));
    CHECK(level.Purse().KillEnemyCount == 1);

    const auto isPointed = [] {
        const Node* hand = App::Tree().Overlay().FindAnywhere("hand");
        return hand && hand->ActiveInTree();
    };
    // Each try closes the trouble form, if the full disk has brought one, and taps the guide on,
    // until the hand points.
    REQUIRE(game.Comes([&] {  // the guide has two lines to say
        if (UIForm* trouble = GetUIForm(EnumUIForm::Disconnect)) trouble->Find<Button>("_btnConfirm")->Click();
        if (UIForm* guide = GetUIForm(EnumUIForm::Guide)) guide->Find<Button>("allClose")->Click();
        return isPointed();
    }));
    CHECK_FALSE(MemberDataManager::IsGameGuideCompleted());
    // Silver, price and next value are read before the purchase, which changes them.
    const int silver = level.Purse().SilverNum;
    const GameTalentDto attack = *level.Talents().Shop().GetGameTalentDto(101, 1001);
    REQUIRE(game.Tap("UpdateLevel"));
    REQUIRE(game.Comes([&] { return !level.Paused(); }));
    CHECK(level.Purse().SilverNum == silver - attack.unlockSliver);
    CHECK(level.Talents().Fortress(101).attack == attack.nextAttribute);
    CHECK_FALSE(isPointed());
    disk.Set(FaultyDisk::None);
    StoreNowOrLater([] {});  // with it all that waits
    CHECK(MemberDataManager::IsGameGuideCompleted());
}

TEST_CASE("who makes the attack stronger before the first enemy has fallen needs no guide, and gets the other tabs") {
    Launched game;
    REQUIRE(game.Reaches("ProcedureScene"));
    REQUIRE(game.Tap("UpdateLevel"));
    REQUIRE(game.Comes([] { return MemberDataManager::IsGameGuideCompleted(); }));
    CHECK(App::Tree().Overlay().FindAnywhere("Tab03")->Get<Button>()->Interactable());
}
