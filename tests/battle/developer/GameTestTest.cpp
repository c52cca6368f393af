/*
 * Launches the game, starts a battle and checks two helps for developers: a switch that turns hits
 * into nothing, and buttons that win the battle. The switch lies in GameTestData, which all tests
 * share, so a guard object puts it and the build flag back.
 */
#include <doctest/doctest.h>

#include "Launched.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/developer/GameTestData.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "engine/device/Device.h"
#include "engine/draw/Sprite.h"
#include "tools/chapters/Chapter.h"

using namespace kelvrax;
using namespace kelvrax::engine;

namespace {

// Cleans up in its destructor, so a REQUIRE that fails and leaves the test early doesn't leak the
// settings into later tests.
struct Developer {
    Developer() { Device::SetDevelopmentBuild(true); }
    ~Developer() {
        GameTestData::GetInstance() = {};
        Device::SetDevelopmentBuild(false);
    }
};

}  // namespace

TEST_CASE("Developers switch hits off, which players never notice, and win a battle with a tap") {
    Launched game;
    REQUIRE(game.Reaches("ProcedureScene"));
    MemberDataManager::SetGameGuideCompleted();
    const Developer developer;
    const Chapter battle(1, {101}, 3);
    CombatEntity& hero = Chapter::Level()->Towers().MainEntityTower()->Combat();
    const auto hit = [&hero] { return DamageActionEx::Create(&hero, &hero, 10.f).ApplyDamage(); };
    const float usual = hit();
    CHECK(usual > 0);
    GameTestData::GetInstance().isTowerAttackZero = true;
    CHECK(hit() == 0);
    Device::SetDevelopmentBuild(false);
    // The switch is still on here, but it counts only in a development build.
    CHECK(hit() == usual);

    REQUIRE(game.Tap("_showBtn"));
    REQUIRE(game.Tap("_completeBtn"));
    CHECK(game.Comes([] { return GetUIForm(EnumUIForm::GameOverSuccess) != nullptr; }));
    Sprites::Wait();  // the program ends now, and its pictures are still being drawn
}
