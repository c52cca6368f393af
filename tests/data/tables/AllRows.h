// The rows of all tables, for what goes over every one of them.
#pragma once

#include "data/tables/rows/ArtifactRows.h"
#include "data/tables/rows/AssetRows.h"
#include "data/tables/rows/CatalogueRows.h"
#include "data/tables/rows/DungeonRows.h"
#include "data/tables/rows/EnemyDropRows.h"
#include "data/tables/rows/EnemyRows.h"
#include "data/tables/rows/EquipmentRows.h"
#include "data/tables/rows/ExpeditionRows.h"
#include "data/tables/rows/GalaRows.h"
#include "data/tables/rows/GiftRows.h"
#include "data/tables/rows/GuildRows.h"
#include "data/tables/rows/HopRows.h"
#include "data/tables/rows/IdleRewardRows.h"
#include "data/tables/rows/PackRows.h"
#include "data/tables/rows/PassRows.h"
#include "data/tables/rows/RelicRows.h"
#include "data/tables/rows/SkillRows.h"
#include "data/tables/rows/SlimeRows.h"
#include "data/tables/rows/SlimeTownRows.h"
#include "data/tables/rows/StoreRows.h"
#include "data/tables/rows/TalentRows.h"
#include "data/tables/rows/TaskRows.h"
#include "data/tables/rows/TowerElementRows.h"
#include "data/tables/rows/TowerRows.h"
#include "data/tables/rows/UnlockRows.h"
#include "data/tables/rows/WheelRows.h"
#include "data/tables/rows/WorldRows.h"
#include "data/tables/skills/DataBuffMark.h"

namespace kelvrax {

// Carries every table's row type as a parameter pack, so that code can run the same step for each
// type at compile time. RowList has no members and holds no rows: a template takes a
// RowList<Rows...>, which lets the compiler deduce the pack from AllRows, and then expands it. The
// types are known here through the row headers above, so a new table needs its header as well as
// its place in the alias. A type left out of the alias is passed over without any error by
// whatever walks it, and one named twice would be visited twice.
template <class... Rows>
struct RowList {};
using AllRows = RowList<
    DRBuffMark, DRArtifactSkillAddition, DRSettingArtifact, DRSettingArtifactLevel, DRSettingArtifactStar,
    DRSettingArtifactSkillLevel, DRSettingArtifactStarLevelAttribute, DRAssetPath, DRScene, DRSound, DRSoundGroup,
    DRSoundPlayParam, DRPoolParam, DREntity, DREntityGroup, DRItem, DRItemGroup, DRUIForm, DRUIGroup, DRAvatar,
    DRAvatarFrame, DRMaterials, DRCountry, DRDaily, DRGameConfig, DRSettingCommon, DRRestrictedModule, DRTaskEnums,
    DRSettingDungeons, DRSettingFbmScene, DRSettingFbmWave, DRSettingFbmWaveEnemy, DRSettingFbmEnemy,
    DRSettingFbmWorldEffect, DRSettingFbmBonus, DRSettingFbmTalentLimit, DREnemyDropItems, DREnemyDropItemGroups,
    DREnemyDropEquipSet, DREnemyDropItemLimit, DREnemyLibrary, DREnemyLibraryDebuff, DREnemyPassiveSkillLevel, DREnemy,
    DREnemyBuffTransformConfig, DREnemyLevel, DREnemySpawnTime, DRBossEnemyLevel, DRChapterMonsterRuntime,
    DRSettingEquip, DRSettingEquipLv, DRSettingEquipmentQuality, DRSettingEquipmentAdditionalAttribute,
    DRSettingEquipmentSet, DRSettingEquipmentDetail, DRSettingEquipForgeLv, DRSettingEquipDismantle,
    DRSettingInscriptionPool, DRSettingInscription, DRSlimeExpeditionLevel, DRSlimeExpeditionTaskConfig,
    DRSlimeExpeditionTask, DRSlimeExpeditionTaskQuality, DRSlimeExpeditionBoxs, DRSettingGalaFireworkCost,
    DRSettingGalaFireworkPool, DRSettingGalaFireworkMilestone, DRSettingGalaIslandPoint, DRIslandPointsReward,
    DRIslandTreasureReward, DRSettingGolfAttribute, DRSettingPuzzleReward, DRSettingGiftActivity, DRSettingGiftBag,
    DRSettingFirstRecharge, DRSettingChapterGift, DRSettingGuildRaidEnemy, DRSettingGuildEnemySkillLibray,
    DRSettingGuildRaidTalentLimit, DRSettingGuildWarTalentTree4Talent, DRSettingGuildWarTalentTree4Mechanics,
    DRHopLevel, DRHopRankingReward, DRHopSawbladeReward, DRSettingLeaveBox, DRSettingIdelRewardRatio,
    DRSettingQuickEarning, DRSettingLevelBox, DRMineral, DRSettingDailyBox, DRSettingDailyPack, DRSettingNewbiePack,
    DRSettingIceSlimeSpecialPackage, DRTravelPackage, DRSettingSlimeTownPack, DRSettingMiniGameStore, DRSettingPass3,
    DRSettingPassGroupConfig, DRSettingPassUltimate, DRSettingMonthlyCard, DRSettingPrivilege, DRSettingDiamondFund,
    DRRelicBaseConfig, DRRelicSetConfig, DRRelicSetEffectConfig, DRRelicAffixConfig, DRRelicStarProgressConfig,
    DRSkillConfig, DRSkillEffectsConfig, DRStatusConfig, DRStatusEffectsPath, DRChildStatusConfig, DRSkillLevelGrowth,
    DRSkillLevelEvolution4NewServer, DRBossSkillForbid, DRSettingSkill, DRSettingSkillDisable,
    DRSettingSlimeAdditionalAttribute, DRSettingSlimeRarityBonus, DRSettingSlimeStarUpConfig, DRSettingSlimeStarUpEntry,
    DRSlimeTown, DRSlimeTownLevel, DRSlimeTownPopMaterial, DRSettingSlimeTownAlchemy, DRSettingSlimeTownFountain,
    DRSlimeTownBeliefLevel, DRSlimeTownBuff, DRSlimeTownStore, DRStore, DRChest, DRDailyShop,
    DRSettingSlimeCelebrathonPack, DRTalents, DRSettingTalent, DRSettingTalentUnlock, DRTalentLimit,
    DRSettingResetTalents, DRSettingDragonGuide, DRSettingTask, DRSettingTaskPlan, DRSettingActiveBox,
    DRSettingAchievement, DRSettingNoviceTask, DRSevenDayEvent, DRTowerElementsAdditionalAttribute,
    DRTowerElementsLevel, DRTowerElementsProjectile, DRTowerElementsTalents, DRTower, DRTowerSkin, DRTowerLevelBreak,
    DRTowerLevelGrowth, DRTowerLevelSkill, DRWall, DRSettingUnlockModel, DRBossChallengeUnlockModel,
    DRSettingUnlockSpeed, DRSettingWheel, DRSettingWheelEvent, DRSettingWheelProbability, DRSettingWheelGuarantee,
    DRSettingWheelBox, DRBattleAreaConfig, DRProjectile, DRGameWorld, DRWorldLevel, DRWorldDrop, DRWorldSlimeAttribute,
    DRDifficultyModesReward, DRSettingTreasure>;

}  // namespace kelvrax
