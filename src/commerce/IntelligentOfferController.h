// Offers that the server makes for just this player.
#pragma once

#include "engine/motion/Task.h"

namespace kelvrax {

class IntelligentOfferController {
public:
    static engine::Task<bool> LoadRemoteIntelligentOfferInfo();  // whether the server has answered
};

}  // namespace kelvrax
