/*
 * Joins the configured puzzles of a gala with the pieces a guild has stored for them, and plays
 * out what neighbours did since the wall was last seen. The constructor loads the record, puts its
 * pieces on the puzzles and then runs the neighbours' visits in order of time. Lay, Take and Move
 * change a puzzle's placements and end in Refresh, which rebuilds the grid and copies the
 * placements back into the record. These three change memory alone, so whoever uses them must call
 * Store afterwards.
 */
#include "server/guild/PuzzleWall.h"

#include "engine/device/SafeFile.h"
#include "server/Calendar.h"

namespace kelvrax::server {
namespace {

using std::chrono::days;
constexpr const char* WallRecord = "guildPuzzle";

struct Draws {
    std::int32_t puzzlePiecesADay = 0;
    std::vector<std::string> puzzles;  // how each can be solved: "530 111", piece 5 at row 3, column 0, and so on
    FIELDS(puzzlePiecesADay, puzzles)
};
const Draws& Rules() {
    static const auto rules = rec::FromJson<Draws>(engine::SafeFile::Read("content/server/draws.json"));
    return rules;
}

std::vector<GalaPuzzlePlacementDto> SolutionOf(int puzzleIndex) {
    // Indices count from 1. `at` throws for an index past the last puzzle, and for 0, which wraps
    // round to a huge number.
    const std::string& text = Rules().puzzles.at(static_cast<std::size_t>(puzzleIndex - 1));
    std::vector<GalaPuzzlePlacementDto> pieces;
    // Three digits and a space make steps of 4: "530 111" has 7 characters, so pieces are read at
    // 0 and 4, and 8 ends the loop. A shorter rest is ignored.
    for (std::size_t at = 0; at + 2 < text.size(); at += 4)
        pieces.push_back(
            {.fragmentType = text[at] - '0', .anchorRow = text[at + 1] - '0', .anchorCol = text[at + 2] - '0'});
    return pieces;
}

// Ids and owners are left out, since the pieces of a solution have none.
bool IsSame(const GalaPuzzlePlacementDto& one, const GalaPuzzlePlacementDto& other) {
    return one.fragmentType == other.fragmentType && one.Anchor() == other.Anchor();
}
bool IsIn(const std::vector<GalaPuzzlePlacementDto>& pieces, const GalaPuzzlePlacementDto& piece) {
    return std::ranges::any_of(pieces, [&](const auto& other) { return IsSame(other, piece); });
}
// A normal puzzle takes any type. Others take a type as often as they list it: with 2, 2, 5
// required and one 2 laid, 2 > 1 asks for another; after the second, 2 > 2 doesn't.
bool AsksForMore(const GalaPuzzleDto& puzzle, int type) {
    return puzzle.difficulty == GalaPuzzleDto::Normal ||
           std::ranges::count(puzzle.requiredFragments, type) >
               std::ranges::count(puzzle.placements, type, &GalaPuzzlePlacementDto::fragmentType);
}

struct Call {
    DateTime at;
    PlayerCard who;
    int day = 0;
};

// Since that day began; at most so many a day.
std::vector<Call> CallsOf(const Neighbours& people, const PlayerCard& who, DateTime since) {
    std::vector<Call> calls;
    int day = 0, ofDay = 0;
    // Counting starts with the day, not with `since`, so that visits already played still use up
    // that day's number. With one a day, a visit at 9:00 keeps one at 15:00 out, even if `since`
    // is noon.
    for (const DateTime at : people.Visits(who, DateTime(std::chrono::floor<days>(since)))) {
        const int its = static_cast<int>(std::chrono::floor<days>(at).time_since_epoch().count());
        ofDay = its == day ? ofDay + 1 : 1;
        day = its;
        if (ofDay <= Rules().puzzlePiecesADay) calls.push_back({at, who, day});
    }
    return calls;
}

}  // namespace

// The record's key is made of the run and the guild, so `guild_` and `run_` must stay declared
// before `record_`. The guild is held by reference and must outlive the wall.
PuzzleWall::PuzzleWall(Caller& caller, const Guilds& guilds, const Guild& guild)
    : caller_(caller),
      guild_(guild),
      run_(Calendar::Get().Id("gala", Calendar::Get().Current("gala", caller.Now()))),
      record_(caller.AllState().Load<Record>(0, WallRecord, Key())),
      puzzles_(caller.Configured<GalaPuzzleListRespDto>("guildPuzzleController.getPuzzleList").puzzles) {
    for (GalaPuzzleDto& puzzle : puzzles_) {
        puzzle.placements = record_.pieces[puzzle.puzzleIndex];
        // Member 0 stands for pieces from the guild's backpack; they have no owner who could
        // leave.
        for (GalaPuzzlePlacementDto& piece : puzzle.placements)
            piece.ownerLeft = piece.memberId != 0 && !guild.Find(piece.memberId);
        Refresh(puzzle);
    }
    const DateTime start = Calendar::Get().Current("gala", caller.Now()).start;
    // A new record has seen nothing, so the gala's start counts. After the end, visits up to the
    // end are still played.
    LetNeighboursLay(guilds, std::max(start, DateTime(std::chrono::milliseconds(record_.seen))),
                     std::min(caller.Now(), start + Calendar::Get().Length("gala")));
}

void PuzzleWall::Store() const {
    caller_.AllState().Store(0, WallRecord, record_, Key());
}

GalaPuzzleDto& PuzzleWall::Find(std::int64_t id) {
    const auto found = std::ranges::find(puzzles_, id, [](const GalaPuzzleDto& puzzle) { return puzzle.id; });
    if (found == puzzles_.end()) throw Refusal(404, "There is no such puzzle");
    return *found;
}

void PuzzleWall::Refresh(GalaPuzzleDto& puzzle) {
    puzzle.grid = puzzle.GridOfPlacements();
    // Completion is kept in the record: a puzzle that was complete once keeps its status, whatever
    // happens to its pieces later.
    const bool wasComplete = std::ranges::count(record_.complete, puzzle.puzzleIndex) > 0;
    if (!wasComplete && puzzle.IsPuzzleComplete()) record_.complete.push_back(puzzle.puzzleIndex);
    puzzle.status = wasComplete || puzzle.IsPuzzleComplete();
    record_.pieces[puzzle.puzzleIndex] = puzzle.placements;
}

GalaPuzzlePlacementDto PuzzleWall::Lay(GalaPuzzleDto& puzzle, GalaPuzzlePlacementDto piece) {
    // The number runs through all puzzles of the record and isn't given back by Take, so asset
    // codes can be built on it. Whether the piece fits must be checked before.
    piece.id = ++record_.lastPiece;
    puzzle.placements.push_back(piece);
    Refresh(puzzle);
    return piece;
}

void PuzzleWall::Take(GalaPuzzleDto& puzzle, std::int64_t piece) {
    std::erase_if(puzzle.placements, [piece](const GalaPuzzlePlacementDto& other) { return other.id == piece; });
    Refresh(puzzle);
}

void PuzzleWall::Move(GalaPuzzleDto& puzzle, std::int64_t piece, const PuzzleCell& anchor) {
    for (GalaPuzzlePlacementDto& moved : puzzle.placements) {
        if (moved.id != piece) continue;
        moved.anchorRow = anchor.row;
        moved.anchorCol = anchor.col;
    }
    Refresh(puzzle);
}

// ---- neighbours

void PuzzleWall::LetNeighboursLay(const Guilds& guilds, DateTime since, DateTime until) {
    if (since >= until) return;
    std::vector<Call> calls;
    for (const GuildMemberInfoDto& member : guild_.members) {
        // Smaller ids are left out here: players lay their pieces themselves.
        if (member.memberId < Neighbours::FirstId) continue;
        const auto seat = std::ranges::find(guild_.record.seats, member.memberId, &GuildSeat::member);
        const DateTime joined(std::chrono::milliseconds(seat == guild_.record.seats.end() ? 0 : seat->joined));
        const PlayerCard who = guilds.CardOf(member.memberId);
        for (const Call& call : CallsOf(guilds.People(), who, since))
            if (call.at > since && call.at < until && call.at >= joined) calls.push_back(call);
    }
    // Visits of all neighbours are mixed by time, because what one lays decides what the next can
    // do.
    std::ranges::stable_sort(calls, {}, &Call::at);
    for (const Call& call : calls) Visit(call.who, call.day);
    record_.seen = caller_.Milliseconds();
    // Without visits nothing needs writing; the same span is simply looked through again next
    // time.
    if (!calls.empty()) Store();
}

// A visit makes one change at most: it clears a piece away if it can, and lays one otherwise.
void PuzzleWall::Visit(const PlayerCard& who, int day) {
    const auto mayGoOn = [this](const GalaPuzzleDto& puzzle) {
        return puzzle.status == 0 && IsPuzzleUnlocked(puzzles_, puzzle);
    };
    const bool leads = guild_.RoleOf(who.memberId) != GuildRoleEnum::member;
    for (GalaPuzzleDto& puzzle : puzzles_)
        if (mayGoOn(puzzle) && ClearWay(puzzle, who, leads)) return;

    // Not all at the same one, so that there is something to do in each.
    static constexpr int Favourites[] = {GalaPuzzleDto::Normal, GalaPuzzleDto::Hard, GalaPuzzleDto::Normal,
                                         GalaPuzzleDto::Hell, GalaPuzzleDto::Normal};
    // The favourite shifts from day to day: a sum of 20003 leaves 3, so Hell, and the next day 4,
    // so Normal.
    const int favourite = Favourites[static_cast<std::size_t>(who.memberId + day) % std::size(Favourites)];
    // Favourites are tried first, then the rest, so a visit isn't lost while another open puzzle
    // has room.
    for (const bool isFavourite : {true, false})
        for (GalaPuzzleDto& puzzle : puzzles_)
            if ((puzzle.difficulty == favourite) == isFavourite && mayGoOn(puzzle) && LayNext(puzzle, who)) return;
}

// Whoever leads also puts away what members left behind.
bool PuzzleWall::ClearWay(GalaPuzzleDto& puzzle, const PlayerCard& who, bool leads) {
    // Normal puzzles ask for no certain pieces, so nothing is in the way there.
    if (puzzle.difficulty == GalaPuzzleDto::Normal) return false;
    const std::vector<GalaPuzzlePlacementDto> solution = SolutionOf(puzzle.puzzleIndex);
    const auto inTheWay = std::ranges::find_if(puzzle.placements, [&](const GalaPuzzlePlacementDto& piece) {
        return !IsIn(solution, piece) && (piece.memberId == who.memberId || (leads && piece.ownerLeft));
    });
    if (inTheWay == puzzle.placements.end()) return false;
    // This must come before Take, which erases the piece and leaves the iterator invalid.
    if (inTheWay->ownerLeft) ++record_.backpack[inTheWay->fragmentType];
    Take(puzzle, inTheWay->id);
    return true;
}

// Takes the first piece of the solution that is still asked for and fits. Where none does, false
// sends Visit to the next puzzle.
bool PuzzleWall::LayNext(GalaPuzzleDto& puzzle, const PlayerCard& who) {
    for (GalaPuzzlePlacementDto piece : SolutionOf(puzzle.puzzleIndex)) {
        if (!AsksForMore(puzzle, piece.fragmentType) || !puzzle.CanPlace(piece.fragmentType, piece.Anchor())) continue;
        piece.memberId = piece.placedBy = who.memberId;
        piece.memberName = who.name;
        Lay(puzzle, piece);
        return true;
    }
    return false;
}

}  // namespace kelvrax::server
