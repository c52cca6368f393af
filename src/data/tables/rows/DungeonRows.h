// Dungeons: their scenes, waves, enemies, effects and rewards by difficulty.
// content/tables/schema.tsv says what each column means.
#pragma once

#include "engine/record/Record.h"

namespace kelvrax {

// The plain daily tries and those for ads are separate counts, so neither includes the other.
struct DRSettingDungeons {
    int Id = 0, UnlockModelId = 0;
    std::string DungeonName;
    int Sequence = 0, EntranceItemId = 0;
    std::string RewardItemIds;
    int EveryDayTimes = 0, EveryDayAdTimes = 0, MaxDifficulty = 0;
    FIELDS(Id, UnlockModelId, DungeonName, Sequence, EntranceItemId, RewardItemIds, EveryDayTimes, EveryDayAdTimes,
           MaxDifficulty)
};

// StartDifficulty and EndDifficulty bound the difficulties a row speaks for, so one dungeon can
// have several rows. Finding the scene takes the dungeon and the difficulty together.
struct DRSettingFbmScene {
    int Id = 0, SceneId = 0, DungeonsId = 0, StartDifficulty = 0, EndDifficulty = 0;
    std::string Title;
    int SlimeCount = 0;
    float SlimeScale = 0;
    std::string SlimePosition, TowerControlType, EnemyRefreshType;
    int EnemyRefreshGridRaw = 0;
    FIELDS(Id, SceneId, DungeonsId, StartDifficulty, EndDifficulty, Title, SlimeCount, SlimeScale, SlimePosition,
           TowerControlType, EnemyRefreshType, EnemyRefreshGridRaw)
};

// Unlike the other rows here with a StartDifficulty, this one has no EndDifficulty, so where its
// range stops cannot be read from the row alone.
struct DRSettingFbmWave {
    int Id = 0, DungeonsId = 0, StartDifficulty = 0, WaveCount = 0, TotalLimitSec = 0;
    FIELDS(Id, DungeonsId, StartDifficulty, WaveCount, TotalLimitSec)
};

// The enemy is two steps away: FbmEnemyId leads to a DRSettingFbmEnemy, and its EnemyId to the
// enemy itself. Do not use the one number in place of the other.
struct DRSettingFbmWaveEnemy {
    int Id = 0, DungeonsId = 0, Wave = 0, StartDifficulty = 0, EndDifficulty = 0, PositionId = 0, FbmEnemyId = 0,
        EnemyLevel = 0, EnemyLevelGrowth = 0;
    double EnemyRefreshSec = 0;
    std::string TargetFinder;
    FIELDS(Id, DungeonsId, Wave, StartDifficulty, EndDifficulty, PositionId, FbmEnemyId, EnemyLevel, EnemyLevelGrowth,
           EnemyRefreshSec, TargetFinder)
};

// One enemy can stand in several rows with a different type, scale or attribute, so EnemyId need
// not be unique here. Scale starts at 0, not 1.
struct DRSettingFbmEnemy {
    int Id = 0;
    std::string Description;
    int EnemyId = 0;
    std::string EnemyType;
    float Scale = 0;
    std::string Attribute;
    FIELDS(Id, Description, EnemyId, EnemyType, Scale, Attribute)
};

struct DRSettingFbmWorldEffect {
    int Id = 0;
    std::string Note;
    int DungeonsId = 0, StartDifficulty = 0, EndDifficulty = 0;
    // Param, Growth and Max are text, whereas DRSettingFbmBonus keeps its growths as floats. Code
    // that calculates with them has to parse them first.
    std::string WorldEffect, Param, Growth, Max, Description;
    FIELDS(Id, Note, DungeonsId, StartDifficulty, EndDifficulty, WorldEffect, Param, Growth, Max, Description)
};

struct DRSettingFbmBonus {
    int Id = 0, DungeonsId = 0, StartDifficulty = 0, EndDifficulty = 0, RewardPoint = 0;
    std::string RewardsBase, RewardsMax;
    // There is a single RewardsGrowth beside the text of RewardsBase and RewardsMax, so the row
    // cannot give separate rewards a growth of their own. The chance has its own growth.
    float RewardsGrowth = 0, RewardChance = 0, RewardChanceGrowth = 0;
    // Starts at 0, so code that divides by it must know that the row has set it.
    int DifficultyInterval = 0;
    FIELDS(Id, DungeonsId, StartDifficulty, EndDifficulty, RewardPoint, RewardsBase, RewardsMax, RewardsGrowth,
           RewardChance, RewardChanceGrowth, DifficultyInterval)
};

// Narrowed by world, dungeon and difficulty. The guild raid's counterpart,
// DRSettingGuildRaidTalentLimit, has the world alone.
struct DRSettingFbmTalentLimit {
    int Id = 0, WorldId = 0, DungeonsId = 0, StartDifficulty = 0, EndDifficulty = 0;
    std::string DisabledTalent, FixedTalent;
    FIELDS(Id, WorldId, DungeonsId, StartDifficulty, EndDifficulty, DisabledTalent, FixedTalent)
};

}  // namespace kelvrax
