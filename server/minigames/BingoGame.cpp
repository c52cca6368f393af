// Everybody's board of bingo. A blow opens the shell that it hits and, somewhere, a second one;
// content/server/draws.json says what is in them.
#include "engine/device/SafeFile.h"
#include "net/minigames/BingoApi.h"
#include "server/Assets.h"
#include "server/Chance.h"
#include "server/Restored.h"
#include "server/Serve.h"
#include "server/minigames/MiniGames.h"

namespace kelvrax::server {
namespace {

const Restored boards("bingo");

// A board is Wide by Wide shells, 25 in all. Hammer is the material that each blow uses up.
constexpr int Wide = 5, Blows = 8, Hammer = BingoKeys.ticket;
using Lines = std::vector<BinGuoLineRewardData>;

// Chance::Pick reads the member weight, so it has to keep that name.
struct ShellPrize {
    std::string rewards;
    std::int32_t weight = 0;
    FIELDS(rewards, weight)
};
struct BingoRules {
    struct {
        std::int32_t knock = 0, line = 0;
        FIELDS(knock, line)
    } points;
    std::int32_t openedByKnock = 1;
    std::vector<ShellPrize> cell;
    FIELDS(points, openedByKnock, cell)
};
// The file of draws is read through this wrapper, which takes out the bingo part.
struct BingoDraws {
    BingoRules bingo;
    FIELDS(bingo)
};

// One board is stored for each run of the event, and Reset puts a new one in its place. Only
// opened shells are in cells. The number and the count of cells go into the codes for hammers and
// points, and begun goes into those for line rewards, so these mustn't change while a board is
// being played.
struct BingoBoard {
    std::int32_t number = 0;  // of the run's boards
    std::int32_t useNum = 0;  // 0: none was begun
    std::int64_t begun = 0;   // ms
    std::vector<BingoCellData> cells;
    std::vector<std::int32_t> claimed;  // of its line rewards
    FIELDS(number, useNum, begun, cells, claimed)

    bool IsOpen(int x, int y) const {
        return std::ranges::any_of(cells,
                                   [&](const BingoCellData& cell) { return cell.pos.x == x && cell.pos.y == y; });
    }
    // Two open shells count as one blow: 10 of them leave 8 - 5 = 3. This agrees with Knock only
    // as long as openedByKnock is 2.
    int BlowsLeft() const { return std::max(Blows - static_cast<int>(cells.size()) / 2, 0); }
    std::vector<BingoLineCellData> FullLines() const {
        std::vector<BingoLineCellData> full;
        // Takes a function from 0..4 to a position, and gives up the line at its first closed
        // shell.
        const auto add = [&](auto at) {
            BingoLineCellData line;
            for (int i = 0; i < Wide; ++i) {
                const BingoCellPos pos = at(i);
                if (!IsOpen(pos.x, pos.y)) return;
                line.posList.push_back(pos);
            }
            full.push_back(std::move(line));
        };
        const auto cell = [](int x, int y) {
            BingoCellPos pos;
            pos.x = x;
            pos.y = y;
            return pos;
        };
        // Five rows, five columns and the two diagonals after them make at most 12 lines.
        for (int n = 0; n < Wide; ++n) {
            add([&](int i) { return cell(i, n); });
            add([&](int i) { return cell(n, i); });
        }
        add([&](int i) { return cell(i, i); });
        add([&](int i) { return cell(Wide - 1 - i, i); });
        return full;
    }
};

const BingoRules& Rules() {
    // Read once, at the first use; a changed file has no effect until the server starts again.
    static const BingoRules rules =
        rec::FromJson<BingoDraws>(engine::SafeFile::Read("content/server/draws.json")).bingo;
    return rules;
}

BingoBoard BoardOf(Caller& caller) {
    return caller.Load<BingoBoard>("bingo", MiniGames::RunKey(caller, "bingo"));
}
void KeepBoard(Caller& caller, const BingoBoard& board) {
    caller.Store("bingo", board, MiniGames::RunKey(caller, "bingo"));
}

BingoGameInfoDto StateOf(Caller& caller) {
    const BingoBoard board = BoardOf(caller);
    auto state = MiniGames::State<BingoGameInfoDto>(caller, "bingo", "miniGame.getAndJoinBingoGameInfo");
    state.bingoHammer = Assets::Get(caller, fmt::format("mt.{}", Hammer)).leftInTime;
    state.totalLineCount = static_cast<std::int32_t>(board.FullLines().size());
    state.useNum = board.useNum;
    state.cells = board.cells;
    // Claimed is tested first, because a claimed reward still meets the line count. With 3 full
    // lines, an unclaimed reward for 3 can be received and one for 5 can't.
    for (BinGuoLineRewardData& line : state.lineRewards)
        line.claimStatus = std::ranges::count(board.claimed, line.lineRewardIndex) > 0 ? BinGuoLineRewardData::Received
                           : line.lineCount <= state.totalLineCount ? BinGuoLineRewardData::CanReceive
                                                                    : BinGuoLineRewardData::CannotReceive;
    return state;
}

// Multiplies the amount in each part of a reward text: "a&2#b&5" ten times is "a&20#b&50". Parts
// are split at '#', and the number after '&' is read up to the next sign that isn't a digit. Each
// part needs its own '&', as the place of the amount is found by it.
std::string Times(const std::string& rewards, int times) {
    std::string all;
    for (std::size_t at = 0; at < rewards.size();) {
        const std::size_t end = std::min(rewards.find('#', at), rewards.size()), count = rewards.find('&', at) + 1;
        if (!all.empty()) all += '#';
        all += rewards.substr(at, count - at) + std::to_string(std::atoi(rewards.c_str() + count) * times);
        at = end + 1;
    }
    return all;
}

BingoCellData OpenShell(BingoBoard& board, BingoCellPos at, int state) {
    BingoCellData cell;
    cell.pos = at;
    cell.state = state;
    cell.rewards = Times(Chance::Pick(Rules().cell).rewards, board.useNum);
    // The shell goes onto the board at once, so that AnyHidden can't choose it again during the
    // same blow.
    board.cells.push_back(cell);
    return cell;
}

BingoCellPos AnyHidden(const BingoBoard& board) {
    std::vector<BingoCellPos> hidden;
    for (BingoCellPos at; at.y < Wide; ++at.y)
        for (at.x = 0; at.x < Wide; ++at.x)
            if (!board.IsOpen(at.x, at.y)) hidden.push_back(at);
    // At least one shell must be hidden, or the range would run from 0 to -1. Knock sees to that
    // by refusing once no blows are left: with two shells a blow, 16 of the 25 are open by then.
    return hidden[static_cast<std::size_t>(Chance::Between(0, static_cast<int>(hidden.size()) - 1))];
}

AssetInfoDto TakeHammers(Caller& caller, const BingoBoard& board) {
    // The count of open shells grows with each blow, so every blow on a board has a code of its
    // own.
    const std::string code =
        fmt::format("{}.{}.{}", MiniGames::RunKey(caller, "bingo"), board.number, board.cells.size());
    try {
        return Assets::Grant(caller, Hammer, -board.useNum, code);
    } catch (const Refusal&) {
        throw Refusal(MiniGameApi::NotEnough, "There aren't enough hammers");
    }
}

BingoKnockCellRespDto Knock(Caller& caller, const BingoCellPos& at) {
    MiniGames::MustBeOpen(caller, "bingo");
    BingoBoard board = BoardOf(caller);
    const bool isInside = at.x >= 0 && at.x < Wide && at.y >= 0 && at.y < Wide;
    // A board without a useNum was never begun, so a Reset has to come before the first blow.
    if (!isInside || board.useNum == 0 || board.BlowsLeft() == 0 || board.IsOpen(at.x, at.y))
        throw Refusal(400, "There is nothing to open");
    // Counted before any shell opens, so that the lines this blow completes can be told from the
    // older ones.
    const std::size_t linesBefore = board.FullLines().size();
    BingoKnockCellRespDto knock;
    // Hammers are taken before a shell opens; if there are too few, the refusal leaves the stored
    // board as it was.
    knock.assets = {TakeHammers(caller, board)};
    knock.bingoHammerCount = knock.assets[0].leftInTime;
    BingoCellPos where;
    where.x = at.x;
    where.y = at.y;
    knock.rewardCells = {OpenShell(board, where, BingoCellData::Opened)};
    // Starts at 1 because the shell that was hit counts as the first.
    for (int more = 1; more < Rules().openedByKnock; ++more)
        knock.rewardCells.push_back(OpenShell(board, AnyHidden(board), BingoCellData::Bonus));
    std::vector<BingoLineCellData> lines = board.FullLines();
    knock.totalLineCount = static_cast<std::int32_t>(lines.size());
    for (BingoLineCellData& line : lines) {
        // A full line that holds a shell opened just now can't have been full before, so it is
        // new.
        const bool isNew = std::ranges::any_of(line.posList, [&](const BingoCellPos& pos) {
            return std::ranges::any_of(knock.rewardCells, [&](const BingoCellData& cell) {
                return cell.pos.x == pos.x && cell.pos.y == pos.y;
            });
        });
        if (isNew) knock.lineCells.push_back(std::move(line));
    }
    // Moving lines out above emptied some of them but took none away, so the size still counts all
    // full lines.
    const auto newLines = static_cast<int>(lines.size() - linesBefore);
    const int points = (Rules().points.knock + newLines * Rules().points.line) * board.useNum;
    knock.currentPoint =
        MiniGames::AddPoints(caller, "bingo", points, fmt::format("{}.{}", board.number, board.cells.size()));
    knock.remainBingoCount = board.BlowsLeft();
    // Until here the opened shells are in the local copy alone.
    KeepBoard(caller, board);
    return knock;
}

BingoResetCellRespDto Reset(Caller& caller, const BingoResetReq& ask) {
    constexpr int Many = 10;
    MiniGames::MustBeOpen(caller, "bingo");
    if (ask.useNum != 1 && ask.useNum != Many) throw Refusal(400, "One hammer, or ten");
    const std::int64_t hammers = Assets::Get(caller, fmt::format("mt.{}", Hammer)).leftInTime;
    // A board played with ten needs 10 * 8 = 80 hammers in hand. None are taken here; Knock takes
    // them blow by blow.
    if (ask.useNum == Many && hammers < Many * Blows)
        throw Refusal(MiniGameApi::NotEnough, "The hammers don't suffice for a board");
    BingoBoard board;
    // The number goes on from the last board, so codes of the new board differ from the old ones.
    // The list of claimed lines starts empty.
    board.number = BoardOf(caller).number + 1;
    board.useNum = ask.useNum;
    board.begun = caller.Milliseconds();
    KeepBoard(caller, board);
    // StateOf reads the stored board, so this has to follow KeepBoard.
    const BingoGameInfoDto state = StateOf(caller);
    return {hammers, 0, board.useNum, {}, state.lineRewards};
}

BingoGetLineRewardRespDto ClaimLines(Caller& caller, const Nothing&) {
    BingoBoard board = BoardOf(caller);
    BingoGetLineRewardRespDto claimed;
    // Collects every reward that can be received and isn't claimed yet, so one request may take
    // several. Nothing is granted here: the reward texts and their codes go back in the answer.
    for (const BinGuoLineRewardData& line : StateOf(caller).lineRewards) {
        if (line.claimStatus != BinGuoLineRewardData::CanReceive) continue;
        claimed.rewards.push_back(Times(line.rewards, board.useNum));
        claimed.codes.push_back(fmt::format("bingo.{}.{}", board.begun, line.lineRewardIndex));
        board.claimed.push_back(line.lineRewardIndex);
    }
    if (claimed.rewards.empty()) throw Refusal(MiniGameApi::AlreadyTaken, "There is nothing to take");
    KeepBoard(caller, board);
    // Read again after the board is kept, so that the rewards just taken show as received.
    const BingoGameInfoDto state = StateOf(caller);
    claimed.currentPoint = state.currentPoint;
    claimed.bingoHammerCount = state.bingoHammer;
    claimed.lineRewards = state.lineRewards;
    return claimed;
}

std::optional<BingoGameInfoDto> EnterBingo(Caller& caller, const Nothing&) {
    return StateOf(caller);
}

const Serve enterBingo(MiniGameApi::GetBingoGameInfo, EnterBingo), knock(MiniGameApi::KnockBingoCell, Knock),
    reset(MiniGameApi::ResetBingoCell, Reset), claim(MiniGameApi::ReceiveLineRewards, ClaimLines);

}  // namespace
}  // namespace kelvrax::server
