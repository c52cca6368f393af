// Materials that stand for shards of slimes: of any of a rarity, or of one that the player chooses.
#include "data/EnumMaterial.h"
#include "data/player/FixedRandom.h"
#include "data/player/GameInfo.h"
#include "data/player/rewards/RewardKind.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/SlimeIds.h"
#include "data/player/slimes/SlimeShards.h"
#include "data/player/slimes/SlimeStars.h"
#include "data/player/slimes/Slimes.h"
#include "data/tables/artifacts/DataArtifactLoader.h"
#include "data/tables/heroes/DataTower.h"

namespace kelvrax {
namespace {

using namespace EnumMaterial;

// The letters are the rarity levels by which the slime table is searched.
const std::map<int, std::string> RandomShards = {{RandomSlimeBFragment, "B"},
                                                 {RandomSlimeAFragment, "A"},
                                                 {RandomSlimeSFragment, "S"},
                                                 {RandomSlimeSSFragment, "SS"}};
const std::set<int> ChosenShards = {ChooseSlimeBFragment, ChooseSlimeAFragment, ChooseSlimeSFragment,
                                    ChooseSlimeSSFragment};

// Keeps the draw even: a shard that stood in the list twice would come up twice as often.
void AddOnce(std::vector<int>& shards, int shard) {
    if (std::ranges::find(shards, shard) == shards.end()) shards.push_back(shard);
}

class ShardRewards final : public MaterialKind {
public:
    bool Takes(const RewardsDto& reward) const override {
        return reward.PropCategory == "Material" &&
               (RandomShards.contains(reward.Id()) || ChosenShards.contains(reward.Id()));
    }
    std::vector<RewardsDto> Give(const RewardsDto& reward, GrantScope& scope) const override {
        // What was chosen stands in the list as the shards that it is.
        if (scope.ShardsAreSettled || ChosenShards.contains(reward.Id())) return {};
        // The key contains the reward's own code, so rewards with different codes draw from
        // different sequences.
        const auto drawn =
            RewardUtil::ConvertRandomSlimeFragment(RandomShards.at(reward.Id()), static_cast<int>(reward.GetCount()),
                                                   "random.slime.fragment." + reward.UniqCode);
        // The shards are booked under the code of the material that they came from, since drawn
        // entries have none of their own.
        for (const RewardsDto& shards : drawn) scope.AddMaterial(shards.Id(), shards.GetCount(), reward.UniqCode);
        return drawn;
    }
};
REGISTER_INSTANCE(RewardKind, ShardRewards);

// Shards of one slime. They may be spent when a refund asks for them.
class OwnShardRewards final : public MaterialKind {
public:
    // Any material counts that the slime table knows as the shard of a slime; SlimeOf gives null
    // for the others.
    bool Takes(const RewardsDto& reward) const override { return reward.PropCategory == "Material" && SlimeOf(reward); }
    std::vector<RewardsDto> Give(const RewardsDto& reward, GrantScope& scope) const override {
        scope.AddMaterial(reward.Id(), reward.GetCount(), reward.UniqCode);
        return {reward};
    }
    std::int64_t TakeBack(const RewardsDto& reward, const AppMetricaDataDto& metrica) const override {
        // SlimeOf is used without a check here, so this may only be called for a reward that Takes
        // has accepted.
        return SlimeStarUpEntryService::DoRefund(SlimeOf(reward)->Id, reward.GetCount(), metrica, reward.UniqCode);
    }

private:
    static const TowerData* SlimeOf(const RewardsDto& reward) {
        return GetData<DataTower>().GetTowerDataByMaterialId(reward.Id());
    }
};
REGISTER_INSTANCE(RewardKind, OwnShardRewards);

}  // namespace

// The order of this list matters: a draw picks by position, so the same random number means
// another slime once the list has changed. For a rarity other than SS the list can be empty, and
// then nothing is drawn.
std::vector<int> DrawableShards(const std::string& rarity) {
    std::vector<int> shards;
    for (const TowerData* slime : GetData<DataTower>().GetTowerDatasByRarityLevel(
             rarity, RewardUtil::GetExcludeShardSlimeIds(), MemberDataManager::HasSlime))
        shards.push_back(slime->ShardMaterialId);
    if (rarity != "SS") return shards;
    // These come on top of the slimes from the table, and the list of excluded slimes isn't
    // applied to them.
    for (const int shard : GameInfo::Get().SlimeShardIds) AddOnce(shards, shard);  // as the server allows this player
    if (shards.empty()) shards = {22006, 22011};
    return shards;
}

// Built anew on each call, because Sylvia is left out only as long as canGet is false.
std::vector<int> RewardUtil::GetExcludeShardSlimeIds() {
    std::vector<int> excluded = {SlimeIdEnum::Panda, SlimeIdEnum::Monilia};
    if (!HalloweenGift::Instance().canGet) excluded.push_back(SlimeIdEnum::Sylvia);
    return excluded;
}

std::vector<RewardsDto> RewardUtil::ConvertRandomSlimeFragment(const std::string& rarityLevel, int randomNum,
                                                               const std::string& randomKey) {
    std::vector<RewardsDto> drawn;
    const std::vector<int> shards = DrawableShards(rarityLevel);
    // Checked before the random numbers are taken, so a draw that can give nothing doesn't use any
    // up.
    if (randomNum < 1 || shards.empty()) return drawn;
    // The count told to Take has to match the calls of Next below, one for each shard.
    FixedRandom random = FixedRandom::Take(randomKey, randomNum);
    std::map<int, int> counts;
    // With the shards 22006 and 22011 and five draws at the positions 0, 1, 1, 0, 1, the counts
    // are 2 and 3. The result is then two entries, ordered by id, and not five.
    for (int i = 0; i < randomNum; ++i) ++counts[shards[random.Next(static_cast<int>(shards.size()))]];
    for (const auto& [shard, count] : counts) drawn.push_back(GetMaterialReward(shard, count));
    return drawn;
}

// Everything that doesn't stand for shards is left out of the result. All random materials of the
// list draw under the same key, one after the other, so their order in the list decides which
// numbers each one gets.
std::vector<RewardsDto> RewardUtil::ConvertRandomOrChooseSlimeFragment(const std::vector<RewardsDto>& rewards,
                                                                       int chooseTowerId,
                                                                       const std::string& randomKey) {
    std::vector<RewardsDto> shards;
    for (const RewardsDto& reward : rewards) {
        if (reward.PropCategory != "Material") continue;
        // Null for a material that isn't chosen by the player, and also when chooseTowerId names
        // no slime; a material to choose from then adds nothing.
        const TowerData* chosen =
            ChosenShards.contains(reward.Id()) ? GetData<DataTower>().GetTowerData(chooseTowerId) : nullptr;
        if (chosen) shards.push_back(GetMaterialReward(chosen->ShardMaterialId, reward.GetCount()));
        if (const auto random = RandomShards.find(reward.Id()); random != RandomShards.end())
            std::ranges::move(ConvertRandomSlimeFragment(random->second, reward.Num, randomKey),
                              std::back_inserter(shards));
    }
    return shards;
}

// Replaces each such material at its own place, so the rest keeps its order. A list of coins,
// three random A shards and gems becomes coins, one to three entries of shards, and gems. Without
// a valid choice, the materials to choose from drop out.
std::vector<RewardsDto> RewardUtil::ConvertRandomOrChooseSlimeFragmentAll(const std::vector<RewardsDto>& rewards,
                                                                          int chooseTowerId,
                                                                          const std::string& randomKey) {
    std::vector<RewardsDto> all;
    for (const RewardsDto& reward : rewards) {
        const bool standsForShards = reward.PropCategory == "Material" &&
                                     (RandomShards.contains(reward.Id()) || ChosenShards.contains(reward.Id()));
        // Handed over as a list of one, so that the shards land here and not at the end.
        if (standsForShards)
            std::ranges::move(ConvertRandomOrChooseSlimeFragment({reward}, chooseTowerId, randomKey),
                              std::back_inserter(all));
        else
            all.push_back(reward);
    }
    return all;
}

}  // namespace kelvrax
