// The slime heroes, called towers: what they are, their skins, and how they grow with their level. And the walls they
// guard. content/tables/schema.tsv says what each column means.
#pragma once

#include "engine/record/Record.h"

namespace kelvrax {

// Seven skill columns, SkillIds and six for particular modes, all unparsed text. The row has no
// fallback from one to another: an empty PvpSkillIds stays empty, and the caller decides what that
// means. RarityLevel is the text and RarityLevelId the number; don't mix them up in a comparison.
struct DRTower {
    int Id = 0, UseStatus = 0;
    std::string NameId;
    int EntityId = 0, ProjectileEntityId = 0;
    std::string ProjectileType;
    int ShotEffect = 0;
    std::string ShotEffectType;
    int HitEffect = 0;
    std::string HitEffectType, Type, Describe, RarityLevel;
    int RarityLevelId = 0, GrowthLevelId = 0;
    std::string SkillIds, ChapterSkillIds, PvpSkillIds, GuildWarSkillIds, BossSkillIds, FbmSkillIds, RaidSkillIds;
    int SkillUnlockLevel = 0;
    std::string ObtainType;
    int ResumeDiamond = 0, ItemId = 0, ShowItemId = 0, PropItemId = 0, ShootSound = 0, SkillSound = 0,
        ElementMaterialId = 0, SlimeActive = 0, FormGetId = 0, ArtifactHeadItemId = 0, TownItemId = 0, MiningItemId = 0,
        ShardMaterialId = 0, NeedShards = 0, BossChallengeItemId = 0, IsNewHomeShow = 0;
    FIELDS(Id, UseStatus, NameId, EntityId, ProjectileEntityId, ProjectileType, ShotEffect, ShotEffectType, HitEffect,
           HitEffectType, Type, Describe, RarityLevel, RarityLevelId, GrowthLevelId, SkillIds, ChapterSkillIds,
           PvpSkillIds, GuildWarSkillIds, BossSkillIds, FbmSkillIds, RaidSkillIds, SkillUnlockLevel, ObtainType,
           ResumeDiamond, ItemId, ShowItemId, PropItemId, ShootSound, SkillSound, ElementMaterialId, SlimeActive,
           FormGetId, ArtifactHeadItemId, TownItemId, MiningItemId, ShardMaterialId, NeedShards, BossChallengeItemId,
           IsNewHomeShow)
};

// MaterialId and StoreId start at 0, as do the asset columns, so an empty column and a stored 0
// look alike.
struct DRTowerSkin {
    int Id = 0;
    std::string SkinName, Name;
    int TowerId = 0, StoreId = 0, FragmentCount = 0;
    std::string UnlockParam;
    int DefaultSkin = 0, AssetPathId = 0, UnlockAssetPathId = 0, MaterialId = 0, GameHeadPathId = 0,
        GameDeadHeadPathId = 0, ThemeId = 0;
    FIELDS(Id, SkinName, Name, TowerId, StoreId, FragmentCount, UnlockParam, DefaultSkin, AssetPathId,
           UnlockAssetPathId, MaterialId, GameHeadPathId, GameDeadHeadPathId, ThemeId)
};

struct DRTowerLevelBreak {
    int Id = 0;
    std::string EvolutionMaterials;
    FIELDS(Id, EvolutionMaterials)
};

// Found by GrowthLevelId, which DRTower also carries, together with TowerLevel. ATK and HP are
// ints, so widen them before multiplying by large factors, or the product may overflow.
struct DRTowerLevelGrowth {
    int Id = 0, GrowthLevelId = 0, TowerLevel = 0, ResumeCrystal = 0, ATK = 0, HP = 0;
    FIELDS(Id, GrowthLevelId, TowerLevel, ResumeCrystal, ATK, HP)
};

// Two pairs of columns, the second ending in 4NewServer. Take the type and the id from the same
// pair, since the row doesn't choose and a mixed pair still compiles.
struct DRTowerLevelSkill {
    int Id = 0, TowerId = 0, TowerLevel = 0, AdditionalType = 0;
    std::string AdditionalId;
    int AdditionalType4NewServer = 0;
    std::string AdditionalId4NewServer;
    FIELDS(Id, TowerId, TowerLevel, AdditionalType, AdditionalId, AdditionalType4NewServer, AdditionalId4NewServer)
};

struct DRWall {
    int Id = 0, BaseWall = 0;
    std::string WallType;
    FIELDS(Id, BaseWall, WallType)
};

}  // namespace kelvrax
