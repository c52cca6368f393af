// Blows on the board of bingo, new boards, and the chests that full lines open.
#pragma once

#include "data/player/materials/MaterialDto.h"
#include "net/minigames/MiniGameApi.h"

namespace kelvrax {

struct BingoLineCellData {  // a full line
    std::vector<BingoCellPos> posList;
    FIELDS(posList)
};

struct BingoKnockCellRespDto {
    std::vector<BingoCellData> rewardCells;  // that it opened
    std::int64_t bingoHammerCount = 0;
    std::int32_t remainBingoCount = 0;  // blows left
    std::int64_t currentPoint = 0;
    std::int32_t totalLineCount = 0;
    std::string extraRewards;
    std::vector<BingoLineCellData> lineCells;  // that it filled
    std::vector<AssetInfoDto> assets;          // what the server took, as it is now
    FIELDS(rewardCells, bingoHammerCount, remainBingoCount, currentPoint, totalLineCount, extraRewards, lineCells,
           assets)
};

struct BingoResetCellRespDto {
    std::int64_t bingoHammerCount = 0;
    std::int32_t totalLineCount = 0, useNum = 0;
    std::vector<BingoCellData> cells;
    std::vector<BinGuoLineRewardData> lineRewards;
    FIELDS(bingoHammerCount, totalLineCount, useNum, cells, lineRewards)
};

struct BingoGetLineRewardRespDto {
    std::vector<std::string> rewards, codes;  // of each line that pays, and what names it
    std::int64_t currentPoint = 0, bingoHammerCount = 0;
    std::vector<BinGuoLineRewardData> lineRewards;
    std::vector<AssetInfoDto> assets;
    FIELDS(rewards, codes, currentPoint, bingoHammerCount, lineRewards, assets)
};

struct BingoResetReq {
    std::int32_t useNum = 1;  // hammers for each blow: 1 or 10
    FIELDS(useNum)
};

namespace MiniGameApi {

inline constexpr Endpoint<BingoCellPos, BingoKnockCellRespDto> KnockBingoCell{"/miniGame/knockBingoCell", Encrypted};
inline constexpr Endpoint<BingoResetReq, BingoResetCellRespDto> ResetBingoCell{"/miniGame/resetBingoCell"};
inline constexpr Endpoint<Nothing, BingoGetLineRewardRespDto> ReceiveLineRewards{"/miniGame/getLineReward"};

}  // namespace MiniGameApi
}  // namespace kelvrax
