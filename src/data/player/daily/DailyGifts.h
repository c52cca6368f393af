// What the player has taken of the daily boxes and packs.
#pragma once

#include "data/player/DailyRecords.h"
#include "data/player/rewards/RewardsDto.h"

namespace kelvrax {

struct MemberRevceDailyBox : StoredRecord {  // for signing in day after day
    static constexpr const char* Stored = "Vantor_Data_Dto_MemberRevceDailyBox";
    std::string ReviceRecord;  // the box's id
    FIELDS_AFTER(StoredRecord, ReviceRecord)
};
using ClaimedDailyBoxes = Records<&MemberRevceDailyBox::ReviceRecord>;

struct MemberRevceNewDailyBox : StoredRecord {  // the ones that the server has sent
    static constexpr const char* Stored = "Vantor_Data_Dto_MemberRevceNewDailyBox";
    std::string ReviceRecord;
    FIELDS_AFTER(StoredRecord, ReviceRecord)
};
using ClaimedNewDailyBoxes = Records<&MemberRevceNewDailyBox::ReviceRecord>;

struct DailyPackDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_DailyPackDto";
    std::string ReviceRecord;  // the pack's id in the store
    FIELDS_AFTER(StoredRecord, ReviceRecord)
};
using ClaimedDailyPacks = DailyRecords<&DailyPackDto::ReviceRecord, &MemberInfoDto::LastResetDailyPackDate>;

struct DailyBoxDto {  // as it is shown
    std::int32_t Index = 0, Days = 0;
    std::vector<RewardsDto> RewardsDtos;
    bool ReviceType = false;  // claimed
    bool CanRevcice = false;
};

// The server's gifts for the days of a cycle
struct DailyGiftDetailDto {
    std::int32_t dayIndex = 0;
    std::string rewards;
    FIELDS(dayIndex, rewards)
};
struct DailyGiftDto {
    std::int32_t id = 0;
    std::int64_t startTime = 0, endTime = 0;
    std::vector<DailyGiftDetailDto> dailyGifts;
    FIELDS(id, startTime, endTime, dailyGifts)
};

// The same as the player's file keeps them.
struct RemoteDailyLoginRewardInfo {
    std::int32_t CurrentCycId = 0;                     // 0: there is none
    std::int32_t TotalDailyNum = 0, MaxDailyNum = 25;  // days on which the player has signed in; of the last box
    FIELDS(CurrentCycId, TotalDailyNum, MaxDailyNum)
};
struct DailBoxRewards {
    std::vector<DailyGiftDetailDto> DailyGiftDtoList;
    FIELDS(DailyGiftDtoList)
};

}  // namespace kelvrax
