// The ways into a battle of the league, from wherever the player is.
#pragma once

#include "modes/league/ChampionController.h"

namespace kelvrax::LeagueBattles {

engine::Task<> StartChampionGame(ChampionStartPlayVO play);
bool OfferToResume();                             // one that the game has left; false: there is none
engine::Task<> TestBattle(std::int64_t arrayId);  // for developers: against the enemies of any group

}  // namespace kelvrax::LeagueBattles
