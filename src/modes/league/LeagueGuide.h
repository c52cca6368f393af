// The league explains itself in the season in which it has opened for the player: how long it lasts, where to begin,
// what the rank means, and when its rewards wait. Each step comes once.
#pragma once

#include "engine/motion/Task.h"

namespace kelvrax {

class League;

class LeagueGuide {
public:
    static void Unlock();             // the league has opened
    static bool IsDue();              // it has, and this hasn't been told yet
    static void Begin(League& page);  // says what this season's phase calls for
};

}  // namespace kelvrax
