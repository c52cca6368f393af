#include "data/tables/enemies/EnemyData.h"

#include "data/tables/skills/DataProjectile.h"
#include "engine/record/Json.h"

namespace kelvrax {

EnemyData::EnemyData(const DREnemy& row)
    : DREnemy(row), Projectile(GetData<DataProjectile>().GetProjectileData(row.ProjectileData)) {
    if (!AttackSpine.empty()) AttackSpines = rec::FromJson<std::vector<kelvrax::AttackSpine>>(AttackSpine);
}

EnemySpawnTimeData::EnemySpawnTimeData(const DREnemySpawnTime& row, EnemyLevelData level, bool isBoss)
    : Row(row), Level(std::move(level)), ShowSpawnTime(row.SpawnTime) {
    constexpr float entrance = 2200;
    if (isBoss) ShowSpawnTime = row.SpawnTime < entrance ? 100 : row.SpawnTime - entrance;
}

EnemyElement EnemyElement::Create(EnemySpawnTimeData spawn, const EnemyData* enemy) {
    EnemyElement element;
    element.CumulativeTime = spawn.Row ? spawn.Row->SpawnTime : 0;
    element.Spawn = std::move(spawn);
    element.Enemy = enemy;
    return element;
}

}  // namespace kelvrax
