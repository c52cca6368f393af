// Seasonal events: the game server keeps their tickets, and knows what a draw brings.
#pragma once

#include "data/player/materials/MaterialDto.h"
#include "net/Endpoint.h"

namespace kelvrax {

struct ChristmasDrawReqDto {
    std::int64_t eventId = 0;
    std::int32_t drawCount = 0;  // asked for
    FIELDS(eventId, drawCount)
};

struct ChristmasDrawRespDto {
    std::vector<std::string> rewards;    // as the tables write them
    std::vector<std::int32_t> addBless;  // that each draw brought
    std::int32_t currentBless = 0;
    std::int32_t drawCount = 0;  // so far
    std::vector<AssetInfoDto> assets;
    std::optional<std::int32_t> remainingPityDraws;  // until the best prize is certain
    FIELDS(rewards, addBless, currentBless, drawCount, assets, remainingPityDraws)
};

namespace EventBaseApi {

inline constexpr Endpoint<ChristmasDrawReqDto, ChristmasDrawRespDto> RelicDraw{"/eventBase/relicDraw", Encrypted, 5};

}  // namespace EventBaseApi
}  // namespace kelvrax
