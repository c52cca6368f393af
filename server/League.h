// What others may know of a player's league.
#pragma once

#include "data/player/ranking/LocalRankings.h"
#include "server/Neighbours.h"

namespace kelvrax::server {

ChampionMemberDetailDto LeagueLevels(State& state, const Neighbours& people, const PlayerCard& who);

}  // namespace kelvrax::server
