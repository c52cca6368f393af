/*
 * Orders the items of a page of odds and makes such an item out of a row of the equipment table.
 */
#include "data/player/rewards/RewardProbability.h"

#include "data/tables/rows/EquipmentRows.h"

namespace kelvrax {

// Chances are compared in whole steps of 0.00001 percent: 5 becomes 500000 and 2.5 becomes 250000,
// so 5 comes first. Within the same step the lower SequenceNumber does.
bool operator<(const RewardProbItemVo& a, const RewardProbItemVo& b) {
    const auto steps = [](const RewardProbItemVo& item) { return static_cast<int>(item.Probability * 100000); };
    return steps(a) != steps(b) ? steps(a) > steps(b) : a.Reward.SequenceNumber < b.Reward.SequenceNumber;
}

RewardProbItemVo RewardProbabilityUtil::ToRewardProb(const DRSettingEquipmentQuality& piece, float probability) {
    RewardProbItemVo item{.Probability = probability};
    item.Reward.PropCode = std::to_string(piece.Id);
    item.Reward.PropCategory = "Equip";
    item.Reward.Num = 1;
    item.Reward.Resources = piece.EquipmentPackageAsset;
    item.Reward.SequenceNumber = piece.Id;
    return item;
}

}  // namespace kelvrax
