// A guild's war: rounds of a season in which members sign up, deploy, charge a tree of talents and fight another
// guild's defenders. Battles are duels (DuelRecords.h).
#pragma once

#include "data/player/materials/MaterialDto.h"
#include "net/DuelRecords.h"
#include "net/Endpoint.h"

namespace kelvrax {

// Counts on from 1, so Silver is 2 and Master is 5, and 0 is no tier. A tier put between two
// others would shift the numbers of those after it.
NAMED_ENUM(RankGuildWarEnum, Bronze = 1, Silver, Gold, Diamond, Master)

// Why the server refuses, beside GuildCode
namespace GuildWarCode {
// The enum is unscoped, so its values compare directly with a plain int code, and the namespace
// keeps names such as Locked from spreading. The numbers have gaps and are written out one by one:
// an entry without its own number would take the one before it plus 1.
enum : int {
    NoRecords = 701,
    HasNoDefence = 713,
    NotPreparing = 721,
    WrongNumber = 726,
    NotInWar = 732,
    Locked = 736,
    NoChance = 741,
    DefenderDone = 742,
    NotEnough = 755,
    MemberBarred = 7231,
    MemberGone = 7233
};
}

// ---- where the war stands

struct GuildWarRoundBattleTimeInfo {  // a day of battles; ms
    // All three stay 0 until they are filled. Compared with the clock, a 0 looks like a moment
    // long past, so check that a time is set before drawing conclusions from it.
    std::int64_t battleStart = 0, freezeStart = 0, freezeEnd = 0;
    std::int32_t weekNum = 0;  // of the week's days
    FIELDS(battleStart, freezeStart, freezeEnd, weekNum)
};

struct GuildWarRoundTimeInfo {  // ms
    std::int64_t seasonId = 0;
    std::int32_t roundNum = 0;
    std::int64_t roundStart = 0, signUpEnd = 0, prepareStart = 0, prepareFreezeStart = 0, prepareEnd = 0,
                 battleStart = 0, battleEnd = 0;
    // The keys are text, and a map sorts them as text: "10" comes before "2". To go through the
    // days in order of time, sort by battleStart and not by the key.
    std::map<std::string, GuildWarRoundBattleTimeInfo> battleTimeInfo;
    std::int64_t settlementStart = 0, roundEnd = 0;
    FIELDS(seasonId, roundNum, roundStart, signUpEnd, prepareStart, prepareFreezeStart, prepareEnd, battleStart,
           battleEnd, battleTimeInfo, settlementStart, roundEnd)
};

// Used for the player's own guild in GuildWarSchedule and for the opponent in ChallengeInfo. Its
// two scores must not be mixed or added: points are whole numbers, warPoints may have a fraction,
// and they cover different spans of time.
struct GuildArchive {
    std::int64_t guildId = 0;
    std::string guildName, guildLogo;
    std::int64_t fightingCapacity = 0;
    std::int32_t rankLevel = 0;
    std::string rankGuildWarEnum, rankGuildWarName;
    std::int64_t points = 0;  // of the season; war points are the round's
    std::int32_t groupNum = 0;
    double warPoints = 0;
    std::int32_t talentTreeLevel = 0;
    FIELDS(guildId, guildName, guildLogo, fightingCapacity, rankLevel, rankGuildWarEnum, rankGuildWarName, points,
           groupNum, warPoints, talentTreeLevel)
};

// Signing up and fighting are two steps. With joined true and deployFlag 0 the player has signed
// up but has not been chosen, so neither value can stand for the other.
struct SignUpCountInfo {
    std::int32_t signUpNum = 0, needSignUpNum = 0, guildTotalNum = 0;
    bool joined = false;          // the player has signed up
    std::int32_t deployFlag = 0;  // 1: and fights
    FIELDS(signUpNum, needSignUpNum, guildTotalNum, joined, deployFlag)
};

// One opponent as the player sees him. Whether he can be attacked comes ready-made in
// canChallenge, while defenderLeft and defenderTotal belong to this defender alone; attackerLeft
// and attackerTotal stand once beside the whole list in ChallengeInfo.
struct DefenderPlayerInfo {
    std::int64_t defenderMemberId = 0;
    std::string nickname, region, avatar;
    std::int32_t currentAvatarFrameId = 0;
    std::int64_t currentAvatarFrameExpiredTime = 0;
    std::int32_t nickColor = 0;
    std::int64_t nickExpiredTime = 0, combatPower = 0, historicalMaxCombatPower = 0;
    bool canChallenge = false, hasChallenged = false;
    double attackerPredictedWinWarPoint = 0;
    std::int32_t defenderLeft = 0, defenderTotal = 0;  // challenges
    FIELDS(defenderMemberId, nickname, region, avatar, currentAvatarFrameId, currentAvatarFrameExpiredTime, nickColor,
           nickExpiredTime, combatPower, historicalMaxCombatPower, canChallenge, hasChallenged,
           attackerPredictedWinWarPoint, defenderLeft, defenderTotal)

    PlayerCard ToPlayerCard() const {
        // Keep the fields in the order in which PlayerCard declares them, as designated
        // initialisers demand. The cast is needed because braces forbid turning a 64-bit integer
        // into a floating-point number silently; whole numbers up to 2^53 stay exact. The guild is
        // left out here: it stands in ChallengeInfo's defenderArchive.
        return {.memberId = defenderMemberId,
                .name = nickname,
                .countryCode = region,
                .head = HeadOf(avatar, currentAvatarFrameId, currentAvatarFrameExpiredTime),
                .nickColor = nickColor,
                .power = static_cast<double>(combatPower)};
    }
};

// The opponent's guild is optional while the list of its players is merely empty when unfilled, so
// an empty list alone does not say that there is no opponent.
struct ChallengeInfo {  // today's
    std::optional<GuildArchive> defenderArchive;
    std::vector<DefenderPlayerInfo> defenderPlayerList;
    std::int32_t attackerLeft = 0, attackerTotal = 0;
    FIELDS(defenderArchive, defenderPlayerList, attackerLeft, attackerTotal)
};

// talentId joins the parts of the tree: unlockedTalentIds lists lit nodes by it,
// GuildWarTalentTreeNodeData gives a node's energy by it, and a Charge request names its node by
// it. layerNum and layerIndex only say where the node stands.
struct GuildConfigTalentInfo {  // a node of the season's tree
    std::int64_t talentId = 0;
    std::int32_t layerNum = 0, layerIndex = 0;
    std::string consumeMaterialIds;         // "50303&500"
    std::string additionalAllAttributeIds;  // begins with the id of its row
    std::int32_t additionalType = 0;        // 0: an attribute; 1: a mechanic
    // Look at additionalType before parsing this, as it decides which forms are possible. An empty
    // text is not 0: it sends the reader to the row whose id begins additionalAllAttributeIds.
    std::string variable;                   // a number; of a mechanic JSON, too. Empty: its row's
    FIELDS(talentId, layerNum, layerIndex, consumeMaterialIds, additionalAllAttributeIds, additionalType, variable)
};

// The same list comes in GuildWarSchedule and in GuildWarChargeInfo. A box is open once the
// player's charged energy is at least its points.
struct GuildWarChargeReward {
    std::string rewards;
    std::int64_t points = 0;  // energy at which it opens
    FIELDS(rewards, points)
};

// The parts with JSON are strings inside the message, so each needs a parse of its own after the
// message has been read. An empty string is not valid JSON and has to be caught before that.
struct GuildDefenderResp {  // a member's defence; all parts but the last three are JSON
    std::string presetTalentDefender, presetEquipDefender, presetRuneDefender, presetSlimeDefender, presetBuffDefender,
        presetSkillReleaseModeDefender;
    float presetBonusValueDefender = 0;
    std::optional<std::int64_t> presetCombatPower;
    FIELDS(presetTalentDefender, presetEquipDefender, presetRuneDefender, presetSlimeDefender, presetBuffDefender,
           presetSkillReleaseModeDefender, presetBonusValueDefender, presetCombatPower)
};

// The whole state of the war in one answer, shared by GetCurrentSeasonInfo and GetMyGuildWarInfo.
// Round, guild, sign-up, opponent, weather and defence are separate optionals, so one being there
// says nothing of the next; test each before use, whatever guildJoinFlag and byeDay say.
struct GuildWarSchedule {
    std::int64_t seasonStartTime = 0, seasonEndTime = 0;
    // Read together with the flag below: status 1 with flag 0 is a rise within the same tier,
    // status 1 with flag 1 a rise into another one.
    std::int32_t lastPromotionStatus = 0;       // above 0: the guild has risen; below: fallen
    std::int32_t lastRankGuildWarEnumFlag = 0;  // 1: to another tier
    std::string lastRankGuildWarName;
    std::int32_t seasonNum = 0;
    std::optional<GuildWarRoundTimeInfo> roundTimeInfo;
    std::optional<GuildArchive> guildArchive;
    std::int32_t guildJoinFlag = 0;  // 1: the guild takes part in the round
    bool byeDay = false;
    std::optional<SignUpCountInfo> signUpCountInfo;
    std::vector<GuildConfigTalentInfo> talentInfoList;
    std::optional<ChallengeInfo> challengeInfo;
    std::optional<WeatherDto> weatherDto;
    bool eliteMonsterImmuneControl = false;
    std::int64_t shopId = 0;
    std::vector<std::int64_t> unlockedTalentIds;
    std::optional<GuildDefenderResp> presetDefender;
    std::vector<GuildWarChargeReward> chargeBoxList;
    // The gap between the two is what can still be claimed. With boxes at 100, 200 and 300, a
    // total of 250 and 100 already received, only the box at 200 is waiting.
    std::int64_t memberTotalEnergy = 0, memberReceiveEnergy = 0;  // charged; of which boxes were taken
    FIELDS(seasonStartTime, seasonEndTime, lastPromotionStatus, lastRankGuildWarEnumFlag, lastRankGuildWarName,
           seasonNum, roundTimeInfo, guildArchive, guildJoinFlag, byeDay, signUpCountInfo, talentInfoList,
           challengeInfo, weatherDto, eliteMonsterImmuneControl, shopId, unlockedTalentIds, presetDefender,
           chargeBoxList, memberTotalEnergy, memberReceiveEnergy)
};

// ---- signing up, deployment, the days

struct SignUpMemberResp {
    // Both are optional, so an answer without counts can be told from a count of 0, and the
    // numbers shown before can stay.
    std::optional<std::int32_t> signUpNum, guildTotalNum;
    FIELDS(signUpNum, guildTotalNum)
};

// Has avatarUrl and nickName where DefenderPlayerInfo has avatar and nickname. The names go into
// FIELDS as they stand, so making the structs alike would change the message.
struct GuildMemberSignUpItemResp {
    std::int64_t memberId = 0;
    std::string avatarUrl, nickName;
    std::int32_t currentAvatarFrameId = 0;
    std::int64_t currentAvatarFrameExpiredTime = 0;
    std::int32_t nickColor = 0;
    std::int64_t nickExpiredTime = 0, combatPower = 0;
    std::int32_t signUpStatus = 0;
    FIELDS(memberId, avatarUrl, nickName, currentAvatarFrameId, currentAvatarFrameExpiredTime, nickColor,
           nickExpiredTime, combatPower, signUpStatus)
};

struct MembersSelectedInfo {
    std::int32_t selectedCount = 0, requiredCount = 0;
    FIELDS(selectedCount, requiredCount)
};

struct DeployMemberInfoResp {
    // The order gives the numbers: MayFight 0, HasNoDefence 1, HasLeft 2, IsBarred 3. A new name
    // belongs at the end, or the ones after it would no longer match what memberFlag brings.
    enum : std::int32_t { MayFight, HasNoDefence, HasLeft, IsBarred };

    std::int64_t memberId = 0;
    std::int32_t sortOrder = 0;
    std::string avatarUrl, googleUserId, nickName;
    std::int64_t combatPower = 0;
    // deployFlag tells whether the member is chosen, memberFlag whether something stands in his
    // way. memberFlag is a plain number and not the enum, so a value beyond IsBarred can arrive
    // and readers need a branch for it.
    std::int32_t deployFlag = 0, memberFlag = MayFight;
    bool deployToggleDisabled = false;
    std::string memberRole;
    FIELDS(memberId, sortOrder, avatarUrl, googleUserId, nickName, combatPower, deployFlag, memberFlag,
           deployToggleDisabled, memberRole)
};

// There are two locks at different levels: canEditDeploy is for the whole list,
// deployToggleDisabled for one member. Unfilled, the first locks and the second does not.
struct DeploySignUpMemberListResp {
    MembersSelectedInfo membersSelected;
    std::vector<DeployMemberInfoResp> members;
    bool canEditDeploy = false;
    FIELDS(membersSelected, members, canEditDeploy)
};

// Has no channel, although the requests in GuildWarAsk all carry one.
struct SaveDeployReq {
    std::vector<std::int64_t> selectedMemberIds;
    FIELDS(selectedMemberIds)
};
// An answer can arrive and still turn the deployment down, so check deployCode and not just that
// the call went through. members has the same form as in DeploySignUpMemberListResp and can
// refresh that list.
struct SaveDeployResp {
    std::int32_t deployCode = 0;  // 0: it holds
    std::string deployMsg;
    std::vector<DeployMemberInfoResp> members;
    FIELDS(deployCode, deployMsg, members)
};

struct WarScheduleMatchResp {
    std::int64_t guildId = 0;
    std::string guildName, guildLogo;
    double warPoint = 0;
    std::int32_t winFlag = 0;
    FIELDS(guildId, guildName, guildLogo, warPoint, winFlag)
};
// Has room for two battles and for a guild without one. Which sides are filled varies, so test
// each optional by itself instead of deducing it from byeDay.
struct WarScheduleDayResp {
    std::int32_t battleIndex = 0, weekNum = 0;  // 1 to 3; the weekday
    std::optional<WarScheduleMatchResp> attackerGuild, defenderGuild, otherBattleAttackerGuild,
        otherBattleDefenderGuild, byeGuild;
    std::int32_t battleFlag = 0;  // 0: not begun; 2: settled
    bool byeDay = false;
    FIELDS(battleIndex, weekNum, attackerGuild, defenderGuild, otherBattleAttackerGuild, otherBattleDefenderGuild,
           byeGuild, battleFlag, byeDay)
};

// ---- battles

struct ChallengeMemberInfoResp {
    // These are ids only; what a node gives is found under the same talentId in
    // GuildConfigTalentInfo.
    std::vector<std::int64_t> talentIds;  // that the guild has lit
    std::int32_t signUpNum = 0;
    std::int64_t memberId = 0, guildId = 0;
    std::string avatar, googleUserId, nickName, region;
    std::int32_t currentAvatarFrameId = 0;
    std::int64_t currentAvatarFrameExpiredTime = 0;
    std::int32_t nickColor = 0;
    std::int64_t nickExpiredTime = 0;
    std::string guildName, guildLogo;
    std::int64_t combatPower = 0, historicalMaxCombatPower = 0;
    FIELDS(talentIds, signUpNum, memberId, guildId, avatar, googleUserId, nickName, region, currentAvatarFrameId,
           currentAvatarFrameExpiredTime, nickColor, nickExpiredTime, guildName, guildLogo, combatPower,
           historicalMaxCombatPower)
};

// Adds the two players and the defender's setup to the rules of a duel. FIELDS_AFTER names the
// base, because the three fields listed here do not cover what DuelRules holds. presetDefender is
// a structure and optional, other than the JSON strings of GuildDefenderResp.
struct GuildWarChallengeResp : DuelRules {
    std::optional<PresetAAllDataDto> presetDefender;
    ChallengeMemberInfoResp defenderMember, attackMember;
    FIELDS_AFTER(DuelRules, presetDefender, defenderMember, attackMember)
};

// Has no FIELDS list, unlike the messages around it, so it is filled by code and not read from an
// answer. Mind the names when copying: the response says attackMember, this says attackerMember.
struct GuildWarGameConfig : DuelConfig {
    ChallengeMemberInfoResp defenderMember, attackerMember;
    double attackerGuildWarPoint = 0, defenderGuildWarPoint = 0, attackerPredictedWinWarPoint = 0;
};

// The default 0 is none of the three results, so battleResult has to be set before sending. A
// battle that the player leaves is reported too, with its own number.
struct GuildWarUpdateBattleResultReq {
    std::int64_t battleRecordId = 0;
    std::int32_t battleResult = 0;  // 1: won, 2: lost, 3: left
    FIELDS(battleRecordId, battleResult)
};
// Mixes values from before and after the battle. For the attacking guild, 120.5 after the update
// with a delta of 20.5 means 120.5 - 20.5 = 100 before. For the defender the current value is the
// old one: 80 with 5 awarded makes 85.
struct GuildWarUpdateBattleResultResp {
    std::int32_t battleResult = 0;
    double attackerWarPointAwarded = 0, defenderWarPointAwarded = 0;
    double currentGuildWarPointsAfterUpdate = 0, guildWarWarPointsDelta = 0;  // both: of the attacking guild
    std::vector<FightPlayerInfoDto> PlayerInfo;                               // what the battle adds
    double DefenderCurrentWarPoint = 0;                                       // before it
    FIELDS(battleResult, attackerWarPointAwarded, defenderWarPointAwarded, currentGuildWarPointsAfterUpdate,
           guildWarWarPointsDelta, PlayerInfo, DefenderCurrentWarPoint)
};

struct GuildWarBattlePlayerInfoResp {
    std::int64_t memberId = 0;
    std::string nickname, region, avatar;
    std::int32_t currentAvatarFrameId = 0;
    std::int64_t currentAvatarFrameExpiredTime = 0;
    std::int32_t nickColor = 0;
    std::int64_t nickExpiredTime = 0, combatPower = 0, guildId = 0;
    std::string guildName, guildLogo;
    double warPointAward = 0, warPoint = 0, warPointBefore = 0;
    FIELDS(memberId, nickname, region, avatar, currentAvatarFrameId, currentAvatarFrameExpiredTime, nickColor,
           nickExpiredTime, combatPower, guildId, guildName, guildLogo, warPointAward, warPoint, warPointBefore)
};
// Arranged by the player's point of view and not by role: ownGuild may have attacked or defended,
// and isOwnAttacker tells which. showResult 1 with isOwnAttacker 0 is thus a defence that held.
struct GuildWarBattleRecordResp {
    std::int32_t showResult = 0;                          // 1: the player's side won
    std::int64_t battleStartTime = 0, battleEndTime = 0;  // ms
    GuildWarBattlePlayerInfoResp ownGuild, otherGuild;
    std::int32_t isOwnAttacker = 0;
    FIELDS(showResult, battleStartTime, battleEndTime, ownGuild, otherGuild, isOwnAttacker)
};

// Only presetDefender can be recognised as missing. The numbers start at 0 and the texts empty, so
// a currentRank of 0 may just be one that was not filled.
struct GuildWarMemberInfo {
    std::int64_t memberId = 0;
    std::string googleUserId, nickname, avatar;
    std::int32_t currentAvatarFrameId = 0;
    std::int64_t currentAvatarFrameExpiredTime = 0;
    std::int32_t nickColor = 0;
    std::int64_t nickExpiredTime = 0, currentPoints = 0;
    std::int32_t currentRank = 0;
    std::string currentRankEnum;
    std::int32_t leaderboard = 0;
    std::string country;
    std::int64_t cambatPower = 0;
    std::string guildName, guildLogo;
    std::int32_t bestRank = 0;
    std::string bestRankEnum, server;
    std::int64_t victoryPoints = 0, defeatPoints = 0;
    std::optional<PresetAAllDataDto> presetDefender;
    FIELDS(memberId, googleUserId, nickname, avatar, currentAvatarFrameId, currentAvatarFrameExpiredTime, nickColor,
           nickExpiredTime, currentPoints, currentRank, currentRankEnum, leaderboard, country, cambatPower, guildName,
           guildLogo, bestRank, bestRankEnum, server, victoryPoints, defeatPoints, presetDefender)
};

// ---- the tree of talents and its energy

struct GuildWarTalentTreeNodeData {
    // Says how much energy a node holds, not whether it is lit; for that, look for talentId in
    // unlockedTalentIds.
    std::int64_t talentId = 0, currentEnergy = 0;
    FIELDS(talentId, currentEnergy)
};
// Reading the tree, donating and charging a node all answer with this, so a caller can replace its
// whole picture after each of them. Keep the energies apart: warehouseEnergy has been given but
// lies in no node yet, while talentTreeNodes hold what was put in. shards may be missing;
// memberEnergyShardBalance then still has the amount.
struct GetGuildTalentTreeResp {
    std::int64_t guildId = 0;
    std::int32_t layerNum = 0;
    std::int64_t ownEnergy = 0, guildTotalEnergy = 0;
    std::vector<std::int64_t> unlockedTalentIds;
    std::int64_t memberEnergyShardBalance = 0;
    std::vector<GuildWarTalentTreeNodeData> talentTreeNodes;
    std::int64_t warehouseEnergy = 0;    // to be put into nodes
    std::optional<AssetInfoDto> shards;  // the same as memberEnergyShardBalance, as the server keeps them
    FIELDS(guildId, layerNum, ownEnergy, guildTotalEnergy, unlockedTalentIds, memberEnergyShardBalance, talentTreeNodes,
           warehouseEnergy, shards)
};
struct GuildWarChargeInfo {
    std::vector<GuildWarChargeReward> chargeBoxList;
    std::int64_t memberTotalEnergy = 0;
    FIELDS(chargeBoxList, memberTotalEnergy)
};
// Boxes that were open before add nothing to rewards, so a repeated claim can bring an empty text.
// round runs on across seasons, so do not compare it with a number that starts again in each
// season.
struct ClaimChargeChestsResp {
    std::optional<std::int64_t> guildCoin;
    std::string rewards;     // of the boxes that were still shut
    std::int64_t round = 0;  // whose boxes they are, of all seasons
    FIELDS(guildCoin, rewards, round)
};

// ---- ranks

struct GuildWarGroupRankItemDto {
    // Catch -1 before showing a place. The default is 0, so a fresh object is not the same as one
    // marked as having no rank.
    std::int32_t rank = 0;  // -1: none
    std::string guildId, guildName, guildLogo;
    std::optional<double> value;
    FIELDS(rank, guildId, guildName, guildLogo, value)
};
// The own guild's place comes beside the list, as a number and as a full entry. Both are optional,
// so do not take one for granted because the other is there.
struct GuildWarGroupRankResp {
    std::vector<GuildWarGroupRankItemDto> rankList;
    std::optional<std::int32_t> mineRank;
    std::optional<GuildWarGroupRankItemDto> mineRankInfo;
    std::string server;
    FIELDS(rankList, mineRank, mineRankInfo, server)
};

struct GuildWarTalentRankItemDto {
    std::int32_t rank = 0;
    std::string memberId, avatar;
    std::int32_t currentAvatarFrameId = 0;
    std::int64_t currentAvatarFrameExpiredTime = 0;
    std::int32_t nickColor = 0;
    std::int64_t nickExpiredTime = 0;
    std::string country;
    std::int64_t points = 0;
    std::int32_t slimeId = 0, artifactId = 0, slimeSkin = 0;
    std::string guildName, guildLogo, name, server;
    FIELDS(rank, memberId, avatar, currentAvatarFrameId, currentAvatarFrameExpiredTime, nickColor, nickExpiredTime,
           country, points, slimeId, artifactId, slimeSkin, guildName, guildLogo, name, server)

    PlayerCard ToPlayerCard() const {
        // The id arrives as text here. atoll gives 0 when the text does not begin with a number,
        // so an empty id becomes member 0; a number beyond 64 bits is undefined behaviour.
        return {.memberId = std::atoll(memberId.c_str()),
                .name = name,
                .countryCode = country,
                .guildName = guildName,
                .guildLogo = guildLogo,
                .head = HeadOf(avatar, currentAvatarFrameId, currentAvatarFrameExpiredTime),
                .nickColor = nickColor};
    }
};
// Two boards in one answer, each with its own list, place and entry for the player. He may stand
// on one and be missing from the other, so do not fall back from today's values to the plain ones.
struct GuildWarTalentRankResp {
    std::vector<GuildWarTalentRankItemDto> rankList;
    std::optional<std::int32_t> mineRank;
    std::optional<GuildWarTalentRankItemDto> mineRankInfo;
    std::string server;
    std::vector<GuildWarTalentRankItemDto> todayRankList;
    std::optional<std::int32_t> todayMineRank;
    std::optional<GuildWarTalentRankItemDto> todayMineRankInfo;
    FIELDS(rankList, mineRank, mineRankInfo, server, todayRankList, todayMineRank, todayMineRankInfo)
};

// The capitals vary within the struct, and FIELDS repeats them exactly. Renaming Id to id would be
// a change to the message and not just to the code.
struct WarRankRewardDto {
    std::int64_t Id = 0;
    std::int32_t StartRank = 0, EndRank = 0;
    std::string Rewards;
    std::int32_t Status = 0;
    std::string areaCode, businessCode;
    FIELDS(Id, StartRank, EndRank, Rewards, Status, areaCode, businessCode)
};
// Three tables with the same kind of entry. Choose the table by its board before looking for a
// rank, as the entries themselves do not say which one they belong to by a type of their own.
struct GuildWarRankRewardsResp {
    std::vector<WarRankRewardDto> groupRankRewards, worldRankRewards, chargeRankRewards;
    FIELDS(groupRankRewards, worldRankRewards, chargeRankRewards)
};
struct GuildWarRankReward {
    std::int64_t Id = 0;
    std::string RankArenaEnum;
    // Since 0 has a meaning of its own here and is the default as well, an entry that was not
    // filled looks just like the one for a round without an opponent.
    std::int32_t Point = 0, Rank = 0;  // 0: a round without an opponent
    std::string RewardAdmin, RewardOther, Rule;
    std::int32_t Status = 0;
    std::string AreaCode;
    FIELDS(Id, RankArenaEnum, Point, Rank, RewardAdmin, RewardOther, Rule, Status, AreaCode)
};
// Both bounds are optional. A missing maxPoints must not be replaced by 0, which would shut out
// every positive score.
struct GuildWarMajorRankDto {
    std::optional<std::int32_t> id, rankLevel;
    std::string rankArenaEnum, rankArenaName;
    std::optional<std::int64_t> minPoints, maxPoints;
    FIELDS(id, rankLevel, rankArenaEnum, rankArenaName, minPoints, maxPoints)
};

// ---- requests

namespace GuildWarAsk {
struct Own {
    std::string channel;
    FIELDS(channel)
};
struct Challenge {
    std::int64_t defenderMemberId = 0;
    std::string attackerClientVersion, presetAttacker;  // JSON
    std::string channel;
    FIELDS(defenderMemberId, attackerClientVersion, presetAttacker, channel)
};
// Left as they are, the defaults ask for page 1 with 20 rows. Keep rows the same from page to
// page, or the pages may overlap or leave gaps.
struct Records {
    std::int32_t page = 1, rows = 20;
    std::string channel;
    FIELDS(page, rows, channel)
};
struct Tree {
    std::string channel;
    std::int64_t guildId = 0, round = 0, ownEnergy = 0;  // what the player has given last, and to whom
    FIELDS(channel, guildId, round, ownEnergy)
};
struct Donation {
    std::string channel;
    std::int64_t donateEnergy = 0;
    FIELDS(channel, donateEnergy)
};
// talentId has 32 bits here but 64 in the tree's nodes, so an id taken from there is narrowed and
// must fit.
struct Charge {
    std::string channel;
    std::int32_t talentId = 0;
    std::int64_t consumeEnergy = 0;
    FIELDS(channel, talentId, consumeEnergy)
};
// With boxes at 100, 200 and 300, claimedEnergy 100 and memberReceiveEnergy 250 ask for the box at
// 200: it lies above the first and not above the second.
struct Chests {
    std::string channel;
    std::int64_t memberReceiveEnergy = 0, claimedEnergy = 0;  // up to which boxes are to be opened; and were before
    FIELDS(channel, memberReceiveEnergy, claimedEnergy)
};
// guildId is text, as in GuildWarGroupRankItemDto, while GuildArchive has a number; convert it
// before filling this in.
struct Rank {
    std::string channel, guildId;
    FIELDS(channel, guildId)
};
// The code chooses whose tables are returned. It defaults to this war's, so callers normally set
// the channel alone.
struct Business {
    std::string channel, businessCode = "GuildWar";
    FIELDS(channel, businessCode)
};
struct Member {
    std::string channel;
    std::int64_t memberId = 0;
    FIELDS(channel, memberId)
};
struct Defence {
    std::string channel, presetDefender, presetClientVersion;
    FIELDS(channel, presetDefender, presetClientVersion)
};
// Does not say which part of the defence dataStr holds; the endpoint it is sent to decides that.
// The power is optional, so a part can be sent without it.
struct DefencePart {
    std::string channel, dataStr, clientVersion;
    std::optional<std::int64_t> presetCombatPower;
    FIELDS(channel, dataStr, clientVersion, presetCombatPower)
};
struct DefencePower {
    std::string channel;
    std::int64_t presetCombatPower = 0;
    FIELDS(channel, presetCombatPower)
};
}  // namespace GuildWarAsk

namespace GuildWarApi {

using Season = std::optional<GuildWarSchedule>;
using Done = std::optional<bool>;

// The answer as a whole is optional, so test it before looking at the optionals inside the
// schedule.
inline constexpr Endpoint<GuildWarAsk::Own, Season> GetCurrentSeasonInfo{"/guildWar/season/getCurrentSeasonInfo"};
inline constexpr Endpoint<GuildWarAsk::Own, Season> GetMyGuildWarInfo{"/guildWar/guild/getMyGuildWarInfo"};
// The schedule brings the weather too, as an optional; here it is the whole answer.
inline constexpr Endpoint<GuildWarAsk::Own, WeatherDto> GetCurrentRoundWeather{
    "/guildWar/season/getCurrentRoundWeather"};
inline constexpr Endpoint<GuildWarAsk::Own, std::vector<MonsterCategoryAttributeDto>> GetCurrentRoundMonster{
    "/guildWar/season/getCurrentRoundMonster"};
inline constexpr Endpoint<GuildWarAsk::Own, SignUpMemberResp> SignUpMember{"/guildWar/signUp/member"};
inline constexpr Endpoint<GuildWarAsk::Own, std::vector<GuildMemberSignUpItemResp>> GetGuildMemberSignUpList{
    "/guildWar/signUp/getGuildMemberSignUpList"};
inline constexpr Endpoint<GuildWarAsk::Own, DeploySignUpMemberListResp> GetSignUpMemberList{
    "/guildWar/deploy/getSignUpMemberList"};
inline constexpr Endpoint<SaveDeployReq, SaveDeployResp> SaveDeploy{"/guildWar/deploy/save", Encrypted};
// Shares its name with its request type, so write GuildWarAsk::Challenge for the request.
inline constexpr Endpoint<GuildWarAsk::Challenge, GuildWarChallengeResp> Challenge{"/guildWar/battle/challenge"};
inline constexpr Endpoint<GuildWarUpdateBattleResultReq, GuildWarUpdateBattleResultResp> UpdateBattleResult{
    "/guildWar/battle/updateBattleResult", Encrypted};
inline constexpr Endpoint<GuildWarAsk::Records, std::vector<GuildWarBattleRecordResp>> GetWarBattleRecords{
    "/guildWar/battle/getWarBattleRecords"};
inline constexpr Endpoint<GuildWarAsk::Own, std::vector<WarScheduleDayResp>> GetWarSchedule{
    "/guildWar/battle/getWarSchedule"};
inline constexpr Endpoint<GuildWarAsk::Own, GuildWarChargeInfo> GetChargeChestInfo{
    "/guildWar/charge/getChargeChestInfo"};
inline constexpr Endpoint<GuildWarAsk::Tree, GetGuildTalentTreeResp> GetGuildTalentTree{
    "/guildWar/charge/getGuildTalentTree"};
// Donating fills the warehouse, and ChargeTalentTreeFromWarehouse moves energy from there into one
// node. Hence a donation alone names no talent.
inline constexpr Endpoint<GuildWarAsk::Donation, GetGuildTalentTreeResp> DonateChargeEnergy{
    "/guildWar/charge/donateChargeEnergy"};
inline constexpr Endpoint<GuildWarAsk::Charge, GetGuildTalentTreeResp> ChargeTalentTreeFromWarehouse{
    "/guildWar/charge/chargeTalentTreeFromWarehouse"};
inline constexpr Endpoint<GuildWarAsk::Chests, ClaimChargeChestsResp> ClaimChargeChests{
    "/guildWar/charge/claimChargeChests"};
// This and the next endpoint have the same request and answer types, so the compiler will not
// notice if they are mixed up.
inline constexpr Endpoint<GuildWarAsk::Rank, GuildWarGroupRankResp> GetGuildWarRank{"/guildWar/rank/getGuildWarRank"};
inline constexpr Endpoint<GuildWarAsk::Rank, GuildWarGroupRankResp> getGuildGroupRank{
    "/guildWar/rank/getGuildGroupRank"};
inline constexpr Endpoint<GuildWarAsk::Rank, GuildWarTalentRankResp> GetChargeRank{"/guildWar/rank/getChargeRank"};
// Despite the name, the answer holds the group and world rewards as well as those for charging.
// The path is shared with other contests, so businessCode has to be right.
inline constexpr Endpoint<GuildWarAsk::Business, GuildWarRankRewardsResp> GetChargeRankRewads{
    "/pvpArena/config/leaderboardRewards/allBusiness"};
inline constexpr Endpoint<GuildWarAsk::Business, std::vector<GuildWarMajorRankDto>> GetMajorRanks{
    "/pvpArena/config/rank/majorRanks"};
inline constexpr Endpoint<GuildWarAsk::Own, std::optional<GuildDefenderResp>> GetGuildDefender{
    "/guildWar/user/getPresetDefender"};
inline constexpr Endpoint<GuildWarAsk::Member, GuildWarMemberInfo> GetGuildWarMemberInfo{
    "/guildWar/user/getGuildWarMemberInfo"};
// Done has three states: no value, false and true. Testing the optional alone only shows that a
// value came, so look at the bool inside as well.
inline constexpr Endpoint<GuildWarAsk::Defence, Done> UpdatePresetDefender{"/guildWar/user/updatePresetDefender"};
inline constexpr Endpoint<GuildWarAsk::DefencePower, Done> UpdateDefenderPresetCombatPower{
    "/guildWar/user/updateDefenderPresetCombatPower"};
// The three endpoints that take a DefencePart differ only in their path, so equipment sent to the
// wrong one would still compile.
inline constexpr Endpoint<GuildWarAsk::DefencePart, Done> UpdateDefenderEquip{"/guildWar/user/updateDefenderEquip"};
inline constexpr Endpoint<GuildWarAsk::DefencePart, Done> UpdateDefenderInscription{
    "/guildWar/user/updateDefenderInscription"};
inline constexpr Endpoint<GuildWarAsk::DefencePart, Done> UpdateDefenderTower{"/guildWar/user/updateDefenderTower"};
inline constexpr Endpoint<GuildWarAsk::Own, std::vector<GuildWarRankReward>> GetGuildWarRankReward{
    "/guildWar/config/guildRank/listValid"};

}  // namespace GuildWarApi

}  // namespace kelvrax
