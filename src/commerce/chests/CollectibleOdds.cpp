/*
 * Turns the wheel's chances into a page sorted for display. ArtifactOdds and RelicOdds tell the
 * shared OddsOf which category counts as whole, which title to fill and how to find a quality. It
 * judges each group by its first item, so a group must not mix qualities.
 */
#include "commerce/chests/CollectibleOdds.h"

#include "data/player/artifacts/ArtifactDataManager.h"
#include "data/player/wheels/WheelController.h"

namespace kelvrax {
namespace {

// The lower, the nearer to the top.
int PlaceOf(int quality, bool isWhole) {
    // Not by quality alone: a whole one of 40 at -3000 stands before fragments of 50 at -2000.
    // What isn't listed gets 0 and comes after all of these.
    static const std::map<std::pair<int, bool>, int> places{{{60, true}, -6000},  {{60, false}, -5000},
                                                            {{50, true}, -4000},  {{40, true}, -3000},
                                                            {{50, false}, -2000}, {{40, false}, -1000}};
    const auto place = places.find({quality, isWhole});
    return place == places.end() ? 0 : place->second;
}

template <class Quality>
RewardProbabilityPageVo OddsOf(int eventId, const char* category, std::optional<Quality> RewardGroupVo::*title,
                               Quality (*qualityOf)(const RewardsDto&)) {
    RewardProbabilityPageVo page = WheelController::GetProbabilityPageData(eventId);
    for (RewardGroupVo& group : page.RewardGroups) {
        // Without a first item there is nothing to judge by; such a group keeps its title and
        // SortFact.
        if (group.Items.empty()) continue;
        const RewardsDto& first = group.Items.front().Reward;
        const bool isWhole = first.PropCategory == category;
        group.*title = qualityOf(first);
        group.SuperEnum = isWhole ? EquipSuperEnum::S : EquipSuperEnum::None;
        group.SortFact = PlaceOf(static_cast<int>(*(group.*title)), isWhole);
    }
    // Stable, so groups of equal place keep the order they came in.
    std::ranges::stable_sort(page.RewardGroups, {}, &RewardGroupVo::SortFact);
    return page;
}

RelicQualityEnum RelicQualityOf(const RewardsDto& reward) {
    const auto& relics = GetData<DataRelicLoader>();
    // A relic is found by its own id, anything else by the material it is made of.
    const auto* relic = reward.PropCategory == "Relic" ? relics.GetRelicBaseConfigById(reward.Id())
                                                       : relics.GetRelicBaseConfigByMaterialId(reward.Id());
    return relic ? static_cast<RelicQualityEnum>(relic->Quality) : RelicQualityEnum::OTHER;
}

}  // namespace

RewardProbabilityPageVo ArtifactOdds(int eventId) {
    return OddsOf(eventId, "Artifact", &RewardGroupVo::ArtifactQuality, &ArtifactDataManager::FindQualityByRewardDto);
}

RewardProbabilityPageVo RelicOdds(int eventId) {
    return OddsOf(eventId, "Relic", &RewardGroupVo::RelicQuality, &RelicQualityOf);
}

}  // namespace kelvrax
