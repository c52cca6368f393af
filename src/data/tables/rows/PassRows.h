// Passes, cards, privileges and diamond funds.
// content/tables/schema.tsv says what each column means.
#pragma once

#include "engine/record/Record.h"

namespace kelvrax {

// DRSettingPass4 is another name for this very type. A column added here appears in both passes,
// and overloads or templates can't tell the two apart.
struct DRSettingPass3 {
    int Id = 0, Index = 0, Exp = 0, Diamond = 0;
    std::string FreeReward, PayReward;
    FIELDS(Id, Index, Exp, Diamond, FreeReward, PayReward)
};

using DRSettingPass4 = DRSettingPass3;

struct DRSettingPassGroupConfig {
    int Id = 0, WorldId = 0, Wave = 0;
    FIELDS(Id, WorldId, Wave)
};

// Holds three rewards where DRSettingPass3 has two, and the second is PremiumReward instead of
// PayReward, so code written for one row doesn't fit the other.
struct DRSettingPassUltimate {
    int Id = 0, LayerNum = 0, PassGroupConfigId = 0, Exp = 0, Diamond = 0;
    std::string FreeReward, PremiumReward, UltimateReward;
    FIELDS(Id, LayerNum, PassGroupConfigId, Exp, Diamond, FreeReward, PremiumReward, UltimateReward)
};

struct DRSettingMonthlyCard {
    int Id = 0;
    std::string Rewards, ClaimRewards;
    int ProductId = 0;
    FIELDS(Id, Rewards, ClaimRewards, ProductId)
};

// Apart from Id these are all strings, so whoever applies a condition or its data has to parse it
// first.
struct DRSettingPrivilege {
    int Id = 0;
    std::string PrivilegeSource, EffectiveType, EffectiveCondition, PrivilegeData, PrivilegeDes;
    FIELDS(Id, PrivilegeSource, EffectiveType, EffectiveCondition, PrivilegeData, PrivilegeDes)
};

// The paid side is called PaidReward here but PayReward in DRSettingPass3.
struct DRSettingDiamondFund {
    int Id = 0, FundType = 0, Stage = 0, Sort = 0, Threshold = 0;
    std::string FreeReward, PaidReward;
    int StoreId = 0;
    FIELDS(Id, FundType, Stage, Sort, Threshold, FreeReward, PaidReward, StoreId)
};

}  // namespace kelvrax
