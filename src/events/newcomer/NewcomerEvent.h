// A newcomer's first week of quests. Everybody gets it once; it begins with the day on which its icon appears.
#pragma once

#include "events/quests/QuestWeek.h"

namespace kelvrax::NewcomerEvent {

inline constexpr const char* Event = "newbie";  // its run; the dots of its icon lie below that name, too

const QuestWeek& Week();
void Begin();  // today, if it hasn't before
void ReportTaken(int day, const std::vector<RewardsDto>& rewards);

}  // namespace kelvrax::NewcomerEvent
