// Who has the most points in the run of a game, as the server told it last.
//   const bool known = co_await MiniGameRanks::Load(golf);
//   MiniGameRanks::Players(golf)
#pragma once

#include "minigames/hall/MiniGame.h"
#include "net/minigames/MiniGameRankApi.h"
#include "ui/people/Ranking.h"

namespace kelvrax {

struct MiniGameRanksToldEventArgs {};

class MiniGameRanks : public engine::Singleton<MiniGameRanks> {
public:
    static engine::Task<bool> Load(const MiniGame& game);  // whether there was an answer

    static RankingData Players(const MiniGame& game);  // the player's own row always; without a place it has none
    static RankingData Guilds(const MiniGame& game);

private:
    static const MiniGameGolfRankRespDto& Told(const MiniGame& game);
    std::map<std::string_view, MiniGameGolfRankRespDto> told_;  // by run
};

}  // namespace kelvrax
