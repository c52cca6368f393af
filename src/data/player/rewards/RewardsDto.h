// One thing that the game hands out: an amount of a material, a piece of equipment, a slime, a skin.
#pragma once

#include "framework/storage/StoredRecord.h"

namespace kelvrax {

struct RewardsDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Member_Dto_RewardsDto";
    std::string Key;
    std::string PropCode;  // the id, as PropCategory has them
    std::int32_t Num = 0;
    std::int64_t BigNum = 0;     // the larger of the two counts: GetCount
    std::int32_t Resources = 0;  // the icon
    std::string PropCategory = "Material";
    std::int32_t SequenceNumber = 0, ExtraReward = 0;
    bool BonusReward = false;
    float Prob = 1;
    std::int32_t DataId = 0;
    std::string UniqCode;
    std::int32_t GiftActivityId = 0;
    bool RandomOnce = false, IsNeedFixedRandom = true;
    FIELDS_AFTER(StoredRecord, Key, PropCode, Num, BigNum, Resources, PropCategory, SequenceNumber, ExtraReward,
                 BonusReward, Prob, DataId, UniqCode, GiftActivityId, RandomOnce, IsNeedFixedRandom)

    std::int64_t GetCount() const { return std::max<std::int64_t>(Num, BigNum); }
    void SetCount(std::int64_t count) {
        BigNum = count;
        Num = static_cast<std::int32_t>(std::min<std::int64_t>(count, INT32_MAX));
    }
    int Id() const { return std::atoi(PropCode.c_str()); }
};

}  // namespace kelvrax
