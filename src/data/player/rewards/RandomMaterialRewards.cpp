// Materials that stand for any of several: each unit is drawn when it is given.
#include "data/EnumMaterial.h"
#include "data/player/FixedRandom.h"
#include "data/player/Value.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardKind.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/base/Random.h"
#include "framework/StartStep.h"

namespace kelvrax {
namespace {

using namespace EnumMaterial;

struct Draw {
    std::string scene;  // the player's place in the row of draws is stored under it
    std::vector<std::pair<int, int>> weights;
    std::optional<AppMetricaDataDto> from{};  // none: from where the drawn reward is
};

// The weights are relative: the stones add up to 100, so 16 is 16 percent, while four materials
// with 1 each have a quarter each. A material can be drawn here only if it is in the list of its
// id.
const std::map<int, Draw> Draws = {
    {RandomMaterial, {"mt.2010", {{WQMaterial, 1}, {YFMaterial, 1}, {TKMaterial, 1}, {SPMaterial, 1}}}},
    {RandomStone,
     {"mt.4009.1", {{StoneFire, 21}, {StoneWater, 21}, {StoneWind, 21}, {StoneSoil, 21}, {StoneSpecial, 16}}}},
    {RandomGolfPotion, {"mt.50130", {{GolfStrengthPotion, 1}, {GolfSpeedPotion, 1}, {GolfBouncePotion, 1}}}},
    {PuzzleItemRandom,
     {"puzzleFragment",
      {{PuzzleItemA, 1}, {PuzzleItemB, 1}, {PuzzleItemC, 1}, {PuzzleItemD, 1}, {PuzzleItemE, 1}, {PuzzleItemF, 1}},
      AppMetricaDataDto{"claim", "home_window", "PuzzleFragmentRandom", "", "material"}}}};

// Walks down the weights until the drawn number is used up. For stones, a draw of 50 leaves 29
// after fire, 8 after water and -13 after wind, so it is wind; 84 to 99 give the special one.
int Next(FixedRandom& random, const Draw& draw) {
    int total = 0;
    for (const auto& [material, weight] : draw.weights) total += weight;
    int rest = random.Next(total);
    for (const auto& [material, weight] : draw.weights)
        if ((rest -= weight) < 0) return material;
    return draw.weights.back().first;
}

using Drawn = std::vector<std::pair<int, int>>;  // how many of each, in the order in which they came

// Takes as many numbers from the scene's row as there are units and uses one for each, so the
// place in the row moves on by what was really drawn. Equal results are added up: A, B, A comes
// back as two A and one B. A count below 1 leaves the row untouched.
Drawn Take(const Draw& draw, const std::string& scene, int count) {
    Drawn drawn;
    if (count < 1) return drawn;
    FixedRandom random = FixedRandom::Take(scene, count);
    for (int i = 0; i < count; ++i) {
        const int material = Next(random, draw);
        const auto known = std::ranges::find(drawn, material, &Drawn::value_type::first);
        if (known != drawn.end())
            ++known->second;
        else
            drawn.emplace_back(material, 1);
    }
    return drawn;
}

// These ids are of the category "Material" as well, but RewardKind::Find asks registered kinds
// before the one that simply counts, so they are drawn here and not stored as they are.
class RandomMaterialRewards final : public MaterialKind {
public:
    bool Takes(const RewardsDto& reward) const override {
        return reward.PropCategory == "Material" && Draws.contains(reward.Id());
    }
    std::vector<RewardsDto> Give(const RewardsDto& reward, GrantScope& scope) const override {
        std::vector<RewardsDto> shown;
        const Draw& draw = Draws.at(reward.Id());
        for (const auto& [material, number] : Take(draw, draw.scene, static_cast<int>(reward.GetCount()))) {
            // What was drawn keeps the code of the reward it came from. Different materials may
            // share it, since the scope tells codes apart by material.
            scope.AddMaterial(material, number, reward.UniqCode, draw.from.value_or(scope.Metrica));
            shown.push_back(RewardUtil::GetMaterialReward(material, number));
        }
        return shown;
    }
};
REGISTER_INSTANCE(RewardKind, RandomMaterialRewards);

// The undrawn stones are taken away before as many are given through a grant, which draws each of
// them. The fixed code gives the repair the same name in each run.
const StartStep stones(StartTurn::Repairs, "random stones that an old version gave undrawn", [] {
    KeyValueDataManager::ExecuteAndSetTrueWhenNot(Value<bool>{"repair.random.slime.stone"}, [] {
        const int count = MaterialDataManager::GetMaterialCount(RandomStone);
        if (count < 1) return;
        MaterialDataManager::SubtractMaterialCount(RandomStone, count);
        RewardUtil::ReviceReward({RewardUtil::GetMaterialReward(RandomStone, count)}, {}, "fix_RandomSlimeStone");
    });
});

}  // namespace

// Draws without giving anything. It uses the same scene as a grant of RandomMaterial, so each of
// the two moves the other's row on.
std::map<int, int> RewardUtil::FindRandMaterial(int randomNum) {
    const Draw& draw = Draws.at(EnumMaterial::RandomMaterial);
    const Drawn drawn = Take(draw, draw.scene, randomNum);
    return {drawn.begin(), drawn.end()};
}

// Picks evenly and ignores the weights, which are all 1 for this id. The number comes from the
// engine's generator, so it leaves the stored row alone and may differ at each call.
std::string RewardUtil::FindOneRandMaterialPropCode() {
    const auto& materials = Draws.at(EnumMaterial::RandomMaterial).weights;
    return std::to_string(materials[engine::Random::Range(0, static_cast<int>(materials.size()))].first);
}

// Each seqId has a row of its own, except that "1" makes "mt.4009.1", the scene that grants of
// RandomStone use. The stones are only drawn: giving them is up to the caller.
std::vector<RewardsDto> RewardUtil::RandomStone(int randomNum, const std::string& seqId) {
    std::vector<RewardsDto> stones;
    for (const auto& [stone, count] : Take(Draws.at(EnumMaterial::RandomStone), "mt.4009." + seqId, randomNum))
        stones.push_back(GetMaterialReward(stone, count));
    return stones;
}

}  // namespace kelvrax
