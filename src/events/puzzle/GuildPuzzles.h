// What is known of the guild's puzzles while somebody plays: the server's answers, and what it says that others did.
#pragma once

#include "engine/app/Scope.h"
#include "engine/app/Session.h"
#include "framework/events/ChatEvents.h"
#include "net/guild/GuildPuzzle.h"

namespace kelvrax {

class GuildPuzzles : public engine::Singleton<GuildPuzzles> {
public:
    GuildPuzzles();

    std::vector<GalaPuzzleDto> all;
    std::int64_t guild = 0;  // whose they are
    PuzzlePieces guildBackpack;

    GalaPuzzleDto* Find(std::int64_t id);
    GalaPuzzleDto* Find(std::int64_t id, int puzzleIndex);  // the server names it by either
    void Put(std::vector<GalaPuzzleDto> puzzles, std::int64_t ofGuild);
    void Put(const GalaPuzzleDto& puzzle);

    // After the player's own moves
    void SetGrid(GalaPuzzleDto& puzzle, const std::vector<std::int64_t>& grid);
    void TakePiece(std::int64_t puzzleId, std::int64_t piece, const std::vector<std::int64_t>& grid);

    static void Changed();
    static engine::Task<> Load();

private:
    void Hear(const GalaPuzzleSyncDto& news);

    engine::Scope scope_;
    std::vector<GalaPuzzleSyncDto> early_;  // before the puzzles themselves were known
};

}  // namespace kelvrax
