/*
 * Moves puzzle pieces by drag: one is lifted from the board or from the stock below, follows the
 * finger as a cube on the drag layer, and goes to the server as one move when dropped. Lift fills
 * held_, cube_ and hover_, Follow keeps hover_ current, Drop starts Settle, and Settle empties the
 * hand. While isSettling_ is set, no other piece can be lifted and the same puzzle isn't redrawn.
 * The steps of a drag look the puzzle up by its id each time, as it may have changed or gone in
 * between.
 */
#include "events/puzzle/PuzzleTable.h"

#include "engine/base/Clock.h"
#include "engine/base/While.h"
#include "events/puzzle/GalaPuzzleController.h"
#include "ui/OpenUIForm.h"
#include "ui/ShowChanges.h"
#include "ui/dialogs/Confirm.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {

using Controller = GalaPuzzleController;

namespace {

// Works on the id alone and touches no table, so it can run on while the refused piece flies back
// or another puzzle is shown.
Task<> ShowNews(std::int64_t puzzle) {
    co_await TellPlayer("Tips", "The puzzle has been updated. Please select a placement again.", "Confirm");
    co_await Controller::RefreshPuzzleFromServer(puzzle);
}

}  // namespace

void PuzzleTable::OnInit() {
    Click(btnTabPersonal, [this] { SetTabState(false); });
    Click(btnTabGuild, [this] { SetTabState(true); });
    // The dragged cube lies under the finger; if its layer took touches, it would get in the way
    // of what is below.
    dragLayer.SetTouchable(false);
    auto& touch = grid.GetNode().GetOrAdd<engine::PointerEvents>();
    touch.beginDrag = [this](const PointerEvent& finger) { LiftFromBoard(finger); };
    touch.drag = [this](const PointerEvent& finger) { Follow(finger); };
    touch.endDrag = [this](const PointerEvent& finger) { Drop(finger); };
}

void PuzzleTable::OnShow() {
    held_.reset();
    // Lets the first drop pass IsTooSoon even if the clock still stands at 0: 0 - (-1) is 1.
    lastDrop_ = -1;
    SetTabState(isGuildTabSelected_);
}

void PuzzleTable::Show(const GalaPuzzleDto& puzzle) {
    const bool isSame = puzzle.id == puzzle_;
    if (isSettling_ && isSame) return;  // shown when the piece lies
    // The hand keeps its piece only for the same puzzle with the same cells. Otherwise the place
    // it came from or the one below it may no longer be right.
    if (held_ && !(isSame && puzzle.grid == cells_)) {
        if (cube_) cube_->Hide();
        // Settle still reads held_ after its waits, so during a move only the cube is hidden and
        // Settle empties the hand itself.
        if (!isSettling_) held_.reset();
        grid.ClearPreview();
    }
    puzzle_ = puzzle.id.value_or(0);
    cells_ = puzzle.grid;
    grid.Show(puzzle, held_ ? held_->id : 0);
    ShowFragments();
}

// ---- the pieces below

void PuzzleTable::SetTabState(bool isGuild) {
    // OnShow passes the old choice through here, so a player who no longer leads the guild falls
    // back to the personal tab.
    isGuildTabSelected_ = isGuild && Controller::IsGuildLeader();
    btnTabGuild.GetNode().SetActive(Controller::IsGuildLeader());
    tabGuildOn.SetActive(isGuildTabSelected_);
    tabPersonalOn.SetActive(!isGuildTabSelected_);
    ShowFragments();
    RefreshBackpack();
}

void PuzzleTable::RefreshBackpack() {
    Run(isGuildTabSelected_ ? Controller::RefreshGuildBackpack() : Controller::RefreshFragments());
}

void PuzzleTable::ShowFragments() {
    if (held_) return;  // the finger would lose its piece
    std::vector<PuzzleFragments> all;
    for (int type = 1; type <= GalaPuzzleDto::Types; ++type) all.push_back({type, CountOf(type)});
    ShowChanges(fragmentItems, all);
}

int PuzzleTable::CountOf(int type) const {
    return isGuildTabSelected_ ? Controller::GetGuildFragmentCount(type) : Controller::GetFragmentCount(type);
}

// ---- into the hand

const GalaPuzzleDto* PuzzleTable::Puzzle() const {
    return Controller::FindPuzzleById(puzzle_);
}

bool PuzzleTable::MayLift() const {
    if (!Controller::CanOperatePuzzleBoard()) {
        ShowTip(Controller::ResolveApiErrorTipKey(GalaPuzzleCode::ActivityInDelayClose));
        return false;
    }
    const GalaPuzzleDto* puzzle = Puzzle();
    return !isSettling_ && puzzle && puzzle->status == 0 && Controller::IsPuzzleUnlocked(*puzzle);
}

void PuzzleTable::LiftFragment(int type, const PointerEvent& finger) {
    // The count is asked first, so a drag on an empty stock brings no tip from MayLift.
    if (CountOf(type) < 1 || !MayLift()) return;
    float right = 0, down = 0;  // the finger holds the middle
    for (const PuzzleCell& cell : GalaPuzzleDto::ShapeOf(type)) {
        right = std::max(right, static_cast<float>(cell.col + 1));
        down = std::max(down, static_cast<float>(cell.row + 1));
    }
    // One step along both axes, in world units and with the board's own directions. A shape 2 wide
    // and 3 high gets a grip of -1 cell across and -1.5 cells down, which puts its middle under
    // the finger.
    const Vec2 cell = grid.CornerOf({1, 1}) - grid.CornerOf({0, 0}), grip = cell * Vec2{-right / 2, -down / 2};
    Lift({.type = type, .start = ToWorld(finger) + grip, .grip = grip}, "");
}

void PuzzleTable::LiftFromBoard(const PointerEvent& finger) {
    const GalaPuzzleDto* puzzle = Puzzle();
    if (!puzzle) return;
    const Vec2 half = (grid.CornerOf({1, 1}) - grid.CornerOf({0, 0})) * 0.5f;
    const PointerEvent began{.position = finger.began, .moved = {}, .began = finger.began};
    // CellNear is given a corner, as in Follow, so half a cell comes off: a press in the middle of
    // a cell lands right on that cell's corner. The press counts, not where the finger is by now.
    const GalaPuzzlePlacementDto* piece = puzzle->At(grid.CellNear(ToWorld(began) - half));
    if (!piece || !MayLift() || !Controller::CanOperatePlacement(*piece)) return;
    const Vec2 corner = grid.CornerOf(piece->Anchor());
    Lift({piece->fragmentType, piece->id, piece->Anchor(), corner, corner - ToWorld(began)}, piece->memberName);
    grid.Show(*puzzle, piece->id);
}

void PuzzleTable::Lift(Piece piece, const std::string& name) {
    held_ = piece;
    hover_ = {};
    cube_ = ShowItem<GalaPuzzleCubeItem>(GalaPuzzleCubeItem::IdOf(piece.type), dragLayer,
                                         PuzzleCube{.type = piece.type, .name = name});
    if (cube_) cube_->PutCorner(piece.start);
}

Vec2 PuzzleTable::ToWorld(const PointerEvent& finger) const {
    return grid.GetNode().WorldMatrix() * grid.GetNode().Get<engine::PointerEvents>()->ToLocal(finger.position);
}

// Only what lies on the board can be put there.
bool PuzzleTable::IsOverBackpack(const PointerEvent& finger) const {
    const Vec2 at = ToWorld(finger);
    const engine::Rect area = backpackDropArea.LocalRect();
    // Two opposite corners are enough only while the area is neither turned nor mirrored.
    const Vec2 low = backpackDropArea.WorldMatrix() * Vec2{area.x, area.y},
               high = backpackDropArea.WorldMatrix() * Vec2{area.Right(), area.Top()};
    return held_->id && at.x > low.x && at.x < high.x && at.y > low.y && at.y < high.y;
}

void PuzzleTable::Follow(const PointerEvent& finger) {
    const GalaPuzzleDto* puzzle = Puzzle();
    if (!held_ || !cube_ || isSettling_ || !puzzle) return;
    cube_->PutCorner(ToWorld(finger) + held_->grip);
    hover_ = IsOverBackpack(finger) ? PuzzleCell{} : grid.CellNear(cube_->Corner());
    if (hover_.IsOnBoard())
        grid.Preview(held_->type, hover_, puzzle->CanPlace(held_->type, hover_, held_->id));
    else
        grid.ClearPreview();
}

// ---- and out of it

void PuzzleTable::Drop(const PointerEvent& finger) {
    if (!held_ || isSettling_) return;
    grid.ClearPreview();
    Run(Settle(IsOverBackpack(finger)));
    // Set after Settle has started, because IsTooSoon measures from the drop before this one; set
    // earlier, the difference would be about 0 and the move would be turned down. Drops that move
    // nothing count too.
    lastDrop_ = engine::Clock::RealNow();
}

bool PuzzleTable::MayMove(bool isPutAway) const {
    const GalaPuzzleDto* puzzle = Puzzle();
    if (!puzzle) return false;
    if (!isPutAway)
        return hover_.IsOnBoard() && hover_ != held_->from && puzzle->CanPlace(held_->type, hover_, held_->id);
    // The piece may have left the board since it was lifted.
    const GalaPuzzlePlacementDto* piece = puzzle->Find(held_->id);
    return piece && (isGuildTabSelected_ ? Controller::CanOperatePlacement(*piece)
                                         : Controller::CanRemoveToPersonalBackpack(*piece));
}

// One move a second.
bool PuzzleTable::IsTooSoon() const {
    constexpr int UITipsHigher = 1113;
    if (engine::Clock::RealNow() - lastDrop_ >= 1) return false;
    OpenUIForm(UITipsHigher, UITipPro{.Content = "You are performing actions too frequently. Please try placing the "
                                                 "puzzle piece again later.",
                                      .Time = 1,
                                      .IsNeedPrefix = true});
    return true;
}

// The piece goes where it was dropped, or flies back. Then the next one can be lifted.
Task<> PuzzleTable::Settle(bool isPutAway) {
    engine::While settling(isSettling_);
    // MayMove comes first, so a drop that would change nothing brings no tip about haste.
    const bool isAsked = MayMove(isPutAway) && !IsTooSoon();
    int code = 0;
    if (isAsked) code = co_await Move(isPutAway);
    if (code) Refused(code);
    if (!isAsked || code)
        co_await Slide(held_->start, 0.25f);
    else if (!isPutAway)
        co_await Slide(grid.CornerOf(hover_), 0.18f);
    if (isAsked) RefreshBackpack();
    if (cube_) cube_->Hide();
    held_.reset();
    // Has to end before onLetGo: while settling, Show returns at once for the same puzzle. The
    // hand is empty by then too, or ShowFragments would skip the pieces.
    settling.End();
    if (onLetGo) onLetGo();
}

Task<int> PuzzleTable::Move(bool isPutAway) {
    int code = 0;
    if (isPutAway && isGuildTabSelected_)
        code = co_await Controller::MoveToGuildBackpack(puzzle_, held_->id);
    else if (isPutAway)
        code = co_await Controller::RemoveFragment(puzzle_, held_->id);
    else if (held_->id)
        code = co_await Controller::MoveFragment(puzzle_, held_->id, hover_);
    else
        code = co_await Controller::PlaceFragment(puzzle_, held_->type, hover_, isGuildTabSelected_);
    co_return code;
}

void PuzzleTable::Refused(int code) const {
    // CanPlace allowed the move here but the server didn't, so this board is probably behind. It
    // is loaded again instead of showing the plain error.
    if (code != GalaPuzzleCode::PlacementOverlap && code != GalaPuzzleCode::PlacementPositionInvalid)
        return Controller::ShowApiError(code);
    ShowNews(puzzle_).Start();
}

Task<> PuzzleTable::Slide(Vec2 corner, float seconds) {
    if (!cube_) co_return;
    // The node's position need not be the cube's corner, so the way between the corners is added
    // to it.
    const Vec2 way = corner - cube_->Corner();
    const engine::Vec3 end = cube_->GetNode().WorldPosition() + engine::Vec3{way.x, way.y, 0};
    // Tween and wait both run in real time, so they end together whatever the speed of the game.
    Tweens().Register(engine::Tween::Move(cube_->GetNode(), end, seconds).SetRealTime());
    co_await engine::RealSeconds(seconds);
}

}  // namespace kelvrax
