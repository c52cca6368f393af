#include "data/player/rewards/CollectibleRewards.h"

#include "data/player/FixedRandom.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/artifacts/DataArtifactLoader.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "engine/base/Random.h"

namespace kelvrax {

const CollectibleRewards::Draw* CollectibleRewards::DrawOf(const RewardsDto& reward) const {
    const auto draw = reward.PropCategory == "Material" ? draws_.find(reward.Id()) : draws_.end();
    return draw == draws_.end() ? nullptr : &draw->second;
}

bool CollectibleRewards::Takes(const RewardsDto& reward) const {
    return reward.PropCategory == category_ || DrawOf(reward);
}

CollectibleRewards::Collectible CollectibleRewards::CollectibleOf(const RewardsDto& reward) const {
    const auto collectible = Find(reward.Id());
    if (!collectible) throw std::invalid_argument(fmt::format("There is no {} {}", category_, reward.PropCode));
    return *collectible;
}

// It looks like its fragments.
void CollectibleRewards::Complete(RewardsDto& reward) const {
    if (DrawOf(reward)) return MaterialKind::Complete(reward);
    const MaterialsData* fragment = GetData<DataMaterials>().GetMaterial(CollectibleOf(reward).Fragment);
    if (!fragment) return;
    reward.Resources = fragment->IconAssetId;
    reward.SequenceNumber = fragment->SequenceNumber;
}

std::vector<RewardsDto> CollectibleRewards::Outcomes(const RewardsDto& reward) const {
    const Draw* draw = DrawOf(reward);
    std::vector<RewardsDto> outcomes;
    if (!draw) return outcomes;
    for (const Collectible& collectible : Drawable(draw->Quality)) {
        if (draw->OfFragments) {
            outcomes.push_back(RewardUtil::GetMaterialReward(collectible.Fragment, reward.GetCount()));
            continue;
        }
        RewardsDto& whole = outcomes.emplace_back();
        whole.PropCategory = category_;
        whole.PropCode = std::to_string(collectible.Id);
        whole.SetCount(1);
        Complete(whole);
    }
    return outcomes;
}

std::vector<CollectibleRewards::Collectible> CollectibleRewards::Take(const Draw& draw, int count, bool isFixed) const {
    const std::vector<Collectible> all = Drawable(draw.Quality);
    const std::string_view quality = rec::NameOf(static_cast<ArtifactQualityEnum>(draw.Quality));
    if (all.empty()) throw std::runtime_error(fmt::format("No {} of quality {} can be drawn", category_, quality));
    FixedRandom random =
        FixedRandom::Take(fmt::format("{}{}.{}", scene_, draw.OfFragments ? "Fragment" : "", quality), count);
    std::vector<Collectible> drawn;
    const int size = static_cast<int>(all.size());
    for (int i = 0; i < count; ++i) drawn.push_back(all[isFixed ? random.Next(size) : engine::Random::Range(0, size)]);
    return drawn;
}

std::int64_t& CollectibleRewards::CountOf(Fragments& fragments, int id) {
    const auto known = std::ranges::find(fragments, id, &Fragments::value_type::first);
    return known != fragments.end() ? known->second : fragments.emplace_back(id, 0).second;
}

void CollectibleRewards::GiveOne(const Collectible& collectible, const RewardsDto& reward,
                                 std::vector<RewardsDto>& shown, Fragments& fragments) const {
    if (!Obtain(collectible.Id)) {
        CountOf(fragments, collectible.Fragment) += collectible.FragmentsForACopy;
        return;
    }
    RewardsDto& given = shown.emplace_back(reward);
    given.PropCategory = category_;
    given.PropCode = std::to_string(collectible.Id);
    given.SetCount(1);
    Complete(given);
}

std::vector<RewardsDto> CollectibleRewards::Give(const RewardsDto& reward, GrantScope& scope) const {
    std::vector<RewardsDto> shown;
    Fragments fragments;
    const int count = static_cast<int>(reward.GetCount());
    const Draw* draw = DrawOf(reward);
    if (count < 1) return shown;
    if (!draw) {
        for (int i = 0; i < count; ++i) GiveOne(CollectibleOf(reward), reward, shown, fragments);
    } else if (!draw->OfFragments) {
        for (const Collectible& drawn : Take(*draw, count, reward.IsNeedFixedRandom))
            GiveOne(drawn, reward, shown, fragments);
    } else if (reward.RandomOnce) {
        CountOf(fragments, Take(*draw, 1, reward.IsNeedFixedRandom)[0].Fragment) = count;
    } else {
        for (const Collectible& drawn : Take(*draw, count, reward.IsNeedFixedRandom))
            ++CountOf(fragments, drawn.Fragment);
    }
    const AppMetricaDataDto from{"claim", "home_window", "random_" + scene_, "", "material"};  // receivers know it
    for (const auto& [fragment, number] : fragments) {
        scope.AddMaterial(fragment, number, reward.UniqCode.empty() ? "" : reward.UniqCode + ".shard", from);
        shown.push_back(RewardUtil::GetMaterialReward(fragment, number));
    }
    return shown;
}

std::int64_t CollectibleRewards::TakeBack(const RewardsDto& reward, const AppMetricaDataDto& metrica) const {
    return DrawOf(reward) ? 0 : Refund(reward, metrica);
}

}  // namespace kelvrax
