// What a week with a gala costs: home with the icons of events against home without them, the gala's four pages against
// the quests, and a puzzle's board drawn anew against its whole form.
#include "Compare.h"
#include "ShowFrame.h"
#include "app/DeveloperSteps.h"
#include "engine/device/Device.h"
#include "engine/draw/Screen.h"
#include "events/puzzle/GalaPuzzleController.h"
#include "events/puzzle/PuzzleTable.h"
#include "framework/events/ChatEvents.h"
#include "framework/events/HomeIconEvents.h"
#include "guild/GuildControl.h"
#include "home/icons/HomeModelIcon.h"
#include "net/guild/GuildApi.h"
#include "tools/chapters/Chapter.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

namespace {

// Plays the real game up to its home screen and times what a gala adds there: icons, the gala's
// pages and a puzzle's board. Developer steps set the date and the progress; Do repeats a step
// until it reports success, because the game may not be ready for it yet. main needs the first
// battle and then the home before CompareHome can run, and each comparison restores its screen
// between turns through the last function given to Compare.
void Do(std::string_view step, const std::string& text) {
    GameWithoutWindow::Until([&] { return DeveloperStep::Do(step, text); }, "A step can't be done");
}

// Waits through Until instead of sleeping, so that the game can go on meanwhile.
void Wait(int milliseconds) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(milliseconds);
    GameWithoutWindow::Until([end] { return std::chrono::steady_clock::now() > end; }, "");
}

void CompareHome(engine::Window& window) {
    const auto frames = [&window] {
        for (int i = 0; i < 20; ++i) ShowFrame(window);
    };
    // Icons outside the common group 0 count as those of events; they're the ones hidden and shown
    // below.
    std::vector<engine::Node*> events;
    for (HomeIconButton* icon : HomeModelIcon::Instance()->GetNode().GetAllInChildren<HomeIconButton>(true))
        if (!icon->Data().Is(HomeIconGroupEnum::Common, 0)) events.push_back(&icon->GetNode());
    const auto show = [&events](bool shown) {
        for (engine::Node* icon : events) icon->SetActive(shown);
    };
    // A round of frames and the wait come first, so that loading sprites doesn't burden the first
    // turn.
    frames();
    engine::Sprites::Wait();
    fmt::print("{} icons of events\n", events.size());
    bool shown = true;
    // Both sides run the same function; what differs is the state. It starts with the icons shown,
    // and the switch after each side hides them for the reference and brings them back for the
    // next turn.
    Compare("20 frames at home with them, against home without", 1.1, frames, frames, [&] {
        show(shown = !shown);
        frames();  // what comes or goes is laid out
    });
    show(true);
}

void Open(const char* form) {
    Do("open", form);
    GameWithoutWindow::Step();
}

// The main form and the bar stay. The list is copied first, because closing a form can change it,
// and 30 frames let the closing come to its end.
void CloseWindows() {
    const std::vector<engine::UIForm*> all = engine::UIForms::All();
    for (engine::UIForm* form : all)
        if (form->Row().group != "main" && form->Row().group != "bar") form->Close();
    for (int frame = 0; frame < 30; ++frame) GameWithoutWindow::Step();
}

// The guild's details are asked for only once joining has finished.
engine::Task<> JoinGuild() {
    co_await GuildApi::RandomJoinGuild();
    co_await GuildControl::GetMemberGuildDetail();
}

// A piece comes to a board on which all others lie already, or goes; against the form that opens with that board.
void ComparePuzzle() {
    // Start doesn't wait for the answers, so the guild's id shows when the joining is done.
    JoinGuild().Start();
    GameWithoutWindow::Until([] { return GuildControl::GuildId() > 0; }, "There is no guild");
    Do("give", "50200&30");
    Do("date", "now+12d");  // by then neighbours have completed some
    Open("GalaPuzzle");
    Wait(1000);
    const std::vector<GalaPuzzleDto>& all = GalaPuzzleController::GetPuzzles();
    // The puzzle with the most covered cells. It's a copy, because the news sent below may change
    // the controller's own list, and it must have at least one placement for the piece.
    const GalaPuzzleDto full = *std::ranges::max_element(all, {}, &GalaPuzzleDto::CoveredCells);
    const GalaPuzzlePlacementDto piece = full.placements.back();
    const auto show = [&full] {
        const engine::Node* stages =
            engine::Markup::Find(GetUIForm(GalaPuzzleController::Home)->GetNode(), "stageLayout");
        // Puzzles are numbered from 1 and buttons from 0, so puzzle 3 is opened by button 2.
        stages->GetAllInChildren<engine::Button>()[static_cast<std::size_t>(full.puzzleIndex - 1)]->Click();
        Wait(100);
    };
    bool lies = true, isOpen = true;
    // Takes the last piece away and puts it back by turns, beginning with taking it away. The grid
    // is worked out after the piece has left the copy, so that it agrees with the action sent.
    const auto change = [&] {
        lies = !lies;
        GalaPuzzleDto then = full;
        if (!lies) then.placements.pop_back();
        const GalaPuzzleSyncDto news{.action = lies ? "place" : "remove",
                                     .puzzleId = *full.id,
                                     .placementId = piece.id,
                                     .memberId = piece.memberId,
                                     .memberName = piece.memberName,
                                     .fragmentType = piece.fragmentType,
                                     .anchorRow = piece.anchorRow,
                                     .anchorCol = piece.anchorCol,
                                     .grid = then.GridOfPlacements()};
        // Fired at once and not queued, so that handling the news falls into the measured time.
        engine::FireNow(GalaPuzzleSyncEventArgs{std::make_shared<const GalaPuzzleSyncDto>(news)});
        GetUIForm(GalaPuzzleController::Home)->GetNode().GetInChildren<PuzzleTable>()->onLetGo();  // draws the page
    };
    show();
    fmt::print("{} pieces on {} cells\n", full.placements.size(), full.CoveredCells());
    Compare(
        "A puzzle's full board after a piece came or went, against opening its form", 0.2, change,
        [] { Open("GalaPuzzle"); },
        [&] {
            // Runs after each side. After the change it closes the windows, so that the form's
            // opening can be timed; after the opening it selects the full puzzle again for the
            // next change.
            isOpen = !isOpen;
            isOpen ? show() : CloseWindows();
        });
}

}  // namespace

int main() {
    // Set before the game is made, so that it already starts as a development build.
    engine::Device::SetDevelopmentBuild(true);
    engine::Window window("Home");
    engine::Screen::SetPixels(window.Size());
    GameWithoutWindow game;
    // The game opens with a battle, and the steps that set the date and the progress follow once
    // its level exists.
    GameWithoutWindow::Until([] { return Chapter::Level() != nullptr; }, "The first battle doesn't begin");
    Do("date", "gala+1h");
    Do("reach", "6.28");
    GameWithoutWindow::Until([] { return HomeModelIcon::Instance() != nullptr; }, "The home doesn't open");
    Wait(1000);
    CloseWindows();
    CompareHome(window);
    // Both forms open from a bare home, because CloseWindows runs after each side.
    Compare(
        "Opening the gala's four pages, against the quests", 2, [] { Open("GalaActivity"); }, [] { Open("HomeQuest"); },
        CloseWindows);

    // Comes last, because it joins a guild and moves the date on by 12 days, which would change
    // the home for the other comparisons.
    ComparePuzzle();
}
