#include "battle/statistics/GameDataController.h"

#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/entities/EntityTargetable.h"
#include "data/EnumEntity.h"

namespace kelvrax {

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
        int count;
        const char* type;
        EnumEntity entity;
        int levelRow;
    } kinds[] = {{std::min(enemies.slayer, 1), "EntityDragonSlayerEnemy", EnumEntity::DragonSlayer, 1006004},
                 {enemies.blood, "EntityDragonBloodEnemy", EnumEntity::DragonBlood, 1004040},
                 {enemies.master, "EntityDragonMasterEnemy", EnumEntity::DragonMaster, 1003040},
                 {enemies.hunter, "EntityDragonHunterKnightEnemy", EnumEntity::DragonHunterKnight, 1005040},
                 {enemies.grunt, "EntityDragonGruntEnemy", EnumEntity::DragonGrunt, 1001040},
                 {enemies.shooter, "EntityDragonShooterEnemy", EnumEntity::DragonShooter, 1002040}};
    for (const auto& kind : kinds)
        for (int i = 0; i < kind.count; ++i) level.CreateTrainingEnemy(kind.type, kind.entity, kind.levelRow);
    ResetGameData();
    counting_ = true;
}
void GameDataController::DelAllAndResetMonsters(LevelControl& level) {
    level.EachEnemy([](EntityTargetable& enemy) { enemy.Combat().PublishDead({}); });
    ResetGameData();
    counting_ = false;
}

}  // namespace kelvrax
