// What the server says about a battle between two players: both teams, the weather over them, and the enemies that come
// to both. Arena and guild war send the same.
#pragma once

#include <cstdint>
#include <map>
#include <memory>

#include "data/tables/enemies/EnemyData.h"
#include "net/ElementRelationConfig.h"
#include "net/PlayerCard.h"
#include "net/PresetRecords.h"
#include "net/SeasonRules.h"

namespace kelvrax {

NAMED_ENUM(EnumWeather, Cloudy = 1, Sun, Rain, Sandstorm, Windstorm, Aurora)

struct WeatherSystemData {
    std::optional<FinalDamageBoostDto> DamageBoost;
    std::optional<FinalDamageReduceDto> DamageReduce;
    std::optional<kelvrax::ElementRelationConfig> ElementRelationConfig;
    FIELDS(DamageBoost, DamageReduce, ElementRelationConfig)
};
struct WeatherDto {
    std::int64_t expirationTimestamp = 0;  // ms
    std::string weatherEnum;               // its name or number
    std::string weatherSystem;             // JSON
    FIELDS(expirationTimestamp, weatherEnum, weatherSystem)

    // What can't be read is a cloudy day that changes nothing.
    EnumWeather ParseWeatherEnum() const;
    WeatherSystemData ParseWeatherSystem() const;
};

// One attribute of an enemy, by its level
struct MonsterAttributeValueDto {
    std::optional<float> initial, increase, max;
    FIELDS(initial, increase, max)
    float CalculateValue(std::int64_t level) const;
};
struct MonsterAttributeDto {
    using Value = std::optional<MonsterAttributeValueDto>;
    Value HP, ATK, AttackSpeed, AttackRange, MoveSpeed, CritRate, CritDamageMultiplier, DodgeRate, HitRate,
        CriticalResistance, Toughness, DeathResistance, HardenedSkin, ArmorPenetration, SkillLevel, SplashRate,
        SplashDamageMultiplier;
    FIELDS(HP, ATK, AttackSpeed, AttackRange, MoveSpeed, CritRate, CritDamageMultiplier, DodgeRate, HitRate,
           CriticalResistance, Toughness, DeathResistance, HardenedSkin, ArmorPenetration, SkillLevel, SplashRate,
           SplashDamageMultiplier)
};

// One kind of enemy in a wave, or of those that come today
struct MonsterCategoryAttributeDto {
    MonsterCategory monsterCategory{};
    std::int32_t monsterId = 0;
    std::string monsterName;
    EnumElement monsterElemet{};
    std::optional<MonsterAttributeDto> monsterAttributeDto;
    std::optional<float> distributionProbability;  // its share of the wave; infantry is the rest
    std::string monsterImageId;
    std::int32_t monsterSize = 0;  // 1, 2: it needs more room
    FIELDS(monsterCategory, monsterId, monsterName, monsterElemet, monsterAttributeDto, distributionProbability,
           monsterImageId, monsterSize)
};
struct MonsterSpawnConfig {
    float baseLevelTime = 0;  // seconds over which they come
    std::int32_t totalEnemies = 0;
    float waveIntervalTime = 0;  // then the next wave waits so long
    std::vector<MonsterCategoryAttributeDto> monsterCategoryAttributeDtoList;
    FIELDS(baseLevelTime, totalEnemies, waveIntervalTime, monsterCategoryAttributeDtoList)

    std::vector<std::pair<MonsterCategory, int>> GetMonsterCountByCategory() const;  // infantry last
    const MonsterCategoryAttributeDto* GetMonsterCategoryAttribute(MonsterCategory category) const;
};

struct FightPlayerInfoDto {
    PresetMode presetMode{};  // the challenger attacks
    std::string name, avatar;
    std::int32_t CurrentAvatarFrameId = 0;
    std::int64_t CurrentAvatarFrameExpiredTime = 0;
    std::int32_t NickColor = 0;
    std::int64_t NickExpiredTime = 0;
    double curPoint = 0;
    std::int64_t combat = 0, historicalMaxCombatPower = 0;
    std::string guildLogo = {};  // in a war; not sent
    FIELDS(presetMode, name, avatar, CurrentAvatarFrameId, CurrentAvatarFrameExpiredTime, NickColor, NickExpiredTime,
           curPoint, combat, historicalMaxCombatPower)
    HeadItemData Head() const { return HeadOf(avatar, CurrentAvatarFrameId, CurrentAvatarFrameExpiredTime); }
};

// What answers to challenges have in common
struct DuelRules {
    std::optional<WeatherDto> currentWeather;
    std::optional<kelvrax::ElementRelationConfig> elementRelationConfig;  // unless the weather has its own
    std::vector<MonsterSpawnConfig> monsterSpawnConfigList;               // of the waves, again and again
    std::int64_t firstWaveMonsterLevel = 1;
    std::optional<std::int64_t> firstWaveMonsterHpLevel;  // none: the same
    std::int64_t waveMonsterLevel = 1;                    // by so much each wave grows
    std::int64_t killMonsterLevel = 0;                    // and who goes over
    bool eliteMonsterImmuneControl = false;
    std::int64_t battleRecordId = 0;
    FIELDS(currentWeather, elementRelationConfig, monsterSpawnConfigList, firstWaveMonsterLevel,
           firstWaveMonsterHpLevel, waveMonsterLevel, killMonsterLevel, eliteMonsterImmuneControl, battleRecordId)

    std::int64_t HpLevel() const { return firstWaveMonsterHpLevel.value_or(firstWaveMonsterLevel); }
};
struct DuelConfig : DuelRules {
    PresetDataDto presetAttacker, presetDefender;
    std::vector<FightPlayerInfoDto> fightPlayerInfoList;

    const FightPlayerInfoDto* Player(PresetMode which) const;  // null: nobody knows
};
struct PvpGameConfig : DuelConfig {};  // of the arena

}  // namespace kelvrax
