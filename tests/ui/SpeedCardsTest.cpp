/*
 * Uses a speed card with an empty bag and then with two cards, and checks the speed and the count
 * after each try.
 */
#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/player/boosts/Boosts.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialsController.h"
#include "data/tables/GameTables.h"
#include "engine/app/UIForm.h"
#include "framework/ServerTimeComponent.h"

using namespace kelvrax;

TEST_CASE("a speed card from the bag is used up, and without one nothing gets faster") {
    LoadGameTables();
    const PlayerFile file;
    const int card = EnumMaterial::X5SpeedOneHour;
    // This asks about the kind of material and not the bag: it holds without a card, while
    // UseMaterial fails below.
    CHECK(MaterialsController::CanUseMaterial(card));
    CHECK_FALSE(MaterialsController::CanUseMaterial(EnumMaterial::X5Speed));
    CHECK_FALSE(MaterialsController::UseMaterial(card, {}));
    CHECK_FALSE(MemberDataManager::GetMember5XSpeedOneDaySpeedStatus());
    // Two cards tell the use of one from an emptied bag.
    MaterialDataManager::AddMaterialCount(card, 2);
    CHECK(MaterialsController::UseMaterial(card, {}));
    CHECK(MemberDataManager::GetMember5XSpeedOneDaySpeedStatus());
    CHECK(MaterialDataManager::GetMaterialCount(card) == 1);
    engine::UIForms::CloseAll();
}
