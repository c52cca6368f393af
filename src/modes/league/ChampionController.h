// The championship: its season, and how the player stands in it.
#pragma once

#include "engine/motion/Task.h"

namespace kelvrax {

class ChampionController {
public:
    static engine::Task<bool> GetDetail();  // whether the server has answered
};

}  // namespace kelvrax
