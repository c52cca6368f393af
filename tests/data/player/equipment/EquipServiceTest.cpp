/*
 * Checks how worn pieces add up to attributes. The level comes from the part a piece is worn on
 * and the row from its quality, so both must be set before the sum is taken.
 */
#include "data/player/equipment/EquipService.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/equipment/EquipController.h"
#include "data/player/equipment/Equips.h"
#include "data/player/talents/Loadout.h"
#include "data/tables/GameTables.h"
#include "data/tables/equipment/DataSettingEquipLv.h"

using namespace kelvrax;

TEST_CASE("worn equipment gives what its part's level is worth; what no table knows gives nothing") {
    const Player file;
    CHECK(EquipService::FindMemberWearEquipAttributeDto(Loadout::OfPlayer()).atk == 0);
    MemberWearEquip weapon, unknown;
    weapon.Key = "11";
    weapon.BackEquipId = "a";
    weapon.EquipmentQualityId = 10031103;
    unknown.Key = "12";
    unknown.BackEquipId = "b";
    // No table has a row for 99. It must add nothing, so that the sum equals the weapon's row
    // alone.
    unknown.EquipmentQualityId = 99;
    MemberEquipDataManager::SetMemberWearEquips({weapon, unknown});
    // The weapon itself was given no level, so only part 11's level 3 can lead to the expected
    // row.
    EquipController::SaveEquipPartLevel(11, 3);
    const auto* row = GetData<DataSettingEquipLv>().FindSettingEquipmentLvDto(3, weapon.EquipmentQualityId);
    REQUIRE(row);
    const auto sum = EquipService::FindMemberWearEquipAttributeDto(Loadout::OfPlayer());
    CHECK(sum.atk == row->Attack);
    CHECK(sum.health == row->Health);
}
