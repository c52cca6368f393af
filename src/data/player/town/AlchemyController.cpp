#include "data/player/town/AlchemyController.h"

#include <algorithm>
#include <map>

#include "data/player/FixedRandom.h"
#include "data/player/analytics/AppMetricaDataManager.h"
#include "data/player/analytics/ShopController.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/SlimeShards.h"
#include "data/player/slimes/TowerShardApi.h"
#include "data/tables/artifacts/DataArtifactLoader.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "data/tables/heroes/DataTower.h"

namespace kelvrax {
namespace {

std::int64_t CoinsOf(const SlimeTownAlchemyData& recipe) {
    return static_cast<std::int64_t>(recipe.Row->CoinCount);
}

// What a random reward may turn into. None: it is what it says.
std::vector<int> OutcomesOf(int reward) {
    static const std::map<int, std::string> slimes{{EnumMaterial::RandomSlimeBFragment, "B"},
                                                   {EnumMaterial::RandomSlimeAFragment, "A"},
                                                   {EnumMaterial::RandomSlimeSFragment, "S"},
                                                   {EnumMaterial::RandomSlimeSSFragment, "SS"}};
    static const std::map<int, ArtifactQualityEnum> artifacts{
        {EnumMaterial::RandomEpicArtifactFragment, ArtifactQualityEnum::EPIC},
        {EnumMaterial::RandomLegendArtifactFragment, ArtifactQualityEnum::LEGEND},
        {EnumMaterial::RandomMythArtifactFragment, ArtifactQualityEnum::MYTH}};
    if (const auto rarity = slimes.find(reward); rarity != slimes.end()) return DrawableShards(rarity->second);
    std::vector<int> outcomes;
    if (const auto quality = artifacts.find(reward); quality != artifacts.end())
        for (const SettingArtifactDto* artifact : GetData<DataArtifactLoader>().ListSettingByQuality(quality->second))
            outcomes.push_back(artifact->FragmentMaterialId);
    return outcomes;
}

std::vector<RewardsDto> MakeOf(int spent, const RewardsDto& reward) {
    std::vector<int> outcomes = OutcomesOf(reward.Id());
    if (outcomes.size() > 1) std::erase(outcomes, spent);
    if (outcomes.empty()) return {reward};
    const int count = static_cast<int>(reward.GetCount());
    FixedRandom random = FixedRandom::Take("alchemy." + reward.PropCode, count);
    std::map<int, int> drawn;
    for (int i = 0; i < count; ++i)
        ++drawn[outcomes[static_cast<std::size_t>(random.Next(static_cast<int>(outcomes.size())))]];
    std::vector<RewardsDto> made;
    for (const auto& [material, number] : drawn) made.push_back(RewardUtil::GetMaterialReward(material, number));
    return made;
}

void ReportMade(const SlimeTownAlchemyData& recipe, const std::vector<Price>& cost) {
    const MaterialsData* made = GetData<DataMaterials>().GetMaterial(AlchemyController::GetAlchemyReward(recipe).Id());
    ShopController::shop_action_buy(
        ShopEnum::AlchemyWorkshop, {}, made ? made->Name : "",
        fmt::format("{}:{}/soft_currency:{}", AppMetricaDataManager::getPropNameStr(cost.front().material),
                    cost.front().count, cost.back().count));
}

}  // namespace

std::vector<int> AlchemyController::GetSources(const SlimeTownAlchemyData& recipe) {
    std::vector<int> sources;
    const std::string quality = recipe.SourceQuality.value_or("");
    if (recipe.SourceType == "Material") sources.push_back(std::atoi(quality.c_str()));
    if (recipe.SourceType == "Slime")
        for (const TowerData* slime : GetData<DataTower>().GetAllTowerDatasByRarityLevel(quality))
            if (slime->ShardMaterialId > 0) sources.push_back(slime->ShardMaterialId);
    if (recipe.SourceType == "Artifact")
        for (const SettingArtifactDto* artifact :
             GetData<DataArtifactLoader>().ListSettingByQuality(std::atoi(quality.c_str())))
            sources.push_back(artifact->FragmentMaterialId);
    std::ranges::stable_sort(sources, std::greater(), Wallet::Balance);
    return sources;
}

bool AlchemyController::IsChosen(const SlimeTownAlchemyData& recipe) {
    return recipe.SourceType != "Material";
}

RewardsDto AlchemyController::GetAlchemyReward(const SlimeTownAlchemyData& recipe) {
    return RewardUtil::Read(recipe.Row->Rewards).at(0);
}

std::vector<Price> AlchemyController::CostOf(const SlimeTownAlchemyData& recipe, int material, int count) {
    return {{material, std::int64_t{recipe.Row->FragmentMaterialCount} * count},
            {EnumMaterial::gold, CoinsOf(recipe) * count}};
}

bool AlchemyController::CanAlchemy(const SlimeTownAlchemyData& recipe, int material) {
    return GetAlchemyMaxNum(recipe, material) > 0;
}

int AlchemyController::GetAlchemyMaxNum(const SlimeTownAlchemyData& recipe, int material) {
    if (recipe.Row->FragmentMaterialCount < 1) return 0;
    std::int64_t most = std::min<std::int64_t>(AtOnce, Wallet::Balance(material) / recipe.Row->FragmentMaterialCount);
    if (CoinsOf(recipe) > 0) most = std::min(most, Wallet::Balance(EnumMaterial::gold) / CoinsOf(recipe));
    return static_cast<int>(std::max<std::int64_t>(most, 0));
}

engine::Task<std::vector<RewardsDto>> AlchemyController::AlchemyWork(Recipe recipe, int material, int count) {
    std::vector<RewardsDto> made;
    RewardsDto reward = GetAlchemyReward(*recipe);
    reward.SetCount(reward.GetCount() * count);
    if (count < 1 || reward.GetCount() < 1 || count > GetAlchemyMaxNum(*recipe, material)) co_return made;
    if (reward.Id() == EnumMaterial::RandomSlimeSSFragment) {
        const bool isKnown = co_await TowerShardApi::CheckHasRemoteSsTowerShard();
        if (!isKnown) co_return made;
    }
    const std::vector<Price> cost = CostOf(*recipe, material, count);
    const AppMetricaDataDto from{.Action = "exchange", .Source = "alchemyWorkshop", .Type = "material"};
    auto paid = co_await PayAll(cost, from);
    if (!paid) co_return made;
    paid.Use([&] {
        Grant grant(from, RewardUtil::GetUniqCode("alchemy.exchange"));
        grant.Add(MakeOf(material, reward));
        made = grant.Commit();
    });
    ReportMade(*recipe, cost);
    co_return made;
}

}  // namespace kelvrax
