// The ways into a battle of the league, from wherever the player is.
#pragma once

#include "modes/league/ChampionController.h"

namespace kelvrax::LeagueBattles {

engine::Task<> StartChampionGame(ChampionStartPlayVO play);
engine::Task<> OfferToResume();                   // one that the game has left, as long as whoever offers it is there
engine::Task<> TestBattle(std::int64_t arrayId);  // for developers: against the enemies of any group

}  // namespace kelvrax::LeagueBattles
