// Relics as rewards.
#include "data/EnumMaterial.h"
#include "data/player/relics/Relics.h"
#include "data/player/rewards/CollectibleRewards.h"
#include "data/tables/relics/DataRelicLoader.h"

namespace kelvrax {
namespace {

constexpr int Epic = static_cast<int>(RelicQualityEnum::EPIC);
constexpr int Legend = static_cast<int>(RelicQualityEnum::LEGEND);
constexpr int Myth = static_cast<int>(RelicQualityEnum::MYTH);

class RelicRewards final : public CollectibleRewards {
public:
    RelicRewards()
        : CollectibleRewards("Relic", "relic",
                             {{EnumMaterial::RandomEpicRelic, {Epic}},
                              {EnumMaterial::RandomLegendRelic, {Legend}},
                              {EnumMaterial::RandomMythRelic, {Myth}},
                              {EnumMaterial::RandomEpicRelicFragment, {Epic, true}},
                              {EnumMaterial::RandomLegendRelicFragment, {Legend, true}},
                              {EnumMaterial::RandomMythRelicFragment, {Myth, true}}}) {}

private:
    static Collectible Of(const DRRelicBaseConfig& relic) {
        return {relic.RelicId, relic.FragmentMaterialId, GetData<DataRelicLoader>().GetUnlockCost(relic.Quality)};
    }
    std::optional<Collectible> Find(int id) const override {
        const DRRelicBaseConfig* relic = GetData<DataRelicLoader>().GetRelicBaseConfigById(id);
        return relic ? std::optional(Of(*relic)) : std::nullopt;
    }
    std::vector<Collectible> Drawable(int quality) const override {
        std::vector<Collectible> all;
        for (const auto* relic : GetData<DataRelicLoader>().ListCanRandomByQuality(quality)) all.push_back(Of(*relic));
        return all;
    }
    bool Obtain(int id) const override { return RelicDataManager::UnlockRelic(id); }
    // Nobody takes relics back: all that the player has is still missing.
    std::int64_t Refund(const RewardsDto& reward, const AppMetricaDataDto&) const override { return reward.GetCount(); }
};
REGISTER_INSTANCE(RewardKind, RelicRewards);

}  // namespace
}  // namespace kelvrax
