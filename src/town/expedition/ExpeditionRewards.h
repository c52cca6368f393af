// What an expedition brings in the end. The slimes that went add to each reward, by how rare they are and by their
// stars; a great or super success adds a second helping. Maps are always as many as there were.
#pragma once

#include "data/player/expedition/SlimeExpedition.h"
#include "data/player/rewards/RewardsDto.h"

namespace kelvrax {

struct ExpeditionRewards {
    std::vector<RewardsDto> rewards, bonus;

    static ExpeditionRewards Of(const SlimeExpeditionTaskDto& task);
    std::vector<RewardsDto> All() const;  // to show

    static float GetSlimeExpeditionTaskRewardAddPer(int towerId);  // of 1
    static float GetSlimeRewardsXishu(const std::vector<int>& slimes);
    static float GetSuccessTypeRewardsXishu(int successType);
    static std::int64_t Raised(const RewardsDto& reward, float share);
};

struct ExpeditionChances {  // of 1
    float great = 0, super = 0;

    static ExpeditionChances GetTaskSuccessPer(const std::vector<int>& slimes);
    static int GetTaskSuccessType(const std::vector<int>& slimes);  // drawn
};

}  // namespace kelvrax
