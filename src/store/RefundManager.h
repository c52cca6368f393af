// Orders whose money the store has given back: the player gives the goods back as well.
#pragma once

#include "engine/motion/Task.h"

namespace kelvrax {

class RefundManager {
public:
    // Asks the game server for them, and takes back what hasn't been yet. At each start.
    static engine::Task<> InitRefundOrder();
};

}  // namespace kelvrax
