#include "battle/results/LairRecords.h"

#include "data/player/dungeons/DungeonsManager.h"
#include "modes/dungeons/DungeonsController.h"

namespace kelvrax::LairRecords {

std::vector<RewardsDto> Win(int dungeonsId, int difficulty) {
    return DungeonsController::Win(dungeonsId, difficulty);
}
void Lose(int dungeonsId) {
    DungeonsManager::RefreshDungeonInfo(dungeonsId);
}

}  // namespace kelvrax::LairRecords
