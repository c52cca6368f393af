// The guild's puzzles: one board at a time, the others above it, and below it the pieces that can be dragged there.
#include "engine/base/While.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "events/gala/GalaI18n.h"
#include "events/puzzle/GalaPuzzleController.h"
#include "events/puzzle/GalaPuzzleGrid.h"
#include "events/puzzle/GalaPuzzleItems.h"
#include "framework/events/ChatEvents.h"
#include "social/guild/GuildControl.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UIDialog.h"
#include "ui/dialogs/UITip.h"
#include "ui/events/EventForm.h"
#include "ui/home/DotView.h"
#include "ui/items/DropDown.h"

namespace kelvrax {
namespace {

using Controller = GalaPuzzleController;
using engine::PointerEvent;

struct HeldPiece {
    int type = 0;
    std::int64_t id = 0;  // 0: it didn't lie on the board
    PuzzleCell from;
    Vec2 start;  // of its corner, in the world
    Vec2 grip;   // from the finger to there
};

class GalaPuzzle final : public EventForm<> {
    UI_NODE(Button, btnRule);
    UI_NODE(Button, btnTask);
    UI_NODE(DotView, taskRedPoint);
    UI_NODE(Button, btnDifficultySelect);
    UI_NODE(Label, difficultySelectLabel);
    UI_NODE(Node, difficultyArrowUp);
    UI_NODE(Node, difficultyArrowDown);
    UI_NODE(Button, difficultyFilterMask);
    UI_NODE(List<DropDownChoice>, dropDownPanel);
    UI_NODE(engine::Toggle, showSubmittableOnly);
    UI_NODE(Button, btnPrev);
    UI_NODE(Button, btnNext);
    UI_NODE(List<PuzzleStage>, stageLayout);
    UI_NODE(Label, puzzleTitleText);
    UI_NODE(Label, progressText);
    UI_NODE(List<PuzzleTypeCount>, typeItems);
    UI_NODE(List<StarBox>, rewardLayout);
    UI_NODE(Button, btnClaimGrey);
    UI_NODE(Button, btnClaimReward);
    UI_NODE(GalaPuzzleGrid, grid);
    UI_NODE(Node, backpackDropArea);
    UI_NODE(Button, btnTabPersonal);
    UI_NODE(Button, btnTabGuild);
    UI_NODE(Node, tabPersonalOn);
    UI_NODE(Node, tabGuildOn);
    UI_NODE(List<PuzzleFragments>, fragmentItems);
    UI_NODE(Node, dragLayer);

    std::string Event() const override { return Controller::Event; }
    void OnInit() override;
    void OnOpen() override;
    void OnRefresh() override { Draw(); }
    Task<> Load();

    // which puzzle
    void ApplyFilter();
    std::vector<const GalaPuzzleDto*> Filtered() const;
    const GalaPuzzleDto* Current() const { return Controller::GetCurrentPuzzle(currentPuzzleIndex_); }
    void InitDefaultPuzzle();
    void SwitchToPuzzleIndex(int puzzleIndex);
    void Step(int way);
    void ChooseDifficulty(int difficulty);
    void ShowChoices(bool isOpen);

    // what is shown
    void Draw();
    void DrawStages();
    void ScrollToCurrent();
    void DrawProgress(const GalaPuzzleDto& puzzle);
    void DrawReward(const GalaPuzzleDto& puzzle);
    void DrawFragments();
    void SetTabState(bool isGuild);
    Task<> Claim();

    // the piece in the player's hand
    bool MayLift() const;
    Vec2 ToWorld(const PointerEvent& finger) const;
    void LiftFragment(int type, const PointerEvent& finger);
    void LiftFromBoard(const PointerEvent& finger);
    void Lift(HeldPiece piece, const std::string& name);
    void Follow(const PointerEvent& finger);
    void Drop(const PointerEvent& finger);
    Task<> Settle(Task<> move);
    Task<> Lay(HeldPiece piece, PuzzleCell to);
    Task<> PutAway(HeldPiece piece);
    Task<> Slide(Vec2 corner, float seconds);
    Task<> FlyBack(HeldPiece piece);
    Task<> Refused(HeldPiece piece, int code);
    void LetGo();
    bool IsTooSoon();

    int currentPuzzleIndex_ = 1, difficultyFilter_ = 0;  // 0: all
    bool isGuildTabSelected_ = false;
    std::optional<HeldPiece> held_;
    Ref<GalaPuzzleCubeItem> cube_;
    PuzzleCell hover_;
    bool isSettling_ = false;
    int drops_ = 0;
    bool isResting_ = false;       // after the last of them
    std::vector<int> filtered_;    // by their index, as they were when the player chose
    std::ptrdiff_t complete_ = 0;  // how many were complete then
};
REGISTER_FORM(GalaPuzzle);

void GalaPuzzle::OnInit() {
    Click(btnRule, [] { OpenUIForm(Controller::Rules); });
    Click(btnTask, [] { OpenUIForm(Controller::Tasks); });
    taskRedPoint.Follow("gala.puzzle.quests");
    Click(btnDifficultySelect, [this] { ShowChoices(!dropDownPanel.GetNode().Active()); });
    Click(difficultyFilterMask, [this] { ShowChoices(false); });
    showSubmittableOnly.SetChanged([this](bool) {
        ApplyFilter();
        Draw();
    });
    Click(btnPrev, [this] { Step(-1); });
    Click(btnNext, [this] { Step(1); });
    Click(btnClaimGrey, [] { ShowTip("Complete the puzzle to claim the reward."); });
    Click(btnClaimReward, &GalaPuzzle::Claim);
    Click(btnTabPersonal, [this] { SetTabState(false); });
    Click(btnTabGuild, [this] { SetTabState(true); });
    dragLayer.SetTouchable(false);
    auto& touch = grid.GetNode().GetOrAdd<engine::PointerEvents>();
    touch.beginDrag = [this](const PointerEvent& finger) { LiftFromBoard(finger); };
    touch.drag = [this](const PointerEvent& finger) { Follow(finger); };
    touch.endDrag = [this](const PointerEvent& finger) { Drop(finger); };
}

void GalaPuzzle::OnOpen() {
    if (GuildControl::GuildId() <= 0) {
        ShowTip("You are not in any guild. Please join a guild first.");
        return Close("");
    }
    held_.reset();
    isSettling_ = isResting_ = false;
    difficultyFilter_ = 0;
    ShowChoices(false);
    InitDefaultPuzzle();
    ApplyFilter();
    EventForm::OnOpen();
    SetTabState(isGuildTabSelected_);
    On<ConnectSuccessEventArgs>([this](const ConnectSuccessEventArgs&) {  // news may have been missed
        if (const GalaPuzzleDto* puzzle = Current()) Run(Controller::RefreshPuzzleFromServer(puzzle->id.value_or(0)));
    });
    Run(Load());
}

Task<> GalaPuzzle::Load() {
    co_await Controller::FetchPuzzles();
    InitDefaultPuzzle();
    ApplyFilter();
    Draw();
    co_await Controller::RefreshGuildBackpack();
    ScrollToCurrent();
}

// ---- which puzzle

void GalaPuzzle::InitDefaultPuzzle() {
    const std::vector<GalaPuzzleDto>& all = Controller::GetPuzzles();
    if (all.empty()) return;
    const auto isOpen = [](const GalaPuzzleDto& puzzle) {
        return puzzle.status == 0 && Controller::IsPuzzleUnlocked(puzzle);
    };
    const bool isAllDone = std::ranges::all_of(all, [](const GalaPuzzleDto& puzzle) { return puzzle.status > 0; });
    auto first = std::ranges::find_if(all, isOpen);
    if (isAllDone) first = std::ranges::find_if(all, Controller::IsPuzzleRewardClaimable);
    if (first == all.end()) first = std::ranges::max_element(all, {}, &GalaPuzzleDto::puzzleIndex);
    currentPuzzleIndex_ = first->puzzleIndex;
}

std::ptrdiff_t CountComplete() {
    return std::ranges::count_if(Controller::GetPuzzles(),
                                 [](const GalaPuzzleDto& puzzle) { return puzzle.status > 0; });
}

// Not after each piece: the puzzle would go from under the player's hand as soon as nothing else fits into it.
void GalaPuzzle::ApplyFilter() {
    complete_ = CountComplete();
    filtered_.clear();
    for (const GalaPuzzleDto& puzzle : Controller::GetPuzzles())
        if ((difficultyFilter_ == 0 || puzzle.difficulty == difficultyFilter_) &&
            (!showSubmittableOnly.Value() || Controller::IsPuzzleSubmittable(puzzle)))
            filtered_.push_back(puzzle.puzzleIndex);
    std::ranges::sort(filtered_);
}

std::vector<const GalaPuzzleDto*> GalaPuzzle::Filtered() const {
    std::vector<const GalaPuzzleDto*> shown;
    for (const int puzzleIndex : filtered_)
        if (const GalaPuzzleDto* puzzle = Controller::GetCurrentPuzzle(puzzleIndex)) shown.push_back(puzzle);
    return shown;
}

void GalaPuzzle::SwitchToPuzzleIndex(int puzzleIndex) {
    const GalaPuzzleDto* puzzle = Controller::GetCurrentPuzzle(puzzleIndex);
    if (!puzzle || !Controller::IsPuzzleUnlocked(*puzzle))
        return ShowTip("Please complete the previously unlocked puzzles.");
    currentPuzzleIndex_ = puzzleIndex;
    Draw();
    ScrollToCurrent();
    Run(Controller::RefreshPuzzleFromServer(puzzle->id.value_or(0)));
}

void GalaPuzzle::Step(int way) {
    const std::vector<const GalaPuzzleDto*> shown = Filtered();
    const auto at = std::ranges::find(shown, currentPuzzleIndex_, &GalaPuzzleDto::puzzleIndex) - shown.begin() + way;
    if (at >= 0 && at < static_cast<int>(shown.size()))
        SwitchToPuzzleIndex(shown[static_cast<std::size_t>(at)]->puzzleIndex);
}

void GalaPuzzle::ChooseDifficulty(int difficulty) {
    difficultyFilter_ = difficulty;
    ApplyFilter();
    ShowChoices(false);
    Draw();
    ScrollToCurrent();
}

void GalaPuzzle::ShowChoices(bool isOpen) {
    std::vector<DropDownChoice> choices;
    for (int difficulty = 0; difficulty <= GalaPuzzleDto::Hell; ++difficulty)
        choices.push_back({.text = difficulty ? GalaI18n::GetDifficultyName(difficulty) : Texts::Get("Equip/All"),
                           .chosen = difficulty == difficultyFilter_,
                           .choose = [this, difficulty] { ChooseDifficulty(difficulty); }});
    difficultySelectLabel.SetPlain(choices[static_cast<std::size_t>(difficultyFilter_)].text);
    dropDownPanel.Show(choices);
    dropDownPanel.GetNode().SetActive(isOpen);
    difficultyFilterMask.GetNode().SetActive(isOpen);
    difficultyArrowUp.SetActive(!isOpen);
    difficultyArrowDown.SetActive(isOpen);
}

// ---- what is shown

void GalaPuzzle::Draw() {
    if (!held_ && complete_ != CountComplete()) ApplyFilter();
    const std::vector<const GalaPuzzleDto*> shown = Filtered();
    const bool isShown = std::ranges::count(shown, currentPuzzleIndex_, &GalaPuzzleDto::puzzleIndex) > 0;
    const auto open =
        std::ranges::find_if(shown, [](const auto* puzzle) { return Controller::IsPuzzleUnlocked(*puzzle); });
    if (!isShown && !shown.empty()) currentPuzzleIndex_ = (open == shown.end() ? shown.front() : *open)->puzzleIndex;
    DrawStages();
    DrawFragments();
    const GalaPuzzleDto* puzzle = Current();
    if (!puzzle) return;
    puzzleTitleText.SetText(GalaI18n::GetPuzzleTitle(puzzle->difficulty, puzzle->puzzleIndex));
    DrawProgress(*puzzle);
    DrawReward(*puzzle);
    grid.Show(*puzzle, held_ ? held_->id : 0);
}

void GalaPuzzle::DrawStages() {
    const std::vector<const GalaPuzzleDto*> shown = Filtered();
    std::vector<PuzzleStage> stages;
    for (const GalaPuzzleDto* puzzle : shown)
        stages.push_back({.puzzleIndex = puzzle->puzzleIndex,
                          .difficulty = puzzle->difficulty,
                          .isSubmittable = Controller::IsPuzzleSubmittable(*puzzle),
                          .isClaimable = Controller::IsPuzzleRewardClaimable(*puzzle),
                          .isCurrent = puzzle->puzzleIndex == currentPuzzleIndex_,
                          .isUnlocked = Controller::IsPuzzleUnlocked(*puzzle),
                          .choose = [this, index = puzzle->puzzleIndex] { SwitchToPuzzleIndex(index); }});
    stageLayout.Show(stages);
    btnPrev.GetNode().SetActive(!shown.empty() && shown.front()->puzzleIndex != currentPuzzleIndex_);
    btnNext.GetNode().SetActive(!shown.empty() && shown.back()->puzzleIndex != currentPuzzleIndex_);
}

void GalaPuzzle::ScrollToCurrent() {
    engine::Layout::RebuildNow(GetNode());
    auto* scroll = stageLayout.GetNode().GetInParents<engine::ScrollView>();
    for (const View* stage : stageLayout.Views())
        if (scroll && stageLayout.RecordOf(*stage).isCurrent) scroll->Show(stage->GetNode());
}

void GalaPuzzle::DrawProgress(const GalaPuzzleDto& puzzle) {
    std::vector<PuzzleTypeCount> types;
    if (puzzle.difficulty == GalaPuzzleDto::Hard) {
        for (int type = 1; type <= GalaPuzzleDto::Types; ++type) {
            const auto required = std::ranges::count(puzzle.requiredFragments, type),
                       placed = std::ranges::count(puzzle.placements, type, &GalaPuzzlePlacementDto::fragmentType);
            if (required > 0) types.push_back({type, static_cast<int>(placed), static_cast<int>(required)});
        }
    }
    typeItems.GetNode().SetActive(!types.empty());
    typeItems.Show(types);
    progressText.GetNode().SetActive(types.empty());
    const bool isHell = puzzle.difficulty == GalaPuzzleDto::Hell;
    const int filled = isHell ? puzzle.FilledPositions() : puzzle.CoveredCells(),
              total = isHell ? static_cast<int>(puzzle.requiredPositions.size())
                             : puzzle.requiredCellCount.value_or(GalaPuzzleDto::Rows * GalaPuzzleDto::Cols);
    progressText.SetText(GalaI18n::FormatGridProgress(filled, total));
}

void GalaPuzzle::DrawReward(const GalaPuzzleDto& puzzle) {
    const int stars = Controller::StarLevelOf(puzzle);
    std::vector<StarBox> boxes;
    if (stars > 0) boxes.push_back({stars});
    rewardLayout.Show(boxes);
    const bool canClaim = Controller::IsPuzzleUnlocked(puzzle) && Controller::IsPuzzleRewardClaimable(puzzle);
    btnClaimReward.GetNode().SetActive(canClaim);
    btnClaimGrey.GetNode().SetActive(stars > 0 && !canClaim && !Controller::IsRewardClaimed(puzzle));
}

void GalaPuzzle::DrawFragments() {
    const bool isGuild = isGuildTabSelected_ && Controller::IsGuildLeader();
    std::vector<PuzzleFragments> all;
    for (int type = 1; type <= GalaPuzzleDto::Types; ++type) {
        const auto ofGuild = Controller::GuildBackpack().find(type);
        const int guildCount = ofGuild == Controller::GuildBackpack().end() ? 0 : ofGuild->second;
        all.push_back({.type = type,
                       .count = isGuild ? guildCount : Controller::GetFragmentCount(type),
                       .lift = [this, type](const PointerEvent& finger) { LiftFragment(type, finger); },
                       .follow = [this](const PointerEvent& finger) { Follow(finger); },
                       .drop = [this](const PointerEvent& finger) { Drop(finger); }});
    }
    if (!held_) fragmentItems.Show(all);  // else the finger would lose its piece
}

void GalaPuzzle::SetTabState(bool isGuild) {
    isGuildTabSelected_ = isGuild && Controller::IsGuildLeader();
    btnTabGuild.GetNode().SetActive(Controller::IsGuildLeader());
    tabGuildOn.SetActive(isGuildTabSelected_);
    tabPersonalOn.SetActive(!isGuildTabSelected_);
    DrawFragments();
    if (isGuildTabSelected_) Run(Controller::RefreshGuildBackpack());
}

Task<> GalaPuzzle::Claim() {
    const GalaPuzzleDto* puzzle = Current();
    if (!puzzle || !Controller::IsPuzzleRewardClaimable(*puzzle)) co_return;
    const int code = co_await Controller::ClaimPuzzleReward(*puzzle->id);
    if (const std::string why = Controller::ResolveApiErrorTipKey(code); !why.empty()) ShowTip(why);
    Draw();
}

// ---- the piece in the player's hand

bool GalaPuzzle::MayLift() const {
    const GalaPuzzleDto* puzzle = Current();
    if (isSettling_ || !puzzle || puzzle->status > 0 || !Controller::IsPuzzleUnlocked(*puzzle)) return false;
    if (Controller::CanOperatePuzzleBoard()) return true;
    ShowTip(Controller::ResolveApiErrorTipKey(GalaPuzzleCode::ActivityInDelayClose));
    return false;
}

Vec2 GalaPuzzle::ToWorld(const PointerEvent& finger) const {
    return grid.GetNode().WorldMatrix() * grid.GetNode().Get<engine::PointerEvents>()->ToLocal(finger.position);
}

void GalaPuzzle::LiftFragment(int type, const PointerEvent& finger) {
    const bool hasOne = isGuildTabSelected_
                            ? Controller::GuildBackpack().contains(type) && Controller::GuildBackpack().at(type) > 0
                            : Controller::GetFragmentCount(type) > 0;
    if (!hasOne || !MayLift()) return;
    float right = 0, down = 0;  // the finger holds the middle
    for (const PuzzleCell& cell : GalaPuzzleDto::ShapeOf(type)) {
        right = std::max(right, static_cast<float>(cell.col + 1));
        down = std::max(down, static_cast<float>(cell.row + 1));
    }
    const Vec2 cell = grid.CornerOf({1, 1}) - grid.CornerOf({0, 0}), grip = cell * Vec2{-right / 2, -down / 2};
    Lift({.type = type, .start = ToWorld(finger) + grip, .grip = grip}, "");
}

void GalaPuzzle::LiftFromBoard(const PointerEvent& finger) {
    const GalaPuzzleDto* puzzle = Current();
    if (!puzzle) return;
    const Vec2 half = (grid.CornerOf({1, 1}) - grid.CornerOf({0, 0})) * 0.5f;
    const PointerEvent began{.position = finger.began, .moved = {}, .began = finger.began};
    const GalaPuzzlePlacementDto* piece = puzzle->At(grid.CellNear(ToWorld(began) - half));
    if (!piece || !MayLift() || !Controller::CanOperatePlacement(*piece)) return;
    const Vec2 corner = grid.CornerOf(piece->Anchor());
    Lift({piece->fragmentType, piece->id, piece->Anchor(), corner, corner - ToWorld(began)}, piece->memberName);
    grid.Show(*puzzle, piece->id);
}

void GalaPuzzle::Lift(HeldPiece piece, const std::string& name) {
    constexpr int FirstCube = 54050;
    if (cube_) cube_->Hide();  // of a move that failed
    held_ = piece;
    hover_ = {};
    cube_ = ShowItem<GalaPuzzleCubeItem>(FirstCube + piece.type - 1, dragLayer,
                                         PuzzleCube{.type = piece.type, .name = name});
    if (cube_) cube_->PutCorner(piece.start);
}

void GalaPuzzle::Follow(const PointerEvent& finger) {
    const GalaPuzzleDto* puzzle = Current();
    if (!held_ || !cube_ || isSettling_ || !puzzle) return;
    cube_->PutCorner(ToWorld(finger) + held_->grip);
    hover_ = grid.CellNear(cube_->Corner());
    if (hover_.IsOnBoard())
        grid.Preview(held_->type, hover_, puzzle->CanPlace(held_->type, hover_, held_->id));
    else
        grid.ClearPreview();
}

void GalaPuzzle::Drop(const PointerEvent& finger) {
    const GalaPuzzleDto* puzzle = Current();
    if (!held_ || isSettling_ || !puzzle) return;
    grid.ClearPreview();
    const HeldPiece piece = *held_;
    const Vec2 at = ToWorld(finger);
    const engine::Rect area = backpackDropArea.LocalRect();
    const Vec2 low = backpackDropArea.WorldMatrix() * Vec2{area.x, area.y},
               high = backpackDropArea.WorldMatrix() * Vec2{area.Right(), area.Top()};
    const bool isOverBackpack = at.x > low.x && at.x < high.x && at.y > low.y && at.y < high.y;
    if (isOverBackpack)
        Run(Settle(piece.id ? PutAway(piece) : FlyBack(piece)));
    else
        Run(Settle(Lay(piece, hover_)));
    isResting_ = true;
    DoDelay(1, [this, drop = ++drops_] {
        if (drop == drops_) isResting_ = false;
    }).SetRealTime();
}

// However it ends, the next piece can be lifted then.
Task<> GalaPuzzle::Settle(Task<> move) {
    const engine::While settling(isSettling_);
    co_await std::move(move);
}

Task<> GalaPuzzle::Lay(HeldPiece piece, PuzzleCell to) {
    const GalaPuzzleDto* puzzle = Current();
    const bool canLie = to.IsOnBoard() && to != piece.from && puzzle->CanPlace(piece.type, to, piece.id);
    if (!canLie || IsTooSoon()) {
        co_await FlyBack(piece);
        co_return;
    }
    const std::int64_t id = *puzzle->id;
    co_await Slide(grid.CornerOf(to), 0.18f);
    int code = 0;
    if (piece.id)
        code = co_await Controller::MoveFragment(id, piece.id, to);
    else
        code = co_await Controller::PlaceFragment(id, piece.type, to, isGuildTabSelected_);
    if (code)
        co_await Refused(piece, code);
    else
        LetGo();
}

// Back to the player, or to the guild.
Task<> GalaPuzzle::PutAway(HeldPiece piece) {
    const GalaPuzzleDto* puzzle = Current();
    const GalaPuzzlePlacementDto* known = puzzle->Find(piece.id);
    const bool may = known && (isGuildTabSelected_ ? Controller::CanOperatePlacement(*known)
                                                   : Controller::CanRemoveToPersonalBackpack(*known));
    if (!may || IsTooSoon()) {
        co_await FlyBack(piece);
        co_return;
    }
    int code = 0;
    if (isGuildTabSelected_)
        code = co_await Controller::MoveToGuildBackpack(*puzzle->id, piece.id);
    else
        code = co_await Controller::RemoveFragment(*puzzle->id, piece.id);
    if (code)
        co_await Refused(piece, code);
    else
        LetGo();
}

Task<> GalaPuzzle::Slide(Vec2 corner, float seconds) {
    if (!cube_) co_return;
    const Vec2 way = corner - cube_->Corner();
    const engine::Vec3 end = cube_->GetNode().WorldPosition() + engine::Vec3{way.x, way.y, 0};
    Tweens().Register(engine::Tween::Move(cube_->GetNode(), end, seconds).SetRealTime());
    co_await engine::RealSeconds(seconds);
    if (cube_) cube_->PutCorner(corner);
}

Task<> GalaPuzzle::FlyBack(HeldPiece piece) {
    co_await Slide(piece.start, 0.25f);
    LetGo();
}

Task<> GalaPuzzle::Refused(HeldPiece piece, int code) {
    co_await FlyBack(piece);
    const GalaPuzzleDto* puzzle = Current();
    const std::int64_t id = puzzle ? puzzle->id.value_or(0) : 0;
    const auto reload = [this, id] { Run(Controller::RefreshPuzzleFromServer(id)); };
    const bool hasChanged =
        code == GalaPuzzleCode::PlacementOverlap || code == GalaPuzzleCode::PlacementPositionInvalid;
    const std::string why = Controller::ResolveApiErrorTipKey(code);
    if (hasChanged)
        OpenUIForm(EnumUIForm::Disconnect,
                   UIDialogPro{.CallConfirm = reload,
                               .TextConfirm = "Confirm",
                               .TextTitle = "TIPS",
                               .TextContent = "The puzzle has been updated. Please select a placement again.",
                               .IsConnectionError = false});
    else if (!why.empty())
        ShowTip(why);
}

void GalaPuzzle::LetGo() {
    if (cube_) cube_->Hide();
    held_.reset();
    Draw();
}

// One move a second.
bool GalaPuzzle::IsTooSoon() {
    if (isResting_)
        ShowTip("You are performing actions too frequently. Please try placing the puzzle piece again later.");
    return isResting_;
}

}  // namespace
}  // namespace kelvrax
