// Sums up the player for the server: rankings, support and other players' screens show it.
#pragma once

#include "data/player/profile/PlayerInfoDto.h"

namespace kelvrax {

class PlayerInfoService {
public:
    static PlayerInfoDto GetPlayerInfo();
};

}  // namespace kelvrax
