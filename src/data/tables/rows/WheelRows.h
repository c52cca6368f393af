// The lucky wheels: segments, pity counters and progress boxes.
// content/tables/schema.tsv says what each column means.
#pragma once

#include "engine/record/Record.h"

namespace kelvrax {

// StartSec and EndSec have 64 bits, so counts of seconds beyond 2,147,483,647 fit; keep that width
// when working with them. Both start at 0.
struct DRSettingWheel {
    int Id = 0;
    std::string WheelName;
    int WheelOneClickDiamond = 0, WheelTenClickDiamond = 0, FreeTime = 0, WatchAdTime = 0, LotteryVoucher = 0,
        ExtraBonusType = 0, Status = 0;
    std::int64_t StartSec = 0, EndSec = 0;
    int BoxLoopDays = 0;
    FIELDS(Id, WheelName, WheelOneClickDiamond, WheelTenClickDiamond, FreeTime, WatchAdTime, LotteryVoucher,
           ExtraBonusType, Status, StartSec, EndSec, BoxLoopDays)
};

// Carries both EventId and WheelId, which links the boxes, known by event, to the segments and
// guarantees, known by wheel.
struct DRSettingWheelEvent {
    int Id = 0, EventId = 0, WheelId = 0;
    std::string SelectType, Parameter;
    int Priority = 0, BindActId = 0;
    std::string TaskEnums;
    FIELDS(Id, EventId, WheelId, SelectType, Parameter, Priority, BindActId, TaskEnums)
};

// LuckyMulti starts at 0 and not at 1, so multiplying by it in a row that was never filled gives
// 0.
struct DRSettingWheelProbability {
    int Id = 0, WheelId = 0;
    double Probability = 0;
    std::string Rewards;
    int Sequence = 0, RewardId = 0;
    std::string Describe, RandomRewards;
    float LuckyMulti = 0;
    std::string ProbGroup;
    FIELDS(Id, WheelId, Probability, Rewards, Sequence, RewardId, Describe, RandomRewards, LuckyMulti, ProbGroup)
};

// GuaranteeRewardId is one int, but ResetRewardIds is text and must be parsed before a reward can
// be matched against it.
struct DRSettingWheelGuarantee {
    int Id = 0, WheelId = 0, GuaranteeId = 0, GuaranteeLotteryTime = 0, GuaranteeRewardId = 0;
    std::string ResetRewardIds;
    FIELDS(Id, WheelId, GuaranteeId, GuaranteeLotteryTime, GuaranteeRewardId, ResetRewardIds)
};

// Has an EventId but no WheelId.
struct DRSettingWheelBox {
    int Id = 0, EventId = 0, WheelTime = 0;
    std::string Rewards;
    int RewardId = 0;
    FIELDS(Id, EventId, WheelTime, Rewards, RewardId)
};

}  // namespace kelvrax
