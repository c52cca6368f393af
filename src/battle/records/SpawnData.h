// What each kind of entity is shown with on the battlefield:
//   ShowEntity<EntityEnemy>(enemy.EnemyId() + 30000, EntityDataEnemy{EntityData(place), this, wave, std::move(enemy)});
#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "battle/entities/EntityData.h"
#include "battle/records/BulletAttribute.h"
#include "battle/records/FortressAttribute.h"
#include "data/player/rewards/RewardsDto.h"
#include "data/tables/enemies/BossDataEnemyLevel.h"
#include "engine/base/Ref.h"

namespace kelvrax {

class EntityEnemy;
class LevelControl;
class TowerControl;
class WaveEnemyControl;
struct DRTower;

struct EntityTowerInfoDto {
    int TowerId = 0, SkinId = 0, Level = 0, StarLevel = 0;
};

struct EntityDataTower : EntityData {
    kelvrax::LevelControl* LevelControl = nullptr;
    const DRTower* Tower = nullptr;
    kelvrax::SlimAttribute SlimAttribute;
    kelvrax::EntityTowerInfoDto EntityTowerInfoDto;
    bool IsBossChallenge = false;
};

struct EntityDataEnemy : EntityData {
    kelvrax::LevelControl* LevelControl = nullptr;
    kelvrax::WaveEnemyControl* WaveEnemyControl = nullptr;
    EnemyElement EnemyData;
    engine::Ref<EntityEnemy> parentEntityEnemy;  // the one that has called it

    void ApplyTransform(engine::Node& node) const override;  // the place is one of the world
};

struct EntityDataEnemyBoss : EntityDataEnemy {
    std::vector<BossEnemyLevelData> BossEnemyLevelDataList;  // its stages, a bar of health each
};

// What a projectile of a hero takes along
struct EntityDataProjectile : EntityData {
    std::deque<std::shared_ptr<kelvrax::BulletAttribute>> BulletAttributes;
    int TowerId = 0;
    kelvrax::TowerControl* TowerControl = nullptr;
    engine::Ref<kelvrax::EntityEnemy> EntityEnemy;    // its target
    std::optional<engine::Vec3> EntityEnemyPosition;  // or a place, where there is none
    std::vector<int> EntityEnemiesId;                 // whom it has hit
    bool IsSplash = false;
    bool IsDoubleDamage = false;
    float DelayShow = 0;  // seconds
};

}  // namespace kelvrax
