// Materials that stand for any of several: each unit is drawn when it is given.
#include "data/EnumMaterial.h"
#include "data/player/FixedRandom.h"
#include "data/player/KeyValueDataManager.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardKind.h"
#include "data/player/rewards/RewardUtil.h"
#include "framework/StartStep.h"

namespace kelvrax {
namespace {

using namespace EnumMaterial;

struct Draw {
    const char* scene;  // the player's place in the row of draws is stored under it
    std::vector<std::pair<int, int>> weights;
};

const Draw* DrawOf(const RewardsDto& reward) {
    static const Draw equipMaterial{"mt.2010", {{WQMaterial, 1}, {YFMaterial, 1}, {TKMaterial, 1}, {SPMaterial, 1}}};
    static const Draw stone{"mt.4009.1",
                            {{StoneFire, 21}, {StoneWater, 21}, {StoneWind, 21}, {StoneSoil, 21}, {StoneSpecial, 16}}};
    if (reward.PropCategory != "Material") return nullptr;
    return reward.Id() == RandomMaterial ? &equipMaterial : reward.Id() == RandomStone ? &stone : nullptr;
}

int Next(FixedRandom& random, const Draw& draw) {
    int total = 0;
    for (const auto& [material, weight] : draw.weights) total += weight;
    int rest = random.Next(total);
    for (const auto& [material, weight] : draw.weights)
        if ((rest -= weight) < 0) return material;
    return draw.weights.back().first;
}

class RandomMaterialRewards final : public MaterialKind {
public:
    bool Takes(const RewardsDto& reward) const override { return DrawOf(reward) != nullptr; }
    std::vector<RewardsDto> Give(const RewardsDto& reward, GrantScope& scope) const override {
        std::vector<RewardsDto> shown;
        const int count = static_cast<int>(reward.GetCount());
        if (count < 1) return shown;
        const Draw& draw = *DrawOf(reward);
        FixedRandom random = FixedRandom::Take(draw.scene, count);
        std::map<int, int> drawn;
        for (int i = 0; i < count; ++i) ++drawn[Next(random, draw)];
        for (const auto& [material, number] : drawn) {
            scope.AddMaterial(material, number, reward.UniqCode);
            shown.push_back(RewardUtil::GetMaterialReward(material, number));
        }
        return shown;
    }
};
REGISTER_INSTANCE(RewardKind, RandomMaterialRewards);

const StartStep stones(StartTurn::Repairs, "random stones that an old version gave undrawn", [] {
    KeyValueDataManager::ExecuteAndSetTrueWhenNot("repair.random.slime.stone", [] {
        const int count = MaterialDataManager::GetMaterialCount(RandomStone);
        if (count < 1) return;
        MaterialDataManager::SubtractMaterialCount(RandomStone, count);
        RewardUtil::ReviceReward({RewardUtil::GetMaterialReward(RandomStone, count)}, {}, "fix_RandomSlimeStone");
    });
});

}  // namespace
}  // namespace kelvrax
