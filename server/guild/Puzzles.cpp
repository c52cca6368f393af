// What members do at their guild's puzzles. Pieces leave a member's materials, or the guild's backpack, in the same
// step; everybody who is connected hears of it.
#include "data/EnumMaterial.h"
#include "server/Assets.h"
#include "server/Calendar.h"
#include "server/ChatRoom.h"
#include "server/Serve.h"
#include "server/guild/PuzzleWall.h"

namespace kelvrax::server {
namespace {

namespace Code = GalaPuzzleCode;
namespace Cmd = GalaPuzzleSyncCmd;

// Types count from 1, so type 1 is PuzzleItemA itself and type 3 lies two further. The puzzle
// materials must stay consecutive.
int MaterialOf(int type) {
    return EnumMaterial::PuzzleItemA + type - 1;
}

// Members are built in the order they are declared, and each needs those above it. The wall keeps
// a reference to `guild` in this very object, so a copied Visitor would have a wall that points
// into the first one. Building a Visitor already lets neighbours lay, and may thus store the wall
// even for a request that just reads.
struct Visitor {  // at the own guild's wall
    Caller& caller;
    const Guilds guilds{caller};
    const Guild guild = OwnGuild();
    PuzzleWall wall{caller, guilds, guild};

    std::int64_t Id() const { return caller.Member().id; }
    bool Leads() const { return guild.RoleOf(Id()) != GuildRoleEnum::member; }

    // That can be changed now
    GalaPuzzleDto& Open(std::int64_t puzzleId) {
        // The time is checked before the puzzle is looked up, so that after the gala each request
        // to change something gets the same answer, whatever its id.
        const Calendar& calendar = Calendar::Get();
        if (calendar.IsOpen("gala.late", caller.Now()) && !calendar.IsOpen("gala", caller.Now()))
            throw Refusal(Code::ActivityInDelayClose, "The gala is over");
        if (!calendar.IsOpen("gala", caller.Now())) throw Refusal(Code::ActivityNotActive, "There is no gala");
        GalaPuzzleDto& puzzle = wall.Find(puzzleId);
        if (!IsPuzzleUnlocked(wall.All(), puzzle)) throw Refusal(Code::PuzzleNotUnlocked, "Others come first");
        // Status stays set once a puzzle was complete, so nothing on it can be moved or taken any
        // more.
        if (puzzle.status > 0) throw Refusal(Code::PuzzleCompleted, "It is complete");
        return puzzle;
    }
    // Returns a copy, because handlers need the id, type and owner after Take has erased the piece
    // from the puzzle.
    GalaPuzzlePlacementDto Piece(const GalaPuzzleDto& puzzle, std::int64_t id) const {
        const GalaPuzzlePlacementDto* piece = puzzle.Find(id);
        if (!piece) throw Refusal(Code::PlacementPositionInvalid, "That piece is gone");
        return *piece;
    }
    // Pieces from the guild's backpack belong to member 0, so just leaders pass for them.
    void MustHandle(const GalaPuzzlePlacementDto& piece) const {
        if (piece.memberId != Id() && !Leads()) throw Refusal(Code::NotGuildLeader, "It is somebody else's piece");
    }
    // Stores the wall and then tells the guild. A handler calls it last, after everything that can
    // refuse: a refusal before it leaves the handler's changes to the wall unstored.
    void Tell(std::string_view what, const GalaPuzzleDto& puzzle, const GalaPuzzlePlacementDto& piece,
              const std::string& source = "") {
        GalaPuzzleSyncDto news{.action = std::string(what),
                               .cmd = std::string(what),
                               .guildId = guild.record.id,
                               .puzzleId = *puzzle.id,
                               .placementId = piece.id,
                               .memberId = Id(),
                               .memberName = guilds.CardOf(Id()).name,
                               .ownerMemberId = piece.memberId,
                               .ownerMemberName = piece.memberName,
                               .placedBy = piece.placedBy,
                               .ownerLeft = piece.ownerLeft,
                               .status = puzzle.status,
                               .fragmentType = piece.fragmentType,
                               .anchorRow = piece.anchorRow,
                               .anchorCol = piece.anchorCol,
                               .newAnchorRow = piece.anchorRow,
                               .newAnchorCol = piece.anchorCol,
                               .source = source,
                               .puzzleIndex = puzzle.puzzleIndex,
                               .difficulty = puzzle.difficulty,
                               .grid = puzzle.grid};
        // The counts go along when the backpack was involved, so that clients needn't ask for them
        // again.
        if (source == GalaPuzzleApi::GuildBackpack) news.guildBackpack = wall.GuildBackpack();
        // Stored first, so that nobody hears of a change that failed to be kept.
        wall.Store();
        ChatRoom::Tell(caller, guild.Players(), "GuildPuzzleSync", news);
    }

private:
    // The handler covers the whole function and turns a refusal from Own into the puzzles' own
    // code. Other exceptions pass through.
    Guild OwnGuild() const try { return guilds.Own(); } catch (const Refusal&) {
        throw Refusal(Code::MemberNotInGuild, "Who asks is in no guild");
    }
};

// Turns the reason why a piece can't lie somewhere into the refusal code for it; returning means
// that it fits.
void MustFit(GalaPuzzleDto::Hindrance hindrance) {
    switch (hindrance) {
        case GalaPuzzleDto::None:
            return;
        case GalaPuzzleDto::Outside:
            throw Refusal(Code::PlacementOutOfBounds, "It doesn't lie on the board");
        case GalaPuzzleDto::Covered:
            throw Refusal(Code::PlacementOverlap, "Something lies there");
        case GalaPuzzleDto::Reserved:
            throw Refusal(Code::PlacementPositionInvalid, "That place is for another piece");
    }
}

// The list is copied into the answer before the temporary Visitor is gone. Open isn't called here
// or in ShowPuzzle, so neither needs a running gala or an unlocked puzzle.
GalaPuzzleListRespDto List(Caller& caller, const GalaPuzzleApi::OfGuild&) {
    return {Visitor{caller}.wall.All()};
}
GalaPuzzleDto ShowPuzzle(Caller& caller, const GalaPuzzleApi::OfPuzzle& ask) {
    return Visitor{caller}.wall.Find(ask.puzzleId);
}

// Checks, lays, takes payment, then tells. The piece is laid before it is paid for because the
// payment's code needs its id; if the payment is refused, Tell isn't reached and the piece isn't
// stored.
GalaPuzzlePlaceResultDto Place(Caller& caller, const GalaPuzzleApi::NewPiece& ask) {
    Visitor visitor{caller};
    GalaPuzzleDto& puzzle = visitor.Open(ask.puzzleId);
    MustFit(puzzle.WhyNot(ask.fragmentType, {ask.anchorRow, ask.anchorCol}));
    const bool isOfGuild = ask.source == GalaPuzzleApi::GuildBackpack;
    // Owner 0 marks a piece of the guild, while `placedBy` still names who laid it. TakeBack
    // therefore refuses it, and nobody gets a guild's piece into the own materials.
    GalaPuzzlePlacementDto piece{.memberId = isOfGuild ? 0 : visitor.Id(),
                                 .memberName = visitor.guilds.CardOf(visitor.Id()).name,
                                 .placedBy = visitor.Id(),
                                 .fragmentType = ask.fragmentType,
                                 .anchorRow = ask.anchorRow,
                                 .anchorCol = ask.anchorCol};
    piece = visitor.wall.Lay(puzzle, piece);
    std::vector<AssetInfoDto> taken;
    if (isOfGuild) {
        if (!visitor.Leads()) throw Refusal(Code::NotGuildLeader, "Only leaders lay what the guild has");
        // Compares the count before it is lowered: 1 passes and leaves 0. With 0 it falls to -1,
        // but the refusal comes before the wall is stored.
        if (visitor.wall.GuildBackpack()[ask.fragmentType]-- < 1)
            throw Refusal(Code::FragmentInsufficient, "The guild has none of these");
    } else {
        // Run 7, guild 12 and piece 40 give "puzzle.7.12.40". TakeBack adds ".back", so that
        // giving the piece back has a code of its own.
        const std::string code =
            fmt::format("puzzle.{}.{}.{}", visitor.wall.RunId(), visitor.guild.record.id, piece.id);
        try {
            taken.push_back(Assets::Grant(caller, MaterialOf(ask.fragmentType), -1, code));
        } catch (const Refusal&) {
            throw Refusal(Code::FragmentInsufficient, "The player has none of these");
        }
    }
    visitor.Tell(Cmd::Place, puzzle, piece, ask.source);
    return {true, puzzle.grid, piece.id, piece.memberName, taken};
}

GalaPuzzlePlaceResultDto Move(Caller& caller, const GalaPuzzleApi::MovedPiece& ask) {
    Visitor visitor{caller};
    GalaPuzzleDto& puzzle = visitor.Open(ask.puzzleId);
    const GalaPuzzlePlacementDto piece = visitor.Piece(puzzle, ask.placementId);
    visitor.MustHandle(piece);
    const PuzzleCell anchor{ask.newAnchorRow, ask.newAnchorCol};
    // The piece still lies at its old place while this is asked, so its own id is passed too.
    MustFit(puzzle.WhyNot(piece.fragmentType, anchor, piece.id));
    visitor.wall.Move(puzzle, piece.id, anchor);
    // Looked up again, since `piece` is a copy from before the move and has the old anchor.
    visitor.Tell(Cmd::Move, puzzle, *puzzle.Find(piece.id));
    return {true, puzzle.grid, piece.id, piece.memberName, {}};
}

GalaPuzzlePlaceResultDto TakeBack(Caller& caller, const GalaPuzzleApi::Piece& ask) {
    Visitor visitor{caller};
    GalaPuzzleDto& puzzle = visitor.Open(ask.puzzleId);
    const GalaPuzzlePlacementDto piece = visitor.Piece(puzzle, ask.placementId);
    // Stricter than MustHandle: leaders can't put another member's piece among their own
    // materials. GiveToGuild is their way.
    if (piece.memberId != visitor.Id()) throw Refusal(Code::FragmentNotOwned, "It is somebody else's piece");
    visitor.wall.Take(puzzle, piece.id);
    const std::string code =
        fmt::format("puzzle.{}.{}.{}.back", visitor.wall.RunId(), visitor.guild.record.id, piece.id);
    const AssetInfoDto given = Assets::Grant(caller, MaterialOf(piece.fragmentType), 1, code);
    // The piece is no longer on the puzzle, so the copy is what the others are told of.
    visitor.Tell(Cmd::Remove, puzzle, piece);
    return {true, puzzle.grid, piece.id, piece.memberName, {given}};
}

// A leader can take any piece of an open puzzle, also one whose owner is still in the guild. It
// goes to the backpack and not back to its owner.
GalaPuzzleBackpackResultDto GiveToGuild(Caller& caller, const GalaPuzzleApi::Piece& ask) {
    Visitor visitor{caller};
    GalaPuzzleDto& puzzle = visitor.Open(ask.puzzleId);
    const GalaPuzzlePlacementDto piece = visitor.Piece(puzzle, ask.placementId);
    if (!visitor.Leads()) throw Refusal(Code::NotGuildLeader, "Only leaders give to the guild's backpack");
    visitor.wall.Take(puzzle, piece.id);
    ++visitor.wall.GuildBackpack()[piece.fragmentType];
    // Naming the backpack as source makes Tell send its new counts.
    visitor.Tell(Cmd::ToGuildBackpack, puzzle, piece, GalaPuzzleApi::GuildBackpack);
    return {true, puzzle.grid, visitor.wall.GuildBackpack()};
}

GalaPuzzleGuildBackpackDto ShowGuildBackpack(Caller& caller, const GalaPuzzleApi::Own&) {
    Visitor visitor{caller};
    if (!visitor.Leads()) throw Refusal(Code::NotGuildLeader, "Only leaders look into it");
    return {visitor.wall.GuildBackpack()};
}

// Uses no Visitor, so it also answers a player without a guild.
GalaPuzzleFragmentCountDto CountOwn(Caller& caller, const GalaPuzzleApi::Own&) {
    GalaPuzzleFragmentCountDto own;
    for (int type = 1; type <= GalaPuzzleDto::Types; ++type)
        own.fragments[type] =
            static_cast<std::int32_t>(Assets::Get(caller, fmt::format("mt.{}", MaterialOf(type))).leftInTime);
    return own;
}

// Each game gives its player a puzzle's chest once. Asked again, since no answer came, the server says the same.
GalaPuzzleRewardClaimDto ClaimReward(Caller& caller, const GalaPuzzleApi::OfPuzzle& ask) {
    // Three days are 259,200,000 ms.
    constexpr std::chrono::milliseconds Settled = std::chrono::days(3);
    Visitor visitor{caller};
    // Asks for "gala.late" alone, so a chest can still be claimed when Open already refuses
    // changes because the gala is over.
    if (!Calendar::Get().IsOpen("gala.late", caller.Now())) throw Refusal(Code::ActivityNotActive, "There is no gala");
    if (visitor.wall.Find(ask.puzzleId).status == 0) throw Refusal(Code::NoClaimableReward, "It isn't complete");
    const auto last = caller.Load<LastGuild>(LastGuild::Stored);
    const auto seat = std::ranges::find(visitor.guild.record.seats, visitor.Id(), &GuildSeat::member);
    // The wait concerns those who come from a different guild. Who had none before, or returns to
    // the same one, can claim at once. Joined two days ago, 172,800,000 ms are below the limit and
    // refused; after exactly three days the claim passes.
    const bool isNew = last.guild != 0 && last.guild != visitor.guild.record.id &&
                       seat != visitor.guild.record.seats.end() &&
                       caller.Milliseconds() - caller.Trusted(seat->joined) < Settled.count();
    if (isNew) throw Refusal(Code::JoinDurationNotEnough, "The player came from another guild a short time ago");
    // Nothing is noted about the claim. The answer is made of the run and the puzzle's id, and so
    // stays the same when asked again.
    return {visitor.wall.RunId(), {ask.puzzleId}};
}

const Serve list(GalaPuzzleApi::GetPuzzleList, List), detail(GalaPuzzleApi::GetPuzzleDetail, ShowPuzzle),
    place(GalaPuzzleApi::PlaceFragment, Place), move(GalaPuzzleApi::MoveFragment, Move),
    takeBack(GalaPuzzleApi::RemoveFragment, TakeBack), give(GalaPuzzleApi::MoveToGuildBackpack, GiveToGuild),
    backpack(GalaPuzzleApi::GetGuildBackpack, ShowGuildBackpack), count(GalaPuzzleApi::GetFragmentCount, CountOwn),
    claim(GalaPuzzleApi::ReceivePuzzleReward, ClaimReward);

}  // namespace
}  // namespace kelvrax::server
