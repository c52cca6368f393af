// How players get a slime on its page: for its shards, or for gems where it is for sale.
#pragma once

#include "engine/motion/Task.h"

namespace kelvrax {

class SlimeUnlock {
public:
    static engine::Task<> ForShards(int towerId);
    static void ForGems(int towerId);  // asks first
};

}  // namespace kelvrax
