/*
 * Opens many random materials at once and checks the totals and the spread over the possible
 * kinds, then how several draws are merged and ordered when they are shown.
 */
#include <doctest/doctest.h>

#include "Player.h"
#include "data/EnumMaterial.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"

using namespace kelvrax;
using namespace kelvrax::EnumMaterial;

TEST_CASE("random materials come as what was drawn, each as often as it should") {
    const Player player;
    const std::tuple<const char*, std::vector<int>, int> draws[] = {
        {"2010&400", {WQMaterial, YFMaterial, TKMaterial, SPMaterial}, 100},
        {"4009&500", {StoneFire, StoneWater, StoneWind, StoneSoil, StoneSpecial}, 100}};
    for (const auto& [text, materials, mean] : draws) {
        CAPTURE(std::string(text));
        CHECK(RewardUtil::ReviceReward(text, {}).size() == materials.size());
        int total = 0;
        for (const int material : materials) {
            const int count = MaterialDataManager::GetMaterialCount(material);
            // With 100 expected of each, the standard deviation is about 9, so an even draw hardly
            // ever strays by 50.
            CHECK(std::abs(count - mean) < 50);
            total += count;
        }
        // Skips the four digits of the code and the "&", so "2010&400" leaves "400"; a code of
        // another length would break this.
        CHECK(total == std::atoi(text + 5));
    }
    CHECK(MaterialDataManager::GetMaterialCount(RandomStone) == 0);
}

TEST_CASE("drawn materials are shown once each, whichever rewards they came from, and drawn equipment comes first") {
    const Player player;
    const auto shown = RewardUtil::ReviceReward("1002&5#4009&100#4009&100#6004&1", {});
    // One entry for the gold, five for the kinds of stone merged from both draws, and one for the
    // equipment.
    REQUIRE(shown.size() == 1 + 5 + 1);
    CHECK(shown[0].PropCategory == "Equip");
    std::int64_t stones = 0;
    for (const RewardsDto& reward : shown)
        if (reward.PropCategory == "Material" && reward.Id() != gold) stones += reward.GetCount();
    CHECK(stones == 200);
}
