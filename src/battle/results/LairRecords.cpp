/*
 * Passes the stages of a dungeon battle on to its reports and brings the player's stored dungeon
 * data up to date at the beginning and after a defeat.
 */
#include "battle/results/LairRecords.h"

#include "battle/results/DungeonReports.h"
#include "battle/results/DungeonsController.h"
#include "data/player/dungeons/DungeonsManager.h"
#include "framework/storage/DBComponent.h"
#include "framework/storage/StoreNowOrLater.h"

namespace kelvrax::LairRecords {

void Begin(int dungeonsId, int difficulty) {
    StoreNowOrLater([dungeonsId] { DungeonsManager::GetAndRefreshFreeChallengeNum(dungeonsId); });
    DungeonReports::Begin(dungeonsId, difficulty);
}
void HallReached(int hall) {
    // Halls count from 0 and reports from 1, so hall 0 is told as round 1.
    DungeonReports::RoundBegins(hall + 1);
}
void HallWon() {
    DungeonReports::RoundWon();
}

std::vector<RewardsDto> Win(int dungeonsId, int difficulty) {
    std::vector<RewardsDto> won = DungeonsController::Win(dungeonsId, difficulty);
    // The win is reported only after the commit, while Lose reports without waiting.
    DBComponent::AfterCommit([] { DungeonReports::End("win"); });
    return won;
}
void Lose(int dungeonsId, bool left) {
    StoreNowOrLater([dungeonsId] { DungeonsManager::RefreshDungeonInfo(dungeonsId); });
    DungeonReports::End(left ? "leave" : "lose");
}

}  // namespace kelvrax::LairRecords
