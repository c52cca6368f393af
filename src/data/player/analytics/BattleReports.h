// What the statistics tell about a battle, kept until it was told: when the game ends in between, the next start
// reports the battle.
#pragma once

#include "data/player/Records.h"

namespace kelvrax {

struct GigasBattleDto : StoredRecord {  // of the boss challenge
    static constexpr const char* Stored = "Vantor_GigasBattleDto";
    bool IsFire = false;  // its end is still to be reported
    std::string GigId, StartType, Rewards;
    std::int32_t SlimeAttacks = 0, GigAttacks = 0;
    std::int64_t Damage = 0;
    std::int32_t TalentUses = 0, EventChests = 0;
    std::int32_t RemainTime = 0;  // of the day, s
    std::int32_t GigBattleCnt = 0, PlaceGlobal = 0, PlaceCountry = 0, BattleRemainTime = 0;
    FIELDS_AFTER(StoredRecord, IsFire, GigId, StartType, Rewards, SlimeAttacks, GigAttacks, Damage, TalentUses,
                 EventChests, RemainTime, GigBattleCnt, PlaceGlobal, PlaceCountry, BattleRemainTime)
};
using GigasBattle = Single<GigasBattleDto>;

struct LevelFinishDto : StoredRecord {  // of a chapter
    static constexpr const char* Stored = "Vantor_LevelFinishDto";
    bool IsFire = false, IsFireStage = false;  // the level's end, the stage's end
    std::int32_t ChapterNumber = 0, LevelNumber = 0, WaveNumber = 0, WaveCnt = 0;
    std::string LevelName;
    std::int32_t LastWave = 0, BestWave = 0;
    std::string SlimeId, BattleT, SlimeT;
    bool T2 = false;  // there is a second one
    std::string BattleT2, SlimeT2;
    bool T3 = false;
    std::string BattleT3, SlimeT3, GoldT, CurrencyT, AidT, Hps, ShieldHps;
    std::int32_t CoinsBalance = 0, UpgrCount = 0, UpgrWCount = 0, CoinsIncome = 0, CoinsSpend = 0, Time = 0;
    std::int32_t Ability = 0, Soft = 0;
    std::string Result;
    std::int32_t EnemyKill = 0, BossKill = 0, ThreeMultipleSpeed = 0, ActiveX3 = 0;
    std::string Rewards;
    std::int64_t WaveTd = 0, LevelTd = 0, WaveHp = 0, LevelHp = 0;  // damage taken and health spent
    FIELDS_AFTER(StoredRecord, IsFire, IsFireStage, ChapterNumber, LevelNumber, WaveNumber, WaveCnt, LevelName,
                 LastWave, BestWave, SlimeId, BattleT, SlimeT, T2, BattleT2, SlimeT2, T3, BattleT3, SlimeT3, GoldT,
                 CurrencyT, AidT, Hps, ShieldHps, CoinsBalance, UpgrCount, UpgrWCount, CoinsIncome, CoinsSpend, Time,
                 Ability, Soft, Result, EnemyKill, BossKill, ThreeMultipleSpeed, ActiveX3, Rewards, WaveTd, LevelTd,
                 WaveHp, LevelHp)
};
using LevelFinish = Single<LevelFinishDto>;

struct BossBattleDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_BossBattleDto";
    std::int32_t GigId = 0, GigBattleCnt = 0;  // how often this boss was fought
    FIELDS_AFTER(StoredRecord, GigId, GigBattleCnt)
};
using BossBattles = Records<&BossBattleDto::GigId>;

}  // namespace kelvrax
