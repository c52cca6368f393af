// The event of seven days: a free and a paid reward on each. A new one starts with the server's next cycle.
#pragma once

#include "data/player/TrackRewards.h"
#include "data/player/Value.h"

namespace kelvrax {

struct SevenDayEventRewardRecord : TrackReward {
    static constexpr const char* Stored = "Vantor_SevenDayEventRewardRecord";
    std::int32_t SevenDayEventId = 0;  // its cycle
    FIELDS_AFTER(TrackReward, SevenDayEventId)

    bool InForce() const;
    void Begin();
};
using SevenDayEventRewards = TrackRewards<SevenDayEventRewardRecord>;
inline constexpr Value<bool> SevenDayEventGift{"sevenDay.gift"};  // a letter has brought the next one's paid rewards

namespace MemberDataManager {

void SetSevenDayEventOrder();  // the paid rewards
void CancelSevenDayEventOrder();
std::int64_t SevenDayEventPaidSince();  // ms: who has paid after the end of the last week has paid for this one
void ReflashMemberSevenDayEvent(const std::string& firstDayDate, int eventId);
void delSevendayEventRecord();  // locks the event until it unlocks anew

}  // namespace MemberDataManager
}  // namespace kelvrax
