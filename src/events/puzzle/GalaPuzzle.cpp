// The guild's puzzles: one at a time on the table, the others above it.
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "events/gala/GalaI18n.h"
#include "events/puzzle/GalaPuzzleController.h"
#include "events/puzzle/GalaPuzzleItems.h"
#include "events/puzzle/PuzzleTable.h"
#include "framework/events/ChatEvents.h"
#include "guild/GuildControl.h"
#include "ui/OpenUIForm.h"
#include "ui/ShowChanges.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/UITip.h"
#include "ui/events/EventForm.h"
#include "ui/home/DotView.h"
#include "ui/items/DropDown.h"

namespace kelvrax {
namespace {

using Controller = GalaPuzzleController;

// What one stage button shows, copied from the puzzle. The comparison covers all fields, so a
// change in any one of them makes two records differ.
struct PuzzleStage {
    int puzzleIndex = 0, difficulty = 1;
    bool isSubmittable = false, isClaimable = false, isCurrent = false, isUnlocked = true;
    bool operator==(const PuzzleStage&) const = default;
};

// The player's choice is held as puzzle indexes, and the puzzles themselves stay with the
// controller. A change of the filter goes through ApplyFilter, Draw and ScrollToCurrent in this
// order: Draw may move the current index to a puzzle that passes the filter, and scrolling looks
// for the stage that Draw has marked as current.
class GalaPuzzle final : public EventForm<> {
public:
    // Public for the stage buttons, which call it through their owner.
    void SwitchToPuzzleIndex(int puzzleIndex);

private:
    UI_NODE(Button, btnRule);
    UI_NODE(Button, btnTask);
    UI_NODE(DotView, taskRedPoint);
    UI_NODE(Node, countdownText);  // in place of the time that is left: there is none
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
    UI_NODE(PuzzleTable, table);

    std::string Event() const override { return Controller::Event; }
    void OnInit() override;
    void OnOpen() override;
    void OnRefresh() override {
        countdownText.SetActive(!ThisRun().IsOn());
        Draw();
    }
    Task<> Load();

    // which puzzle
    void ApplyFilter();
    std::vector<const GalaPuzzleDto*> Filtered() const;
    const GalaPuzzleDto* Current() const { return Controller::GetCurrentPuzzle(currentPuzzleIndex_); }
    void InitDefaultPuzzle();
    void Step(int way);
    void ChooseDifficulty(int difficulty);
    void ShowChoices(bool isOpen);

    // what is shown
    void Draw();
    void DrawStages();
    void ScrollToCurrent();
    void DrawProgress(const GalaPuzzleDto& puzzle);
    void DrawReward(const GalaPuzzleDto& puzzle);
    Task<> Claim();

    int currentPuzzleIndex_ = 1, difficultyFilter_ = 0;  // 0: all
    std::vector<int> filtered_;                          // by their index, as they were when the player chose
    std::ptrdiff_t complete_ = 0;                        // how many were complete then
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
        ScrollToCurrent();
    });
    Click(btnPrev, [this] { Step(-1); });
    Click(btnNext, [this] { Step(1); });
    Click(btnClaimGrey, [] { ShowTip("Complete the puzzle to claim the reward."); });
    Click(btnClaimReward, &GalaPuzzle::Claim);
    // While a piece is held, Draw puts off a due filter; this call makes up for it once the piece
    // is let go.
    table.onLetGo = [this] { Draw(); };
}

void GalaPuzzle::OnOpen() {
    if (GuildControl::GuildId() <= 0) {
        ShowTip("You are not in any guild. Please join a guild first.");
        return Close("");
    }
    // Reset before ShowChoices, which takes the label and the marked choice from it.
    difficultyFilter_ = 0;
    ShowChoices(false);
    InitDefaultPuzzle();
    ApplyFilter();
    // Index and list are set by now, so a refresh from here on finds a puzzle to draw.
    EventForm::OnOpen();
    On<ConnectSuccessEventArgs>([this](const ConnectSuccessEventArgs&) {  // news may have been missed
        if (const GalaPuzzleDto* puzzle = Current()) Run(Controller::RefreshPuzzleFromServer(puzzle->id.value_or(0)));
    });
    Run(Load());
}

Task<> GalaPuzzle::Load() {
    // Remembered to notice a choice made during the wait. If the page opened at 3 and the player
    // went to 5 meanwhile, 5 stays.
    const int first = currentPuzzleIndex_;
    std::optional<NetWait> wait;
    // Puzzles known from before are shown at once and renewed quietly; only an empty list hides
    // the page and shows the wait.
    if (Controller::GetPuzzles().empty()) {
        wait.emplace(0.5f);
        GetNode().SetAlpha(0);  // there is nothing to see yet
    }
    co_await Controller::FetchPuzzles();
    GetNode().SetAlpha(1);
    wait.reset();
    if (currentPuzzleIndex_ == first) InitDefaultPuzzle();  // else the player has chosen one meanwhile
    ApplyFilter();
    Draw();
    ScrollToCurrent();
}

// ---- which puzzle

void GalaPuzzle::InitDefaultPuzzle() {
    // Prefers the first unlocked puzzle that isn't complete. When all are complete it takes the
    // first with a reward to claim, and failing both the one with the highest index. With 1
    // complete and 2 and 3 open but only 2 unlocked, the page starts at 2. An empty list leaves
    // the index alone, and thereby keeps max_element from an empty range.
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
    // Draw compares this with a new count to see that a puzzle has been completed since.
    complete_ = CountComplete();
    filtered_.clear();
    for (const GalaPuzzleDto& puzzle : Controller::GetPuzzles())
        if ((difficultyFilter_ == 0 || puzzle.difficulty == difficultyFilter_) &&
            (!showSubmittableOnly.Value() || Controller::IsPuzzleSubmittable(puzzle)))
            filtered_.push_back(puzzle.puzzleIndex);
    // Step and the two arrows take the neighbours and the ends from this order.
    std::ranges::sort(filtered_);
}

// Looks the puzzles up anew at each call, because pointers kept from an earlier one could outlive
// the controller's list. An index that no longer exists is left out.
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
    // Draws at once from what is known; the request below only brings news of the other players'
    // pieces.
    Draw();
    ScrollToCurrent();
    Run(Controller::RefreshPuzzleFromServer(puzzle->id.value_or(0)));
}

void GalaPuzzle::Step(int way) {
    const std::vector<const GalaPuzzleDto*> shown = Filtered();
    // With 2, 5 and 7 shown and 5 current, a step of 1 gives position 2 and so puzzle 7; from 7 it
    // gives 3 and nothing happens. If the current one isn't shown, the search ends at 3, and a
    // step back leads to 7.
    const auto at = std::ranges::find(shown, currentPuzzleIndex_, &GalaPuzzleDto::puzzleIndex) - shown.begin() + way;
    if (at >= 0 && at < static_cast<int>(shown.size()))
        SwitchToPuzzleIndex(shown[static_cast<std::size_t>(at)]->puzzleIndex);
}

void GalaPuzzle::ChooseDifficulty(int difficulty) {
    difficultyFilter_ = difficulty;
    // The list is renewed before Draw, which would otherwise pick the current puzzle from the old
    // choice.
    ApplyFilter();
    ShowChoices(false);
    Draw();
    ScrollToCurrent();
}

void GalaPuzzle::ShowChoices(bool isOpen) {
    // Built for closing as well, since the label is taken from the choices. A choice's position
    // equals its difficulty, with 0 for all, so difficultyFilter_ must stay between 0 and Hell.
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
    // Completing a puzzle is the one change that renews the list here, and not while a piece is in
    // the player's hand.
    if (!table.IsHolding() && complete_ != CountComplete()) ApplyFilter();
    const std::vector<const GalaPuzzleDto*> shown = Filtered();
    const bool isShown = std::ranges::count(shown, currentPuzzleIndex_, &GalaPuzzleDto::puzzleIndex) > 0;
    const auto open =
        std::ranges::find_if(shown, [](const auto* puzzle) { return Controller::IsPuzzleUnlocked(*puzzle); });
    // When the filter has dropped the current puzzle, the first unlocked one takes its place, or
    // the first of all if none is unlocked: of a locked 4 and an unlocked 6 it takes 6. With
    // nothing left to show, the index stays and the old puzzle remains on the table. This has to
    // come before DrawStages, which marks the current stage.
    if (!isShown && !shown.empty()) currentPuzzleIndex_ = (open == shown.end() ? shown.front() : *open)->puzzleIndex;
    DrawStages();
    const GalaPuzzleDto* puzzle = Current();
    if (!puzzle) return;
    puzzleTitleText.SetText(GalaI18n::GetPuzzleTitle(puzzle->difficulty, puzzle->puzzleIndex));
    DrawProgress(*puzzle);
    DrawReward(*puzzle);
    table.Show(*puzzle);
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
                          .isUnlocked = Controller::IsPuzzleUnlocked(*puzzle)});
    ShowChanges(stageLayout, stages);
    // The list is sorted, so its two ends tell whether there is a neighbour on either side. An
    // empty list hides both arrows.
    btnPrev.GetNode().SetActive(!shown.empty() && shown.front()->puzzleIndex != currentPuzzleIndex_);
    btnNext.GetNode().SetActive(!shown.empty() && shown.back()->puzzleIndex != currentPuzzleIndex_);
}

void GalaPuzzle::ScrollToCurrent() {
    // Stages that were just added have no place until the layout is rebuilt, and scrolling needs
    // their place.
    engine::Layout::RebuildNow(GetNode());
    auto* scroll = stageLayout.GetNode().GetInParents<engine::ScrollView>();
    for (const View* stage : stageLayout.Views())
        if (scroll && stageLayout.RecordOf(*stage).isCurrent) scroll->Show(stage->GetNode());
}

// Empty for every difficulty but Hard, which tells DrawProgress to show the plain text instead.
// Required types 1, 1, 3 with a single piece of type 1 placed give {1, 1, 2} and {3, 0, 1}: type,
// placed, required. Types that aren't required are left out.
std::vector<PuzzleTypeCount> RequiredTypes(const GalaPuzzleDto& puzzle) {
    std::vector<PuzzleTypeCount> types;
    if (puzzle.difficulty != GalaPuzzleDto::Hard) return types;
    for (int type = 1; type <= GalaPuzzleDto::Types; ++type) {
        const auto required = std::ranges::count(puzzle.requiredFragments, type),
                   placed = std::ranges::count(puzzle.placements, type, &GalaPuzzlePlacementDto::fragmentType);
        if (required > 0) types.push_back({type, static_cast<int>(placed), static_cast<int>(required)});
    }
    return types;
}

void GalaPuzzle::DrawProgress(const GalaPuzzleDto& puzzle) {
    const std::vector<PuzzleTypeCount> types = RequiredTypes(puzzle);
    typeItems.GetNode().SetActive(!types.empty());
    ShowChanges(typeItems, types);
    progressText.GetNode().SetActive(types.empty());
    const bool isHell = puzzle.difficulty == GalaPuzzleDto::Hell;
    // Hell counts filled positions against the required ones, the others covered cells against the
    // required number of cells. Without such a number the whole grid counts, Rows times Cols.
    const int filled = isHell ? puzzle.FilledPositions() : puzzle.CoveredCells(),
              total = isHell ? static_cast<int>(puzzle.requiredPositions.size())
                             : puzzle.requiredCellCount.value_or(GalaPuzzleDto::Rows * GalaPuzzleDto::Cols);
    progressText.SetText(GalaI18n::FormatGridProgress(filled, total));
}

void GalaPuzzle::DrawReward(const GalaPuzzleDto& puzzle) {
    const int stars = Controller::StarLevelOf(puzzle);
    std::vector<StarBox> boxes;
    if (stars > 0) boxes.push_back({stars});
    ShowChanges(rewardLayout, boxes);
    const bool canClaim = Controller::IsPuzzleUnlocked(puzzle) && Controller::IsPuzzleRewardClaimable(puzzle);
    btnClaimReward.GetNode().SetActive(canClaim);
    // The grey button stands for a reward still to be earned. Once claimed, both buttons are gone,
    // and without stars there is neither a box nor a grey button.
    btnClaimGrey.GetNode().SetActive(stars > 0 && !canClaim && !Controller::IsRewardClaimed(puzzle));
}

Task<> GalaPuzzle::Claim() {
    const GalaPuzzleDto* puzzle = Current();
    // Checked again at the click, since the puzzle may have changed after the button was drawn.
    if (!puzzle || !Controller::IsPuzzleRewardClaimable(*puzzle)) co_return;
    const int code = co_await Controller::ClaimPuzzleReward(*puzzle->id);
    Controller::ShowApiError(code);
    // Finds the puzzle anew through Current(); the pointer from before the wait may no longer be
    // valid.
    Draw();
}

class GalaPuzzleStageItem final : public ItemView<PuzzleStage> {
    UI_NODE(Button, button);
    UI_NODE(Label, numText);
    UI_NODE(Label, difficultyText);
    UI_NODE(Node, mask);
    UI_NODE(Node, lockIcon);
    UI_NODE(Node, submittableIcon);
    UI_NODE(Node, claimableIcon);

    void OnInit() override {
        // Reads the record at the click, not when the handler is set, so it names the stage that
        // the view shows by then.
        Click(button, [this] { Owner<GalaPuzzle>().SwitchToPuzzleIndex(Data().puzzleIndex); });
    }
    void OnShow() override {
        const PuzzleStage& stage = Data();
        numText.SetText(std::to_string(stage.puzzleIndex));
        difficultyText.SetText(GalaI18n::GetDifficultyName(stage.difficulty));
        // Covers every stage but the current one, locked or not.
        mask.SetActive(!stage.isCurrent);
        lockIcon.SetActive(!stage.isUnlocked);
        // The lock takes precedence: a locked stage shows neither of the two icons, even when its
        // flags are set.
        submittableIcon.SetActive(stage.isUnlocked && stage.isSubmittable);
        claimableIcon.SetActive(stage.isUnlocked && stage.isClaimable);
    }
};
REGISTER_ITEM(GalaPuzzleStageItem);

class GalaPuzzleRule final : public EventForm<> {
    std::string Event() const override { return Controller::Event; }
};
REGISTER_FORM(GalaPuzzleRule);

}  // namespace
}  // namespace kelvrax
