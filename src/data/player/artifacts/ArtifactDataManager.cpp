#include "data/player/artifacts/ArtifactDataManager.h"

#include "data/TaskEnums.h"
#include "data/player/MemberCoins.h"
#include "data/player/developer/TestValues.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/talents/FortressSource.h"
#include "data/tables/artifacts/DataArtifactLoader.h"
#include "engine/base/Log.h"
#include "framework/events/TaskRenewEventArgs.h"

namespace kelvrax {
namespace {

using Artifacts = ArtifactDataManager::Artifacts;

struct Costs {
    std::int64_t Coins = 0, Fragments = 0, RefiningStones = 0, StarEssence = 0;
};

const MemberArtifactInfo* CarriedBy(int towerId) {
    for (const auto& [id, artifact] : Artifacts::All())
        if (artifact.BoundTowerId == towerId && towerId != 0) return &artifact;
    return nullptr;
}

bool AddStar(Costs& costs, int artifactId, int star) {  // what the step from this star to the next has cost
    const SettingArtifactStarDto* row = GetData<DataArtifactLoader>().GetArtifactStarInfo(artifactId, star);
    if (!row) {
        engine::Log::Warning("Artifact refund missing star config. artifactId={}, starLevel={}", artifactId, star);
        return false;
    }
    costs.Coins += row->CoinNum;
    costs.Fragments += row->FragmentNum;
    return true;
}

void AddLevel(Costs& costs, int artifactId, int level) {
    const SettingArtifactLevelDto* row = GetData<DataArtifactLoader>().GetArtifactLevelInfo(level);
    if (!row)
        return engine::Log::Warning("Artifact refund missing level config. artifactId={}, level={}", artifactId, level);
    costs.Coins += row->CoinNum;
    costs.RefiningStones += row->RefinedNum;
    costs.StarEssence += row->StarryNum;
}

Costs AllCosts(const MemberArtifactInfo& artifact) {
    Costs costs;
    for (int level = 1; level < artifact.ArtifactLevel; ++level) AddLevel(costs, artifact.ArtifactId, level);
    for (int star = 0; star < artifact.ArtifactStarLevel; ++star) AddStar(costs, artifact.ArtifactId, star);
    return costs;
}

const bool known = engine::Registry<FortressSource>::Add(
    "artifact", {FortressLayer::Slime, [](MemberFortressDto& fortress, const Loadout& loadout) {
                     const auto& [id, level, star] = loadout.artifact;
                     const auto attributes =
                         id ? ArtifactDataManager::GetArtifactAttributeInfo(id, star, level) : std::nullopt;
                     if (!attributes) return;
                     const auto [attack, health] =
                         Tested(OtherSourceType::Artifact, level,
                                {static_cast<double>(attributes->Atk), static_cast<double>(attributes->Hp)});
                     fortress.attack += attack;
                     fortress.health += health;
                 }});

}  // namespace

ArtifactMemberDetailDto ArtifactDataManager::GetBoundArtifactInfoByTowerId(int towerId) {
    const MemberArtifactInfo* artifact = CarriedBy(towerId);
    if (!artifact) return {};
    return {artifact->ArtifactId, artifact->ArtifactLevel, artifact->ArtifactStarLevel};
}

std::optional<ArtifactAttributeVo> ArtifactDataManager::GetArtifactAttributeInfo(int artifactId, int artifactStarLevel,
                                                                                 int artifactLevel) {
    const auto& artifacts = GetData<DataArtifactLoader>();
    const SettingArtifactDto* setting = artifacts.GetArtifactBaseInfoById(artifactId);
    const auto* row = setting ? artifacts.GetArtifactAttributeInfo(setting->ArtifactQuality, artifactLevel) : nullptr;
    if (!row || artifactStarLevel < 0 || artifactStarLevel >= row->AtkStarCount()) return std::nullopt;
    return ArtifactAttributeVo{row->GetAtkStar(artifactStarLevel), row->GetHpStar(artifactStarLevel)};
}

void ArtifactDataManager::UnBindSlime(int bindTowerId) {
    const MemberArtifactInfo* artifact = CarriedBy(bindTowerId);
    if (!artifact) return;
    Artifacts::Change(artifact->ArtifactId, [](MemberArtifactInfo& freed) { freed.BoundTowerId = 0; });
    TellOfStrength();
}

void ArtifactDataManager::ArtifactBindSlime(int bindArtifactId, int bindTowerId) {
    if (!Artifacts::Has(bindArtifactId) || bindTowerId == 0) return;
    DBComponent::Together([&] {
        UnBindSlime(bindTowerId);
        Artifacts::Change(bindArtifactId, [&](MemberArtifactInfo& artifact) { artifact.BoundTowerId = bindTowerId; });
        TellOfStrength();
    });
}

std::vector<int> ArtifactDataManager::GetBoundTowerIds() {
    std::vector<int> slimes;
    for (const auto& [id, artifact] : Artifacts::All())
        if (artifact.BoundTowerId != 0) slimes.push_back(artifact.BoundTowerId);
    return slimes;
}

void ArtifactDataManager::UpMemberArtifactLevel(int artifactId) {
    const MemberArtifactInfo* owned = Artifacts::Get(artifactId);
    if (!owned || owned->ArtifactLevel >= GetData<DataArtifactLoader>().GetMaxArtifactLevel()) return;
    DBComponent::Together([&] {
        Artifacts::Change(artifactId, [](MemberArtifactInfo& artifact) { ++artifact.ArtifactLevel; });
        TellOfStrength();
        DBComponent::AfterCommit([] {
            engine::Fire(TaskRenewEventArgs{
                {{1, TaskEnums::WeeklyTotalUpgradeArtifactChests}, {1, TaskEnums::CarnivalY1W2UpgradeArtifact}}});
        });
    });
}

void ArtifactDataManager::UpMemberArtifactStarLevel(int artifactId) {
    const MemberArtifactInfo* owned = Artifacts::Get(artifactId);
    if (!owned || owned->ArtifactStarLevel >= GetData<DataArtifactLoader>().GetMaxStarByArtifactId(artifactId)) return;
    DBComponent::Together([&] {
        Artifacts::Change(artifactId, [](MemberArtifactInfo& artifact) { ++artifact.ArtifactStarLevel; });
        TellOfStrength();
    });
}

void ArtifactDataManager::ResetArtifact(int artifactId) {
    if (Artifacts::Remove(artifactId)) TellOfStrength();
}

bool ArtifactDataManager::AddMemberArtifact(int artifactId) {
    if (artifactId == 0 || Artifacts::Has(artifactId)) return false;
    Artifacts::Change(artifactId, [](MemberArtifactInfo&) {});
    return true;
}

void ArtifactDataManager::RefundArtifactWithFragmentGate(int artifactId, const AppMetricaDataDto& metrica,
                                                         const std::string& uniqCode) {
    const MemberArtifactInfo* artifact = Artifacts::Get(artifactId);
    if (!artifact) return;
    const SettingArtifactDto* setting = GetData<DataArtifactLoader>().GetArtifactBaseInfoById(artifactId);
    const int fragment = setting ? setting->FragmentMaterialId : 0;
    const int needed = setting && fragment > 0 ? setting->SyntheticFragmentNum : 0;
    const std::int64_t held = needed > 0 ? MaterialDataManager::GetMaterialCount(fragment) : 0;

    Costs back;
    int star = artifact->ArtifactStarLevel;
    while (star > 0 && held + back.Fragments < needed && AddStar(back, artifactId, star - 1)) --star;
    const bool stays = needed > 0 && held + back.Fragments >= needed;
    if (!stays) back = AllCosts(*artifact);

    DBComponent::Together([&] {
        if (stays)
            Artifacts::Change(artifactId, [star](MemberArtifactInfo& lowered) { lowered.ArtifactStarLevel = star; });
        else
            Artifacts::Remove(artifactId);
        if (back.Coins > 0) MemberDataManager::AddMemberCoin(back.Coins, metrica);
        const auto give = [&](int material, std::int64_t count) {
            if (material > 0) MaterialDataManager::AddMaterialCount(material, count, metrica, uniqCode);
        };
        give(EnumMaterial::RefiningStone, back.RefiningStones);
        give(EnumMaterial::StarEssence, back.StarEssence);
        give(fragment, back.Fragments - (stays ? needed : 0));
        TellOfStrength();
    });
}

ArtifactQualityEnum ArtifactDataManager::FindQualityByRewardDto(const RewardsDto& reward) {
    const auto& artifacts = GetData<DataArtifactLoader>();
    const SettingArtifactDto* artifact = nullptr;
    if (reward.PropCategory == "Artifact") artifact = artifacts.GetArtifactBaseInfoById(reward.Id());
    if (reward.PropCategory == "Material") artifact = artifacts.GetArtifactBaseInfoByMaterialId(reward.Id());
    return artifact ? static_cast<ArtifactQualityEnum>(artifact->ArtifactQuality) : ArtifactQualityEnum::OTHER;
}

}  // namespace kelvrax
