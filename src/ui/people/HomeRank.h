// A ranking in short, for a screen: the first three, and the player's own place. A tap opens the whole of it, one on a
// head that player's profile.
//   UI_NODE(List<HomeRankData>, homeRank);
//   homeRank.Show(std::vector{HomeRankData{rows, 27, [this] { return OpenRanking(); }}});
#pragma once

#include "ui/people/Ranking.h"

namespace kelvrax {

struct HomeRankData {
    std::vector<RankRow> rows;  // in their order
    int place = 0;              // the player's; below 1: none
    std::function<Task<>()> open = {};
};

}  // namespace kelvrax
