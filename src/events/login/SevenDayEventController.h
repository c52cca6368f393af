// The event of seven days. The server offers it in cycles with other rewards; a player's own seven days begin when they
// meet an open cycle, and go on to their end whatever the server offers next.
#pragma once

#include "data/player/Collection.h"

namespace kelvrax {

struct SevenDayEventRewardDto : StoredRecord {  // a day of the running week
    static constexpr const char* Stored = "Vantor_SevenDayEventRewardDto";
    std::int32_t Id = 0, Index = 0;  // the day, and what its claims are known by
    std::string FreeReward, PayReward;
    FIELDS_AFTER(StoredRecord, Id, Index, FreeReward, PayReward)
};

class SevenDayEventController {
public:
    static constexpr const char* Event = "sevenDay";  // its run

    static bool CheckSevenDayEventOpenDate();  // the server's cycle is open
    static void CheckSevenDayEventActive();    // begins the player's week if there is none and one is offered
};

}  // namespace kelvrax
