// An enemy's kind, its numbers at one level, and its place in a wave: values, copied from the tables for each enemy
// that comes, so that whatever a battle changes on one changes no other.
#pragma once

#include <cmath>
#include <memory>

#include "data/tables/enemies/DataEnemyDropItem.h"
#include "data/tables/rows/EnemyRows.h"
#include "data/tables/rows/WorldRows.h"

namespace kelvrax {

struct MonsterCategoryAttributeDto;
struct SeedSpawnData;

NAMED_ENUM(EnumElement, None, Fire = 4004, Water, Wind, Earth, Special)
NAMED_ENUM(MonsterCategory, Infantry = 1, Archer, Assassin, Mage, TankElite, RangedElite, Boss = 9)  // an EnemyLevel

struct AttackSpine {
    std::string name;                // of the clip
    double time = 0, totalTime = 0;  // of the hit in it, and of the whole
    FIELDS(name, time, totalTime)
};

// Where a buff's effect sits on an enemy.
struct BuffTransformConfig {
    double posX = 0, posY = 0;
    double scale = 0, childScale = 0;  // the second where the first is 0
    FIELDS(posX, posY, scale, childScale)
};

struct EnemyData : DREnemy {
    explicit EnemyData(const DREnemy& row);
    bool IsBoss() const { return EnemyLevel == static_cast<int>(MonsterCategory::Boss); }

    std::vector<kelvrax::AttackSpine> AttackSpines;
    const DRProjectile* Projectile;  // null: it has none
};

struct EnemyLevelData {
    DREnemyLevel DrEnemyLevel;
    const EnemyDataDropItem* Drops = nullptr;
    int SilverNum = 0;    // above 0: instead of the silver among the drops
    int PositionId = -1;  // on the grid of a dungeon's scene; -1: none
    float ScaleValue = 1;
    EnumElement ElementType = EnumElement::None;  // of an enemy that another player's slime has become

    double Hp() const {
        return DrEnemyLevel.HpRate == 0 ? DrEnemyLevel.Hp : std::floor(DrEnemyLevel.Hp * DrEnemyLevel.HpRate);
    }
};

struct EnemySpawnTimeData {
    EnemySpawnTimeData() = default;
    explicit EnemySpawnTimeData(EnemyLevelData level) : Level(std::move(level)) {}
    EnemySpawnTimeData(const DREnemySpawnTime& row, EnemyLevelData level, bool isBoss);
    void SetDREnemySpawnTime(const DREnemySpawnTime& row);  // it comes just then, without an entrance

    std::optional<DREnemySpawnTime> Row;  // none: it comes by itself, like a boss that was challenged
    EnemyLevelData Level;
    float ShowSpawnTime = 0;  // ms from the start of the wave; a boss comes earlier, for its entrance
    std::shared_ptr<const MonsterCategoryAttributeDto>
        MonsterCategoryAttribute;  // of an enemy out of another player's defence
};

// An enemy that is about to come. A clone, a revived or a summoned one carries what makes it different.
struct EnemyElement {
    static EnemyElement Create(EnemySpawnTimeData spawn, const EnemyData* enemy);
    // In arenas and guild wars: one of another player's defence, index from 0; and the same enemy as it crosses over to
    // the other battlefield, where it drops nothing.
    static EnemyElement Create4Pvp(EnemySpawnTimeData spawn, const EnemyData* enemy, int index, int monsterSize);
    static EnemyElement Clone4Pvp(const EnemyElement& source);
    int EnemyId() const { return Enemy ? Enemy->Id : 0; }

    EnemySpawnTimeData Spawn;
    const EnemyData* Enemy = nullptr;
    float CumulativeTime = 0;  // ms, when the wave lets it come
    std::shared_ptr<kelvrax::SeedSpawnData> SeedSpawnData;
    bool IsHideDropCoin = false, IsSacrificeRevive = false;
    bool HasPaid = false;  // it has left its coins before it took this shape
    bool IsClone = false, IsCloneAffectedByAbility = true;
    int NoumenonSerialId = 0;                   // whose clone it is
    float Duration = 0, AtkPer = 0, HpPer = 0;  // of a clone: s, and its shares
    float ConversionRatio = 0;                  // of a seed: how much of its damage heals
    int WorldGameEnemyId = 0;                   // which enemy a seed turns back into
    int EnemyIndex = 0, EnemySize = 0;          // of another player's defence, from 1
};

}  // namespace kelvrax
