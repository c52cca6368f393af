// The puzzles that a guild solves together at the gala: what is sent about them, and the rules of their boards, by
// which both the game and the server go. A board has 5 rows of 6 cells; pieces of six shapes lie on it, never turned.
//   if (puzzle.CanPlace(type, {row, col})) …
#pragma once

#include <span>

#include "data/player/materials/MaterialDto.h"
#include "net/Endpoint.h"

namespace kelvrax {

struct PuzzleCell {
    int row = -1, col = -1;
    bool IsOnBoard() const;
    bool operator==(const PuzzleCell&) const = default;
};

struct PuzzleSpot {  // servers write the names short or long
    std::optional<std::int32_t> r, c, type;
    std::int32_t row = 0, col = 0, fragmentType = 0;
    FIELDS(r, c, type, row, col, fragmentType)

    PuzzleCell Cell() const { return {r.value_or(row), c.value_or(col)}; }
    int Type() const { return type.value_or(fragmentType); }
};
using GalaPuzzleInitialCellDto = PuzzleSpot;       // covered from the start, and shows that piece's picture
using GalaPuzzleRequiredPositionDto = PuzzleSpot;  // such a piece must have its corner there

struct GalaPuzzlePlacementDto {  // a piece on the board
    std::int64_t id = 0, memberId = 0;
    std::string memberName;
    std::int64_t placedBy = 0;
    std::int32_t fragmentType = 0, anchorRow = 0, anchorCol = 0;
    bool ownerLeft = false;  // the guild
    FIELDS(id, memberId, memberName, placedBy, fragmentType, anchorRow, anchorCol, ownerLeft)

    PuzzleCell Anchor() const { return {anchorRow, anchorCol}; }
    bool Covers(const PuzzleCell& cell) const;
    bool IsAt(const PuzzleSpot& spot) const { return fragmentType == spot.Type() && Anchor() == spot.Cell(); }
};

struct GalaPuzzleDto {
    static constexpr int Rows = 5, Cols = 6, Types = 6;
    enum Difficulties { Normal = 1, Hard, Hell };

    std::optional<std::int64_t> id;
    std::int32_t configId = 0, puzzleIndex = 0, difficulty = 0, status = 0;  // 1: complete
    std::optional<bool> unlocked;                                            // none: the game's own rule holds
    std::vector<std::int64_t> grid;                                          // which piece lies on each cell; 0: none
    std::vector<GalaPuzzleInitialCellDto> initialCells;
    std::vector<std::int32_t> requiredFragments;  // all pieces of a hard or hell puzzle
    std::vector<GalaPuzzleRequiredPositionDto> requiredPositions;
    std::optional<std::int32_t> requiredCellCount;  // covered ones that complete a normal puzzle
    std::vector<GalaPuzzlePlacementDto> placements;
    FIELDS(id, configId, puzzleIndex, difficulty, status, unlocked, grid, initialCells, requiredFragments,
           requiredPositions, requiredCellCount, placements)

    static std::span<const PuzzleCell> ShapeOf(int type);  // from its corner; of an unknown type empty

    const GalaPuzzlePlacementDto* Find(std::int64_t placement) const;
    const GalaPuzzlePlacementDto* At(const PuzzleCell& cell) const;
    int GetInitialCellFragmentType(const PuzzleCell& cell) const;  // 0: the cell begins free

    enum Hindrance { None, Outside, Covered, Reserved };  // a free required spot takes its own piece only
    Hindrance WhyNot(int type, const PuzzleCell& anchor, std::int64_t moving = 0) const;
    bool CanPlace(int type, const PuzzleCell& anchor, std::int64_t moving = 0) const {
        return WhyNot(type, anchor, moving) == None;
    }
    bool CanPlaceFragmentAnywhere(int type) const;

    std::vector<std::int64_t> GridOfPlacements() const;
    int CoveredCells() const;
    int FilledPositions() const;
    bool IsPuzzleComplete() const;
};

// Normal puzzles open one after the other; the others are always open.
bool IsPuzzleUnlocked(const std::vector<GalaPuzzleDto>& all, const GalaPuzzleDto& puzzle);

struct GalaPuzzleListRespDto {
    std::vector<GalaPuzzleDto> puzzles;
    FIELDS(puzzles)
};
struct GalaPuzzlePlaceResultDto {
    bool success = false;
    std::vector<std::int64_t> grid;
    std::optional<std::int64_t> placementId;
    std::string memberName;
    std::vector<AssetInfoDto> assets;  // what the server took or gave, as it is now
    FIELDS(success, grid, placementId, memberName, assets)
};
using PuzzlePieces = std::map<std::int32_t, std::int32_t>;  // how many of each type
struct GalaPuzzleBackpackResultDto {
    bool success = false;
    std::vector<std::int64_t> grid;
    PuzzlePieces guildBackpack;
    FIELDS(success, grid, guildBackpack)
};
struct GalaPuzzleFragmentCountDto {
    PuzzlePieces fragments;
    FIELDS(fragments)
};
using GalaPuzzleGuildBackpackDto = GalaPuzzleFragmentCountDto;  // only leaders see it
struct GalaPuzzleRewardClaimDto {
    std::int64_t activityResetId = 0;
    std::vector<std::int64_t> claimablePuzzleIds;
    FIELDS(activityResetId, claimablePuzzleIds)
};

// What somebody of the guild has just done, as all its players hear it.
struct GalaPuzzleSyncDto {
    std::string action, cmd;  // the same; action counts, when there is one
    std::int64_t guildId = 0, puzzleId = 0, placementId = 0, memberId = 0;
    std::string memberName;
    std::int64_t ownerMemberId = 0;
    std::string ownerMemberName;
    std::int64_t placedBy = 0;
    bool ownerLeft = false;
    std::int32_t status = 0, fragmentType = 0, anchorRow = 0, anchorCol = 0, newAnchorRow = 0, newAnchorCol = 0;
    std::string source;
    std::int32_t puzzleIndex = 0, difficulty = 0;
    std::optional<PuzzlePieces> guildBackpack;
    std::vector<std::int64_t> grid;  // empty: no news
    FIELDS(action, cmd, guildId, puzzleId, placementId, memberId, memberName, ownerMemberId, ownerMemberName, placedBy,
           ownerLeft, status, fragmentType, anchorRow, anchorCol, newAnchorRow, newAnchorCol, source, puzzleIndex,
           difficulty, guildBackpack, grid)
};

namespace GalaPuzzleSyncCmd {
inline constexpr std::string_view Place = "puzzle_place", Move = "puzzle_move", Remove = "puzzle_remove",
                                  ToGuildBackpack = "puzzle_to_guild_backpack", Complete = "puzzle_complete";
std::string Normalize(std::string_view command);  // "Take_Back" is puzzle_remove
}  // namespace GalaPuzzleSyncCmd

// Why the server refuses
namespace GalaPuzzleCode {
enum : int {
    MemberNotInGuild = 622,
    RewardsReceived = 633,
    ActivityNotOpen = 638,
    ActivityInDelayClose = 639,
    ActivityNotActive = 640,
    PuzzleCompleted = 642,
    NoClaimableReward = 643,
    JoinDurationNotEnough = 644,
    NotGuildLeader = 645,
    FragmentInsufficient = 646,
    PlacementOutOfBounds = 648,
    PlacementOverlap = 649,
    PlacementPositionInvalid = 650,
    FragmentNotOwned = 652,
    PuzzleNotUnlocked = 654
};
}

namespace GalaPuzzleApi {

struct Own {
    std::string channel;
    FIELDS(channel)
};
struct OfGuild {
    std::string channel;
    std::int64_t guildId = 0;
    FIELDS(channel, guildId)
};
struct OfPuzzle {
    std::string channel;
    std::int64_t puzzleId = 0;
    FIELDS(channel, puzzleId)
};
struct NewPiece {
    std::int64_t puzzleId = 0;
    std::int32_t fragmentType = 0, anchorRow = 0, anchorCol = 0;
    std::string source;  // "backpack" or "guild_backpack"
    FIELDS(puzzleId, fragmentType, anchorRow, anchorCol, source)
};
struct Piece {
    std::int64_t puzzleId = 0, placementId = 0;
    FIELDS(puzzleId, placementId)
};
struct MovedPiece {
    std::int64_t puzzleId = 0, placementId = 0;
    std::int32_t newAnchorRow = 0, newAnchorCol = 0;
    FIELDS(puzzleId, placementId, newAnchorRow, newAnchorCol)
};

inline constexpr const char* GuildBackpack = "guild_backpack";

inline constexpr Endpoint<OfGuild, GalaPuzzleListRespDto> GetPuzzleList{"/guildPuzzleController/getPuzzleList"};
inline constexpr Endpoint<OfPuzzle, GalaPuzzleDto> GetPuzzleDetail{"/guildPuzzleController/getPuzzleDetail"};
inline constexpr Endpoint<NewPiece, GalaPuzzlePlaceResultDto> PlaceFragment{"/guildPuzzleController/placeFragment",
                                                                            Encrypted};
inline constexpr Endpoint<Piece, GalaPuzzlePlaceResultDto> RemoveFragment{"/guildPuzzleController/removeFragment",
                                                                          Encrypted};
inline constexpr Endpoint<MovedPiece, GalaPuzzlePlaceResultDto> MoveFragment{"/guildPuzzleController/moveFragment",
                                                                             Encrypted};
inline constexpr Endpoint<Piece, GalaPuzzleBackpackResultDto> MoveToGuildBackpack{
    "/guildPuzzleController/moveToGuildBackpack", Encrypted};
inline constexpr Endpoint<Own, GalaPuzzleGuildBackpackDto> GetGuildBackpack{"/guildPuzzleController/getGuildBackpack"};
inline constexpr Endpoint<OfPuzzle, GalaPuzzleRewardClaimDto> ReceivePuzzleReward{
    "/guildPuzzleController/receivePuzzleReward"};
inline constexpr Endpoint<Own, GalaPuzzleFragmentCountDto> GetFragmentCount{"/guildPuzzleController/getFragmentCount"};

}  // namespace GalaPuzzleApi
}  // namespace kelvrax
