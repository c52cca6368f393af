/*
 * Checks the values a developer tries out for talents, enemies and town blessings, and that they
 * stay apart from the real data. Talent and enemy values take effect when they are put in,
 * switched on and read in a development build. Blessings are saved over a working copy that InUse
 * returns in place of the player's own.
 */
#include "data/player/developer/TestValues.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/developer/TestedBlessings.h"
#include "data/player/town/SlimeTown.h"
#include "data/tables/heroes/DataTalents.h"
#include "data/tables/rows/EnemyRows.h"
#include "data/tables/town/DataSlimeTownBuff.h"

using namespace kelvrax;

namespace {

struct Developer : Player {
    Developer() { engine::Device::SetDevelopmentBuild(true); }
    // The build flag belongs to the device and not to the player, so it has to be cleared for the
    // cases that run later.
    ~Developer() { engine::Device::SetDevelopmentBuild(false); }
};

}  // namespace

TEST_CASE("The game goes by values that are tried only with --dev, and while they are switched on") {
    const Developer developer;
    const DRSettingTalent& row = *GetData<DataSettingTalent>().GetSettingTalentDtoFromMap(1001, 5);
    TestedTalents.Put({1001, 5, 777});
    CHECK(Tested(row) == row.Attribute);
    TestedTalents.Switch(true);
    CHECK(Tested(row) == 777);
    CHECK(Tested(*GetData<DataSettingTalent>().GetSettingTalentDtoFromMap(1001, 6)) != 777);
    // The value and its switch stay as they are; turning off the build flag alone brings back the
    // table's number.
    engine::Device::SetDevelopmentBuild(false);
    CHECK(Tested(row) == row.Attribute);

    engine::Device::SetDevelopmentBuild(true);
    DREnemyLevel archer{.Hp = 50, .Attack = 4, .PassiveSkillLevelId = 3};
    TestedEnemies.Put({2, static_cast<int>(TestEnemyAttributeEnum::Hp), 900});
    TestedEnemies.Put({2, static_cast<int>(TestEnemyAttributeEnum::PassiveSkillLevelId), 8});
    TestedEnemies.Put({1, static_cast<int>(TestEnemyAttributeEnum::Attack), 60});
    TestedEnemies.Switch(true);
    // Applies the entries whose first number is 2. The attack of 60 was put in for 1, so the
    // archer keeps its 4.
    ApplyTested(2, archer);
    CHECK(archer.Hp == 900);
    CHECK(archer.PassiveSkillLevelId == 8);
    CHECK(archer.Attack == 4);
}

TEST_CASE("Blessings that are tried begin as a copy of the player's, and never change those") {
    const Developer developer;
    const auto& rows = GetData<DataSlimeTownBuff>().GetAllPermanentBuffs();
    const auto owned = [&](std::size_t row, float value) {
        return SlimeTownBuffDetail{.BuffId = rows[row]->Id, .TalentId = rows[row]->TalentId, .Value = value};
    };
    // Has to come before the first Save, since the copy begins with what the player owns at that
    // time. Row 0 is there twice, and its values are added up: 0.1 + 0.3 = 0.4.
    MemberDataManager::SetSlimeTownPermanentBuffs({owned(0, 0.1f), owned(1, 0.2f), owned(0, 0.3f)});
    TestedBlessings::Save(*rows[1], 5);
    TestedBlessings::Save(*rows[2], 6);
    // Saving a row again replaces its value: the sum is 7, not 6 + 7 = 13. In the same way 5 takes
    // the place of the owned 0.2.
    TestedBlessings::Save(*rows[2], 7);
    const auto tried = TestedBlessings::InUse(SlimeTownBuffs::Get().PermanentBuffs);
    const auto sums = TestedBlessings::SumsByTalent(tried);
    REQUIRE(sums.size() == 3);
    CHECK(sums.at(rows[0]->TalentId) == doctest::Approx(0.4));
    CHECK(sums.at(rows[1]->TalentId) == 5);
    CHECK(sums.at(rows[2]->TalentId) == 7);
    CHECK(SlimeTownBuffs::Get().PermanentBuffs.size() == 3);
    TestedBlessings::Reset();
    CHECK(TestedBlessings::InUse({}).empty());
}
