// The arena's part of the game server.
#pragma once

#include "net/DuelRecords.h"
#include "net/Endpoint.h"

namespace kelvrax {

struct ArenaConfigRank {  // a level of the ladder
    std::int32_t rankLevel = 0;
    std::string rankArenaEnum, rankArenaName;   // the latter a term behind "Arena/"
    std::int64_t minPoints = 0, maxPoints = 0;  // that belong to it
    std::int32_t deployableSlimeCount = 0;
    std::int32_t rankProtection = 0, rankLevelReset = 0, status = 0;
    FIELDS(rankLevel, rankArenaEnum, rankArenaName, minPoints, maxPoints, deployableSlimeCount, rankProtection,
           rankLevelReset, status)
};

struct UpdateBattleResultReq {
    std::int64_t battleRecordId = 0;
    std::int32_t battleResult = 0;  // DuelResult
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
// Counts once for each record; a repeat gets the same answer.
inline constexpr Endpoint<UpdateBattleResultReq, UpdateBattleResultResp> UpdateBattleResult{
    "/pvpArena/battleRecord/updateBattleResult"};

}  // namespace kelvrax
