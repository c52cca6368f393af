// Who has how many points in the run of a game: players, and in all games but the island their guilds.
#pragma once

#include "framework/ColorTools.h"
#include "net/PlayerCard.h"
#include "net/minigames/MiniGameApi.h"

namespace kelvrax {

// One player's row, shared by the island's answer and that of the other games, both in the lists
// and as the asking player's own place.
struct IslandRankInfoDto {
    std::int32_t rank = 0;  // from 1; below: none
    std::int64_t memberId = 0;
    std::string avatar, name, country;
    std::int64_t points = 0;
    std::optional<std::int32_t> artifactId, slimeId, slimeSkin, normalFlag;
    std::string guildName, guildLogo;
    std::optional<std::int32_t> CurrentAvatarFrameId;
    std::optional<std::int64_t> CurrentAvatarFrameExpiredTime;
    std::optional<std::int32_t> NickColor;
    std::optional<std::int64_t> NickExpiredTime;  // Unix seconds
    FIELDS(rank, memberId, avatar, name, country, points, artifactId, slimeId, slimeSkin, normalFlag, guildName,
           guildLogo, CurrentAvatarFrameId, CurrentAvatarFrameExpiredTime, NickColor, NickExpiredTime)

    PlayerCard ToPlayerCard() const {
        // Rank, points and the slime's fields stay behind. The frame and the nick colour are not
        // copied raw: each goes with its expiry time through a helper, and the card gets the
        // result.
        return {.memberId = memberId,
                .name = name,
                .countryCode = country,
                .guildName = guildName,
                .guildLogo = guildLogo,
                .head = HeadOf(avatar, CurrentAvatarFrameId, CurrentAvatarFrameExpiredTime),
                .nickColor = ColorTools::NickColorNow(NickColor, NickExpiredTime)};
    }
};

struct MiniGameGuildRankInfoDto {
    std::int32_t rank = 0;
    std::int64_t guildId = 0;
    std::string guildName, guildLogo;
    std::int64_t points = 0;  // of its members
    FIELDS(rank, guildId, guildName, guildLogo, points)
};

struct MiniGameRankRespDto {
    std::vector<IslandRankInfoDto> rankList;
    // Held apart from the list; without a value there is no row at all, which differs from a row
    // whose rank is 0.
    std::optional<IslandRankInfoDto> mine;
    FIELDS(rankList, mine)
};

// Players and guilds come in one answer. The player list has another name here than in
// MiniGameRankRespDto, so the two types can't stand in for each other.
struct MiniGameGolfRankRespDto {
    std::vector<IslandRankInfoDto> personalRankList;
    std::optional<IslandRankInfoDto> mine;
    std::vector<MiniGameGuildRankInfoDto> guildRankInfos;
    std::optional<MiniGameGuildRankInfoDto> mineGuild;
    FIELDS(personalRankList, mine, guildRankInfos, mineGuild)
};

struct IslandSeasonRewardsDto {  // how a run ended for the player
    std::string serverId;
    // Empty is distinct from 0, so check for a value before reading it.
    std::optional<std::int32_t> finalRankIndex;
    std::string rewards;
    FIELDS(serverId, finalRankIndex, rewards)
};

// All three requests below take this. MiniGameInfoDto has both ids under the same names; no game
// is named here.
struct MiniGameRankAsk {
    std::int32_t cycleId = 0, groupId = 0;
    FIELDS(cycleId, groupId)
};

namespace MiniGameApi {

inline constexpr Endpoint<MiniGameRankAsk, MiniGameRankRespDto> GetIslandRankList{"/miniGameRank/getIslandRankListV2"};
inline constexpr Endpoint<MiniGameRankAsk, MiniGameGolfRankRespDto> GetMiniGameRankList{
    "/miniGameRank/getMiniGameRankInfo"};
// Asks by run and group like the lists, but brings one player's result instead of rows.
inline constexpr Endpoint<MiniGameRankAsk, IslandSeasonRewardsDto> GetFinalRankIndex{"/miniGameRank/getFinalRankIndex"};

}  // namespace MiniGameApi
}  // namespace kelvrax
