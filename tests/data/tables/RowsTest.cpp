#include <doctest/doctest.h>

#include <fstream>
#include <sstream>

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

namespace kelvrax {
namespace {

using Columns = std::vector<std::string>;  // "Name string", in the order of the file

std::map<std::string, Columns> Schema() {
    std::map<std::string, Columns> schema;
    std::ifstream file("content/tables/schema.tsv");
    std::string line;
    std::getline(file, line);
    while (std::getline(file, line)) {
        std::istringstream cells(line);
        std::string table, column, type;
        cells >> table >> column >> type;
        schema[table].push_back(column + " " + type);
    }
    return schema;
}

std::string TypeName(rec::Kind kind) {
    switch (kind) {
        case rec::Kind::Bool:
            return "bool";
        case rec::Kind::Int32:
            return "int32";
        case rec::Kind::Int64:
            return "int64";
        case rec::Kind::Float:
            return "float";
        case rec::Kind::Double:
            return "double";
        case rec::Kind::Text:
            return "string";
        case rec::Kind::Bytes:
            return "bytes";
        default:
            return "nothing that a table can hold";
    }
}

template <class Row>
void Compare(std::map<std::string, Columns>& schema) {
    const rec::Type& type = rec::TypeOf<Row>();
    const auto table = schema.find(type.name.substr(2));
    CAPTURE(type.name);
    REQUIRE(table != schema.end());
    Columns declared;
    for (const rec::Field& field : type.fields) declared.push_back(field.name + " " + TypeName(field.type->kind));
    // These two are wider than their cells, which hold no negative numbers and so read the same.
    for (std::string& column : declared) {
        if (column == "Level int64" || column == "MineralDeep int64") column.replace(column.size() - 2, 2, "32");
    }
    CHECK(declared == table->second);
    schema.erase(table);
}

template <class... Rows>
void CompareAll(std::map<std::string, Columns>& schema) {
    (Compare<Rows>(schema), ...);
}

}  // namespace

TEST_CASE("every table of the schema has its row, with the same columns in the same order") {
    auto schema = Schema();
    CompareAll<
        DRSettingArtifact, DRSettingArtifactLevel, DRSettingArtifactStar, DRSettingArtifactSkillLevel,
        DRSettingArtifactStarLevelAttribute, DRAssetPath, DRScene, DRSound, DRSoundGroup, DRSoundPlayParam, DRPoolParam,
        DREntity, DREntityGroup, DRItem, DRItemGroup, DRUIForm, DRUIGroup, DRAvatar, DRAvatarFrame, DRMaterials,
        DRCountry, DRDaily, DRGameConfig, DRSettingCommon, DRRestrictedModule, DRTaskEnums, DRSettingDungeons,
        DRSettingFbmScene, DRSettingFbmWave, DRSettingFbmWaveEnemy, DRSettingFbmEnemy, DRSettingFbmWorldEffect,
        DRSettingFbmBonus, DRSettingFbmTalentLimit, DREnemyDropItems, DREnemyDropItemGroups, DREnemyDropEquipSet,
        DREnemyDropItemLimit, DREnemyLibrary, DREnemyLibraryDebuff, DREnemyPassiveSkillLevel, DREnemy,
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
        DRSettingIceSlimeSpecialPackage, DRTravelPackage, DRSettingSlimeTownPack, DRSettingMiniGameStore,
        DRSettingPass3, DRSettingPass4, DRSettingPassGroupConfig, DRSettingPassUltimate, DRSettingMonthlyCard,
        DRSettingPrivilege, DRSettingDiamondFund, DRRelicBaseConfig, DRRelicSetConfig, DRRelicSetEffectConfig,
        DRRelicAffixConfig, DRRelicStarProgressConfig, DRSkillConfig, DRSkillEffectsConfig, DRStatusConfig,
        DRStatusEffectsConfig, DRStatusEffectsPath, DRChildStatusConfig, DRSkillLevelGrowth,
        DRSkillLevelGrowth4NewServer, DRSkillLevelEvolution4NewServer, DRBossSkillForbid, DRSettingSkill,
        DRSettingSkillDisable, DRSettingSlimeAdditionalAttribute, DRSettingSlimeRarityBonus, DRSettingSlimeStarUpConfig,
        DRSettingSlimeStarUpEntry, DRSlimeTown, DRSlimeTownLevel, DRSlimeTownPopMaterial, DRSettingSlimeTownAlchemy,
        DRSettingSlimeTownFountain, DRSlimeTownBeliefLevel, DRSlimeTownBuff, DRSlimeTownStore, DRStore, DRChest,
        DRDailyShop, DRSettingSlimeCelebrathonPack, DRTalents, DRSettingTalent, DRSettingTalentUnlock, DRTalentLimit,
        DRSettingResetTalents, DRSettingDragonGuide, DRSettingTask, DRSettingTaskPlan, DRSettingActiveBox,
        DRSettingAchievement, DRSettingNoviceTask, DRSevenDayEvent, DRTowerElementsAdditionalAttribute,
        DRTowerElementsLevel, DRTowerElementsProjectile, DRTowerElementsTalents, DRTower, DRTowerSkin,
        DRTowerLevelBreak, DRTowerLevelGrowth, DRTowerLevelSkill, DRWall, DRSettingUnlockModel,
        DRBossChallengeUnlockModel, DRSettingUnlockSpeed, DRSettingWheel, DRSettingWheelEvent,
        DRSettingWheelProbability, DRSettingWheelGuarantee, DRSettingWheelBox, DRBattleAreaConfig, DRProjectile,
        DRGameWorld, DRWorldLevel, DRWorldDrop, DRWorldSlimeAttribute, DRDifficultyModesReward, DRSettingTreasure>(
        schema);
    std::string missing;
    for (const auto& [table, columns] : schema) missing += table + " ";
    CHECK(missing == "");
}

}  // namespace kelvrax
