// What the league's smaller forms are opened with.
#pragma once

#include <functional>

#include "net/ChampionApi.h"

namespace kelvrax {

struct LeagueHistoryProp {
    std::vector<ChampionUserHisDto> ChampionHisVOList;
    bool IsNetErr = false;
};

struct WaveChoice {  // of an express start: from which wave on
    std::function<void(int wave)> chosen;
};

}  // namespace kelvrax
