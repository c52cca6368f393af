// The rankings of everybody, and what others may see of somebody.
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

struct RanksAsk {
    std::string memberId, channel;
    std::string local;  // a country; none: the world
    FIELDS(memberId, channel, local)
};
inline constexpr Endpoint<RanksAsk, std::optional<LeaderBoardDataDto>> GetRanks{"/rank/getranksV3"};

struct ProfileAsk {
    std::int64_t memberId = 0;
    FIELDS(memberId)
};
inline constexpr Endpoint<ProfileAsk, std::optional<LeaderBoardProfileDataDto>> GetPlayerRankInfo{
    "/rank/getPlayerRankInfoByGoogleUserId"};

struct DungeonsRankItemDto : LeaderBoardDataItemDto {  // condition: the highest difficulty won
    std::optional<std::int32_t> slimeId, artifactId, slimeSkin;
    FIELDS_AFTER(LeaderBoardDataItemDto, slimeId, artifactId, slimeSkin)
};
struct DungeonsRankDto {
    std::vector<DungeonsRankItemDto> fbmDifficulty;
    std::optional<DungeonsRankItemDto> fbmDifficultyOwn;
    FIELDS(fbmDifficulty, fbmDifficultyOwn)
};
inline constexpr Endpoint<RankAsk, DungeonsRankDto> GetDungeonsRank{"/fbmRank/getRank"};

struct DungeonRankAsk {
    std::int32_t maxPassDifficulty = 0;
    std::string channel;
    FIELDS(maxPassDifficulty, channel)
};
inline constexpr Endpoint<DungeonRankAsk> ResetErrorDungeonsRankData{"/fbmRank/resetErrorDungeonsRankData"};

}  // namespace kelvrax
