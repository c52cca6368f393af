/*
 * Checks how the town's buildings and permanent blessings are stored, merged and brought up to
 * date. The tests write through the setters, then read back through the getters or the
 * collections, partly after the file was opened again. The last test needs no player and looks at
 * the game tables alone.
 */
#include "data/player/town/SlimeTown.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "data/tables/town/DataSlimeTown.h"

using namespace kelvrax;
using namespace kelvrax::MemberDataManager;

TEST_CASE("blessings for good add up by what they do, up to their limit") {
    const Player file;
    const auto buff = [](int id, int talent, const char* type, float value) {
        SlimeTownBuffDetail detail;
        detail.BuffId = id;
        detail.TalentId = talent;
        detail.TalentAddType = type;
        detail.Value = value;
        return detail;
    };
    SetSlimeTownPermanentBuffs({buff(3074, 1004, "AddValue", 0.1f), buff(3071, 1001, "AddScale", 0.2f),
                                buff(3074, 1004, "AddValue", 0.08f), buff(9, 1004, "AddScale", 0.05f),
                                buff(9, 7, "AddValue", 5), buff(9, 7, "AddValue", 6)});
    const auto merged = GetSlimeTownPermanentBuffsByMergeAndLimit();
    // Six blessings become four, in the order in which each kind first appears. The two of 1004
    // with AddValue make 0.18 and are cut to their limit of 0.15, while the one with AddScale
    // stays apart at 0.05. The two of talent 7 add up to 11.
    REQUIRE(merged.size() == 4);
    const float values[] = {0.15f, 0.2f, 0.05f, 11};
    for (int i = 0; i < 4; ++i) CHECK(merged[i].Value == doctest::Approx(values[i]));
}

TEST_CASE("a building that once stood is remembered, and is stored once") {
    PlayerFile file;
    SlimeTownInfoDto building;
    building.SlimeTownId = 103;
    building.TownStatus = SlimeTownStatusEnum::UPGRADEING;
    SetOneSlimeTown(building);
    // A building still in work doesn't count as having stood. The entry is made once the status is
    // UNLOCK.
    CHECK_FALSE(TownUnlock.Get(103));
    building.TownStatus = SlimeTownStatusEnum::UNLOCK;
    building.TownLv = 2;
    SetOneSlimeTown(building);
    file.Reopen();
    CHECK(TownUnlock.Get(103));
    // The second call with the same id replaced the first entry and didn't add another.
    CHECK(SlimeTownBuildings::All().size() == 1);
    CHECK(GetSlimeTownById(103)->TownLv == 2);
    CHECK(GetSlimeTownById(104) == nullptr);
}

TEST_CASE("blessings of older versions go on with the talents of today, each of them once") {
    const Player file;
    const auto blessing = [](int talent, float value, const char* type = "AddValue") {
        return SlimeTownBuffDetail{.BuffId = 3001, .TalentId = talent, .TalentAddType = type, .Value = value};
    };
    const auto valuesOf = [](int talent) {
        std::vector<float> values;
        for (const SlimeTownBuffDetail& one : SlimeTownBuffs::Get().PermanentBuffs)
            if (one.TalentId == talent) values.push_back(one.Value);
        return values;
    };
    // One of the first two was copied by a start that was broken off.
    SetSlimeTownPermanentBuffs({blessing(1019, 0.02f), blessing(1019, 0.02f), blessing(1019, 0.04f), blessing(1071, 10),
                                blessing(1073, 20), blessing(1044, 0.02f, "AddScale")});
    // The second run stands for the next start of the game. It finds blessings that are already
    // renewed and must not renew them again.
    for (int start = 0; start < 2; ++start) RenewOldBlessings();
    // The 20 was stored under 1073, which has nothing left afterwards.
    CHECK(valuesOf(1071) == std::vector<float>{10, 10, 20});
    CHECK(valuesOf(1019).size() == 3);
    CHECK(valuesOf(1073).empty());
    REQUIRE(valuesOf(1023).size() == 1);
    CHECK(valuesOf(1023)[0] == doctest::Approx(0.03));
    for (const SlimeTownBuffDetail& one : SlimeTownBuffs::Get().PermanentBuffs)
        if (one.TalentId != 1019) CHECK(one.TalentAddType == "AddValue");
    // With nothing left to renew, a further run must not write to the file at all.
    CHECK(PlayerFile::VersionsRaisedBy(RenewOldBlessings) == 0);
}

TEST_CASE("each level of the tower of the wise opens a building or lets one grow") {
    LoadGameTables();
    const auto& town = GetData<DataSlimeTown>();
    const auto grows = [&](int level) {
        for (const DRSlimeTown* building : town.GetActiveSlimeTownData())
            for (int its = 1; its <= town.GetSlimeTownMaxLevel(building->Id); ++its)
                if (town.GetSlimeTownLevelData(building->Id, its)->UpgradeTowerLevel == level) return true;
        return false;
    };
    for (int level = 1; level <= town.GetSlimeTownMaxLevel(SlimeTownId::TowerOfTheWise); ++level) {
        CAPTURE(level);
        CHECK(grows(level));
    }
}
