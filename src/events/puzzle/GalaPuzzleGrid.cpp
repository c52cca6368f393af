/*
 * Draws a puzzle's board and converts between cells and places in the world. Show fills one list
 * with the cells and one list per kind with the pieces, both those laid and those still wanted.
 * Preview colours the cells under a piece that is held over the board, and CellNear with CornerOf
 * tell where it would lie. ViewOf finds cells by their number, so it depends on Show adding them
 * row by row.
 */
#include "events/puzzle/GalaPuzzleGrid.h"

#include "events/puzzle/GalaPuzzleController.h"
#include "ui/ShowChanges.h"

namespace kelvrax {

REGISTER_ITEM(GalaPuzzleCubeItem);
REGISTER_ITEM(GalaPuzzleCell);

Vec2 GalaPuzzleCubeItem::Corner() const {
    const engine::Vec3 at = ltNode.WorldPosition();
    return {at.x, at.y};
}
// Moves the whole view by what its corner lacks: with the corner at (100, 50) and (130, 40)
// wanted, the node shifts by (30, -10), wherever its own origin lies.
void GalaPuzzleCubeItem::PutCorner(Vec2 corner) {
    const Vec2 way = corner - Corner();
    GetNode().SetWorldPosition(GetNode().WorldPosition() + engine::Vec3{way.x, way.y, 0});
}

void GalaPuzzleCubeItem::OnShow() {
    const PuzzleCube& piece = Data();
    const auto column = static_cast<float>(piece.at.col), row = static_cast<float>(piece.at.row);
    // Rows count downwards while y grows upwards, hence the minus: row 2, column 1 is at (153,
    // -306).
    cube.MakeFrame().anchored = {GalaPuzzleGrid::CellStep * column, -GalaPuzzleGrid::CellStep * row};
    enableGo.SetActive(piece.isLaid);
    disableGo.SetActive(!piece.isLaid);
    playerNameRoot.SetActive(!piece.name.empty());
    textName.SetPlain(piece.name);
    // Hidden by alpha, so the node itself stays active.
    GetNode().SetAlpha(piece.isHidden ? 0 : 1);
    GetNode().SetScale(piece.scale);
}

void GalaPuzzleCell::OnShow() {
    enable.SetActive(Data().initialType != 0);
    // Kind 0 has no material, so the picture is left alone; its node was switched off just before.
    if (const int material = GalaPuzzleController::GetFragmentMaterialId(Data().initialType))
        Markup::Set(imgPiece, "src", fmt::format("item.{}", material));
    ClearPreview();
}
void GalaPuzzleCell::SetPreview(bool fits) {
    // Cells covered from the start take no colour, whether the piece fits or not.
    const bool isFree = Data().initialType == 0;
    yellow.SetActive(isFree && fits);
    red.SetActive(isFree && !fits);
}
void GalaPuzzleCell::ClearPreview() {
    yellow.SetActive(false);
    red.SetActive(false);
}

// ---- the board

void GalaPuzzleGrid::OnInit() {
    for (int type = 0; type < GalaPuzzleDto::Types; ++type) {
        // Binds "cubesA", "cubesB" and so on. Places here count from 0, so kind 1 is in cubes_[0].
        const std::string id = std::string("cubes") + static_cast<char>('A' + type);
        cubes_[type] = &Bind<List<PuzzleCube>>(id);
    }
}

void GalaPuzzleGrid::Show(const GalaPuzzleDto& puzzle, std::int64_t hidden) {
    std::vector<PuzzleCellLook> cells;
    for (int row = 0; row < GalaPuzzleDto::Rows; ++row)
        for (int col = 0; col < GalaPuzzleDto::Cols; ++col)
            cells.push_back({puzzle.GetInitialCellFragmentType({row, col})});
    ShowChanges(cellContainer, cells);

    std::vector<PuzzleCube> cubes[GalaPuzzleDto::Types];  // each kind has a list of its own
    const auto add = [&cubes](PuzzleCube cube) {
        // Pieces without a shape are dropped before their kind is used as a place; kind 0 would
        // give -1.
        if (!GalaPuzzleDto::ShapeOf(cube.type).empty()) cubes[cube.type - 1].push_back(std::move(cube));
    };
    for (const GalaPuzzleRequiredPositionDto& spot : puzzle.requiredPositions) {
        const bool isFilled = std::ranges::any_of(puzzle.placements, [&](const GalaPuzzlePlacementDto& piece) {
            // The piece in the player's hand doesn't fill its spot, so the spot shows as waiting
            // while the piece is carried.
            return piece.IsAt(spot) && piece.id != hidden;
        });
        if (!isFilled) add({.type = spot.Type(), .at = spot.Cell(), .isLaid = false});
    }
    // The carried piece keeps its cube, only hidden.
    for (const GalaPuzzlePlacementDto& piece : puzzle.placements)
        add({.type = piece.fragmentType,
             .at = piece.Anchor(),
             .name = piece.memberName,
             .isHidden = piece.id == hidden});
    for (int type = 0; type < GalaPuzzleDto::Types; ++type) ShowChanges(*cubes_[type], cubes[type]);
}

GalaPuzzleCell* GalaPuzzleGrid::ViewOf(const PuzzleCell& cell) const {
    const std::vector<View*> views = cellContainer.Views();
    // Cell (2, 1) is view 2 * Cols + 1. Cells off the board, or without a view yet, give null.
    const auto place = static_cast<std::size_t>(cell.row * GalaPuzzleDto::Cols + cell.col);
    return cell.IsOnBoard() && place < views.size() ? static_cast<GalaPuzzleCell*>(views[place]) : nullptr;
}

void GalaPuzzleGrid::Preview(int type, const PuzzleCell& anchor, bool fits) {
    // Clears first, or the cells of the last position would stay coloured. Parts of the shape that
    // reach past the edge are skipped.
    ClearPreview();
    for (const PuzzleCell& offset : GalaPuzzleDto::ShapeOf(type))
        if (GalaPuzzleCell* cell = ViewOf({anchor.row + offset.row, anchor.col + offset.col})) cell->SetPreview(fits);
}
void GalaPuzzleGrid::ClearPreview() {
    for (View* cell : cellContainer.Views()) static_cast<GalaPuzzleCell*>(cell)->ClearPreview();
}

Vec2 GalaPuzzleGrid::CornerOf(const PuzzleCell& cell) const {
    const engine::Rect board = fragmentContainer.LocalRect();
    // Counts from the upper left corner of the container: row 1, column 2 is 306 to the right and
    // 153 down, and the matrix then turns that into world coordinates.
    const Vec2 corner{board.x + CellStep * static_cast<float>(cell.col),
                      board.Top() - CellStep * static_cast<float>(cell.row)};
    return fragmentContainer.WorldMatrix() * corner;
}

PuzzleCell GalaPuzzleGrid::CellNear(Vec2 corner) const {
    const Vec2 first = CornerOf({0, 0}), last = CornerOf({GalaPuzzleDto::Rows - 1, GalaPuzzleDto::Cols - 1});
    // Measures against the corners of the first and last cell, so the board's scale on the screen
    // cancels out. A corner 1.4 cells to the right of the first one rounds to column 1.
    const long col = std::lround((corner.x - first.x) / (last.x - first.x) * (GalaPuzzleDto::Cols - 1)),
               row = std::lround((corner.y - first.y) / (last.y - first.y) * (GalaPuzzleDto::Rows - 1));
    // One cell of overhang is forgiven: column -1 becomes 0 and Cols becomes Cols - 1, while -2
    // gives a default cell.
    if (col < -1 || col > GalaPuzzleDto::Cols || row < -1 || row > GalaPuzzleDto::Rows) return {};
    return {static_cast<int>(std::clamp(row, 0L, GalaPuzzleDto::Rows - 1L)),
            static_cast<int>(std::clamp(col, 0L, GalaPuzzleDto::Cols - 1L))};
}

}  // namespace kelvrax
