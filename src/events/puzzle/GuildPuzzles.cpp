/*
 * Holds the one shared list of the guild's puzzles and keeps it level with the server. Whole lists
 * arrive through Put, single changes through Hear, and the player's own moves through SetGrid and
 * TakePiece. After a change the server's grid is compared with the one that the placements make,
 * and a difference fetches that puzzle again. News that comes before the list waits in early_
 * until Put plays it back.
 */
#include "events/puzzle/GuildPuzzles.h"

#include "data/player/Dots.h"
#include "data/player/events/EventRun.h"
#include "events/puzzle/GalaPuzzleController.h"
#include "framework/PlayerWork.h"
#include "guild/GuildControl.h"

namespace kelvrax {
namespace {

namespace Cmd = GalaPuzzleSyncCmd;

// What the news leaves at 0 or empty keeps the value that the piece came with; the anchor and
// ownerLeft are always taken over. The owner's name goes before the sender's.
GalaPuzzlePlacementDto PieceOf(const GalaPuzzleSyncDto& news, GalaPuzzlePlacementDto piece) {
    piece.id = news.placementId;
    if (news.ownerMemberId > 0) piece.memberId = news.ownerMemberId;
    if (!news.ownerMemberName.empty() || !news.memberName.empty())
        piece.memberName = news.ownerMemberName.empty() ? news.memberName : news.ownerMemberName;
    if (news.placedBy > 0) piece.placedBy = news.placedBy;
    if (news.fragmentType > 0) piece.fragmentType = news.fragmentType;
    piece.ownerLeft = news.ownerLeft;
    piece.anchorRow = news.anchorRow;
    piece.anchorCol = news.anchorCol;
    return piece;
}

void Apply(const GalaPuzzleSyncDto& news, GalaPuzzleDto& puzzle) {
    const std::string what = Cmd::Normalize(news.action.empty() ? news.cmd : news.action);
    const bool isLaid = what == Cmd::Place || what == Cmd::Move;
    // Unknown actions end here, before anything of the puzzle is changed.
    if (!isLaid && what != Cmd::Remove && what != Cmd::ToGuildBackpack && what != Cmd::Complete) return;
    if (!news.grid.empty()) puzzle.grid = news.grid;
    // News of completion may carry status 0; it still counts as 1.
    if (what == Cmd::Complete) puzzle.status = std::max(news.status, 1);
    if (isLaid && news.status > 0) puzzle.status = news.status;
    if (what == Cmd::Complete || news.placementId <= 0) return;
    const auto known = std::ranges::find(puzzle.placements, news.placementId, &GalaPuzzlePlacementDto::id);
    if (!isLaid) {
        if (known != puzzle.placements.end()) puzzle.placements.erase(known);
    } else if (known != puzzle.placements.end()) {
        *known = PieceOf(news, *known);
    } else {
        // A new piece starts with the sender as owner and layer, and PieceOf replaces either one
        // that the news names.
        puzzle.placements.push_back(PieceOf(news, {.memberId = news.memberId, .placedBy = news.memberId}));
    }
}

// Neighbours lay pieces as time passes, without a word.
const bool keepingUp = PlayerWork::Add([waited = 0.0f](engine::FrameTime frame) mutable {
    constexpr float Pause = 120;  // s
    // Adds up real seconds and starts again from 0, so there is one reload for each full pause.
    if ((waited += frame.real) < Pause) return;
    waited = 0;
    GuildPuzzles::Load().Start();
});

}  // namespace

GuildPuzzles::GuildPuzzles() {
    scope_.On<GalaPuzzleSyncEventArgs>([this](const GalaPuzzleSyncEventArgs& news) { Hear(*news.SyncData); });
}

GalaPuzzleDto* GuildPuzzles::Find(std::int64_t id) {
    // A puzzle without an id matches no number, not even 0.
    const auto found = std::ranges::find(all, id, [](const GalaPuzzleDto& puzzle) { return puzzle.id; });
    return found == all.end() ? nullptr : &*found;
}

GalaPuzzleDto* GuildPuzzles::Find(std::int64_t id, int puzzleIndex) {
    if (GalaPuzzleDto* puzzle = Find(id)) return puzzle;
    // Falls back on the index when no puzzle has that id, as for one that had none when it was
    // loaded.
    const auto found = std::ranges::find(all, puzzleIndex, &GalaPuzzleDto::puzzleIndex);
    return found == all.end() ? nullptr : &*found;
}

void GuildPuzzles::Put(std::vector<GalaPuzzleDto> puzzles, std::int64_t ofGuild) {
    all = std::move(puzzles);
    guild = ofGuild;
    // Played back only once the list and its guild are set. early_ is emptied first, because with
    // an empty list Hear puts the news back there, which would change the row being walked.
    for (const GalaPuzzleSyncDto& news : std::exchange(early_, {})) Hear(news);
    Changed();
}

void GuildPuzzles::Put(const GalaPuzzleDto& puzzle) {
    // A puzzle that isn't in the list is not added.
    if (GalaPuzzleDto* known = Find(puzzle.id.value_or(0), puzzle.puzzleIndex)) *known = puzzle;
    Changed();
}

// The server decides which puzzles are open once another is complete.
void GuildPuzzles::SetGrid(GalaPuzzleDto& puzzle, const std::vector<std::int64_t>& grid) {
    puzzle.grid = grid;
    // Completed by this very move: the status is set at once, and the whole list is loaded to
    // learn what opened.
    if (puzzle.status == 0 && puzzle.IsPuzzleComplete()) {
        puzzle.status = 1;
        scope_.Run(Load());
    } else if (puzzle.grid != puzzle.GridOfPlacements()) {  // neighbours have laid pieces, or this was told late
        scope_.Run(GalaPuzzleController::RefreshPuzzleFromServer(puzzle.id.value_or(0)));
    }
    Changed();
}

void GuildPuzzles::TakePiece(std::int64_t puzzleId, std::int64_t piece, const std::vector<std::int64_t>& grid) {
    GalaPuzzleDto* puzzle = Find(puzzleId);
    if (!puzzle) return;
    std::erase_if(puzzle->placements, [piece](const GalaPuzzlePlacementDto& known) { return known.id == piece; });
    // The piece must be gone from the placements by now, or the comparison in SetGrid would find a
    // difference.
    SetGrid(*puzzle, grid);
}

void GuildPuzzles::Changed() {
    Fire(DotsChanged{});
}

engine::Task<> GuildPuzzles::Load() {
    // Does nothing without a guild or outside the event, so the timer and the start of the game
    // may call it freely.
    if (Runs::Find(GalaPuzzleController::Event).IsOn() && GuildControl::GuildId() > 0)
        co_await GalaPuzzleController::FetchPuzzles();
}

// Also of what this player did: that says nothing new.
void GuildPuzzles::Hear(const GalaPuzzleSyncDto& news) {
    if (all.empty()) return early_.push_back(news);
    GalaPuzzleDto* puzzle = Find(news.puzzleId, news.puzzleIndex);
    if (!puzzle) return;
    // A copy from before Apply, to tell below whether the news changed anything.
    const std::pair before(puzzle->grid, puzzle->status);
    Apply(news, *puzzle);
    if (news.guildBackpack) guildBackpack = *news.guildBackpack;
    if (before.second == 0 && puzzle->status > 0) scope_.Run(Load());
    // An empty grid has nothing to compare. When the grids differ, no change is announced yet: Put
    // does so once the puzzle has arrived. News that changes nothing, such as an echo of the
    // player's own move, draws nothing anew.
    if (!puzzle->grid.empty() && puzzle->grid != puzzle->GridOfPlacements())
        scope_.Run(GalaPuzzleController::RefreshPuzzleFromServer(puzzle->id.value_or(0)));  // something was missed
    else if (std::pair(puzzle->grid, puzzle->status) != before || news.guildBackpack)
        Changed();
}

}  // namespace kelvrax
