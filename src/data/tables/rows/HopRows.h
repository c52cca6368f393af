// A hopping game that no screen offers; its tables are read like the others.
// content/tables/schema.tsv says what each column means.
#pragma once

#include "engine/record/Record.h"

namespace kelvrax {

struct DRHopLevel {
    int Id = 0, Level = 0, Wave = 0, TimeStart = 0, TimeEnd = 0, MaxSawbladeCount = 0;
    float SawbladeSpeed = 0, IntervalTime = 0;
    int SawbladeItemId = 0, SawbladeRewardItemId = 0, SawbladeRewardId = 0;
    double RewardProbability = 0;
    FIELDS(Id, Level, Wave, TimeStart, TimeEnd, MaxSawbladeCount, SawbladeSpeed, IntervalTime, SawbladeItemId,
           SawbladeRewardItemId, SawbladeRewardId, RewardProbability)
};

struct DRHopRankingReward {
    int Id = 0, RankingMin = 0, RankingMax = 0;
    std::string Rewards;
    FIELDS(Id, RankingMin, RankingMax, Rewards)
};

struct DRHopSawbladeReward {
    int Id = 0;
    std::string Rewards;
    FIELDS(Id, Rewards)
};

}  // namespace kelvrax
