/*
 * Decides where a piece may lie on a puzzle's board, how much of the board is covered, and when a
 * puzzle is open or complete. The tests add a shape's offsets to an anchor cell to get the cells
 * that a piece takes. The board is known in two ways: WhyNot reads occupied cells from the grid
 * that was sent, while At, CoveredCells and FilledPositions work from the placements. Nothing here
 * compares the two, so a caller that changes one without the other gets answers that disagree.
 */
#include "net/guild/GuildPuzzle.h"

#include <algorithm>

namespace kelvrax {
namespace {

using Shape = std::vector<PuzzleCell>;
// ShapeOf reads entry type - 1, so the order fixes which number means which shape. Offsets are
// {row, col}, and each shape contains {0, 0}, so a piece covers its own anchor.
const Shape Shapes[] = {{{0, 0}, {0, 1}, {0, 2}, {0, 3}},  // a bar
                        {{0, 0}, {1, 0}, {0, 1}, {1, 1}},  // a square
                        {{0, 0}, {1, 0}, {2, 0}, {2, 1}},  // a foot
                        {{0, 0}, {1, 0}, {1, 1}, {2, 1}},  // a step
                        {{0, 0}, {1, 0}, {1, 1}},          // a corner
                        {{0, 0}, {0, 1}, {1, 0}, {1, 1}, {2, 0}, {2, 1}}};

// Counts row by row: {2, 3} is 2 * 6 + 3 = 15. Check IsOnBoard first, since {1, -1} would give 5,
// a cell of the row above.
std::size_t IndexOf(const PuzzleCell& cell) {
    return static_cast<std::size_t>(cell.row * GalaPuzzleDto::Cols + cell.col);
}
PuzzleCell Plus(const PuzzleCell& anchor, const PuzzleCell& offset) {
    return {anchor.row + offset.row, anchor.col + offset.col};
}
bool Covers(int type, const PuzzleCell& anchor, const PuzzleCell& cell) {
    return std::ranges::any_of(GalaPuzzleDto::ShapeOf(type),
                               [&](const PuzzleCell& offset) { return Plus(anchor, offset) == cell; });
}
bool Overlap(int type, const PuzzleCell& anchor, int other, const PuzzleCell& otherAnchor) {
    return std::ranges::any_of(GalaPuzzleDto::ShapeOf(type), [&](const PuzzleCell& offset) {
        return Covers(other, otherAnchor, Plus(anchor, offset));
    });
}

}  // namespace

bool PuzzleCell::IsOnBoard() const {
    return row >= 0 && row < GalaPuzzleDto::Rows && col >= 0 && col < GalaPuzzleDto::Cols;
}

bool GalaPuzzlePlacementDto::Covers(const PuzzleCell& cell) const {
    // The qualified name reaches the free helper; a plain Covers would find this method instead.
    return kelvrax::Covers(fragmentType, Anchor(), cell);
}

std::span<const PuzzleCell> GalaPuzzleDto::ShapeOf(int type) {
    // Types count from 1. The empty span lets callers loop over an unknown type without a test of
    // their own.
    if (type < 1 || type > Types) return {};
    return Shapes[type - 1];
}

const GalaPuzzlePlacementDto* GalaPuzzleDto::Find(std::int64_t placement) const {
    const auto found = std::ranges::find(placements, placement, &GalaPuzzlePlacementDto::id);
    // Points into placements, so it is good only until that vector changes.
    return found == placements.end() ? nullptr : &*found;
}

const GalaPuzzlePlacementDto* GalaPuzzleDto::At(const PuzzleCell& cell) const {
    const auto found =
        std::ranges::find_if(placements, [&](const GalaPuzzlePlacementDto& piece) { return piece.Covers(cell); });
    return found == placements.end() ? nullptr : &*found;
}

int GalaPuzzleDto::GetInitialCellFragmentType(const PuzzleCell& cell) const {
    const auto found = std::ranges::find(initialCells, cell, &PuzzleSpot::Cell);
    return found == initialCells.end() ? 0 : found->Type();
}

GalaPuzzleDto::Hindrance GalaPuzzleDto::WhyNot(int type, const PuzzleCell& anchor, std::int64_t moving) const {
    // Without this line an unknown type would pass the loops below with no cell to check, and come
    // out as None.
    if (ShapeOf(type).empty()) return Outside;
    // All cells are tested before the next loop, because IndexOf needs them on the board.
    for (const PuzzleCell& offset : ShapeOf(type))
        if (!Plus(anchor, offset).IsOnBoard()) return Outside;
    for (const PuzzleCell& offset : ShapeOf(type)) {
        const PuzzleCell cell = Plus(anchor, offset);
        // The moving piece's own cells count as free, so it can shift by one cell. A grid that is
        // too short counts as occupied: with an empty grid nothing fits.
        const bool isFree = IndexOf(cell) < grid.size() && (grid[IndexOf(cell)] == 0 || grid[IndexOf(cell)] == moving);
        if (!isFree || GetInitialCellFragmentType(cell) != 0) return Covered;
    }
    // A spot stays reserved until a piece other than the moving one touches its shape. With a free
    // spot for a square at {0, 0}, a bar at {0, 1} is Reserved, while the square at {0, 0} passes.
    for (const GalaPuzzleRequiredPositionDto& spot : requiredPositions) {
        const bool isTaken = std::ranges::any_of(placements, [&](const GalaPuzzlePlacementDto& piece) {
            return piece.id != moving && Overlap(piece.fragmentType, piece.Anchor(), spot.Type(), spot.Cell());
        });
        const bool isOwn = spot.Type() == type && spot.Cell() == anchor;
        if (!isTaken && !isOwn && Overlap(type, anchor, spot.Type(), spot.Cell())) return Reserved;
    }
    return None;
}

bool GalaPuzzleDto::CanPlaceFragmentAnywhere(int type) const {
    // Anchors on the board are enough, as a piece covers its anchor.
    for (int row = 0; row < Rows; ++row)
        for (int col = 0; col < Cols; ++col)
            if (CanPlace(type, {row, col})) return true;
    return false;
}

std::vector<std::int64_t> GalaPuzzleDto::GridOfPlacements() const {
    std::vector<std::int64_t> cells(Rows * Cols);
    // Where pieces overlap, the later one wins; cells off the board are dropped, since their index
    // could lie outside the vector.
    for (const GalaPuzzlePlacementDto& piece : placements)
        for (const PuzzleCell& offset : ShapeOf(piece.fragmentType))
            if (const PuzzleCell cell = Plus(piece.Anchor(), offset); cell.IsOnBoard()) cells[IndexOf(cell)] = piece.id;
    return cells;
}

int GalaPuzzleDto::CoveredCells() const {
    const std::vector<std::int64_t> cells = GridOfPlacements();
    return static_cast<int>(cells.size()) - static_cast<int>(std::ranges::count(cells, 0));
}

int GalaPuzzleDto::FilledPositions() const {
    return static_cast<int>(std::ranges::count_if(requiredPositions, [&](const GalaPuzzleRequiredPositionDto& spot) {
        return std::ranges::any_of(placements, [&](const auto& piece) { return piece.IsAt(spot); });
    }));
}

bool GalaPuzzleDto::IsPuzzleComplete() const {
    if (difficulty == Normal) return CoveredCells() >= requiredCellCount.value_or(Rows * Cols);
    if (difficulty != Hard && difficulty != Hell) return false;
    // Sorted copies compare the pieces as a bag: {2, 1, 1} matches {1, 1, 2}, but not {1, 2}.
    std::vector<std::int32_t> asked = requiredFragments, laid;
    for (const GalaPuzzlePlacementDto& piece : placements) laid.push_back(piece.fragmentType);
    std::ranges::sort(asked);
    std::ranges::sort(laid);
    // An empty list must not count, or a bare board would be complete at once. Hell also wants
    // each required position filled.
    return !asked.empty() && asked == laid &&
           (difficulty == Hard || FilledPositions() == static_cast<int>(requiredPositions.size()));
}

bool IsPuzzleUnlocked(const std::vector<GalaPuzzleDto>& all, const GalaPuzzleDto& puzzle) {
    constexpr int NormalInitialUnlockCount = 15;
    if (puzzle.unlocked) return *puzzle.unlocked;
    if (puzzle.difficulty != GalaPuzzleDto::Normal) return true;
    const auto complete = std::ranges::count_if(
        all, [](const GalaPuzzleDto& other) { return other.difficulty == GalaPuzzleDto::Normal && other.status > 0; });
    // With 2 normal puzzles complete, 2 + 15 = 17, so those up to index 17 are open.
    return complete + NormalInitialUnlockCount >= puzzle.puzzleIndex;
}

std::string GalaPuzzleSyncCmd::Normalize(std::string_view command) {
    static constexpr std::pair<std::string_view, std::string_view> Others[] = {
        {"place", Place},      {"move", Move},         {"remove", Remove},
        {"take_back", Remove}, {"complete", Complete}, {"to_guild_backpack", ToGuildBackpack}};
    constexpr std::string_view Blank = " \t\r\n";
    // " Move\n" has begin 1 and its last letter at 4, so 4 + 1 - 1 = 4 letters stay. For blank
    // text begin is the size and npos + 1 is 0, which gives an empty string.
    const std::size_t begin = std::min(command.find_first_not_of(Blank), command.size());
    std::string text(command.substr(begin, command.find_last_not_of(Blank) + 1 - begin));
    // The unsigned parameter matters: std::tolower is undefined for negative values other than
    // EOF.
    std::ranges::transform(text, text.begin(), [](unsigned char letter) { return std::tolower(letter); });
    for (const auto& [other, name] : Others)
        if (text == other) return std::string(name);
    return text;
}

}  // namespace kelvrax
