// The player's progress in the battle passes and what was claimed of them. The season pass has a free and a paid track.
// The ultimate pass took its place: three tracks, and extra boxes after its last layer. Their counts stand in
// GameInfoDto.
#pragma once

#include <set>

#include "data/player/TrackRewards.h"
#include "data/player/Value.h"

namespace kelvrax {

struct PassRewardRecord : TrackReward {  // a layer of the season pass
    static constexpr const char* Stored = "Vantor_Data_Pass_Dto_PassRewardRecord";
    FIELDS_AFTER(StoredRecord, IsFree, Index, Vlaue)
};
using SeasonPassRewards = TrackRewards<PassRewardRecord>;

struct PassUltimateRewardRecord : StoredRecord {  // a claimed reward
    static constexpr const char* Stored = "Vantor_Data_PassUltimate_Dto_PassUltimateRewardRecord";
    std::int32_t LayerNum = 0;
    std::int32_t Type = 0;  // a PassTrack
    FIELDS_AFTER(StoredRecord, LayerNum, Type)
};

enum PassTrack { FreePass, PremiumPass, UltimatePass };

struct BattlePassDto : StoredRecord {  // a pass that was started, for the analytics
    static constexpr const char* Stored = "Vantor_BattlePassDto";
    std::int32_t PassGroupConfigId = 0;
    std::string PassType;
    std::string ResetTime;  // its first day
    FIELDS_AFTER(StoredRecord, PassGroupConfigId, PassType, ResetTime)
};

// The pass that the server has sent, instead of the ones in the tables.
struct RemoteBattlePassVersionInfo {
    std::int32_t VersionId = 0;
    std::int32_t WorldId = 0, Wave = 0;
    std::int32_t CycleExp = 0;                // for an extra box
    std::int64_t StartTime = 0, EndTime = 0;  // ms
    std::optional<std::int32_t> TopBgId;
    FIELDS(VersionId, WorldId, Wave, CycleExp, StartTime, EndTime, TopBgId)
};
inline const Value<RemoteBattlePassVersionInfo> RemotePass{"battle.pass.remote.version.info"};

namespace MemberDataManager {

int GetWaveExp();                        // what a wave is worth to it
void AddPassWave(int wave);              // waves turn into experience when a pass is next looked at
void AddPassExpAndExtraExp(int addExp);  // what the waves until now are worth

void ReflashMemberpass();  // a new season

// The ultimate pass
void SetPassUltimateOrder(int track);
void CancelPassUltimateOrder(int track);
void SetPassUltimateExtraRewardRecord(int boxes, int expForBox);
void ReSetPassUltimateData(int passGroupConfigId);
void StartPasses();  // when they unlock

}  // namespace MemberDataManager

namespace PassDataManager {

std::set<int> GetPassUltimateRewardRecordByType(int track);  // the claimed layers
void DoSavePassUltimateRewardRecord(int layer, int track);

}  // namespace PassDataManager
}  // namespace kelvrax
