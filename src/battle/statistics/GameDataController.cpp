#include "battle/statistics/GameDataController.h"

#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/waves/WorldWaveControl.h"
#include "data/tables/enemies/DataEnemy.h"
#include "data/tables/enemies/DataEnemyLevel.h"

namespace kelvrax {
namespace {

void SendOut(LevelControl& level, int levelRow) {  // it joins the wave
    const auto numbers = GetData<DataEnemyLevel>().GetEnemyLevelData(levelRow);
    if (!numbers || !level.Waves().HasWave()) return;
    const EnemyData* kind = GetData<DataEnemy>().GetEnemyData(numbers->DrEnemyLevel.EnemyId);
    level.Waves().CurrentWaveEnemyControl().CreateEnemy(EnemyElement::Create(EnemySpawnTimeData(*numbers), kind));
}

}  // namespace

void GameDataController::InitGameDataInfo() {
    ResetGameData();
    counting_ = false;
}
void GameDataController::ResetGameData() {
    for (PeriodSum* sum : {&damage_, &taken_, &cured_}) sum->Reset();
}
GameDataInfo GameDataController::GetAndRefreshGameData() {
    for (PeriodSum* sum : {&damage_, &taken_, &cured_}) sum->Close();
    return {damage_.Last(), taken_.Last(), cured_.Last(), damage_.PerSecond(), taken_.PerSecond(), cured_.PerSecond()};
}

void GameDataController::AddMonster(LevelControl& level, const TrainingEnemies& enemies) {
    const struct {
        int count, levelRow;
    } kinds[] = {{std::min(enemies.slayer, 1), 1006004},
                 {enemies.blood, 1004040},
                 {enemies.master, 1003040},
                 {enemies.hunter, 1005040},
                 {enemies.grunt, 1001040},
                 {enemies.shooter, 1002040}};
    for (const auto& kind : kinds)
        for (int i = 0; i < kind.count; ++i) SendOut(level, kind.levelRow);
    ResetGameData();
    counting_ = true;
}
void GameDataController::DelAllAndResetMonsters(LevelControl& level) {
    level.EachEnemy([](EntityTargetable& enemy) { enemy.Combat().PublishDead({}); });
    ResetGameData();
    counting_ = false;
}

}  // namespace kelvrax
