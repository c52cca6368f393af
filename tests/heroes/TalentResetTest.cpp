/*
 * Checks what using a reset card does to talents, gold, the chosen dragon and the card itself,
 * including the two cases in which there is nothing to reset.
 */
#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/DragonGuideRecord.h"
#include "data/player/MemberInfo.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialsController.h"
#include "data/player/talents/Talents.h"
#include "data/tables/GameTables.h"
#include "data/tables/heroes/DataTalents.h"
#include "engine/app/Events.h"
#include "engine/app/UIForm.h"
#include "framework/events/TaskRenewEventArgs.h"

using namespace kelvrax;
using namespace kelvrax::MemberDataManager;

TEST_CASE("a reset card gives all gold back that talents have cost, and isn't used up for nothing") {
    const Player file;
    const int card = EnumMaterial::ResetTalentCard;
    MaterialDataManager::AddMaterialCount(card, 2);
    // Level 1 has cost nothing, so the card is refused and both cards remain.
    SetTalent(1001, 1);
    CHECK_FALSE(MaterialsController::UseMaterial(card, {}));
    CHECK(MaterialDataManager::GetMaterialCount(card) == 2);

    SetTalent(1001, 3);
    SetTalent(1051, 2);
    DragonGuide::Change([](DragonGuideRecord& guide) { guide.SelectDragon = 1; });
    const auto price = [](int talent, int level) {
        return GetData<DataSettingTalent>().GetSettingTalentDtoFromMap(talent, level)->Coins;
    };
    // A talent at level n has cost the prices of levels 1 to n - 1: two steps for 1001 at level 3,
    // one step for 1051 at level 2.
    const std::int64_t spent = price(1001, 1) + price(1001, 2) + price(1051, 1), before = MemberInfo::Get().CoinsRes;
    // Delivers what the preparation has queued before anyone listens, so that the count starts
    // with the card alone.
    engine::Events::Dispatch();
    int earned = 0;
    const auto progress = engine::Events::Subscribe<TaskRenewEventArgs>([&](const auto&) { ++earned; });
    CHECK(MaterialsController::UseMaterial(card, {}));
    engine::Events::Dispatch();
    // Gold that comes back isn't gold earned, so it must not send task progress.
    CHECK(earned == 0);
    CHECK(MemberInfo::Get().CoinsRes - before == spent);
    // An ordinary talent falls back to level 1, while a dragon's talent is removed along with the
    // choice of the dragon.
    CHECK(Talents::Find(1001).TalentLevel == 1);
    CHECK_FALSE(Talents::Has(1051));
    CHECK(DragonGuide::Get().SelectDragon == 0);
    CHECK(MaterialDataManager::GetMaterialCount(card) == 1);
    // After the reset there is nothing left to give back, so the last card is refused as well.
    CHECK_FALSE(MaterialsController::UseMaterial(card, {}));
    engine::UIForms::CloseAll();
}
