// A newcomer's first week: each day brings five more quests, and their points open eight boxes. Everybody gets it once;
// it begins with the day on which its icon appears.
#pragma once

#include "data/player/events/EventRun.h"
#include "data/player/ladders/Ladder.h"
#include "data/player/tasks/QuestController.h"

namespace kelvrax::NewcomerEvent {

inline constexpr const char* Event = "newbie";  // its run; the dots of its icon lie below that name, too
inline constexpr int Days = 7;

extern const Ladder Boxes;

void Begin();  // today, if it hasn't before
QuestList QuestsOf(int day);
std::vector<RewardsDto> ClaimQuests();  // all that are done, of the days that have come

}  // namespace kelvrax::NewcomerEvent
