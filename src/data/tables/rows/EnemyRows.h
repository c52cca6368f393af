// The enemies: what they are, their numbers at each level, and when they appear in a wave.
// content/tables/schema.tsv says what each column means.
#pragma once

#include "data/tables/rows/Numbered.h"
#include "engine/record/Record.h"

namespace kelvrax {

// Holds what an enemy is and how it looks and shoots. Its health, attack and other fighting
// numbers are in DREnemyLevel, whose EnemyId leads back here.
struct DREnemy {
    int Id = 0;
    std::string NameId;
    int EntityId = 0;
    std::string Type;
    int ProjectileEntityId = 0;
    std::string ProjectileType;
    int ProjectileHitEffectEntityId = 0;
    std::string ProjectileHitEffectType;
    int ProjectileData = 0;
    std::string EnemyType, EnemyRangeType, Skin;
    int EnemyLevel = 0;
    std::string AttackSpine;
    float DeadSpineTime = 0;
    int NewEnemyTips = 0;
    std::string NewEnemyDescription, EnemyName;
    int NewEnemyTipsItemId = 0;
    FIELDS(Id, NameId, EntityId, Type, ProjectileEntityId, ProjectileType, ProjectileHitEffectEntityId,
           ProjectileHitEffectType, ProjectileData, EnemyType, EnemyRangeType, Skin, EnemyLevel, AttackSpine,
           DeadSpineTime, NewEnemyTips, NewEnemyDescription, EnemyName, NewEnemyTipsItemId)
};

// The effects are columns and Type tells the rows apart, so a new effect means a new member and a
// new entry in FIELDS, not a new row.
struct DREnemyBuffTransformConfig {
    int Id = 0;
    // The effect cells are text, whatever numbers they contain. The numbered ones, such as
    // BingFeng1 and BingFeng2, stand in FIELDS and again in a NUMBERED list, so adding a third
    // means changing both.
    std::string Type, ShanBi, LiuSha, BingFeng1, BingFeng2, StormShelterMoveSpeed, SwordQiStorm, DevilCaptainDodge,
        StrongAttack, FlowerKingDamage, RiderMoveSpeed, NightPriestBihu, WolfMoveSpeed, AlchemicalWarReduceDamage,
        ValkyrieAttackSpeed, InquisitorDefend, LunaxAttackReduce, LunaxAttackSuperReduce, WhiteNightKingXianji,
        NecroLichSiwangxunbao, OrcShamanBloodthirstyBuff, WarFever, SealReduceMaxHp, SealReduceAttackSpeed,
        MistyReduceATK, Shouliebenneng1, Shouliebenneng2, MarkOfWindErosionEffect, PandaWillBambooAddDamage,
        AltarBossEffect, SolarFlareReduceMaxHP, FirmamentPriestkuanglan, FirmamentSkyOverlord, AncientTreeGuardAura,
        AncientTreeRing, AncientTreeShelter;
    FIELDS(Id, Type, ShanBi, LiuSha, BingFeng1, BingFeng2, StormShelterMoveSpeed, SwordQiStorm, DevilCaptainDodge,
           StrongAttack, FlowerKingDamage, RiderMoveSpeed, NightPriestBihu, WolfMoveSpeed, AlchemicalWarReduceDamage,
           ValkyrieAttackSpeed, InquisitorDefend, LunaxAttackReduce, LunaxAttackSuperReduce, WhiteNightKingXianji,
           NecroLichSiwangxunbao, OrcShamanBloodthirstyBuff, WarFever, SealReduceMaxHp, SealReduceAttackSpeed,
           MistyReduceATK, Shouliebenneng1, Shouliebenneng2, MarkOfWindErosionEffect, PandaWillBambooAddDamage,
           AltarBossEffect, SolarFlareReduceMaxHP, FirmamentPriestkuanglan, FirmamentSkyOverlord, AncientTreeGuardAura,
           AncientTreeRing, AncientTreeShelter)
    NUMBERED(BingFeng, BingFeng1, BingFeng2)
    NUMBERED(Shouliebenneng, Shouliebenneng1, Shouliebenneng2)
};

// One enemy at one level, found by EnemyId and Level together. Id names that pair in a single
// number, which is how DREnemySpawnTime can refer to it.
struct DREnemyLevel {
    int Id = 0, EnemyId = 0;
    // Wider than the int levels in DREnemy and DREnemyPassiveSkillLevel: a level above 2147483647
    // fits here but not in those.
    std::int64_t Level = 0;
    // Doubles leave room for very large numbers, but whole numbers are exact only up to 2 to the
    // power of 53, about 9 quadrillion. Taking 1 from an Hp of 1e17 leaves it unchanged.
    double Hp = 0, Attack = 0, AttackSpeed = 0, MoveSpeed = 0, AttackRange = 0;
    int DropItems = 0, PassiveSkillLevelId = 0;
    double Tenacity = 0, DeathResistance = 0, HardenedSkin = 0, DodgeRate = 0, HitRate = 0, CriticalRate = 0,
           CriticalMultiplier = 0, SplashRate = 0, SplashMultiplier = 0;
    // A whole number, though CriticalRate is a double: storing 0.5 here would leave 0.
    int CriticalResistance = 0;
    double HpRate = 0, ArmorPenetration = 0;
    // It is no column, hence NOT_FIELDS instead of FIELDS, and it stays 0 until code sets it.
    std::int64_t DisplayLevel = 0;  // what a player sees; whoever shows another level sets it on a copy
    FIELDS(Id, EnemyId, Level, Hp, Attack, AttackSpeed, MoveSpeed, AttackRange, DropItems, PassiveSkillLevelId,
           Tenacity, DeathResistance, HardenedSkin, DodgeRate, HitRate, CriticalRate, CriticalMultiplier, SplashRate,
           SplashMultiplier, CriticalResistance, HpRate, ArmorPenetration)
    NOT_FIELDS(DisplayLevel)
};

// EnemyLevelId leads to a DREnemyLevel row, so this one number settles both which enemy appears
// and how strong it is.
struct DREnemySpawnTime {
    int Id = 0, LevelId = 0, EnemyLevelId = 0, Wave = 0;
    float SpawnTime = 0;
    FIELDS(Id, LevelId, EnemyLevelId, Wave, SpawnTime)
};

// Not interchangeable with DREnemyLevel: attack is a range instead of one number, and there is no
// move speed, attack range or splash.
struct DRBossEnemyLevel {
    int Id = 0, BossId = 0;
    // The row does not check that AttackMin is at most AttackMax, so code that draws a number
    // between them relies on the table for it.
    double Hp = 0, AttackMin = 0, AttackMax = 0, AttackSpeed = 0, Tenacity = 0, HardenedSkin = 0, DodgeRate = 0,
           CriticalChance = 0, CriticalMultiplier = 0, HitRate = 0;
    int DropItems = 0, Sequence = 0, CriticalResistance = 0;
    FIELDS(Id, BossId, Hp, AttackMin, AttackMax, AttackSpeed, Tenacity, HardenedSkin, DodgeRate, CriticalChance,
           CriticalMultiplier, HitRate, DropItems, Sequence, CriticalResistance)
};

struct DRChapterMonsterRuntime {
    int Id = 0, WorldId = 0;
    std::string LevelIds, AttributeIds;
    // Neither number nor text, unlike the other members in these rows: it is carried as bytes, and
    // the row does not interpret them.
    rec::Bytes Payload;
    FIELDS(Id, WorldId, LevelIds, AttributeIds, Payload)
};

}  // namespace kelvrax
