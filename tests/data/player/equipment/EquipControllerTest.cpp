/*
 * Checks the lists of a player's equipment, the putting on and taking off of pieces, and the
 * refund for levels that pieces once had. Piece builds the stored records and Ids joins their ids,
 * so that one comparison covers both content and order. Wearing goes by part, and a change there
 * reaches the lists, the quests and the gear plan, which the second case follows through one
 * sequence of calls.
 */
#include "data/player/equipment/EquipController.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/MemberCoins.h"
#include "data/player/equipment/Equips.h"
#include "data/player/equipment/GearPresets.h"
#include "data/player/tasks/MemberTasks.h"
#include "data/tables/equipment/DataSettingEquipLv.h"

using namespace kelvrax;
using namespace kelvrax::MemberDataManager;

namespace {

// The quality id holds the equipment id and, in its last two digits, the quality: 1011304 gives
// equipment 10113 of quality 4.
MemberOwnEquip Piece(const std::string& id, int qualityId, int level = 1) {
    return {{}, id, qualityId / 100, level, qualityId};
}

std::string Ids(const EquipList& pieces) {
    std::string ids;
    for (const auto& piece : pieces) ids += piece->BackEquipId;
    return ids;
}

}  // namespace

TEST_CASE("lists of equipment leave out what is worn, and offer only what may be taken apart") {
    const Player player;
    SetMemberOwnEquips(
        {Piece("a", 1011304), Piece("b", 1021101), Piece("c", 1011104), Piece("d", 1011203), Piece("e", 99)});
    EquipController::UpdateEquipLockin("b", true);
    // Index 2 is piece c. The list has no e, as 99 is no known quality id, so the places of the
    // others do not shift.
    EquipController::Equip(*EquipController::FindMemberEquipList()[2]);

    CHECK(Ids(EquipController::FindMemberEquipList()) == "abcd");
    CHECK(Ids(EquipController::FindHomePackEquipList()) == "abd");

    using Find = EquipFindParam;
    // Piece b is locked and c is worn, yet the default search returns both; a filter has to ask
    // for leaving them out. Sorting puts lower quality first, so d with 3 comes before c and a
    // with 4.
    const std::pair<Find, std::string> found[] = {
        {Find{}, "abcd"},
        {Find{.SortBy = EquipSortByEnum::ByQualityLvPart, .IncludeLocked = false}, "dca"},
        {Find{.WearType = 0}, "abd"},
        {Find{.BestQuality = EquipmentQualityEnum::RARE}, "bd"},
        {Find{.Qualities = {EquipmentQualityEnum::EPIC}, .EquipPartEnum = EquipPartEnum::WUQI}, "c"}};
    for (const auto& [param, ids] : found) CHECK(Ids(EquipController::FindEquips4Dismantle(param)) == ids);
    CHECK_FALSE(EquipController::UpdateEquipLockin("nobody's", true));
    // A piece of the lowest quality here may have level 20 but not 21, and an unknown quality id
    // is refused at level 1.
    CHECK(EquipController::IsEquipValid4Access(1011101, 20));
    CHECK_FALSE(EquipController::IsEquipValid4Access(1011101, 21));
    CHECK_FALSE(EquipController::IsEquipValid4Access(99, 1));
}

TEST_CASE("a piece takes the place of what was worn there; the plan is left, and quests know the most worn at once") {
    const Player player;
    SetMemberOwnEquips({Piece("a", 1011104), Piece("b", 1021101), Piece("c", 1011201)});
    MemberGearPlanPresets plan;
    plan.IsEquip = true;
    const int id = Collection<MemberGearPlanPresets>::Add(plan)._id;
    // Called for its effect, so that the quests exist before levels and pieces change.
    TaskComponent::Instance();

    EquipController::SaveEquipPartLevel(11, 20);
    // Pieces a and b share part 11, so b pushes a out in both rounds. The second round must not
    // add to the quests' numbers.
    for (int i = 0; i < 2; ++i)
        for (const auto& piece : EquipController::FindMemberEquipList()) EquipController::Equip(*piece);
    CHECK(MemberEquipDataManager::Worn::All().size() == 2);
    CHECK(MemberEquipDataManager::Worn::Find("11").BackEquipId == "b");
    // The numbers are the most reached at one time. The epic piece a is no longer worn at the end,
    // yet its quest keeps the 1; only part 11 has level 20, so that quest also stays at 1.
    const std::pair<const char*, std::int64_t> quests[] = {{"NB10LvEquipmentNum", 1},
                                                           {"NB20LvEquipmentNum", 1},
                                                           {"NB30LvEquipmentNum", 0},
                                                           {"NBEquipNormalEquipment", 2},
                                                           {"NBEquipEpicEquipment", 1}};
    for (const auto& [quest, most] : quests) {
        CAPTURE(std::string(quest));
        CHECK(Records<&TaskConditionDto::key>::Find(quest).conditionRes == most);
    }
    // Putting on single pieces means that the saved plan is no longer what the player wears.
    CHECK_FALSE(Collection<MemberGearPlanPresets>::All().at(id).IsEquip);

    EquipController::ReMoveEquip(11);
    CHECK(Ids(EquipController::FindHomePackEquipList()) == "ab");
}

TEST_CASE("levels that pieces once had are paid back, once") {
    const Player player;
    SetMemberOwnEquips({Piece("a", 1011104), Piece("b", 1021101, 3), Piece("c", 1011201, 5)});
    std::int64_t coins = 0;
    // The row of a level holds the price of leaving it, so a piece at level 3 has paid rows 1 and
    // 2, and one at level 5 rows 1 to 4. Piece a at level 1 gets nothing back.
    for (const int level : {1, 2})
        coins += GetData<DataSettingEquipLv>().FindSettingEquipmentLvDto(level, 1021101)->Coin;
    for (const int level : {1, 2, 3, 4})
        coins += GetData<DataSettingEquipLv>().FindSettingEquipmentLvDto(level, 1011201)->Coin;
    const std::int64_t before = GetMemberCoin();
    const std::vector<RewardsDto> returned = EquipController::CheckRetrunEquipMaterialIteration33();
    CHECK_FALSE(returned.empty());
    CHECK(coins > 0);
    CHECK(GetMemberCoin() == before + coins);
    CHECK(Equips::Find("c").EquipLv == 1);
    // The first call set the pieces back to level 1, which leaves nothing to refund a second time.
    CHECK(EquipController::CheckRetrunEquipMaterialIteration33().empty());
}
