/*
 * Keeps the bingo board the player sees in step with the answers to three requests: knocking a
 * cell, receiving line rewards and resetting the board. The first two run as trades, whose Take
 * functions turn an answer into rewards and a change of the stored state; ResetBoard asks directly
 * and replaces the board. The getters read only that stored state. RefreshLineRewards follows
 * wherever the lines may have changed, except after a reset, whose answer is taken as it is.
 */
#include "minigames/bingo/BingoDetailInfo.h"

#include "data/TaskEnums.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/ServerTook.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/app/Events.h"
#include "framework/events/TaskRenewEventArgs.h"
#include "framework/storage/StoreNowOrLater.h"
#include "minigames/bingo/BingoReports.h"
#include "minigames/hall/MiniGameController.h"

namespace kelvrax {
namespace {

using BingoState = BingoGameInfoDto;

bool IsAt(const BingoCellData& cell, int x, int y) {
    return cell.pos.x == x && cell.pos.y == y;
}

// Replaces the cell at the same position or adds it, so a position is held once even if an answer
// is applied twice.
void RefreshCellData(BingoState& state, const BingoCellData& opened) {
    const auto known = std::ranges::find_if(
        state.cells, [&](const BingoCellData& cell) { return IsAt(cell, opened.pos.x, opened.pos.y); });
    if (known == state.cells.end())
        state.cells.push_back(opened);
    else
        *known = opened;
}

// Moves lines only from CannotReceive to CanReceive, so running it again does no harm and a line
// in another state keeps it. With 3 full lines, those asking for 1, 2 or 3 open and one asking for
// 4 doesn't.
void RefreshLineRewards(BingoState& state) {
    for (BinGuoLineRewardData& line : state.lineRewards)
        if (line.claimStatus == BinGuoLineRewardData::CannotReceive && line.lineCount <= state.totalLineCount)
            line.claimStatus = BinGuoLineRewardData::CanReceive;
}

// Rewards come from the knocked cells and from an extra text, and empty texts are skipped. The
// state changes are handed to the grant rather than made here, and the closure holds its own
// copies of the answer and the rewards.
void TakeKnock(const BingoCellPos&, const BingoKnockCellRespDto& knock, Grant& grant) {
    std::vector<RewardsDto> rewards;
    const auto add = [&](const std::string& text) {
        if (!text.empty()) std::ranges::move(RewardUtil::Read(text), std::back_inserter(rewards));
    };
    for (const BingoCellData& cell : knock.rewardCells) add(cell.rewards);
    add(knock.extraRewards);
    grant.Add(rewards);
    grant.With([knock, rewards] {
        // Must be worked out before currentPoint is overwritten below, or the gain would be 0:
        // from 40 to 55 points it is 15.
        const std::int64_t more = knock.currentPoint - MiniGame::Bingo::Get().currentPoint;
        // At least one hammer is counted, even where useNum is empty or 0.
        const int hammers = std::max(BingoDetailInfo::UseNum(), 1);
        MiniGame::Bingo::Change([&](BingoState& state) {
            for (const BingoCellData& cell : knock.rewardCells) RefreshCellData(state, cell);
            state.currentPoint = knock.currentPoint;
            state.totalLineCount = knock.totalLineCount;
            RefreshLineRewards(state);
        });
        for (const AssetInfoDto& asset : knock.assets)
            ServerTook(MaterialDataManager::MaterialOf(asset.assetCode), hammers, asset,
                       {"use", "bingo_window", "bingo", "", "material"});
        // The task event and the report wait for the commit, so they don't tell of a knock that
        // wasn't stored.
        DBComponent::AfterCommit([more, rewards] {
            Fire(TaskRenewEventArgs{{{1, TaskEnums::BingoKnockNumber}}});
            BingoReports::bingo_action(more, BingoDetailInfo::Arranged(rewards));
        });
    });
}
// Has to stand above both trades: objects at this level are built in the order of their
// definition, and each trade is given this one.
const AppMetricaDataDto Metrica{
    .Action = "get", .Screen = "home_window", .Source = "bingo_line_reward", .Type = "material"};
const Trade knockTrade(MiniGameApi::KnockBingoCell, TakeKnock, Metrica);

// codes runs parallel to rewards and may be shorter. A reward with a code is added only if the
// grant finds that code to be the first; one without a code is added unconditionally. With 3
// rewards and 2 codes, the third isn't checked.
void TakeLineRewards(const Nothing&, const BingoGetLineRewardRespDto& claimed, Grant& grant) {
    for (std::size_t line = 0; line < claimed.rewards.size(); ++line)
        if (line >= claimed.codes.size() || grant.IsFirst(claimed.codes[line]))
            grant.Add(RewardUtil::Read(claimed.rewards[line]));
    grant.With([claimed] {
        MiniGame::Bingo::Change([&](BingoState& state) {
            state.lineRewards = claimed.lineRewards;
            RefreshLineRewards(state);  // lines that were filled since, when it comes late
        });
    });
}
const Trade lineTrade(MiniGameApi::ReceiveLineRewards, TakeLineRewards, Metrica);

// What full lines open follows from their number; servers may leave that to the game.
Task<bool> Prepare() {
    StoreToShow([] { MiniGame::Bingo::Change(RefreshLineRewards); });
    co_return true;
}
// Its value isn't the point: building it registers Prepare under "bingo" when the program starts.
const bool preparing = engine::Registry<MiniGameEntry>::Add("bingo", {Prepare});

}  // namespace

// Sorts first and then brings the remote materials to the front. The partition must be the stable
// one, as it keeps the sorted order within both groups.
std::vector<RewardsDto> BingoDetailInfo::Arranged(std::vector<RewardsDto> rewards) {
    const auto isTheServers = [](const RewardsDto& reward) { return MaterialDataManager::IsRemote(reward.Id()); };
    RewardUtil::Sort(rewards);
    std::ranges::stable_partition(rewards, isTheServers);
    return rewards;
}

// Only cells the state knows are stored. Any other position gets a fresh cell with its coordinates
// filled in, so callers always have one to draw.
BingoCellData BingoDetailInfo::GetCellData(int x, int y) {
    for (const BingoCellData& cell : MiniGame::Bingo::Get().cells)
        if (IsAt(cell, x, y)) return cell;
    BingoCellData hidden;
    hidden.pos.x = x;
    hidden.pos.y = y;
    return hidden;
}

int BingoDetailInfo::GetUnclaimedLineRewardCount() {
    return static_cast<int>(
        std::ranges::count(LineRewards(), BinGuoLineRewardData::CanReceive, &BinGuoLineRewardData::claimStatus));
}

// Two opened cells count as one blow, rounded down: 7 opened cells make 3 blows used. The result
// doesn't fall below 0.
int BingoDetailInfo::GetRemainingTime() {
    const auto opened = std::ranges::count_if(
        MiniGame::Bingo::Get().cells, [](const BingoCellData& cell) { return cell.state != BingoCellData::Hidden; });
    return std::max(Blows - static_cast<int>(opened) / 2, 0);
}

int BingoDetailInfo::UseNum() {
    return MiniGame::Bingo::Get().useNum.value_or(0);
}

Trade<BingoCellPos, BingoKnockCellRespDto>::Result BingoDetailInfo::Knock(int x, int y) {
    BingoCellPos at;
    at.x = x;
    at.y = y;
    return knockTrade(at);
}
Task<bool> BingoDetailInfo::Settle() {
    return knockTrade.Settle();
}

Trade<Nothing, BingoGetLineRewardRespDto>::Result BingoDetailInfo::ReceiveLineRewards() {
    return lineTrade({});
}

Task<bool> BingoDetailInfo::SettleLineRewards() {
    return lineTrade.Settle();
}

// Gives 0 on success and the answer's code otherwise. IsOver also empties the stored board and
// sets useNum to 0, so that no old cells remain; other failures leave the state untouched.
Task<int> BingoDetailInfo::ResetBoard(int useNum) {
    const BingoResetReq ask{useNum};
    const auto board = co_await MiniGameApi::ResetBingoCell(ask);
    if (board.Code() == MiniGameApi::IsOver) {
        BingoReports::ForgetBoards();
        MiniGame::Bingo::Change([](BingoState& state) {
            state.useNum = 0;
            state.cells.clear();
        });
    }
    if (!board) co_return board.Code();
    BingoReports::CountBoard();
    // Cells and line rewards are replaced as a whole, not merged as after a knock, since nothing
    // of the old board may remain.
    MiniGame::Bingo::Change([&](BingoState& state) {
        state.totalLineCount = board->totalLineCount;
        state.useNum = board->useNum;
        state.cells = board->cells;
        state.lineRewards = board->lineRewards;
    });
    co_return 0;
}

}  // namespace kelvrax
