// A guild's raid: a week in which its members wear down one boss after the other.
#pragma once

#include "data/player/materials/MaterialDto.h"
#include "net/Endpoint.h"
#include "net/PlayerCard.h"

namespace kelvrax {

// Describes the boss and not the state of the fight: the health it has left comes apart from this,
// as bossCurrentHp in GuildRaidDetailDto and GuildRaidStartInfoDto.
struct GuildRaidBossDto {
    std::int64_t bossId = 0;
    std::int32_t bossIndex = 0;   // in the week's sequence
    // Stays text here, so whoever reads it has to split it. Largest first means that "300,200,100"
    // is in order; an empty text holds no layer.
    std::string healthBarLayers;  // falling, separated by ","
    std::int64_t hp = 0, attack = 0;
    float attackSpeed = 0, criticalRate = 0, criticalMultiplier = 0, criticalResistance = 0, dodgeRate = 0, hitRate = 0,
          tenacity = 0;
    std::int32_t skillLevel = 0;  // of its passive skill; 0: it has none
    float hardenedSkin = 0, armorPenetration = 0;
    FIELDS(bossId, bossIndex, healthBarLayers, hp, attack, attackSpeed, criticalRate, criticalMultiplier,
           criticalResistance, dodgeRate, hitRate, tenacity, skillLevel, hardenedSkin, armorPenetration)
};

// Tied to a boss by its place in the sequence, not by bossId, so look it up with bossIndex.
struct GuildRaidKillBossRewardDto {
    std::int32_t bossIndex = 0;
    std::string rewards;
    FIELDS(bossIndex, rewards)
};

// Several fields together tell whether a battle can begin: yearWeekNum is not -1, the time is
// before freezeStartTime, and exitGuildsFlag is not 1. None of them includes the others, so a
// check of one alone is not enough.
struct GuildRaidDetailDto {
    // ms: no battle begins after the freeze; after the end places are settled
    std::int64_t endTime = 0, freezeStartTime = 0, lastSettlementEndTime = 0;
    std::int64_t bossCurrentHp = 0, todayParticipants = 0, guildRaidRank = 0, personalRaidRank = 0;
    std::int64_t remainRaidCount = 0, dayRaidCount = 0;
    std::optional<std::int32_t> raidLevel;
    // Starts at -1 and not at 0, so a fresh object reads as having no raid.
    std::int32_t yearWeekNum = -1;  // the raid's week; -1: there is none
    std::optional<GuildRaidBossDto> bossConfig;
    std::int32_t isSignUp = 0;
    // An empty value differs from 0 here; test for it before comparing with 1 or -1.
    std::optional<std::int32_t> lastPromotionStatus;  // 1: up, -1: down
    std::optional<std::int32_t> etherStatus;
    std::vector<GuildRaidKillBossRewardDto> killBossRewards;
    std::optional<std::int32_t> exitGuildsFlag;  // 1: too soon after a change of guild
    FIELDS(endTime, freezeStartTime, lastSettlementEndTime, bossCurrentHp, todayParticipants, guildRaidRank,
           personalRaidRank, remainRaidCount, dayRaidCount, raidLevel, yearWeekNum, bossConfig, isSignUp,
           lastPromotionStatus, etherStatus, killBossRewards, exitGuildsFlag)
};

// Answers GetCanStart. bossTotalHp starts at 0, so a health bar that divides by it has to check
// first, and bossConfig may be missing although bossId is there.
struct GuildRaidStartInfoDto {
    std::int64_t bossId = 0;
    std::int32_t bossIndex = 0;
    std::int64_t bossCurrentHp = 0, bossTotalHp = 0;
    std::optional<GuildRaidBossDto> bossConfig;
    std::int32_t buffStatus = 0;  // 1: the fountain's blessing was used in an earlier raid
    FIELDS(bossId, bossIndex, bossCurrentHp, bossTotalHp, bossConfig, buffStatus)
};

// Closes the battle that a GetCanStart request opened, so saveKey must be the one sent in that
// request and has to be kept until the result is saved.
struct SaveRaidInfoReqDto {
    std::int64_t saveKey = 0;  // that the battle began with
    std::int32_t bossIndex = 0;
    std::int64_t currentDamage = 0;
    std::int32_t killStatus = 0;  // 1: the boss fell
    std::string slimeId, artifactId;
    // The comma follows the last one too: qualities 5, 4 and 5 give "5,4,5,". A reader that splits
    // at commas has to expect an empty last part.
    std::string equipIds;  // qualities, each followed by ","
    FIELDS(saveKey, bossIndex, currentDamage, killStatus, slimeId, artifactId, equipIds)
};

// raidLevel is a plain number here but optional in GuildRaidDetailDto, so 0 may only mean that it
// was not filled.
struct SaveRaidInfoRespDto {
    std::int64_t currentDamage = 0, memberTotalDamage = 0;
    std::int32_t hasExtraCount = 0, isNewRecord = 0, raidLevel = 0;
    FIELDS(currentDamage, memberTotalDamage, hasExtraCount, isNewRecord, raidLevel)
};

struct GuildRaidTaskInfoDto {
    std::int64_t totalDamage = 0;
    std::int32_t raidCount = 0;
    std::int64_t endTime = 0;
    FIELDS(totalDamage, raidCount, endTime)
};

// Member names double as the names that FIELDS lists, so the capitals of CurrentAvatarFrameId
// belong to the message and must not be evened out with the other fields.
struct RaidDamageInfoDto {
    std::int32_t rank = 0;
    std::int64_t memberId = 0;
    std::string name, avatar, region;
    std::optional<std::int32_t> CurrentAvatarFrameId;
    std::optional<std::int64_t> CurrentAvatarFrameExpiredTime;
    std::int64_t raidDamage = 0, raidCount = 0;
    std::int32_t memberStatus = 0;
    FIELDS(rank, memberId, name, avatar, region, CurrentAvatarFrameId, CurrentAvatarFrameExpiredTime, raidDamage,
           raidCount, memberStatus)

    PlayerCard ToPlayerCard() const {
        // Designated initialisers must follow the order in which PlayerCard declares its members.
        // The guild and the name's colour are not part of this record, so they keep the card's
        // defaults.
        return {.memberId = memberId,
                .name = name,
                .countryCode = region,
                .head = HeadOf(avatar, CurrentAvatarFrameId, CurrentAvatarFrameExpiredTime)};
    }
};

// One answer with two boards, today's and the cycle's. The player's own entry stands beside each
// list and may be missing from either, so test both by themselves.
struct GuildRaidRecordDto {
    std::vector<RaidDamageInfoDto> todayRaidDamageInfo;
    std::optional<RaidDamageInfoDto> myTodayRaidDamageInfo;
    std::vector<RaidDamageInfoDto> cycleRaidDamageInfo;
    std::optional<RaidDamageInfoDto> myCycleRaidDamageInfo;
    FIELDS(todayRaidDamageInfo, myTodayRaidDamageInfo, cycleRaidDamageInfo, myCycleRaidDamageInfo)
};

struct GuildRaidRankItemDto {
    std::int32_t rank = 0;
    std::int64_t guildId = 0;
    std::string name, logo;
    std::optional<std::int64_t> totalDamage;
    // A rise from place 8 to place 5 is 8 - 5 = 3, and a fall is negative. No value means that the
    // change is unknown, which is not the same as 0.
    std::optional<std::int32_t> itemIndex, rankDelta;  // places gained since the player looked last
    FIELDS(rank, guildId, name, logo, totalDamage, itemIndex, rankDelta)
};

struct GuildRaidRankPersonalItemDto {
    std::int32_t rank = 0;
    std::int64_t memberId = 0;
    std::optional<std::int32_t> slimeId, slimeSkin;
    std::string name, avatar;
    std::optional<std::int32_t> CurrentAvatarFrameId;
    std::optional<std::int64_t> CurrentAvatarFrameExpiredTime;
    std::optional<std::int32_t> NickColor;
    std::optional<std::int64_t> NickExpiredTime;
    std::string region;
    std::int64_t raidDamage = 0, guildId = 0;
    std::string guildName, guildLogo;
    FIELDS(rank, memberId, slimeId, slimeSkin, name, avatar, CurrentAvatarFrameId, CurrentAvatarFrameExpiredTime,
           NickColor, NickExpiredTime, region, raidDamage, guildId, guildName, guildLogo)

    PlayerCard ToPlayerCard() const {
        // Unlike the card of RaidDamageInfoDto this one carries the guild as well. A missing
        // NickColor becomes 0.
        return {.memberId = memberId,
                .guildId = guildId,
                .name = name,
                .countryCode = region,
                .guildName = guildName,
                .guildLogo = guildLogo,
                .head = HeadOf(avatar, CurrentAvatarFrameId, CurrentAvatarFrameExpiredTime),
                .nickColor = NickColor.value_or(0)};
    }
};

struct GuildRaidRankRewardsDto {
    std::int32_t minRank = 0, maxRank = 0;
    std::string rewards;
    FIELDS(minRank, maxRank, rewards)
};

// Holds the ranks of guilds and of single players for the same week. Rewards come only for the
// guilds' list, and the two "my" entries are optional, apart from the lists.
struct GuildRaidRankDto {
    std::int32_t raidLevel = 0, yearWeekNum = 0;
    std::optional<std::int32_t> upgradeCount, downgradeCount;  // guilds that rise and fall
    std::int32_t groupMemberCount = 0;
    std::vector<GuildRaidRankItemDto> guildRaidRankList;
    std::optional<GuildRaidRankItemDto> myGuildRaidRank;
    std::vector<GuildRaidRankPersonalItemDto> personalRaidRankList;
    std::optional<GuildRaidRankPersonalItemDto> myPersonalRaidRank;
    std::vector<GuildRaidRankRewardsDto> guildRaidRewards;
    FIELDS(raidLevel, yearWeekNum, upgradeCount, downgradeCount, groupMemberCount, guildRaidRankList, myGuildRaidRank,
           personalRaidRankList, myPersonalRaidRank, guildRaidRewards)
};

struct GuildRaidPersonalRankDto {
    std::int64_t myGuildRaidRank = 0, myPersonalRaidRank = 0;
    FIELDS(myGuildRaidRank, myPersonalRaidRank)
};

// One entry is one material, not one box: a box with three rewards gives three entries with the
// same uniqueCode. Keep them together when claiming.
struct RemoteMaterialDto {  // of a fallen boss's box; all rewards of a box share its code
    std::string uniqueCode;
    std::int64_t changedCount = 0;
    std::string assetCode;
    FIELDS(uniqueCode, changedCount, assetCode)
};

struct GuildRaidBuffHis {
    std::string buffId, buffDesc;
    std::int64_t expireTime = 0;  // ms
    FIELDS(buffId, buffDesc, expireTime)
};
// No endpoint here takes or returns this type by itself; the player's blessings travel as a string
// in Start::extra. An absent list can be told from an empty one.
struct GuildRaidStartExtDto {  // of the town's fountain: each helps in one week only
    std::optional<std::vector<GuildRaidBuffHis>> tempBuffs;
    FIELDS(tempBuffs)
};

namespace GuildRaidAsk {
struct Own {
    std::string channel;
    FIELDS(channel)
};
struct Start {
    std::string channel;
    // A start at 12345 ms becomes 12000, so two starts within the same second would carry the same
    // key if both took it from the clock.
    std::int64_t saveKey = 0;          // ms, whole seconds; ends with the battle
    std::optional<std::string> extra;  // the player's blessings
    FIELDS(channel, saveKey, extra)
};
// Has no channel, unlike the other two requests in this namespace, but names guild, member and
// week outright.
struct PersonalRank {
    std::int64_t guildId = 0, memberId = 0;
    std::int32_t currentYearWeek = 0;
    FIELDS(guildId, memberId, currentYearWeek)
};
}  // namespace GuildRaidAsk

namespace GuildRaidApi {

inline constexpr Endpoint<GuildRaidAsk::Own, GuildRaidDetailDto> GetMemberGuildRaidDetail{
    "/guildRaid/getMemberGuildRaidDetail"};
inline constexpr Endpoint<GuildRaidAsk::Start, GuildRaidStartInfoDto> GetCanStart{"/guildRaid/getCanStart"};
// Takes the same request as GetCanStart, so that saveKey can name the start to be undone. No
// answer type is given, so Endpoint's default holds.
inline constexpr Endpoint<GuildRaidAsk::Start> CancelStartRaid{"/guildRaid/cancelStartRaid"};
inline constexpr Endpoint<SaveRaidInfoReqDto, SaveRaidInfoRespDto> SaveRaidInfo{"/guildRaid/saveRaidInfo", Encrypted};
inline constexpr Endpoint<GuildRaidAsk::Own, GuildRaidTaskInfoDto> GetGuildRaidTaskInfo{
    "/guildRaid/getGuildRaidTaskInfo"};
// The answer is not limited to today, whatever the name says: GuildRaidRecordDto brings the
// cycle's damage too.
inline constexpr Endpoint<GuildRaidAsk::Own, GuildRaidRecordDto> GetTodayGuildRaidRecord{
    "/guildRaid/getGuildRaidRecord"};
inline constexpr Endpoint<GuildRaidAsk::Own, GuildRaidRankDto> GetGuildRaidRank{"/guildRaid/getGuildRaidDamageRank"};
inline constexpr Endpoint<GuildRaidAsk::PersonalRank, GuildRaidPersonalRankDto> GetMyPersonalRaidRank{
    "/guildRaid/getMyPersonalRaidRank"};
// The request is a bare list without a struct around it, so there is no place for a channel or
// other fields.
inline constexpr Endpoint<std::vector<RemoteMaterialDto>, std::vector<AssetInfoDto>> ReceiveKillBossRewards{
    "/guildRaid/receiveKillBossRewards", Encrypted};

}  // namespace GuildRaidApi

}  // namespace kelvrax
