// A guild's raid: the boss that stands, as the server tells of it, and what a battle against it has brought.
#pragma once

#include "engine/record/Record.h"

namespace kelvrax {

struct DRSettingGuildRaidEnemy;

struct GuildRaidBossDto {
    std::int64_t bossId = 0;      // an enemy's
    std::int32_t bossIndex = 0;   // its place among those of the week
    std::string healthBarLayers;  // "100,66,33": the share of its health at which each begins
    std::int64_t hp = 0, attack = 0;
    float attackSpeed = 0, criticalRate = 0, criticalMultiplier = 0, criticalResistance = 0, dodgeRate = 0, hitRate = 0,
          tenacity = 0;
    std::int32_t skillLevel = 0;  // of its passive skills; 0: none
    float hardenedSkin = 0, armorPenetration = 0;
    FIELDS(bossId, bossIndex, healthBarLayers, hp, attack, attackSpeed, criticalRate, criticalMultiplier,
           criticalResistance, dodgeRate, hitRate, tenacity, skillLevel, hardenedSkin, armorPenetration)
};

struct RaidGameConfig {  // what a battle is begun with
    const DRSettingGuildRaidEnemy* EnemySetting = nullptr;
    GuildRaidBossDto BossConfig;
    std::int64_t BossCurHp = 0;  // others have fought it before
};

struct SaveRaidInfoReqDto {
    std::int64_t saveKey = 0;  // of the attempt
    std::int32_t bossIndex = 0;
    std::int64_t currentDamage = 0;
    std::int32_t killStatus = 0;  // 1: it fell
    std::string slimeId, artifactId;
    std::string equipIds;  // "3001,3002,"
    FIELDS(saveKey, bossIndex, currentDamage, killStatus, slimeId, artifactId, equipIds)
};

struct SaveRaidInfoRespDto {
    std::int64_t currentDamage = 0, memberTotalDamage = 0;
    std::int32_t hasExtraCount = 0, isNewRecord = 0;
    std::int32_t raidLevel = 0;  // 1 to 8
    FIELDS(currentDamage, memberTotalDamage, hasExtraCount, isNewRecord, raidLevel)
};

}  // namespace kelvrax
