// The puzzles that the player's guild solves at the gala, as the game knows them. Whatever tells of one, an answer, a
// reload or what the server says that others did, ends here; then the gala's screens are drawn anew.
//   const int code = co_await GalaPuzzleController::PlaceFragment(puzzle, type, anchor, false);
#pragma once

#include "data/player/tasks/QuestController.h"
#include "engine/motion/Task.h"
#include "net/guild/GuildPuzzle.h"

namespace kelvrax {

class GalaPuzzleController {
public:
    static constexpr int ActId = 53;
    static constexpr const char* Event = "gift.53";
    static constexpr int Home = 1722, Rules = 1723, Tasks = 1724;  // its forms
    static const QuestList Quests;

    static const std::vector<GalaPuzzleDto>& GetPuzzles();
    static const GalaPuzzleDto* GetCurrentPuzzle(int puzzleIndex);
    static const GalaPuzzleDto* FindPuzzleById(std::int64_t id);
    static engine::Task<bool> FetchPuzzles();
    static engine::Task<> RefreshPuzzleFromServer(std::int64_t id);

    static bool CanOperatePuzzleBoard();  // the gala is on, and not only closing
    static bool IsPuzzleUnlocked(const GalaPuzzleDto& puzzle);
    static bool IsPuzzleSubmittable(const GalaPuzzleDto& puzzle);  // the player has a piece that fits
    static int GetFragmentMaterialId(int type);
    static int GetFragmentCount(int type);
    static engine::Task<> RefreshFragments();  // as the server counts them
    static bool IsGuildLeader();               // or helps to lead
    static bool CanOperatePlacement(const GalaPuzzlePlacementDto& piece);
    static bool CanRemoveToPersonalBackpack(const GalaPuzzlePlacementDto& piece);

    // What the guild has, for its leaders.
    static int GetGuildFragmentCount(int type);
    static engine::Task<> RefreshGuildBackpack();

    // Each returns 0 or the server's code. A piece leaves the player's materials in the same step.
    static engine::Task<int> PlaceFragment(std::int64_t puzzle, int type, PuzzleCell anchor, bool isOfGuild);
    static engine::Task<int> MoveFragment(std::int64_t puzzle, std::int64_t piece, PuzzleCell anchor);
    static engine::Task<int> RemoveFragment(std::int64_t puzzle, std::int64_t piece);
    static engine::Task<int> MoveToGuildBackpack(std::int64_t puzzle, std::int64_t piece);

    static int StarLevelOf(const GalaPuzzleDto& puzzle);  // of the chest that it brings; 0: none
    static bool IsRewardClaimed(const GalaPuzzleDto& puzzle);
    static bool IsPuzzleRewardClaimable(const GalaPuzzleDto& puzzle);
    static engine::Task<int> ClaimPuzzleReward(std::int64_t puzzle);  // and opens the chest

    static std::string ResolveApiErrorTipKey(int code);  // empty: nothing is said
    static void ShowApiError(int code);
};

}  // namespace kelvrax
