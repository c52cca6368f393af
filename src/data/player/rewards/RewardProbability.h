// What something that is drawn may bring, and how likely: a page of groups for ui/rewards/ShowOdds.h. Whoever draws
// makes it out of the same chances that it draws by.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "data/player/rewards/RewardsDto.h"
#include "data/tables/artifacts/DataArtifactLoader.h"
#include "data/tables/equipment/EquipEnums.h"
#include "data/tables/relics/DataRelicLoader.h"

namespace kelvrax {

struct DRSettingEquipmentQuality;

struct RewardProbItemVo {
    float Probability = 0;  // all chances are in percent
    RewardsDto Reward;

    friend bool operator<(const RewardProbItemVo& a, const RewardProbItemVo& b);  // the likelier first
};

struct RewardGroupVo {
    std::optional<EquipmentQualityEnum> EquipQuality;  // its title: one of these three at most
    std::optional<ArtifactQualityEnum> ArtifactQuality;
    std::optional<RelicQualityEnum> RelicQuality;
    std::optional<EquipSuperEnum> SuperEnum;
    float GroupProbability = 0;
    std::string GroupName;
    std::vector<RewardProbItemVo> Items;
    int SortFact = 0;       // the lowest comes first
    std::string ProbGroup;  // groups with the same one are shown as one; empty: alone
};

struct RewardProbabilityPageVo {
    std::vector<RewardGroupVo> RewardGroups;
};

class RewardProbabilityUtil {
public:
    static RewardProbItemVo ToRewardProb(const DRSettingEquipmentQuality& piece, float probability);
};

}  // namespace kelvrax
