// The player's board of bingo: 25 shells, eight blows for each board, and chests for full lines. The server opens the
// shells; what is in them is given and stored before anybody sees it.
//   const auto knock = co_await BingoDetailInfo::Knock(x, y);
//   if (!knock) co_return MiniGameController::TellRefusal(bingo, knock.Code());
//   const Unseen won(knock.Rewards);
#pragma once

#include "data/player/rewards/Trade.h"
#include "minigames/hall/MiniGame.h"
#include "net/minigames/BingoApi.h"

namespace kelvrax {

class BingoDetailInfo {
public:
    static constexpr int BoardSize = 5, Blows = 8;

    static BingoCellData GetCellData(int x, int y);  // hidden, as long as nobody opened it
    static const std::vector<BinGuoLineRewardData>& LineRewards() { return MiniGame::Bingo::Get().lineRewards; }
    static int GetUnclaimedLineRewardCount();
    static int GetRemainingTime();  // blows left on this board
    static int UseNum();            // hammers for each; 0: there is no board yet

    // What they bring is given already.
    static Trade<BingoCellPos, BingoKnockCellRespDto>::Result Knock(int x, int y);
    static Task<bool> Settle();  // asks again for a blow without an answer; false: it still has none
    static std::vector<RewardsDto> Arranged(std::vector<RewardsDto> rewards);  // what the server counts comes first
    static Trade<Nothing, BingoGetLineRewardRespDto>::Result ReceiveLineRewards();
    static Task<bool> SettleLineRewards();
    static Task<int> ResetBoard(int useNum);  // the server's code; when the run is over the board is cleared
};

}  // namespace kelvrax
