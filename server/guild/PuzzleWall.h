// The puzzles of one guild at a gala, with everything that lies on them. Players lay pieces themselves. Neighbours lay
// one a day, by the solutions in content/server/draws.json, and take back what stands in the way of a puzzle that asks
// for certain pieces.
//   PuzzleWall wall(caller, guilds, guild);      wall.Lay(wall.Find(id), {.fragmentType = 2});      wall.Store();
#pragma once

#include "net/guild/GuildPuzzle.h"
#include "server/guild/Guilds.h"

namespace kelvrax::server {

class PuzzleWall {
public:
    PuzzleWall(Caller& caller, const Guilds& guilds, const Guild& guild);  // neighbours have laid theirs by now
    void Store() const;

    std::int64_t RunId() const { return run_; }
    const std::vector<GalaPuzzleDto>& All() const { return puzzles_; }
    GalaPuzzleDto& Find(std::int64_t id);  // refuses what there isn't
    PuzzlePieces& GuildBackpack() { return record_.backpack; }

    // Each leaves the puzzle's cells, and whether it is complete, as they then are.
    GalaPuzzlePlacementDto Lay(GalaPuzzleDto& puzzle, GalaPuzzlePlacementDto piece);  // with its new id
    void Take(GalaPuzzleDto& puzzle, std::int64_t piece);
    void Move(GalaPuzzleDto& puzzle, std::int64_t piece, const PuzzleCell& anchor);

private:
    struct Record {
        std::int64_t lastPiece = 0;
        std::int64_t seen = 0;  // ms; what neighbours did until then lies there
        std::map<std::int32_t, std::vector<GalaPuzzlePlacementDto>> pieces;  // by the puzzle's index
        std::vector<std::int32_t> complete;                                  // indices
        PuzzlePieces backpack;
        FIELDS(lastPiece, seen, pieces, complete, backpack)
    };

    std::string Key() const { return std::to_string(run_) + "." + std::to_string(guild_.record.id); }
    void Refresh(GalaPuzzleDto& puzzle);
    void LetNeighboursLay(const Guilds& guilds, DateTime since, DateTime until);
    void Visit(const PlayerCard& who, int day);
    bool ClearWay(GalaPuzzleDto& puzzle, const PlayerCard& who, bool leads);
    bool LayNext(GalaPuzzleDto& puzzle, const PlayerCard& who);

    Caller& caller_;
    const Guild& guild_;
    const std::int64_t run_;
    Record record_;
    std::vector<GalaPuzzleDto> puzzles_;
};

}  // namespace kelvrax::server
