// What the player's file keeps of the league: the season that the player takes part in, the places as they were last
// seen, a battle that the game may have left, and what the guide has still to tell.
#pragma once

#include "data/player/Records.h"
#include "data/player/rewards/RewardsDto.h"
#include "net/ChampionApi.h"
#include "net/PlayerCard.h"

namespace kelvrax {

struct MemberChampionDO : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Champion_MemberChampionDO";
    std::string Token;
    RankEnum RankLevel = RankEnum::Bronze;
    std::int32_t MaxWave = 0, MaxWavePlayCount = 0;
    std::int64_t ChampionId = 0, GroupId = 0;
    std::int64_t MaxWaveTs = 0;  // ms
    std::int32_t CurrentWave = 0, PlayTotalCount = 0;
    bool ToSync = false;  // the server doesn't know the best wave yet
    bool GotRewards = false;
    std::int64_t ArrayId = 0;
    std::optional<ChampionSummaryDto> MaxWaveDetail;
    FIELDS_AFTER(StoredRecord, Token, RankLevel, MaxWave, MaxWavePlayCount, ChampionId, GroupId, MaxWaveTs, CurrentWave,
                 PlayTotalCount, ToSync, GotRewards, ArrayId, MaxWaveDetail)
};

struct ChampionUserVO {
    std::string MemberId, Avatar, Nick, Region;
    std::optional<std::int32_t> RankInGroup;  // none: this player has no place
    std::int32_t RankDelta = 0;               // places gained when they last moved
    RankEnum RankLevel = RankEnum::Bronze;
    std::int32_t MaxWave = 0;
    UserBlockType UserType = UserBlockType::Normal;
    std::int32_t UpgradeResult = UpgradeResultEnum::Keep;
    std::vector<RewardsDto> Rewards;
    std::int32_t PlayCount = 0;
    std::optional<std::int32_t> ClaimReward;
    std::string GuildName, GuildLogo;
    FIELDS(MemberId, Avatar, Nick, Region, RankInGroup, RankDelta, RankLevel, MaxWave, UserType, UpgradeResult, Rewards,
           PlayCount, ClaimReward, GuildName, GuildLogo)

    ChampionUserVO() = default;
    ChampionUserVO(const ChampionUserInfoDto& user, RankEnum level);
    PlayerCard ToPlayerCard() const;
};

struct RankInfoDo : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Champion_RankInfoDo";
    std::int64_t ChampionId = 0;
    std::vector<ChampionUserVO> RankInfo;
    std::int32_t MyRankInGroup = 0;
    FIELDS_AFTER(StoredRecord, ChampionId, RankInfo, MyRankInGroup)
};

// How a battle goes on that the game has left
struct ChampionRecordDo : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Champion_ChampionRecordDo";
    std::int64_t ChampionId = 0;
    std::int32_t StartWave = 0;
    std::int32_t MaxWave = 0;  // of the season, before this run
    std::int64_t SilverCount = 0;
    std::map<std::int32_t, std::int32_t> DicUpgradeCount;  // by talent
    bool IsSettled = false;
    std::vector<std::int32_t> SlimeIds;
    std::map<std::string, std::string> EffectData;  // of the season's rules
    bool IgnoreTmpBuff = false;
    FIELDS_AFTER(StoredRecord, ChampionId, StartWave, MaxWave, SilverCount, DicUpgradeCount, IsSettled, SlimeIds,
                 EffectData, IgnoreTmpBuff)
};

struct LeagueGuideSteps : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Champion_LeagueGuideSteps";
    std::string LeagueGuideStep;
    FIELDS_AFTER(StoredRecord, LeagueGuideStep)
};

class ChampionDataManager {
public:
    static const MemberChampionDO* Last();  // null: the player has joined none
    static void AddNew(const ChampionGroupDto& group, int playCount, bool gotRewards);
    static void AddPlayCount(int wavesBefore);
    static bool RecordCurrentWave(int wave);  // true: it is the best one of the season
    static void SaveDetail(ChampionSummaryDto detail);
    static bool UpdateLast4Sync();  // the server has to hear of a better wave; false: there is no season
    static void SetSyncSucceeded();
    static void SetRewardClaimed();
    static void UpdateLocalData(const ChampionGroupDto& group);  // as the server knows it
    static void ClearLatestData();

    static const RankInfoDo* GetRankInfo(std::int64_t season);    // null: nothing was seen of it
    static RankInfoDo RankInfoOf(const ChampionGroupDto& group);  // with who has moved since that was stored
    static void SaveRankInfo(const ChampionGroupDto& group);

    static std::vector<std::string> GetLeagueGuideStepRecord();
    static void SetMemberGuideStepRecord(const std::vector<std::string>& steps);
    static void RemoveMemberGuideStepRecord(const std::string& step);
    static void UpdateMemberGuideStepRecord(const std::string& before, const std::string& now);  // now comes first
};

class ChampionRecordDataManager {
public:
    static void RecordGameData(ChampionRecordDo run);
    static void DeleteGameData();
    static void SetSettled();
    static const ChampionRecordDo* GetRecordData(std::int64_t season);  // of another season: it goes
};

}  // namespace kelvrax
