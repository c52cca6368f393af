// What the player has spun at each wheel event: a day's free spins and adverts, the way to the boxes, and the spins
// since certain prizes came. All of it is as of now: nobody has to begin a new day or week.
#pragma once

#include "data/player/Records.h"

namespace kelvrax {

struct MemberWheelRecord : StoredRecord {
    static constexpr const char* Stored = "GameMain_Scripts_Data_Wheel_Entity_MemberWheelRecord";
    std::string WheelDate = "2024-08-20";      // the day of these spins
    std::int32_t FreeTime = 0, WatchTime = 0;  // for nothing, and for adverts
    std::int32_t EventId = 0;
    FIELDS_AFTER(StoredRecord, WheelDate, FreeTime, WatchTime, EventId)
};

struct MemberWheelBoxRecord : StoredRecord {
    static constexpr const char* Stored = "GameMain_Scripts_Data_Wheel_Entity_MemberWheelBoxRecord";
    std::string WheelBoxDate = "2024-08-20";  // when this cycle of boxes began
    std::int32_t WheelTime = 0;               // spins since then
    std::vector<std::int32_t> WheelBoxId;     // boxes that were taken
    std::int64_t ExpireTime = 1'724'687'999;  // Unix seconds; then they begin anew
    std::int32_t EventId = 0;
    FIELDS_AFTER(StoredRecord, WheelBoxDate, WheelTime, WheelBoxId, ExpireTime, EventId)
};

struct MemberLotteryRecord : StoredRecord {
    static constexpr const char* Stored = "GameMain_Scripts_Data_Wheel_Entity_MemberLotteryRecord";
    std::int32_t EventId = 0, GuaranteeId = 0;
    std::int32_t GuaranteeTime = 0;  // spins since its prize came last
    FIELDS_AFTER(StoredRecord, EventId, GuaranteeId, GuaranteeTime)
};

class WheelDataManager {
public:
    static MemberWheelRecord GetMemberWheelRecord(int eventId);
    static void SetMemberWheelRecord(const MemberWheelRecord& record);

    static MemberWheelBoxRecord GetMemberWheelBoxRecord(int eventId, int loopDays);  // below 1: they stay for ever
    static void SetMemberWheelBoxRecord(const MemberWheelBoxRecord& record);

    static int GetGuaranteeTime(int eventId, int guaranteeId);
    static void SetGuaranteeTime(int eventId, int guaranteeId, int spins);

    static void RemoveEventData(int eventId);  // for another run of the event
};

}  // namespace kelvrax
