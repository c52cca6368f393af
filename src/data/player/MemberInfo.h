// The player's profile, coins, dates of offers and counts over the whole life of the account:
// MemberInfo::Get().CoinsRes, MemberInfo::Change([](MemberInfoDto& member) { ... }).
#pragma once

#include "data/player/Records.h"
#include "engine/device/Device.h"
#include "framework/text/DateTimeUtility.h"

namespace kelvrax {

// Counts whose name ends in "Res" took the place of the ones without; those stay for old files.
struct MemberInfoDto : StoredRecord {
    // The initial values below are what the game sees at first: until the first Change,
    // MemberInfo::Get returns a record made from them and stores nothing. A reference taken before
    // that change goes on showing these values, since the stored record is another object.
    static constexpr const char* Stored = "Vantor_Data_Member_Dto_MemberInfoDto";
    std::int32_t Coins = 0, Diamond = 0;
    // CoinsRes is the balance that GetMemberCoin returns. It stops at INT64_MAX and can be
    // negative, as SubtractMemberCoin doesn't check what is there. GetMemberDiamond doesn't read
    // DiamondRes; it asks for the count of the gem material.
    std::int64_t CoinsRes = 0, DiamondRes = 0;
    std::int32_t ConverStatus = 0, Sex = 0;
    std::string Name, Email;
    std::int32_t Avatar = 0, Dynamism = 30;
    double FightingCapacity = 0, GameSpeed = 1;
    // The last two start at 10000 and 20000, so a test for 0 recognises an untouched value only in
    // the first.
    std::int32_t MaxLevelBoxId = 0, MaxLevelHardBoxId = 10000, MaxLevelHellBoxId = 20000;
    // LastTimeReviceDynamism starts as the text "0" and the two beside it as empty texts, so a
    // test for empty fits only those two.
    std::string LastTimeReviceDynamism = "0", NewMemberLoginDate, NewMemberFirstLoginTime;
    std::string NewMemberLoginCountDate, NewMemberLoginCurrentTime, NewBieUnlockDate, IceSlimeUnlockDate;
    std::int32_t IceSlimeState = 0, AngelSlimeState = 0;
    std::string AngelSlimeUnlockDate, ElecSlimeUnlockDate;
    std::int32_t ElecSlimeState = 0, MiningSlimeState = 0;
    std::string VinomeraSlimeUnlockDate;
    std::int32_t VinomeraSlimeState = 0;
    std::string NeprusSlimeUnlockDate;
    std::int32_t NeprusSlimeState = 0;
    std::string NewbiePackUnlockDate, TravelPackageUnlockDate, SlimeCelebrationPackUnlockDate;
    std::int32_t SlimeCelebrationPackState = 0, Slime500WResetState = 0;
    std::string NewbiePackBuyDate;
    std::int32_t NewbiePackClaimState = 0, NewbiePackState = 0, TravelPackageState = 0, TravelPackageGroupId = 0;
    std::int32_t SlimeShardsRushPackState = 0;
    // Version is filled in whenever a record is constructed, even for the one that Get returns
    // before anything is stored.
    std::string Version{engine::Device::Version()}, LastSmartUpdateDate;
    std::int32_t HasResetNewPassData = 0, BattleTimes = 0, WavePassed = 0, GoldEarned = 0, GemEarned = 0;
    std::int32_t EnemiesDestoryed = 0, BossesDestoryed = 0, GameCount = 0;
    std::string CountryCode;
    // MinDateTime stands for no reset so far, and a real date compares as later without a special
    // case.
    DateTime LastResetDailyPackDate = MinDateTime;
    std::int32_t GamePediaTipFlag = 0, Iteration11reduceState = 0, Iteration14reduceState = 0;
    std::int32_t Iteration17reduceState = 0, Evaluate = 0, EvaluateNew = 0;
    // GoldConsumeRes grows with each subtraction of coins by its positive amount and isn't lowered
    // when coins are given back.
    std::int64_t BattleTimesRes = 0, WavePassedRes = 0, GoldEarnedRes = 0, GoldConsumeRes = 0, GemEarnedRes = 0;
    // GemConsumeRes is raised by CountDiamonds for losses alone: a change of -20 adds 20.
    std::int64_t GemConsumeRes = 0, EnemiesDestoryedRes = 0, BossesDestoryedRes = 0;
    std::int32_t MergerAllCount = 0;
    // In seconds, but PlayTimeComponent adds them 60 at a time. After 150 seconds of play 120 are
    // stored; the other 30 are held in memory and lost when the game ends.
    std::int64_t PlayTimeTotal = 0;
    std::string FcmToken;
    std::int32_t ElementalEvolutionResetCount = 0, ShuiElementalPresetId = 0, TuElementalPresetId = 0;
    std::int32_t FengElementalPresetId = 0, HuoElementalPresetId = 0, TeshuElementalPresetId = 0;
    std::int32_t ShopBoostersTipRecord = 0, ShopBoostersTipRecord4SupplyCard = 0, GameAutoBattleCardUsed = 0;
    // Both start at MinDateTime, like LastResetDailyPackDate.
    DateTime LastResetCrystalStore = MinDateTime, LastResetRoyallyStore = MinDateTime;
    std::int32_t HomelandRevivalState = 0;
    std::string HomelandRevivalDate;
    std::int32_t EvolutionAndBlessingState = 0;
    std::string EvolutionAndBlessingDate;
    std::int32_t StoreGoldFirstFreeGet = 0, StoreDiamondFirstFreeGet = 0;
    // DifficultyMode is compared as text with "Normal", "Hard" and "Hell" and with the mode in
    // each world's record, so the exact spelling and case matter. It starts as "Normal", which
    // keeps a new player out of the branches for the other two.
    std::string ResetGemTipTimeStr, DifficultyMode = "Normal";
    bool NeedSkillGuide = false, OpenNewDailyTask = false;
    std::int32_t CurrentAvatarFrameId = 0;
    std::int64_t CurrentAvatarFrameExpiredTime = 0;
    std::int32_t NickColor = 0;
    std::int64_t NickExpiredTime = 0;
    FIELDS_AFTER(StoredRecord, Coins, Diamond, CoinsRes, DiamondRes, ConverStatus, Sex, Name, Email, Avatar, Dynamism,
                 FightingCapacity, GameSpeed, MaxLevelBoxId, MaxLevelHardBoxId, MaxLevelHellBoxId,
                 LastTimeReviceDynamism, NewMemberLoginDate, NewMemberFirstLoginTime, NewMemberLoginCountDate,
                 NewMemberLoginCurrentTime, NewBieUnlockDate, IceSlimeUnlockDate, IceSlimeState, AngelSlimeState,
                 AngelSlimeUnlockDate, ElecSlimeUnlockDate, ElecSlimeState, MiningSlimeState, VinomeraSlimeUnlockDate,
                 VinomeraSlimeState, NeprusSlimeUnlockDate, NeprusSlimeState, NewbiePackUnlockDate,
                 TravelPackageUnlockDate, SlimeCelebrationPackUnlockDate, SlimeCelebrationPackState,
                 Slime500WResetState, NewbiePackBuyDate, NewbiePackClaimState, NewbiePackState, TravelPackageState,
                 TravelPackageGroupId, SlimeShardsRushPackState, Version, LastSmartUpdateDate, HasResetNewPassData,
                 BattleTimes, WavePassed, GoldEarned, GemEarned, EnemiesDestoryed, BossesDestoryed, GameCount,
                 CountryCode, LastResetDailyPackDate, GamePediaTipFlag, Iteration11reduceState, Iteration14reduceState,
                 Iteration17reduceState, Evaluate, EvaluateNew, BattleTimesRes, WavePassedRes, GoldEarnedRes,
                 GoldConsumeRes, GemEarnedRes, GemConsumeRes, EnemiesDestoryedRes, BossesDestoryedRes, MergerAllCount,
                 PlayTimeTotal, FcmToken, ElementalEvolutionResetCount, ShuiElementalPresetId, TuElementalPresetId,
                 FengElementalPresetId, HuoElementalPresetId, TeshuElementalPresetId, ShopBoostersTipRecord,
                 ShopBoostersTipRecord4SupplyCard, GameAutoBattleCardUsed, LastResetCrystalStore, LastResetRoyallyStore,
                 HomelandRevivalState, HomelandRevivalDate, EvolutionAndBlessingState, EvolutionAndBlessingDate,
                 StoreGoldFirstFreeGet, StoreDiamondFirstFreeGet, ResetGemTipTimeStr, DifficultyMode, NeedSkillGuide,
                 OpenNewDailyTask, CurrentAvatarFrameId, CurrentAvatarFrameExpiredTime, NickColor, NickExpiredTime)
};
using MemberInfo = Single<MemberInfoDto>;

// One for each enemy whose first appearance was explained.
struct NewEnemyTipsRecord : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Member_Dto_NewEnemyTipsRecord";
    // Records finds the tips by this member, and of two records with the same id the first one
    // counts.
    std::int32_t EnemyId = 0;
    FIELDS_AFTER(StoredRecord, EnemyId)
};

// The operations on the player's data. Each header of this folder adds those of its records.
namespace MemberDataManager {

// It isn't stored, so it is false again each time the program starts. Being inline, it is one
// variable for all sources that include this header.
inline bool IsInitPlayerDataComplete = false;  // the start-up has loaded and repaired everything

// The record's existence is the whole answer; it holds no state beyond the id.
inline bool isNewEnemyTips(int enemyId) {
    return Records<&NewEnemyTipsRecord::EnemyId>::Has(enemyId);
}
// Change makes the missing record and sets its id before it calls the empty function. A second
// call for the same enemy finds that record and adds no other.
inline void insertNewEnemyTipsRecords(int enemyId) {
    Records<&NewEnemyTipsRecord::EnemyId>::Change(enemyId, [](auto&) {});
}

}  // namespace MemberDataManager
}  // namespace kelvrax
