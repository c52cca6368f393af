// What a prayer at the town's fountain has brought, for a while or for good.
#pragma once

#include "engine/record/Record.h"

namespace kelvrax {

struct SlimeTownBuffDetail {
    std::int32_t BuffId = 0, SlotId = 0, TalentId = 0;
    std::string TalentAddType;
    float Value = 0;
    std::string BuffDesc;
    std::int32_t IconItemId = 0, BuffDuration = 0;
    std::string BuffQuality, SummonDate, BuffUid;
    FIELDS(BuffId, SlotId, TalentId, TalentAddType, Value, BuffDesc, IconItemId, BuffDuration, BuffQuality, SummonDate,
           BuffUid)
};

namespace MemberDataManager {

// Those for good, one for each talent and way of adding to it, none above its limit.
std::vector<SlimeTownBuffDetail> GetSlimeTownPermanentBuffsByMergeAndLimit();

}  // namespace MemberDataManager
}  // namespace kelvrax
