#include "data/player/town/SlimeTown.h"

#include <doctest/doctest.h>

#include "Player.h"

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
    CHECK_FALSE(TownUnlock.Get(103));
    building.TownStatus = SlimeTownStatusEnum::UNLOCK;
    building.TownLv = 2;
    SetOneSlimeTown(building);
    file.Reopen();
    CHECK(TownUnlock.Get(103));
    CHECK(SlimeTownBuildings::All().size() == 1);
    CHECK(GetSlimeTownById(103)->TownLv == 2);
    CHECK(GetSlimeTownById(104) == nullptr);
}
