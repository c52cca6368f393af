// The player's switches, daily counts, bought speeds, passes and cards.
#pragma once

#include "data/player/Records.h"
#include "framework/text/DateTimeUtility.h"

namespace kelvrax {

// One record holds all of this for the player, reached through GameInfo: Get reads it and Change
// alters it. The initial values below are what a new player starts with, and several of them are
// deliberately not zero or false. Code that resets a field has to write the value it means instead
// of clearing it.
struct GameInfoDto : StoredRecord {
    // Written out instead of being taken from the struct's name, so the struct can be renamed
    // without touching the name used for storage. Keep it as it is, or existing data is no longer
    // found under it.
    static constexpr const char* Stored = "Vantor_Data_Member_Dto_GameInfoDto";
    std::string LastSignDay;
    std::int32_t DailyNum = 0, TotalDailyNum = 0, AdCount = 0;
    // MinDateTime lies before any real time, so a comparison with the present treats a timer that
    // was never set as long past.
    DateTime Timer = MinDateTime;
    // Numbers kept as text. They start as "0" and not empty, so they can be parsed before anything
    // was written.
    std::string LeaveTimes = "0", MaxLeaveTime = "0";
    DateTime TimerQuick = MinDateTime;
    // A new record already holds 1 and 3 in the two quick counts, while Wave and PassExp begin at
    // 0.
    std::int32_t AdQuickCount = 1, TlQuickCount = 3, Wave = 0, PassExp = 0;
    bool OrderType = false;
    std::int32_t Stage = 0;
    // On for a new player, as are the two switches for texts below.
    bool MusicController = true, SoundController = true, ShakeController = true;
    std::int32_t GraphicsController = 0;
    bool CombatTexController = true, DropTipsTexController = true;
    // Don't store 0 as a setting of its own: the next start takes it for an old record, sets 1 and
    // turns off the slime, dryad and dragon switches.
    std::int32_t SkillCastMode = 1;
    // GuildRaidSkillAuto replaces both SkillCastMode and SwitchSkillSlime during guild raids, so a
    // change to it affects two answers. SwitchSkillSlime is on in a new record but off after
    // ResetOldMemberSwitchSkillInfo.
    bool GuildRaidSkillAuto = false, SwitchSkillSlime = true, SwitchSkillDryad = false, SwitchSkillDragon = false;
    bool SevenDayEventBuyType = false;
    std::int32_t SevenDayEventUserConfig = 0, SevenDayEventId = 0, SevenDayEventEquipQualityId = 0;
    std::int32_t SevenDayEventEquipItemId = 0;
    std::string SevenDayEventRecordFirstDayDate, NewSevenDayEventRecordFirstDayDate;
    // The first two start as true and have to be turned off once the first time is over; the speed
    // flags start as false.
    bool FirstRechargeType = true, IsFirstChangeName = true, IsUnlockSpeed = false, IsUnlockSpeedTip = false;
    std::string LastWatchAdSpeedDate;
    std::int32_t FreeSpeed3Count = 0;
    DateTime LastDailyTaskResetTime = MinDateTime;
    std::int32_t LastWeeklyTaskLoopCount = 0;
    bool HaveRemoveAdsGoods = false, HaveMining3xSpeedGoods = false, HaveGameplay5xSpeedGoods = false;
    bool HaveSlimeTownMining2xSpeedGoods = false, HaveSlimeTownMining3xSpeedGoods = false;
    bool HaveSlimeTown5xSpeedGoods = false, HaveSlimeTown3xSpeedGoods = false;
    std::int64_t SlimeTown5xSpeedOneDayTime = 0, SlimeTownGoldBonus5Time = 0, SlimeTownLeaveBoxGain100Time = 0;
    std::int32_t SlimeTreasureNum = 0;
    DateTime LastSlimeTreasureTime = MinDateTime, LastGameStartTime = MinDateTime;
    std::int32_t LastAppmetricaLevelEvent = 0, LastWorldId = 0, MemberEnemyUnLock = 0;
    // The two purchase dates still matter after the purchase: a card without a stored end gets its
    // end from them. They must stay readable for DateTimeUtility::TryParse.
    std::string LastBuyMonthlyCardDate, LastBuySuperMonthlyCardDate, LastClaimMonthlyCardDate;
    std::string LastClaimSuperMonthlyCardDate, WorldGameEnemyEquipsDropCountRefreshDate;
    std::int32_t WorldGameEnemyEquipsDropCount = 0, WorldGameEnemyMaterialRefinedStoneDropCount = 0;
    bool HasHomelandRevivalPack = false, HasEvolutionAndBlessingPackage = false;
    std::int32_t ReviveAdCount = 0;
    std::string ReviveAdDate, PassGroupConfigResetData;
    // The group's id begins at 1, the layer at 0.
    std::int32_t PassGroupConfigId = 1, PassCanClaimMaxLayerNum = 0;
    bool OrderPassPremium = false, OrderPassUltimate = false;
    std::int32_t PassExtraBoxNum = 0, PassExtraExp = 0;
    bool PassExtraEnable = false, PassIsRefreshSlimSkin = false, PassRemoteFlag = false;
    std::vector<std::int32_t> SkinThemeIdList, SlimeShardIds;
    // Can be empty although a card was bought. Read them through GetMonthlyCardExpiryDate and
    // GetSuperMonthlyCardExpiryDate, or such a card seems to have no end.
    std::string MonthlyCardExpiryDate, SuperMonthlyCardExpiryDate;
    std::int32_t WorldGameRareEquipsDropCount = 0;
    // Names every member above in the order of declaration. A new member has to be added here as
    // well, since the macro knows only what it is given.
    FIELDS_AFTER(StoredRecord, LastSignDay, DailyNum, TotalDailyNum, AdCount, Timer, LeaveTimes, MaxLeaveTime,
                 TimerQuick, AdQuickCount, TlQuickCount, Wave, PassExp, OrderType, Stage, MusicController,
                 SoundController, ShakeController, GraphicsController, CombatTexController, DropTipsTexController,
                 SkillCastMode, GuildRaidSkillAuto, SwitchSkillSlime, SwitchSkillDryad, SwitchSkillDragon,
                 SevenDayEventBuyType, SevenDayEventUserConfig, SevenDayEventId, SevenDayEventEquipQualityId,
                 SevenDayEventEquipItemId, SevenDayEventRecordFirstDayDate, NewSevenDayEventRecordFirstDayDate,
                 FirstRechargeType, IsFirstChangeName, IsUnlockSpeed, IsUnlockSpeedTip, LastWatchAdSpeedDate,
                 FreeSpeed3Count, LastDailyTaskResetTime, LastWeeklyTaskLoopCount, HaveRemoveAdsGoods,
                 HaveMining3xSpeedGoods, HaveGameplay5xSpeedGoods, HaveSlimeTownMining2xSpeedGoods,
                 HaveSlimeTownMining3xSpeedGoods, HaveSlimeTown5xSpeedGoods, HaveSlimeTown3xSpeedGoods,
                 SlimeTown5xSpeedOneDayTime, SlimeTownGoldBonus5Time, SlimeTownLeaveBoxGain100Time, SlimeTreasureNum,
                 LastSlimeTreasureTime, LastGameStartTime, LastAppmetricaLevelEvent, LastWorldId, MemberEnemyUnLock,
                 LastBuyMonthlyCardDate, LastBuySuperMonthlyCardDate, LastClaimMonthlyCardDate,
                 LastClaimSuperMonthlyCardDate, WorldGameEnemyEquipsDropCountRefreshDate, WorldGameEnemyEquipsDropCount,
                 WorldGameEnemyMaterialRefinedStoneDropCount, HasHomelandRevivalPack, HasEvolutionAndBlessingPackage,
                 ReviveAdCount, ReviveAdDate, PassGroupConfigResetData, PassGroupConfigId, PassCanClaimMaxLayerNum,
                 OrderPassPremium, OrderPassUltimate, PassExtraBoxNum, PassExtraExp, PassExtraEnable,
                 PassIsRefreshSlimSkin, PassRemoteFlag, SkinThemeIdList, SlimeShardIds, MonthlyCardExpiryDate,
                 SuperMonthlyCardExpiryDate, WorldGameRareEquipsDropCount)
};
using GameInfo = Single<GameInfoDto>;

struct GameSettingDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Member_Dto_GameSettingDto";
    std::string Language;
    FIELDS_AFTER(StoredRecord, Language)
};

// Boss challenges and the ads for mining speed share this record but have a reset time each, so
// resetting one group must leave the counts of the other alone.
struct DailyEventDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Member_Dto_DailyEventDto";
    std::string UnlockBossChallengeDate, LastBossChallengeResetTime;
    // The red dots listen for BossChallengeTicketsChangeArgs, not for this record. Tickets changed
    // without that event leave the dots at their last answer until another event is heard.
    std::int32_t BossChallengeTickets = 0, BossChallengeTicketsOther = 0, BossChallengeTimes = 0;
    std::int64_t BossKillRecord = 0, BossKillRecord2 = 0, BossKillRecord3 = 0, BossKillRecord4 = 0;
    std::int32_t BossChallengeMaxWaves = 0, ChooseBossEnemyId = 0, BossUnlockRecordMaxIndex = 0;
    bool NeedPlayUnlockAni = false;
    std::int32_t BossStartAdRemainingTimes = 0;
    std::string LastMiningSpeedAdResetTime;
    std::int32_t MiningSpeedAdTimes = 0;
    std::string MiningSpeedAdEndTime;
    bool MiningRarityLevelChange = false;
    // Starts at 1, the factor that leaves an amount as it is; 0 would wipe it out.
    std::int32_t IslandTreasureRewardMultiple = 1;
    FIELDS_AFTER(StoredRecord, UnlockBossChallengeDate, LastBossChallengeResetTime, BossChallengeTickets,
                 BossChallengeTicketsOther, BossChallengeTimes, BossKillRecord, BossKillRecord2, BossKillRecord3,
                 BossKillRecord4, BossChallengeMaxWaves, ChooseBossEnemyId, BossUnlockRecordMaxIndex, NeedPlayUnlockAni,
                 BossStartAdRemainingTimes, LastMiningSpeedAdResetTime, MiningSpeedAdTimes, MiningSpeedAdEndTime,
                 MiningRarityLevelChange, IslandTreasureRewardMultiple)
};
using DailyEvent = Single<DailyEventDto>;

// WorldRepeats starts at 1, so a new record already counts one run.
struct AppMetricaLevelParamDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Member_Dto_AppMetricaLevelParamDto";
    std::int32_t WorldId = 0, WorldRepeats = 1;
    FIELDS_AFTER(StoredRecord, WorldId, WorldRepeats)
};

// WorldId tells which world the record is about; the struct by itself doesn't keep two records
// from naming the same one.
struct MemberGameSchedule : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Member_Dto_MemberGameSchedule";
    std::int32_t WorldId = 0, FailedTime = 0;
    std::int64_t PassedReviceCoin = 0;
    std::int32_t GameTime = 0;
    bool Pass = false;
    FIELDS_AFTER(StoredRecord, WorldId, FailedTime, PassedReviceCoin, GameTime, Pass)
};

namespace MemberDataManager {

// How skills are cast by themselves: 1 when an enemy is near, 2 when the slime is hurt. Some modes decide for the
// player.
int GetSkillCastMode();
// True in dungeons, GuildRaidSkillAuto in guild raids, the player's own switch elsewhere.
bool GetSwitchSkillSlime();
// Sets the cast mode to 1 and turns three switches off in a single change; GuildRaidSkillAuto
// keeps its value.
void ResetOldMemberSwitchSkillInfo();

// "yyyy-MM-dd"; of cards bought before their end was stored: 30 days after the purchase.
std::string GetMonthlyCardExpiryDate();
// Follows the same rule with its own two fields; empty if neither gives a date.
std::string GetSuperMonthlyCardExpiryDate();

}  // namespace MemberDataManager
}  // namespace kelvrax
