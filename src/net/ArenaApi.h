// The arena: its season, the player's place in it, whom to challenge, and what came of it.
#pragma once

#include "data/player/materials/MaterialDto.h"
#include "net/DuelRecords.h"
#include "net/Endpoint.h"

namespace kelvrax {

// The fourteen arenas, from the first on.
NAMED_ENUM(RankArenaEnum, BedrockArena = 1, IronArena, BronzeArena, SteelArena, SilverArena, GoldArena, CrystalArena,
           JadeArena, SapphireArena, RubyArena, DiamondArena, StarlightArena, AscendantArena, ImmortalArena)

// ---- the season

struct PvpPassRewardDto {  // a layer
    std::int32_t layerNum = 0, point = 0;
    std::string freeRewards, rewards1, rewards2;  // free, premium, ultimate
    FIELDS(layerNum, point, freeRewards, rewards1, rewards2)
};
struct PvpPassDto {
    // Given for the track itself, apart from what each layer gives as rewards1 and rewards2. There
    // is no free counterpart, as the free track isn't bought.
    std::string premiumReward, ultimateReward;  // at once, when that track is bought
    std::vector<PvpPassRewardDto> passRewardList;
    FIELDS(premiumReward, ultimateReward, passRewardList)
};

struct ArenaSchedule {
    std::int64_t arenaId = 0;
    // Keep these 64 bits wide: a signed 32-bit count of milliseconds runs out after about 25 days.
    std::int64_t battleStartTime = 0, battleEndTime = 0, freezeEndTime = 0, settlementEndTime = 0;  // ms
    // Shop() puts 2 in place of a missing id only; an id of 0 that was sent stays 0.
    std::optional<std::int64_t> shopId;
    std::int32_t status = 0;
    std::int64_t points = 0, passPoint = 0;
    std::int32_t remainingFreeBattleCount = 0;                         // today
    std::int32_t highestClaimedRankLevel = 0, availableRankLevel = 0;  // as in InitUserArchiveResp
    std::optional<std::string> presetEquipDefender, presetRuneDefender, presetSlimeDefender;
    std::optional<PvpPassDto> passDto;
    FIELDS(arenaId, battleStartTime, battleEndTime, freezeEndTime, settlementEndTime, shopId, status, points, passPoint,
           remainingFreeBattleCount, highestClaimedRankLevel, availableRankLevel, presetEquipDefender,
           presetRuneDefender, presetSlimeDefender, passDto)

    std::int64_t Shop() const { return shopId.value_or(2); }
};

// An arena: the points that lead there, and how many slimes fight in it.
struct ArenaConfigRank {
    std::int32_t rankLevel = 0;
    std::string rankArenaEnum, rankArenaName;  // the latter is a term under "Arena/"
    std::int64_t minPoints = 0, maxPoints = 0;
    std::int32_t deployableSlimeCount = 0;
    std::int32_t rankProtection = 0;  // 1: nobody falls out of it
    std::int32_t rankLevelReset = 0;  // where the next season begins
    std::int32_t status = 0;
    FIELDS(rankLevel, rankArenaEnum, rankArenaName, minPoints, maxPoints, deployableSlimeCount, rankProtection,
           rankLevelReset, status)
};
struct PointsRewardsItem {  // for reaching an arena
    std::int32_t rankLevel = 0;
    std::string rankArenaEnum, rankArenaName, rewards;
    std::int64_t points = 0;
    FIELDS(rankLevel, rankArenaEnum, rankArenaName, rewards, points)
};

// The player in this season; the defence as PresetAAllDataDto has it.
struct ArenaUserArchive {
    std::int64_t id = 0, memberId = 0, arenaId = 0;
    std::int32_t arenaGroupId = 0, rank = 0;
    std::int64_t points = 0, highestPoints = 0;
    // These mirror fields of PresetAAllDataDto one by one, so a new part has to be added here, in
    // Defence() and in SetDefence().
    std::optional<std::string> presetTalentDefender, presetEquipDefender, presetRuneDefender, presetSlimeDefender,
        presetBuffDefender, presetSkillReleaseModeDefender;
    std::optional<float> presetBonusValueDefender;
    std::optional<std::string> presetRelicDefender;
    std::int32_t presetClientVersion = 0;
    std::optional<std::int64_t> defenderPresetCombatPower;  // none: no defence was ever saved
    std::int32_t status = 0;
    FIELDS(id, memberId, arenaId, arenaGroupId, rank, points, highestPoints, presetTalentDefender, presetEquipDefender,
           presetRuneDefender, presetSlimeDefender, presetBuffDefender, presetSkillReleaseModeDefender,
           presetBonusValueDefender, presetRelicDefender, presetClientVersion, defenderPresetCombatPower, status)

    PresetAAllDataDto Defence() const {
        // The values go in by position, in the order in which PresetAAllDataDto takes them. Most
        // of them are optional texts, so two that are swapped would still compile. The ninth is
        // left empty because this archive holds nothing for it, and the last is the saved combat
        // power, under another name.
        return {presetTalentDefender,     presetEquipDefender, presetRuneDefender,
                presetSlimeDefender,      presetBuffDefender,  presetSkillReleaseModeDefender,
                presetBonusValueDefender, presetRelicDefender, {},
                defenderPresetCombatPower};
    }
    // The way back from Defence(). It replaces the whole defence: a part that is empty in the
    // argument is emptied here too, so start from Defence() to change just one.
    // presetClientVersion isn't touched, and the ninth value that Defence() leaves empty is not
    // taken over.
    void SetDefence(const PresetAAllDataDto& defence) {
        presetTalentDefender = defence.presetTalentDefender;
        presetEquipDefender = defence.presetEquipDefender;
        presetRuneDefender = defence.presetRuneDefender;
        presetSlimeDefender = defence.presetSlimeDefender;
        presetBuffDefender = defence.presetBuffDefender;
        presetSkillReleaseModeDefender = defence.presetSkillReleaseModeDefender;
        presetBonusValueDefender = defence.presetBonusValueDefender;
        presetRelicDefender = defence.presetRelicDefender;
        defenderPresetCombatPower = defence.presetCombatPower;
    }
};

// The schedule, the archive and the weather can be missing independently of each other, so each
// needs its own test before use.
struct InitUserArchiveResp {
    std::optional<ArenaSchedule> arenaSchedule;
    std::optional<ArenaUserArchive> arenaUserArchive;
    std::optional<WeatherDto> currentWeather;
    bool eliteMonsterImmuneControl = false;
    std::optional<ArenaConfigRank> rankConfig, nextRankConfig;  // none: there is no higher one
    std::vector<PointsRewardsItem> rankRewardsItems;
    // Together with availableRankLevel this spans what is still to be claimed: with 3 claimed and
    // 5 reached, the rewards of 4 and 5 are open.
    std::int32_t highestClaimedRankLevel = 0;
    std::int64_t cambatPower = 0;  // the highest so far
    std::int32_t remainingFreeBattleCount = 0;
    // Since 1 outlasts the day on which it was won, read it together with firstVictoryDate before
    // telling whether today's victory has happened.
    std::int32_t firstVictoryClaimStatus = 0;  // 1: won, maybe on a day before; 2: claimed today
    // A whole day in one number that begins with the year: two of them can be tested for equality,
    // but their difference is not a count of days.
    std::int32_t firstVictoryDate = 0;         // when it was won, 20260506
    std::int32_t availableRankLevel = 0;       // the highest that was reached
    std::int64_t passPoint = 0;
    FIELDS(arenaSchedule, arenaUserArchive, currentWeather, eliteMonsterImmuneControl, rankConfig, nextRankConfig,
           rankRewardsItems, highestClaimedRankLevel, cambatPower, remainingFreeBattleCount, firstVictoryClaimStatus,
           firstVictoryDate, availableRankLevel, passPoint)
};

// ---- other players

struct MatchablePlayerInfo {
    std::int64_t memberId = 0;
    std::string googleUserId, nickname, avatar = "0";
    std::int32_t currentAvatarFrameId = 0;
    std::int64_t currentAvatarFrameExpiredTime = 0;
    std::int32_t nickColor = 0;
    std::int64_t nickExpiredTime = 0;
    std::int64_t currentPoints = 0;
    std::int32_t currentRank = 0;
    std::optional<ArenaConfigRank> currentRankConfig;
    std::int32_t leaderboard = 0;
    std::string country;
    std::int64_t cambatPower = 0, historicalMaxCombatPower = 0;
    std::string guildName, guildLogo;
    std::int32_t bestRank = 0;
    std::optional<ArenaConfigRank> bestRankConfig;
    std::string server;
    std::int64_t victoryPoints = 0, defeatPoints = 0;  // of who challenges them
    std::optional<PresetAAllDataDto> presetDefender;
    FIELDS(memberId, googleUserId, nickname, avatar, currentAvatarFrameId, currentAvatarFrameExpiredTime, nickColor,
           nickExpiredTime, currentPoints, currentRank, currentRankConfig, leaderboard, country, cambatPower,
           historicalMaxCombatPower, guildName, guildLogo, bestRank, bestRankConfig, server, victoryPoints,
           defeatPoints, presetDefender)

    PresetDataDto Defence() const {
        // A player without a defence gives what From makes of a default PresetAAllDataDto, so a
        // caller that must tell the two apart has to look at presetDefender itself. The namesake
        // in ArenaUserArchive returns the unconverted form.
        return PresetDataDto::From(presetDefender.value_or(PresetAAllDataDto{}), PresetMode::Defense);
    }
    PlayerCard ToPlayerCard() const {
        PlayerCard card{.memberId = memberId, .name = nickname, .countryCode = country};
        card.guildName = guildName;
        card.guildLogo = guildLogo;
        card.head = HeadOf(avatar, currentAvatarFrameId, currentAvatarFrameExpiredTime);
        card.nickColor = nickColor;
        card.power = static_cast<double>(cambatPower);
        return card;
    }
};

struct ArenaUserBattleRecord {
    // Seen from the challenger, also where the player was the one challenged: Won then means that
    // the player lost. PointsOf turns it round.
    static constexpr int Won = 1, Lost = 2, Left = 3;  // by the challenger

    std::int64_t id = 0, arenaId = 0, attackerMemberId = 0;
    std::optional<MatchablePlayerInfo> matchablePlayerDto;  // the other one
    std::string presetAttacker;
    std::int32_t rankAttacker = 0;
    std::int64_t pointsAttacker = 0, pointsAwardedAttacker = 0;
    std::int64_t defenderMemberId = 0;
    std::optional<PresetAAllDataDto> presetDefender;
    std::int32_t rankDefender = 0;
    std::int64_t pointsDefender = 0, pointsAwardedDefender = 0;
    std::optional<std::int32_t> battleResult;  // none: it isn't over
    std::int64_t battleStartTime = 0, battleEndTime = 0;
    std::int32_t entryType = 0, status = 0;
    FIELDS(id, arenaId, attackerMemberId, matchablePlayerDto, presetAttacker, rankAttacker, pointsAttacker,
           pointsAwardedAttacker, defenderMemberId, presetDefender, rankDefender, pointsDefender, pointsAwardedDefender,
           battleResult, battleStartTime, battleEndTime, entryType, status)

    // What it brought that player, with its sign.
    std::int64_t PointsOf(std::int64_t member) const {
        // An empty battleResult compares unequal to Won, and so do Lost and Left, so all three
        // count as not won. Whoever isn't the challenger is taken for the defender, so the member
        // has to be one of the two.
        const bool won = battleResult == Won, attacked = attackerMemberId == member;
        // The sign that was sent is dropped, as the next line sets it: a loss stored as 12 and one
        // stored as -12 both come out as -12.
        const std::int64_t points = std::abs(attacked ? pointsAwardedAttacker : pointsAwardedDefender);
        // Equal flags mean a gain: a challenger who won (true, true) and a defender whose
        // challenger lost (false, false) get plus, the two mixed cases minus. With 15 for the
        // challenger and 10 for the defender, a won battle gives 15 and -10.
        return won == attacked ? points : -points;
    }
};

// ---- the rankings

struct PvpRankItemDto {
    std::int32_t Rank = 0;
    std::string MemberId, Avatar, Name, Country;
    std::int64_t Points = 0;
    std::optional<std::int32_t> SlimeId, ArtifactId, SlimeSkin, NormalFlag;
    std::string GuildName, GuildLogo;
    std::optional<std::int32_t> CurrentAvatarFrameId;
    std::optional<std::int64_t> CurrentAvatarFrameExpiredTime;
    std::optional<std::int32_t> NickColor;
    std::optional<std::int64_t> NickExpiredTime;
    FIELDS(Rank, MemberId, Avatar, Name, Country, Points, SlimeId, ArtifactId, SlimeSkin, NormalFlag, GuildName,
           GuildLogo, CurrentAvatarFrameId, CurrentAvatarFrameExpiredTime, NickColor, NickExpiredTime)

    PlayerCard ToPlayerCard() const {
        // atoll gives 0 for an empty text or one that doesn't begin with a number, so a member id
        // of 0 on the card can mean that none could be read.
        PlayerCard card{.memberId = std::atoll(MemberId.c_str()), .name = Name, .countryCode = Country};
        card.guildName = GuildName;
        card.guildLogo = GuildLogo;
        // Missing frame, expiry and colour all fall back to 0, the defaults that
        // MatchablePlayerInfo has for the same fields. The card's power stays at its own default,
        // as an entry carries none.
        card.head = HeadOf(Avatar, CurrentAvatarFrameId.value_or(0), CurrentAvatarFrameExpiredTime.value_or(0));
        card.nickColor = NickColor.value_or(0);
        return card;
    }
};
struct PvpRankDto {
    // Two rankings in one answer, the group's and the global one, each with the player's own entry
    // beside it. That entry can be missing, so neither may be read without a test.
    std::vector<PvpRankItemDto> PersonalRankList;  // of the player's group
    std::optional<PvpRankItemDto> Mine;
    std::vector<PvpRankItemDto> GlobalRankInfos;
    std::optional<PvpRankItemDto> GlobalMine;
    std::optional<std::int32_t> WorldRankSelfLimit;  // the last place that is shown
    std::int32_t ShowGlobalFlag = 0;
    std::string Server;
    FIELDS(PersonalRankList, Mine, GlobalRankInfos, GlobalMine, WorldRankSelfLimit, ShowGlobalFlag, Server)
};

struct PvpRewardDto {  // for the places from StartRank to EndRank
    std::int64_t Id = 0;
    std::int32_t StartRank = 0, EndRank = 0;
    std::string Rewards;
    std::int32_t Status = 0;
    FIELDS(Id, StartRank, EndRank, Rewards, Status)
};
struct AllTypePvpRewardConfigDto {
    std::vector<PvpRewardDto> GroupRankRewards, WorldRankRewards;
    FIELDS(GroupRankRewards, WorldRankRewards)
};

// ---- battles

struct ChallengeResp : DuelRules {
    // ToPvpGameConfig puts a default defence in place of a missing one. It also renumbers both
    // teams from 0 and cuts the defender's to the size of the challenger's, so that three against
    // five fight as three against three; a smaller defence is not filled up.
    std::optional<PresetAAllDataDto> presetDefender;
    std::optional<MatchablePlayerInfo> matchablePlayerDto;
    std::int32_t remainingFreeBattleCount = 0;
    std::int64_t subtractTicketCount = 0;  // that the server has taken
    // Empty where no ticket was taken, so keep the old count then instead of reading it as zero.
    std::optional<AssetInfoDto> tickets;   // that are left, where some were taken
    std::optional<std::int64_t> arenaId;   // the season in which it counts
    std::optional<std::int64_t> points;    // the challenger's, less what a battle that was left has cost
    FIELDS_AFTER(DuelRules, presetDefender, matchablePlayerDto, remainingFreeBattleCount, subtractTicketCount, tickets,
                 arenaId, points)

    PvpGameConfig ToPvpGameConfig(PresetDataDto attacker, std::vector<FightPlayerInfoDto> players) const;
};

struct UpdateBattleResultReq {
    std::int64_t battleRecordId = 0;
    // The default 0 is none of Won, Lost and Left, so it has to be set before sending.
    std::int32_t battleResult = 0;  // as ArenaUserBattleRecord has it
    FIELDS(battleRecordId, battleResult)
};
struct UpdateBattleResultResp {
    std::int64_t attackerPointsChange = 0;
    std::optional<std::int64_t> defensePointsChange;
    std::int64_t currentPoints = 0;  // the challenger's from now on, like the next
    std::int32_t currentRank = 0;
    std::optional<ArenaConfigRank> attackerRankConfig, nextRankConfig;
    std::vector<FightPlayerInfoDto> PlayerInfo;
    std::optional<std::int32_t> battleResult, firstVictoryClaimStatus;
    std::optional<std::int64_t> passPoint;
    std::int64_t defenseMemberId = 0;
    std::int32_t leaderboardBeforeChallenge = 0, leaderboardAfterChallenge = 0;
    FIELDS(attackerPointsChange, defensePointsChange, currentPoints, currentRank, attackerRankConfig, nextRankConfig,
           PlayerInfo, battleResult, firstVictoryClaimStatus, passPoint, defenseMemberId, leaderboardBeforeChallenge,
           leaderboardAfterChallenge)
};

struct BatchClaimPointsRewardsResp {  // both ends of what was claimed
    // Both ends belong to it: 3 and 5 stand for the arenas 3, 4 and 5.
    std::int32_t claimRankLevelStart = 0, claimRankLevelEnd = 0;
    FIELDS(claimRankLevelStart, claimRankLevelEnd)
};

struct GetBattleRecordsResp {
    std::vector<ArenaUserBattleRecord> list;
    FIELDS(list)
};

namespace PvpGameApi {

// The numbers are the server's answers, so they can't be changed here alone. As an unscoped enum
// they convert to int by themselves and can be compared with a received code directly.
enum Refused {
    IsOld = 426,  // this version of the game
    IsOver = 428,
    NoFreeBattle = 429,
    NoTicket = 430,
    HasChanged = 431,    // the player's archive: it has to be loaded again
    HasNoDefence = 713,  // that member
};

struct Power {
    std::int64_t combatPower = 0;  // of the player now
    FIELDS(combatPower)
};
// In an Endpoint the first type is what is sent and the second what comes back. An optional answer
// may be empty, so callers have to test it even after a successful call.
inline constexpr Endpoint<Power, std::optional<InitUserArchiveResp>> InitUserArchive{
    "/pvpArena/userArchive/initUserArchive"};
inline constexpr Endpoint<Nothing, std::optional<ArenaSchedule>> GetCurrentSeasonInfo{
    "/pvpArena/season/getCurrentSeasonInfo"};
inline constexpr Endpoint<Nothing, std::optional<WeatherDto>> GetCurrentDayWeather{
    "/pvpArena/season/getCurrentDayWeather"};
inline constexpr Endpoint<Nothing, std::vector<MonsterCategoryAttributeDto>> GetCurrentDayMonster{
    "/pvpArena/season/getCurrentDayMonster"};

struct Defence {
    PresetAAllDataDto presetDefender;
    std::string presetClientVersion;
    FIELDS(presetDefender, presetClientVersion)
};
inline constexpr Endpoint<Defence> UpdatePresetDefender{"/pvpArena/userArchive/updatePresetDefender"};
struct DefencePower {
    std::int64_t presetCombatPower = 0;
    FIELDS(presetCombatPower)
};
inline constexpr Endpoint<DefencePower> UpdateDefenderPresetCombatPower{
    "/pvpArena/userArchive/updateDefenderPresetCombatPower"};

// A part of the defence: JSON, as PresetAAllDataDto has it.
struct DefencePart {
    // The body doesn't say which part it holds; only the endpoint does. Equipment sent to the
    // relic's path would still compile, since all seven share this type.
    std::string dataStr, clientVersion;
    std::optional<std::int64_t> presetCombatPower, guildWarPresetCombatPower;
    FIELDS(dataStr, clientVersion, presetCombatPower, guildWarPresetCombatPower)
};
inline constexpr Endpoint<DefencePart> UpdateDefenderBonusValue{"/pvpArena/userArchive/updateDefenderBonusValue"},
    UpdateDefenderRelic{"/pvpArena/userArchive/updateDefenderRelic"},
    UpdateDefenderBuff{"/pvpArena/userArchive/updateDefenderBuff"},
    UpdateDefenderEquip{"/pvpArena/userArchive/updateDefenderEquip"},
    UpdateDefenderInscription{"/pvpArena/userArchive/updateDefenderInscription"},
    UpdateDefenderTalent{"/pvpArena/userArchive/updateDefenderTalent"},
    UpdateDefenderTower{"/pvpArena/userArchive/updateDefenderTower"};

struct Who {
    std::int64_t memberId = 0;
    FIELDS(memberId)
};
inline constexpr Endpoint<Who, std::optional<MatchablePlayerInfo>> GetPvpMemberInfo{
    "/pvpArena/userArchive/getPvpMemberInfo"};

struct Known {
    std::vector<std::int64_t> localCachedMatchablePlayers;
    std::string versionName;
    FIELDS(localCachedMatchablePlayers, versionName)
};
// The same ones again, as long as they can be challenged; and others than these.
inline constexpr Endpoint<Known, std::vector<MatchablePlayerInfo>> GetMatchablePlayers{
    "/pvpArena/season/getMatchablePlayers"},
    RefreshMatchablePlayers{"/pvpArena/season/refreshMatchablePlayers"};

struct ChallengeReq {
    static constexpr int Free = 0, Ticket = 1;
    std::int64_t defenderMemberId = 0;
    // A request left at its default asks for a free battle; to pay with a ticket, Ticket has to be
    // set. The server refuses them separately, with NoFreeBattle and NoTicket.
    std::int32_t entryType = Free;
    std::string attackerClientVersion;
    PresetAAllDataDto presetAttacker;
    FIELDS(defenderMemberId, entryType, attackerClientVersion, presetAttacker)
};
inline constexpr Endpoint<ChallengeReq, ChallengeResp> Challenge{"/pvpArena/season/challenge"};

// Counts once for each record; a repeat gets the same answer.
inline constexpr Endpoint<UpdateBattleResultReq, UpdateBattleResultResp> UpdateBattleResult{
    "/pvpArena/battleRecord/updateBattleResult"};

struct GetBattleRecordsReq {
    // Pages count from 1: with 20 rows, page 3 begins at the 41st record.
    std::int32_t page = 1, rows = 20;
    FIELDS(page, rows)
};
inline constexpr Endpoint<GetBattleRecordsReq, GetBattleRecordsResp> GetBattleRecords{
    "/pvpArena/battleRecord/getBattleRecords"};

struct Season {
    std::int64_t arenaId = 0;
    FIELDS(arenaId)
};
// Takes no levels, just the season: the server picks the range and tells it in the answer.
inline constexpr Endpoint<Season, BatchClaimPointsRewardsResp> BatchClaimPointsRewards{
    "/pvpArena/season/batchClaimPointsRewards"};
// Its path ends in a blank.
inline constexpr Endpoint<Nothing> ClaimFirstWinReward{"/pvpArena/season/updateVictoryRewardClaimStatus%20"};

inline constexpr Endpoint<Nothing, PvpRankDto> GetPvpRank{"/pvpArena/userArchive/getPvpLeaderboard"};
// The rewards for the places in GetPvpRank's two lists, to be matched by StartRank and EndRank.
inline constexpr Endpoint<Nothing, AllTypePvpRewardConfigDto> GetPvpRankRewards{
    "/pvpArena/config/leaderboardRewards/allRankType"};

}  // namespace PvpGameApi
}  // namespace kelvrax
