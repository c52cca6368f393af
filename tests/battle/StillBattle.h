// A battle in which nothing happens by itself, and an enemy for it: a guard of the first wave.
#pragma once

#include "../data/tables/GameTables.h"
#include "battle/LevelControl.h"
#include "battle/records/SpawnData.h"
#include "data/tables/enemies/DataEnemy.h"
#include "data/tables/enemies/DataEnemyLevel.h"

struct StillBattle : kelvrax::LevelControl {
    void OnEnter() override {}
    void Update(kelvrax::engine::FrameTime) override {}
    void Pause() override {}
    void Resume() override {}

    kelvrax::EntityDataEnemy Guard() {
        using namespace kelvrax;
        const EnemySpawnTimeData spawn(*GetData<DataEnemyLevel>().GetEnemyLevelData(101001));
        EntityDataEnemy guard;
        guard.LevelControl = this;
        guard.EnemyData = EnemyElement::Create(spawn, GetData<DataEnemy>().GetEnemyData(101));
        return guard;
    }
};
