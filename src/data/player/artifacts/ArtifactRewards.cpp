// Artifacts as rewards.
#include "data/EnumMaterial.h"
#include "data/player/artifacts/ArtifactDataManager.h"
#include "data/player/rewards/CollectibleRewards.h"
#include "data/tables/artifacts/DataArtifactLoader.h"

namespace kelvrax {
namespace {

constexpr int Epic = static_cast<int>(ArtifactQualityEnum::EPIC);
constexpr int Legend = static_cast<int>(ArtifactQualityEnum::LEGEND);
constexpr int Myth = static_cast<int>(ArtifactQualityEnum::MYTH);

class ArtifactRewards final : public CollectibleRewards {
public:
    ArtifactRewards()
        : CollectibleRewards("Artifact", "artifact",
                             {{EnumMaterial::RandomEpicArtifact, {Epic}},
                              {EnumMaterial::RandomLegendArtifact, {Legend}},
                              {EnumMaterial::RandomMythArtifact, {Myth}},
                              {EnumMaterial::RandomEpicArtifactFragment, {Epic, true}},
                              {EnumMaterial::RandomLegendArtifactFragment, {Legend, true}},
                              {EnumMaterial::RandomMythArtifactFragment, {Myth, true}}}) {}

private:
    static Collectible Of(const SettingArtifactDto& artifact) {
        return {artifact.ArtifactId, artifact.FragmentMaterialId, artifact.SyntheticFragmentNum};
    }
    std::optional<Collectible> Find(int id) const override {
        const SettingArtifactDto* artifact = GetData<DataArtifactLoader>().GetArtifactBaseInfoById(id);
        return artifact ? std::optional(Of(*artifact)) : std::nullopt;
    }
    std::vector<Collectible> Drawable(int quality) const override {
        std::vector<Collectible> all;
        for (const auto* artifact :
             GetData<DataArtifactLoader>().ListSettingByQuality(static_cast<ArtifactQualityEnum>(quality)))
            all.push_back(Of(*artifact));
        return all;
    }
    bool Obtain(int id) const override { return ArtifactDataManager::AddMemberArtifact(id); }
    std::int64_t Refund(const RewardsDto& reward, const AppMetricaDataDto& metrica) const override {
        for (std::int64_t i = 1; i <= reward.GetCount(); ++i) {
            const std::string code = i == 1 ? reward.UniqCode : fmt::format("{}.{}", reward.UniqCode, i);
            ArtifactDataManager::RefundArtifactWithFragmentGate(reward.Id(), metrica, code);
        }
        return 0;
    }
};
REGISTER_INSTANCE(RewardKind, ArtifactRewards);

}  // namespace
}  // namespace kelvrax
