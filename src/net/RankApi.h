// The player's own place in the rankings of everybody.
#pragma once

#include "data/player/ranking/LocalRankings.h"
#include "net/Endpoint.h"

namespace kelvrax {

struct RankAsk {
    std::string memberId, channel;  // the user's id at the store channel
    FIELDS(memberId, channel)
};

// By fighting capacity; none: the server knows none of the player.
inline constexpr Endpoint<RankAsk, std::optional<LeaderBoardDataItemDto>> GetCapabilitiesRank{
    "/rank/getCapabilitiesRank", AsForm, 10, "/gameApi"};

struct DungeonRankAsk {
    std::int32_t maxPassDifficulty = 0;
    FIELDS(maxPassDifficulty)
};
inline constexpr Endpoint<DungeonRankAsk> ResetErrorDungeonsRankData{"/fbmRank/resetErrorDungeonsRankData"};

}  // namespace kelvrax
