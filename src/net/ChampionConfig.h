// Against whom a group of the league plays: who stands for each kind of enemy, how strong they are, how they grow, and
// how many of them a wave brings. Waves count from 0 here.
#pragma once

#include "data/tables/enemies/EnemyData.h"
#include "net/MonsterAttirbute.h"
#include "net/SeasonRules.h"

namespace kelvrax {

NAMED_ENUM(StageEnum, Normal = 1, Elite = 3, Boss = 10)
NAMED_ENUM(RankEnum, Bronze = 1, Silver, Gold, Platinum, Champion, Legendary, Glory)
NAMED_ENUM(ChampionStartModeEnum, Free, Ad, Gem, Quick, ResumeAfterCrash, Test)  // how a run was begun

struct MonsterBaseAttributeConfigurationDto {
    std::string RankEnum;  // of all of them
    kelvrax::MonsterCategory MonsterCategory{};
    kelvrax::MonsterAttirbute MonsterAttirbute;
    FIELDS(RankEnum, MonsterCategory, MonsterAttirbute)
};

struct MonsterGrowthAttirbuteConfigurationDto {
    std::int64_t ChampionGroupId = 0;
    kelvrax::MonsterCategory MonsterCategory{};
    kelvrax::MonsterAttirbute MonsterAttirbute;  // times the base; 1 changes nothing
    FIELDS(ChampionGroupId, MonsterCategory, MonsterAttirbute)
};

struct MonsterSpawnConfigurationDto {
    std::string RankEnum;
    kelvrax::StageEnum StageEnum{};
    std::int32_t AppearingInterval = 0;  // each so many waves one is of this kind; 0: none
    float BaseLevelTime = 0;             // ms, until the last one has come
    std::int32_t TotalEnemies = 0;
    std::int32_t IntervalToIncreaseEnemies = 0, IncreaseEnemyCount = 0;
    std::map<MonsterCategory, float> EnemyDistribution;  // shares; infantry is the rest
    FIELDS(RankEnum, StageEnum, AppearingInterval, BaseLevelTime, TotalEnemies, IntervalToIncreaseEnemies,
           IncreaseEnemyCount, EnemyDistribution)

    int GetMonsterTotalCount(int waveIndex) const;  // without the boss
    std::map<MonsterCategory, int> GetMonsterCategoryCount(int waveIndex) const;
};

struct ChampionGameConfigDto {
    std::int64_t ArrayId = 0;
    std::map<std::string, std::int32_t> enemyConfig;  // the enemy of each category, by the category's name
    std::vector<MonsterBaseAttributeConfigurationDto> enemyBaseConfig;
    std::vector<MonsterGrowthAttirbuteConfigurationDto> enemyAdjustment;
    std::vector<MonsterSpawnConfigurationDto> passConfig;
    std::string championName, rankName, arrayName;
    ChampionWorldEffectConfig WorldEffectConfig;  // the season's, which whoever starts the battle puts here
    FIELDS(ArrayId, enemyConfig, enemyBaseConfig, enemyAdjustment, passConfig, championName, rankName, arrayName,
           WorldEffectConfig)
};
using ChampionGameConfig = ChampionGameConfigDto;

}  // namespace kelvrax
