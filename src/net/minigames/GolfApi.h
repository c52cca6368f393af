// A shot at golf: it is begun with what it takes, and told when the ball lies still. And the wheel that shots charge.
#pragma once

#include "data/player/materials/MaterialDto.h"
#include "net/minigames/MiniGameApi.h"

namespace kelvrax {

struct StartGolfGameReq {
    std::int32_t editNum = 0;  // below 0: taken
    std::string assetCode;     // of clubs and potions
    FIELDS(editNum, assetCode)
};
struct StartGolfGameResp {
    std::int64_t cycleId = 0;
    std::string playGameKey;  // of this shot, until it is saved
    std::vector<AssetInfoDto> remainAssets;
    FIELDS(cycleId, playGameKey, remainAssets)
};

struct SaveGolfGameReq {
    std::int64_t cycleId = 0;
    std::string playGameKey;
    std::int32_t distance = 0;
    std::int64_t points = 0;
    std::int32_t multipleNum = 0, isInHole = 0;
    FIELDS(cycleId, playGameKey, distance, points, multipleNum, isInHole)
};
struct SaveGolfGameResp {
    std::int64_t currentPoint = 0;
    std::int32_t maxDistance = 0;
    FIELDS(currentPoint, maxDistance)
};

struct GolfWheelRewardData {
    std::int32_t wheelId = 0, materialId = 0, materialNum = 0;
    FIELDS(wheelId, materialId, materialNum)
};
struct GolfWheelSpinInfoResp {
    std::optional<std::int64_t> currentPoint;
    std::vector<AssetInfoDto> remainAssets;
    std::vector<GolfWheelRewardData> rewards;
    FIELDS(currentPoint, remainAssets, rewards)
};

struct GolfSpins {
    std::int32_t playCount = 0;
    FIELDS(playCount)
};

// In MiniGameBaseInfo::gameSettings.
struct HoleScoresResp {
    std::int32_t holeIndex = 0, holeScore = 0;
    FIELDS(holeIndex, holeScore)
};
struct GolfGameSettingsResp {
    std::vector<HoleScoresResp> HoleScores;
    FIELDS(HoleScores)
};

namespace MiniGameApi {

inline constexpr Endpoint<std::vector<StartGolfGameReq>, StartGolfGameResp> StartGolfGame{"/miniGame/startGolfGame",
                                                                                          Encrypted};
inline constexpr Endpoint<SaveGolfGameReq, SaveGolfGameResp> SaveGolfGameInfo{"/miniGame/saveGolfGameInfo", Encrypted};
inline constexpr Endpoint<GolfSpins, GolfWheelSpinInfoResp> GetGolfWheelSpinIndo{"/miniGame/playGolfWheel"};

}  // namespace MiniGameApi
}  // namespace kelvrax
