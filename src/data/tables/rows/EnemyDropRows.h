// What enemies drop, their passive skills, and the entries of the enemy library.
// content/tables/schema.tsv says what each column means.
#pragma once

#include "engine/record/Record.h"

namespace kelvrax {

// GroupKey is text and also appears in DREnemyDropItemGroups. Strings match exactly, so a
// difference in case or a stray space keeps the two apart.
struct DREnemyDropItems {
    int Id = 0;
    std::string Description, GroupKey, FallingCoins, FallingMaterials, FallingEquips, FallingEquipSets;
    FIELDS(Id, Description, GroupKey, FallingCoins, FallingMaterials, FallingEquips, FallingEquipSets)
};

// Holds materials and equipment sets only. Coins and single pieces of equipment have columns in
// DREnemyDropItems alone.
struct DREnemyDropItemGroups {
    int Id = 0;
    std::string GroupKey, FallingMaterials, FallingEquipSets;
    FIELDS(Id, GroupKey, FallingMaterials, FallingEquipSets)
};

struct DREnemyDropEquipSet {
    int Id = 0;
    std::string EquipIds;
    FIELDS(Id, EquipIds)
};

struct DREnemyDropItemLimit {
    int Id = 0;
    std::string Description, ItemKey;
    // 0 is also the starting value, so the row alone cannot tell a limit of zero from one that was
    // not set.
    int DailyLimit = 0;
    // ApplySourceMask is text despite its name, so it has to be parsed before any bit can be
    // tested.
    std::string ApplySourceMask, AcquireLimitRule, AcquireLimitParam;
    int LimitConsumePhase = 0;
    FIELDS(Id, Description, ItemKey, DailyLimit, ApplySourceMask, AcquireLimitRule, AcquireLimitParam,
           LimitConsumePhase)
};

struct DREnemyLibrary {
    int Id = 0;
    std::string Name, Describe;
    int WorldId = 0;
    std::string Debuff;
    int MonsterItem = 0, MonsterItemDetail = 0;
    // Text here but an int in DREnemy, so the two need converting before they can be compared.
    // EnemyId is a number in both this row and the level rows.
    std::string EntityId;
    int EnemyId = 0, WaveSequence = 0;
    FIELDS(Id, Name, Describe, WorldId, Debuff, MonsterItem, MonsterItemDetail, EntityId, EnemyId, WaveSequence)
};

struct DREnemyLibraryDebuff {
    int Id = 0;
    std::string Name, Describe;
    int DebuffItem = 0;
    std::string DebuffName;
    FIELDS(Id, Name, Describe, DebuffItem, DebuffName)
};

// DREnemyLevel leads here through PassiveSkillLevelId, so the level of the passive skill need not
// be the level of the enemy.
struct DREnemyPassiveSkillLevel {
    int Id = 0, EnemyId = 0, Level = 0;
    std::string Variable;
    FIELDS(Id, EnemyId, Level, Variable)
};

}  // namespace kelvrax
