/*
 * Keeps a stored tally of the boards begun in a run and sends an event for a blow. The tally
 * carries the run's cycleId, so a number left from another run is never taken for this one.
 */
#include "minigames/bingo/BingoReports.h"

#include "data/player/Value.h"
#include "data/player/analytics/ReportText.h"
#include "data/player/materials/MaterialDataManager.h"
#include "minigames/hall/MiniGame.h"
#include "net/minigames/BingoApi.h"

namespace kelvrax::BingoReports {
namespace {

struct MetricaBingoDataDto {
    std::int32_t CycleId = 0, BoardNumber = 0;  // boards begun in it
    FIELDS(CycleId, BoardNumber)
};
const Value<MetricaBingoDataDto> Boards{"appMetrica.bingo"};

MiniGameInfoDto Run() {
    const MiniGameInfoDto* info = MiniGame::Get("bingo").Info();
    return info ? *info : MiniGameInfoDto();
}

// Only reads: with {7, 3} stored, cycle 7 gets 3 boards and cycle 8 gets {8, 0}. The old entry
// stays until CountBoard writes over it or ForgetBoards removes it.
MetricaBingoDataDto BoardsOf(std::int32_t cycle) {
    const MetricaBingoDataDto boards = Boards.Get();
    return boards.CycleId == cycle ? boards : MetricaBingoDataDto{cycle, 0};
}

}  // namespace

void CountBoard() {
    MetricaBingoDataDto boards = BoardsOf(Run().cycleId);
    ++boards.BoardNumber;
    Boards.Set(boards);
}
void ForgetBoards() {
    Boards.Remove();
}

void bingo_action(std::int64_t points, const std::vector<RewardsDto>& rewards) {
    const MiniGameInfoDto run = Run();
    // Balances and lines are read at the moment of the call, while points and rewards are the
    // caller's.
    ReportEvent("bingo_action", {{"hammer_balance", MaterialDataManager::GetMaterialCount(EnumMaterial::BingoHammer)},
                                 {"lines_destroyed", MiniGame::Bingo::Get().totalLineCount},
                                 {"points", points},
                                 {"points_balance", MiniGame::Bingo::Get().currentPoint},
                                 {"board_number", BoardsOf(run.cycleId).BoardNumber + 1},
                                 {"rewards", MaterialDataManager::GetRewardStr(rewards)},
                                 {"start_end_date", ReportText::Dates(run.startTime, run.endTime)}});
}

}  // namespace kelvrax::BingoReports
