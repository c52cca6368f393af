// What game and server tell each other of the league: its season, the player's group in it, each run's best wave, and
// what the season has brought.
#pragma once

#include "data/player/artifacts/ArtifactDataManager.h"
#include "data/player/equipment/Equips.h"
#include "data/player/talents/MemberFortressDto.h"
#include "net/ChampionConfig.h"
#include "net/Endpoint.h"

namespace kelvrax {

NAMED_ENUM(UserBlockType, Normal, Grey, Black)  // who isn't normal has no place, and doesn't play
NAMED_ENUM(SchedulePropertyEnum, HasCriticalResistance, DisableHolyTmpBuff, DisableHolyPermBuff, SlimeCount)
namespace UpgradeResultEnum {
enum : std::int32_t { Downgrade = -1, Keep, Upgrade };
}

// ---- the season

struct SeasonTimeInfoDto {
    std::int64_t championId = 0;
    std::string title;
    std::optional<std::int64_t> showTs;  // announced
    std::int64_t startTs = 0;            // ms; 0: there is no season
    std::int32_t playHours = 0, frozeMins = 0, settlementMins = 0, rewardHours = 0;
    std::optional<std::int32_t> championType;  // 1: a test
    std::string titleLanguageText, languageText;
    std::optional<std::int32_t> hasCriticalResistance;  // 1: enemies' tenacity helps them against critical hits
    std::optional<ChampionWorldEffectConfig> effects;
    std::map<std::string, std::string> propertyStats;  // by SchedulePropertyEnum, in any letter case
    FIELDS(championId, title, showTs, startTs, playHours, frozeMins, settlementMins, rewardHours, championType,
           titleLanguageText, languageText, hasCriticalResistance, effects, propertyStats)

    // Unix seconds. First everybody plays; then nobody joins any more; then the places are settled; then rewards wait.
    std::int64_t StartAtSec() const { return startTs / 1000; }
    std::int64_t FrozeAtSec() const { return StartAtSec() + playHours * 3600ll; }
    std::int64_t SettleAtSec() const { return FrozeAtSec() + frozeMins * 60ll; }
    std::int64_t RewardAtSec() const { return SettleAtSec() + settlementMins * 60ll; }
    std::int64_t EndAtSec() const { return RewardAtSec() + rewardHours * 3600ll; }

    int GetSlimeCount() const;  // that fight together
    bool PropertyEnabled(SchedulePropertyEnum property) const;
    bool HasRules() const;  // of its own

private:
    std::string Property(SchedulePropertyEnum property) const;
};

struct ChampionStaticConfigDto {
    std::int32_t freeCount = 0, adCount = 0;  // runs left
    std::int32_t gemCost = 50, groupSize = 0;
    std::int32_t playGraceMinute = 0;             // a run that is on when the season ends still counts for so long
    std::optional<std::int32_t> quickStartCount;  // express tickets that the player holds
    bool ignoreExtraCheck = false;
    FIELDS(freeCount, adCount, gemCost, groupSize, playGraceMinute, quickStartCount, ignoreExtraCheck)
};

struct ChampionUserInfoDto {
    std::string memberId, nickname, avatar, region;
    std::optional<std::int32_t> maxWave, gameCount;
    std::optional<std::int32_t> upgradeResult;  // of the season, as UpgradeResultEnum
    std::optional<std::int32_t> rank;           // in the group
    std::optional<std::int64_t> arrayId;
    std::string rewards;
    std::optional<UserBlockType> memberStatus;
    std::optional<RankEnum> memberChampionLevel;
    std::optional<std::int32_t> claimReward;  // 2: the rewards were taken
    std::optional<std::int32_t> playCount;
    std::string guildName, guildLogo;
    FIELDS(memberId, nickname, avatar, region, maxWave, gameCount, upgradeResult, rank, arrayId, rewards, memberStatus,
           memberChampionLevel, claimReward, playCount, guildName, guildLogo)

    static constexpr std::int32_t Claimed = 2;
    bool IsBlocked() const { return memberStatus.value_or(UserBlockType::Normal) != UserBlockType::Normal; }
    std::optional<std::int32_t> RankInGroup() const {
        return memberStatus == UserBlockType::Normal ? rank : std::nullopt;
    }
    RankEnum Level() const { return memberChampionLevel.value_or(RankEnum::Bronze); }
};

struct ChampionGroupDto {
    std::int64_t groupId = 0;
    std::string token;  // the key for what the player sends of it stands between its first and its last letter
    std::int64_t championId = 0;
    std::optional<RankEnum> groupRank;
    std::int64_t arrayId = 0;  // which enemies it fights
    std::optional<std::int32_t> queueIndex, maxPlayerCount;
    std::int32_t upgradeCount = 0, downgradeCount = 0;  // places that rise and fall
    std::vector<ChampionUserInfoDto> groupPlayers;      // with the player
    std::optional<ChampionUserInfoDto> playerOwnInfo;
    FIELDS(groupId, token, championId, groupRank, arrayId, queueIndex, maxPlayerCount, upgradeCount, downgradeCount,
           groupPlayers, playerOwnInfo)

    RankEnum Level() const { return groupRank.value_or(playerOwnInfo ? playerOwnInfo->Level() : RankEnum::Bronze); }
    int Size() const { return maxPlayerCount.value_or(30); }
};

struct SeasonRewardDto {  // for the places from the high one to the low one
    std::optional<std::int32_t> highRank, lowRank;
    std::string rewards;
    FIELDS(highRank, lowRank, rewards)
    int High() const { return highRank.value_or(1); }
    int Low() const { return lowRank.value_or(30); }
};

struct SeasonTimeScheduleResp {
    UserBlockType userType = UserBlockType::Normal;
    std::optional<SeasonTimeInfoDto> currentSeasonTime, nextSeasonTime;
    std::optional<ChampionStaticConfigDto> staticConfig;
    std::optional<ChampionUserInfoDto> championUserInfoDto;
    FIELDS(userType, currentSeasonTime, nextSeasonTime, staticConfig, championUserInfoDto)
};
struct SeasonTimeDetailInfoResp : SeasonTimeScheduleResp {
    std::optional<ChampionGroupDto> groupInfoDto;
    std::vector<SeasonRewardDto> currentRewards, nextRewards;
    FIELDS_AFTER(SeasonTimeScheduleResp, groupInfoDto, currentRewards, nextRewards)
};

struct ChampionUserHisDto {
    std::optional<RankEnum> level;
    std::optional<std::int64_t> startTime;  // ms
    std::optional<std::int32_t> maxWave, rank;
    FIELDS(level, startTime, maxWave, rank)
};

// ---- a run

struct ChampionBuffHis {
    std::string buffId, buffDesc;
    FIELDS(buffId, buffDesc)
};
struct ChampionStartExtDto {
    std::optional<std::vector<ChampionBuffHis>> tempBuffs;  // of the town's fountain: each helps in one season only
    FIELDS(tempBuffs)
};

struct RuneInfo {
    std::int32_t _id = 0, runeId = 0, part = 0;
    FIELDS(_id, runeId, part)
};
struct TownTalentInfo {
    std::int32_t tid = 0;
    std::string ds;
    std::int32_t num = 0;
    FIELDS(tid, ds, num)
};

// What the fortress adds, to three places.
struct TalentSummary : MemberFortressDto {
    TalentSummary() = default;
    explicit TalentSummary(const MemberFortressDto& fortress);
    static double Round(double value);  // of two equally near ones the even one

    FIELDS(attack, attackAddScale, attackRange, attackRangeAddScale, attackSpeed, attackSpeedAddScale, criticalChance,
           criticalMultiplier, criticalResistance, criticalResistanceAddScale, targetCriticalResistance,
           targetCriticalResistanceAddScale, slowChance, slowPower, rangeDamageMultiplier, doubleAttackChance,
           doubleAttackDamagePercent, multiAttackChance, multiAttackTargetNumber, splashChance, splashDamageMultiplier,
           splashTargetNumber, stunChance, stunTime, knockBackChance, deadHit, skillCriticalChance,
           skillCriticalMultiplier, health, healthAddScale, regeneration, regenerationInterval,
           regenerationIntervalAddScale, regenerationAddScale, damageResistance, dodgeChance, damageReturnChance,
           damageReturnMultiplier, shieldHP, shieldHPAddScale, shieldSpawnTime, shieldSpawnTimeAddScale, lifeSteal,
           extraDamageResistance, shieldDamageResistance, coinBonuseachWave, coinBonuseach50kills, goldBonuseachWave,
           goldBonuseach100kills, goldBonusafterBossKilled, discountofCoinPrice, flameShroomNumber, flameShroomDamage,
           flameShroomDamageAddScale, flameShroomTime, flameShroomStunTime, dryadHP, dryadHPAddScale, dryadAttack,
           dryadAttackAddScale, dryadTime, dryadDamageResistance, ignazsFlameDamage, ignazsFlameDamageAddScale,
           ignazsFlameBurningDamage, ignazsFlameBurningDamageAddScale, burningTime, burningTimeAddScale, summonIgnazCD,
           balagossFlameDamage, balagossFlameDamageAddScale, balagossCursePower, balagossCursePowerAddScale,
           balagossPoisonDamage, balagossPoisonDamageAddScale, curseTime, curseTimeAddScale, summonBalagossCD,
           elvissFlameDamage, elvissFlameDamageAddScale, freezingTime, freezingTimeAddScale, summonElvisCD,
           littleSlimeNumber, littleSlimeAttack, littleSlimeAttackSpeed, hitRate, tenacity,
           criticalTenacityReductionRate, slowTenacityReductionRate, knockBackTenacityReductionRate,
           stunTenacityReductionRate, knockBackNumAddate, elementsStunTime, elementsShieldAvoRate, elementsLockHPRate,
           elementsHPLos, elementsTriggerRate, elementsReductionRate, criticalDamageFinalRate,
           noCriticalDamageFinalRate)
    NOT_FIELDS(deadHitAddScale, SeriousInjury, SeriousInjuryAddScale, dryadBindingTime)
};

// With whom and with what the best wave was reached
struct ChampionSummaryDto {
    std::int32_t wave = 0;
    TalentSummary talents;
    std::int32_t slimeId = 0, slimeLevel = 0;
    std::vector<std::int32_t> towerList;
    std::optional<std::vector<MemberWearEquip>> equips;
    std::optional<std::vector<RuneInfo>> runes;
    std::optional<std::vector<MemberArtifactInfo>> artifacts;
    std::optional<std::vector<ChampionBuffHis>> tmpBuff;
    std::map<std::int32_t, std::vector<TownTalentInfo>> townTalent;  // by the element's material
    FIELDS(wave, talents, slimeId, slimeLevel, towerList, equips, runes, artifacts, tmpBuff, townTalent)
};
struct ChampionPlayInfoDto {
    std::int64_t championId = 0;
    std::string userId;
    std::int32_t maxWave = 0;
    std::int64_t maxWaveTs = 0;  // ms
    std::int32_t maxWavePlayCount = 0;
    std::optional<ChampionSummaryDto> detail;
    FIELDS(championId, userId, maxWave, maxWaveTs, maxWavePlayCount, detail)
};

// ---- what is asked

struct SeasonAsk {
    std::optional<std::string> channel, language;
    FIELDS(channel, language)
};
struct ArrayAsk {
    std::int64_t arrayId = 0;
    std::optional<std::string> channel;
    FIELDS(arrayId, channel)
};
struct MatchAsk {
    std::optional<std::string> channel;
    std::int32_t worldId = 0, wave = 0;  // how far the player is
    bool autoStart = true;               // the match begins the first run
    bool ignoreExtraCheck = false;
    std::optional<std::string> extra;  // a ChampionStartExtDto
    FIELDS(channel, worldId, wave, autoStart, ignoreExtraCheck, extra)
};
struct StartedAsk {
    std::optional<std::string> channel;
    std::int64_t championId = 0;
    std::string startType;  // a ChampionStartModeEnum
    std::string uniqCode;
    bool ignoreExtraCheck = false;
    std::optional<std::string> extra;
    FIELDS(channel, championId, startType, uniqCode, ignoreExtraCheck, extra)
};
struct PlayedAsk {
    std::int64_t championId = 0;
    std::optional<std::string> channel;
    std::string encryptData;  // a ChampionPlayInfoDto under the group's key
    FIELDS(championId, channel, encryptData)
};
struct ClaimAsk {
    std::int64_t championId = 0;
    std::optional<std::string> channel;
    FIELDS(championId, channel)
};
struct HistoryAsk {
    std::string ts;
    std::optional<std::string> channel;
    FIELDS(ts, channel)
};

namespace ChampionRemoteApi {

std::optional<std::string> Channel();  // the player's
std::string FileTime();                // the device's clock in steps of 100 ns since 1601: no request has it twice

inline constexpr const char* FirstStart = "match";     // the code of the run that comes with the group
inline constexpr int DuplicateBuff = 501;              // a blessing that comes along has helped in an earlier season
inline constexpr int ErrorUploadFailedSettled = 1011;  // the season takes no more waves

inline constexpr Endpoint<SeasonAsk, SeasonTimeScheduleResp> GetSchedule{"/championshipSeason/getSchedule", AsForm, 5};
inline constexpr Endpoint<SeasonAsk, SeasonTimeDetailInfoResp> GetSeasonDetail{"/championshipSeason/getSeasonTimeInfo",
                                                                               AsForm, 5};
inline constexpr Endpoint<ArrayAsk, ChampionGameConfig> GetGameConfig{"/championshipSeason/getSeasonRankGameInfo",
                                                                      AsForm, 5};
inline constexpr Endpoint<ArrayAsk, ChampionWorldEffectConfig> GetEffectConfigByArrayId{
    "/championshipSeason/getEffectConfigByArrayId", AsForm, 5};
inline constexpr Endpoint<MatchAsk, ChampionGroupDto> MathGroup{"/championshipMatch/match", AsForm, 5};
inline constexpr Endpoint<StartedAsk, std::optional<bool>> SetStarted{"/championshipMatch/setStarted", AsForm, 5};
inline constexpr Endpoint<PlayedAsk> SyncMaxWave{"/championshipMatch/pushChampionGameData", AsForm, 5};
inline constexpr Endpoint<ClaimAsk, std::string> ClaimRewards{"/championshipMatch/claimRewards", AsForm, 5};
inline constexpr Endpoint<HistoryAsk, std::vector<ChampionUserHisDto>> GetHistory{
    "/championshipMatch/findChampionRecord", AsQuery};

}  // namespace ChampionRemoteApi
}  // namespace kelvrax
