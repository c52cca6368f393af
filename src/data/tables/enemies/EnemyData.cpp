/*
 * Builds the values that a battle works on: an enemy's kind with its projectile and attack clips,
 * its place in a wave, and the element about to come. Create4Pvp extends Create, while Clone4Pvp
 * copies a finished element and replaces its spawn.
 */
#include "data/tables/enemies/EnemyData.h"

#include "data/tables/skills/DataProjectile.h"
#include "engine/record/Json.h"

namespace kelvrax {

EnemyData::EnemyData(const DREnemy& row)
    : DREnemy(row), Projectile(GetData<DataProjectile>().GetProjectileData(row.ProjectileData)) {
    // The type is qualified because inside this class the plain name means the text column of the
    // base.
    if (!AttackSpine.empty()) AttackSpines = rec::FromJson<std::vector<kelvrax::AttackSpine>>(AttackSpine);
}

EnemySpawnTimeData::EnemySpawnTimeData(const DREnemySpawnTime& row, EnemyLevelData level, bool isBoss)
    : Row(row), Level(std::move(level)), ShowSpawnTime(row.SpawnTime) {
    constexpr float entrance = 2200;
    // A boss due at 5000 ms shows at 2800. One due at 2000 would fall before the start of the
    // wave, so it shows at 100.
    if (isBoss) ShowSpawnTime = row.SpawnTime < entrance ? 100 : row.SpawnTime - entrance;
}

void EnemySpawnTimeData::SetDREnemySpawnTime(const DREnemySpawnTime& row) {
    Row = row;
    ShowSpawnTime = row.SpawnTime;
}

EnemyElement EnemyElement::Create(EnemySpawnTimeData spawn, const EnemyData* enemy) {
    EnemyElement element;
    // Has to be read before spawn is moved away on the next line.
    element.CumulativeTime = spawn.Row ? spawn.Row->SpawnTime : 0;
    element.Spawn = std::move(spawn);
    element.Enemy = enemy;
    return element;
}

EnemyElement EnemyElement::Create4Pvp(EnemySpawnTimeData spawn, const EnemyData* enemy, int index, int monsterSize) {
    EnemyElement element = Create(std::move(spawn), enemy);
    // Counts from 1, so that 0 is left for an element without a place, as in Clone4Pvp.
    element.EnemyIndex = index + 1;
    element.EnemySize = monsterSize;
    return element;
}

EnemyElement EnemyElement::Clone4Pvp(const EnemyElement& source) {
    // Only the row is taken over, so Drops, SilverNum, PositionId and ScaleValue return to their
    // defaults. HpRate 0 makes Hp() give the row's Hp unscaled.
    EnemyLevelData level(source.Spawn.Level.DrEnemyLevel);
    level.DrEnemyLevel.Id = level.DrEnemyLevel.DropItems = 0;
    level.DrEnemyLevel.HpRate = 0;
    level.ElementType = source.Spawn.Level.ElementType;

    EnemyElement clone = source;
    clone.EnemyIndex = 0;
    clone.Spawn = EnemySpawnTimeData(std::move(level));
    clone.Spawn.MonsterCategoryAttribute = source.Spawn.MonsterCategoryAttribute;
    // Only the time survives from the row, and ShowSpawnTime is set to it, so a boss loses its
    // early entrance.
    if (source.Spawn.Row) clone.Spawn.SetDREnemySpawnTime({.SpawnTime = source.Spawn.Row->SpawnTime});
    return clone;
}

}  // namespace kelvrax
