/*
 * Checks plans of equipment and of runes. A plan is filled either from what is worn or slot by
 * slot, and wearing it replaces everything worn, including slots it leaves empty. The plan's
 * IsEquip flag tells whether it is still what the player wears.
 */
#include "data/player/equipment/GearPresetsManager.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/player/equipment/EquipController.h"
#include "data/player/equipment/Equips.h"
#include "data/player/equipment/InscriptionDataManager.h"
#include "data/tables/GameTables.h"

using namespace kelvrax;
using Manager = GearPresetsManager;

namespace {

// Goes through parts 11 to 14 in order and skips bare ones, so "abc" means that three parts are
// worn.
std::string Worn() {
    std::string ids;
    for (int part = 11; part <= 14; ++part)
        if (const auto* worn = MemberEquipDataManager::Worn::Get(std::to_string(part))) ids += worn->BackEquipId;
    return ids;
}

}  // namespace

TEST_CASE("a plan is worn as it stands, and left as soon as something else is worn") {
    LoadGameTables();
    PlayerFile file;
    std::vector<MemberOwnEquip> pieces;
    // The pieces a and d are both for part 11, so wearing one takes the other off; b is for part
    // 12 and c for part 13.
    for (const auto& [id, quality] : {std::pair("a", 1011104), {"b", 1011203}, {"c", 1011303}, {"d", 1011102}})
        pieces.push_back({{}, id, quality / 100, 1, quality});
    MemberDataManager::SetMemberOwnEquips(pieces);
    const auto wear = [](const std::string& id) {
        for (const auto& piece : EquipController::FindMemberEquipList())
            if (piece->BackEquipId == id) EquipController::Equip(*piece);
    };
    for (const char* id : {"a", "b", "c"}) wear(id);
    Manager::ImportCurrentEquipsToPlan(2);
    Manager::SetEquipPreset(1, {.PartId = 11, .BackId = "d"});
    // No such piece is in the pack, so part 12 stays bare when the plan is worn.
    Manager::SetEquipPreset(1, {.PartId = 12, .BackId = "gone"});

    Manager::WearEquipPlan(1);
    // Part 13 is bare as well, because plan 1 says nothing about it.
    CHECK(Worn() == "d");
    CHECK(Manager::GetEquipPreset(1).IsEquip);
    Manager::WearEquipPlan(2);
    CHECK(Worn() == "abc");
    CHECK_FALSE(Manager::GetEquipPreset(1).IsEquip);
    CHECK(Manager::GetEquipPreset(2).IsEquip);
    // Takes the place of a, so what is worn no longer matches plan 2.
    wear("d");
    CHECK_FALSE(Manager::GetEquipPreset(2).IsEquip);

    CHECK(Manager::EditEquipPlanName(1, "Boss"));
    CHECK_FALSE(Manager::EditEquipPlanName(2, "Boss"));
    // Names must differ among plans of one sort only. The default name of a plan that was never
    // renamed counts as taken too.
    CHECK(Manager::EditRunePlanName(2, "Boss"));
    CHECK_FALSE(Manager::EditEquipPlanName(2, Manager::NameOf(Manager::GetEquipPreset(3))));
    CHECK(Manager::GetEquipPresets().size() == 10);
    MemberGearPlanPresets old;  // as old versions named them
    old.Plan = 7;
    old.PlanName = "预设 7";
    CHECK(Manager::NameOf(old) == Manager::NameOf(Manager::GetEquipPreset(7)));
}

TEST_CASE("a plan of runes fills its sockets and empties all others") {
    LoadGameTables();
    PlayerFile file;
    const auto& rows = GetData<DataSettingInscriptionLoader>();
    // In order: runes 15 and 25 for the weapon, and rune 15 for the clothes.
    const auto runes =
        InscriptionDataManager::AddAll({rows.GetById(15, EquipPartEnum::WUQI), rows.GetById(25, EquipPartEnum::WUQI),
                                        rows.GetById(15, EquipPartEnum::YIFU)});
    Manager::SetRunePreset(4, {.PartId = 11, .PresetIndex = 3, .MemberRuneId = runes[0].Id});
    Manager::SetRunePreset(4, {.PartId = 11, .PresetIndex = 1, .MemberRuneId = runes[1].Id});
    Manager::SetRunePreset(4, {.PartId = 11, .PresetIndex = 1});  // empty again
    // Gives the talents in the part's other sockets. Beside socket 1 that is the rune in socket 3;
    // beside socket 3 there is none, since socket 1 was emptied.
    CHECK(Manager::TalentsBeside(4, 11, 1) == std::vector{1001});
    CHECK(Manager::TalentsBeside(4, 11, 3).empty());
    // Worn outside the plan, so wearing plan 4 has to take it off.
    InscriptionDataManager::BindEquip(runes[2].Id, 0);

    Manager::WearRunePlan(4);
    CHECK(InscriptionDataManager::ListByEquipPartId(EquipPartEnum::YIFU).empty());
    const auto worn = InscriptionDataManager::ListByEquipPartId(EquipPartEnum::WUQI);
    REQUIRE(worn.size() == 1);
    CHECK(worn[0].EquipSocketId == 3);
    CHECK(Manager::GetRunePreset(4).IsEquip);
}
