/*
 * Keeps the choice of slimes for one travel in a list of its own, filled at the start from the
 * last team if the difficulty is the same, and hands the final ids to the callback.
 */
#include "modes/travel/TravelTeam.h"

#include <algorithm>

#include "data/player/slimes/BusySlimes.h"
#include "data/player/slimes/Slimes.h"

namespace kelvrax {

std::vector<int> TravelModeSlimeDto::Ids() const {
    std::vector<int> ids;
    for (const MultiTowerSelectDataDto& slime : slimeList) ids.push_back(slime.TowerId);
    return ids;
}

SlimeChoiceTravelDataHandler::SlimeChoiceTravelDataHandler(GameMode gameMode, Start onStart)
    : gameMode_(gameMode), onStart_(std::move(onStart)) {
    TravelModeSlimeDto last = TravelTeam.Get();
    if (last.gameMode != rec::NameOf(gameMode)) return;
    selections_ = std::move(last.slimeList);
    // The saved team may be out of date: slimes the player lacks or that are busy elsewhere drop
    // out, and the others keep their places.
    std::erase_if(selections_, [](const MultiTowerSelectDataDto& slime) {
        return !MemberDataManager::HasSlime(slime.TowerId) || !BusySlimes::Where(slime.TowerId).empty();
    });
}

int SlimeChoiceTravelDataHandler::SlimeCount(GameMode gameMode) {
    return gameMode == GameMode::Hell ? 3 : gameMode == GameMode::Hard ? 2 : 1;
}

void SlimeChoiceTravelDataHandler::SaveSelectedTower(int towerId, int place) {
    Put({{}, towerId, place, std::string(rec::NameOf(gameMode_))}, selections_);
}

bool SlimeChoiceTravelDataHandler::StartBattle(const std::vector<int>& towerIds) {
    onStart_(towerIds);
    return true;
}

}  // namespace kelvrax
